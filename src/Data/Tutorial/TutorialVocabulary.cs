namespace Quenvar.Lirra.Data;

/// <summary>The tutorial sets. Checkpoints of a set that the game does not implement are valid game data, and are never played.</summary>
public sealed class TutorialSetType : QVStringEnum<TutorialSetType>
{
    public static readonly TutorialSetType None = new("none");
    public static readonly TutorialSetType Combat = new("combat_tutorial");
    public static readonly TutorialSetType Quest1 = new("claim_pvp_quest");
    public static readonly TutorialSetType Quest2 = new("tutorial_quest_2");
    public static readonly TutorialSetType CardUpgrade = new("card_upgrade");
    public static readonly TutorialSetType PVPRankUp = new("pvp_rank_up");
    public static readonly TutorialSetType SwitchWeapon = new("switch_weapon");
    public static readonly TutorialSetType JoinClan = new("join_clan");
    public static readonly TutorialSetType ClanTournament = new("clan_tournament");
    public static readonly TutorialSetType ShopDirect = new("shop_tutorial_1");
    public static readonly TutorialSetType Shop = new("shop_tutorial_2");
    public static readonly TutorialSetType Campaign = new("campaign_tutorial");
    public static readonly TutorialSetType EnhanceEquipment = new("enhance_tutorial");
    public static readonly TutorialSetType OverchargeTutorial = new("overcharge_tutorial");
    public static readonly TutorialSetType PVPIntroduction = new("pvp_introduction");
    public static readonly TutorialSetType StoryModeIntro = new("story_mode_tutorial");
    public static readonly TutorialSetType PvpBattleTutorial = new("pvp_battle_tutorial");
    public static readonly TutorialSetType CardChange = new("card_equip");
    public static readonly TutorialSetType WeaponChange = new("weapon_change");
    public static readonly TutorialSetType CampaignModeTutorial = new("campaign_mode_tutorial");

    TutorialSetType(string value) : base(value) { }
}

/// <summary>The checkpoints of the tutorial sets.</summary>
public sealed class TutorialCheckpoint : QVStringEnum<TutorialCheckpoint>
{
    public static readonly TutorialCheckpoint CombatStart = new("start_combatTutorial");
    public static readonly TutorialCheckpoint CombatComplete = new("complete_combatTutorial");
    public static readonly TutorialCheckpoint CombatCharacterComplete = new("complete_characterCreation");
    public static readonly TutorialCheckpoint StoryModeIntroStart = new("start_tutorialText_mainmenu");
    public static readonly TutorialCheckpoint StoryModeIntroAction = new("complete_ep01-01_battle");
    public static readonly TutorialCheckpoint StoryModeIntroEnd = new("action_homeButtonPress1") { IsSubCheckpoint = true };
    public static readonly TutorialCheckpoint QuestButtonPress = new("action_questButtonPress01");
    public static readonly TutorialCheckpoint QuestStoryRewardUnlock = new("story_questTutorial");
    public static readonly TutorialCheckpoint QuestUnlockingReward = new("unlock_questTutorialReward");
    public static readonly TutorialCheckpoint QuestReceiveLootbox = new("receive_questTutorialLootBox");
    public static readonly TutorialCheckpoint XPRewardAnimation = new("xpRewardAnimation01") { IsSubCheckpoint = true };
    public static readonly TutorialCheckpoint QuestOpenLootbox = new("open_questTutorialLootBox");
    public static readonly TutorialCheckpoint QuestReceiveReward = new("action_questButtonPress02") { IsSubCheckpoint = true };
    public static readonly TutorialCheckpoint QuestStoryRewardComplete = new("story_questRewardComplete");
    public static readonly TutorialCheckpoint UpgradeStartInventory = new("action_inventoryButtonPress1");
    public static readonly TutorialCheckpoint UpgradeText = new("start_tutorialText_cardUpgrade");
    public static readonly TutorialCheckpoint UpgradeManagementPress = new("action_cardManagementPress");
    public static readonly TutorialCheckpoint CardUpgradeSelection = new("action_cardSelect01");
    public static readonly TutorialCheckpoint CardUpgradeButton = new("action_upgradeButton");
    public static readonly TutorialCheckpoint CardUpgradeConfirm = new("action_cardUpgradeConfirm");
    public static readonly TutorialCheckpoint RankUpDialog = new("start_rankUpDialog");
    public static readonly TutorialCheckpoint NewWeaponTapAnywhere = new("action_tapAnywhere2");
    public static readonly TutorialCheckpoint ClanTapAnywhere = new("action_tapAnywhere3");
    public static readonly TutorialCheckpoint TournamentTapAnywhere = new("action_tapAnywhere4");
    public static readonly TutorialCheckpoint ShopDirect = new("action_open_shop");
    public static readonly TutorialCheckpoint ShopBuyFreeGacha = new("action_buy_free_gacha");
    public static readonly TutorialCheckpoint ShopOpenFreeGacha = new("action_open_free_gacha");
    public static readonly TutorialCheckpoint CampaignDirect = new("action_select_mode");
    public static readonly TutorialCheckpoint EquipmentEnhanceAddItems = new("add_enhanceTutorialEquipment");
    public static readonly TutorialCheckpoint EnhanceEquipment = new("action_tapEnhance");
    public static readonly TutorialCheckpoint OpenLootBoxLater = new("action_tapOpenLater") { IsSubCheckpoint = true };
    public static readonly TutorialCheckpoint ExplainEnhanceLevel = new("alanStoryDialog");
    public static readonly TutorialCheckpoint OverchargeButton = new("action_tapOvercharge");
    public static readonly TutorialCheckpoint StartPVP = new("start_pvpTutorial_battle");
    public static readonly TutorialCheckpoint CompletePVP = new("complete_pvpTutorial_battle");
    public static readonly TutorialCheckpoint CardChangeStartInventory = new("story_cardEquipTutorial");
    public static readonly TutorialCheckpoint CardChangeInInventory = new("action_inventoryButtonPress");
    public static readonly TutorialCheckpoint CardChangePressEdit = new("action_editDeckPress01");
    public static readonly TutorialCheckpoint CardChangeCardSelect = new("action_cardSelect");
    public static readonly TutorialCheckpoint CardChangeCardConfirmEquip = new("action_equipCard");
    public static readonly TutorialCheckpoint WeaponChangeStart = new("story_weaponChangingTutorial");
    public static readonly TutorialCheckpoint StoryCampaignModeStart = new("story_campaignModeTutorial");
    public static readonly TutorialCheckpoint None = new("none");

    TutorialCheckpoint(string value) : base(value) { }

    /// <summary>Is played after another checkpoint and never saved, so it has no row in the game data.</summary>
    public bool IsSubCheckpoint { get; private init; }
}

/// <summary>The conditions for the start of a tutorial set.</summary>
public sealed class TutorialCondition : QVStringEnum<TutorialCondition>
{
    public static readonly TutorialCondition None = new("");
    public static readonly TutorialCondition CompletedQuest1 = new("complete_tut_quest_1");
    public static readonly TutorialCondition EnoughSoftCurrency = new("enough_soft_currency");
    public static readonly TutorialCondition HasUpgradableCard = new("has_upgradable_card");
    public static readonly TutorialCondition RankedUp = new("ranked_up");
    public static readonly TutorialCondition NewWeaponType = new("new_weapon_type");
    public static readonly TutorialCondition ClanUnlock = new("clan_unlock");
    public static readonly TutorialCondition CampaignUnlock = new("campaign_unlock");
    public static readonly TutorialCondition PlayerInClan = new("player_in_clan");
    public static readonly TutorialCondition CharacterComplete = new("create_character_complete");
    public static readonly TutorialCondition FreeLootboxAvailable = new("free_lootbox_availiable");
    public static readonly TutorialCondition ShopTutorialComplete = new("shop_tutorial_complete");
    public static readonly TutorialCondition PVPUnlocked = new("pvp_unlocked");
    public static readonly TutorialCondition HasEnhanceEquipment = new("has_enhance_equipment");
    public static readonly TutorialCondition CardEquipComplete = new("card_equip_complete");
    public static readonly TutorialCondition WeaponChangeComplete = new("weapon_change_complete");

    TutorialCondition(string value) : base(value) { }
}

/// <summary>The screens on which a tutorial set can begin.</summary>
public sealed class TutorialScreen : QVStringEnum<TutorialScreen>
{
    public static readonly TutorialScreen None = new("");
    public static readonly TutorialScreen QuestScreen = new("quest_screen");
    public static readonly TutorialScreen MainMenu = new("main_menu");
    public static readonly TutorialScreen InventoryScreen = new("inventory_screen");
    public static readonly TutorialScreen ShopScreen = new("shop_screen");
    public static readonly TutorialScreen EquipmentInfo = new("equipment_info");

    TutorialScreen(string value) : base(value) { }
}
