/*
 * Holds the tunable numbers and ids of the game as one record read from JSON, from combat and
 * tutorials to clans, AI opponents and the campaign. The properties can be set only while the
 * record is built, so new rules mean a new record. A key that the JSON lacks leaves the property
 * at its default, such as zero or an empty string or list, which looks the same as a value sent
 * that way. The methods at the end choose among sibling properties by weapon or rarity, or convert
 * a price, and keep no state.
 */
using System.Collections.ObjectModel;

namespace Quenvar.Lirra.Data;

/// <summary>
/// The rules and measures that hold until new game data arrives. Times are seconds unless a comment says otherwise.
/// </summary>
public sealed record GameConfig
{
    [JsonPropertyName("presets")] public int Presets { get; init; }
    [JsonPropertyName("preset_card_amount")] public int PresetCardAmount { get; init; }
    [JsonPropertyName("equip_preset_amount")] public int PresetEquipmentAmount { get; init; }
    [JsonPropertyName("male_skeleton_name")] public string MaleSkeletonName { get; init; } = "";
    [JsonPropertyName("female_skeleton_name")] public string FemaleSkeletonName { get; init; } = "";
    /// <summary>
    /// Single FP values carry DecimalText, while plain floats such as offset_x go without it. Give
    /// a new FP property the same attribute so that it is read like its neighbours.
    /// </summary>
    [JsonPropertyName("max_stamina"), DecimalText] public FP StaminaMaxFP { get; init; }

    /// <summary>The copies of a card, by its rarity's level, at which a reward says that there is no room for more.</summary>
    [JsonPropertyName("cards_max_limit")] public Dictionary<int, int> CardsMaxLimit { get; init; } = [];
    [JsonPropertyName("offset_x")] public float PlayerOffsetX { get; init; }
    [JsonPropertyName("get_in_range"), DecimalText] public FP PlayersGetInRangeFP { get; init; }
    [JsonPropertyName("close_call_round"), DecimalText] public FP CloseCallValueFP { get; init; }
    [JsonPropertyName("overtime_duration"), DecimalText] public FP OvertimeDurationFP { get; init; }
    [JsonPropertyName("overtime_animation_speed_increase"), DecimalText] public FP OvertimeAnimationSpeedIncreaseFP { get; init; }
    [JsonPropertyName("overtime_hp_reduction"), DecimalText] public FP OvertimeHPReductionFP { get; init; }
    [JsonPropertyName("shuffled_turns")] public int ShuffledTurns { get; init; }
    [JsonPropertyName("queued_turns")] public int QueuedTurns { get; init; }
    [JsonPropertyName("init_cards")] public int InitCardsCount { get; init; }
    [JsonPropertyName("combo_reduction_time"), DecimalText] public FP ComboReductionEffectTime { get; init; }
    /// <summary>
    /// Sets KeepEmpty, which the other CommaText list, limit_ads_reset, does not. The two therefore
    /// differ in how they treat emptiness, so keep the option when this line is changed.
    /// </summary>
    [JsonPropertyName("combo_reduction_percents"), CommaText(KeepEmpty = true)] public FP[] ComboReductionPercents { get; init; } = [];
    /// <summary>
    /// One base value for each weapon class: gw is the great weapon, ss the sword and shield, ls
    /// the long sword. GetPoiseHealth makes the choice, so callers need not repeat it.
    /// </summary>
    [JsonPropertyName("base_poise_health_gw"), DecimalText] public FP BasePoiseHealthGW { get; init; }
    [JsonPropertyName("base_poise_health_ss"), DecimalText] public FP BasePoiseHealthSS { get; init; }
    [JsonPropertyName("base_poise_health_ls"), DecimalText] public FP BasePoiseHealthLS { get; init; }
    [JsonPropertyName("poise_refill_duration"), DecimalText] public FP PoiseRefillDuration { get; init; }
    [JsonPropertyName("poise_recover_delay"), DecimalText] public FP PoiseRecoverDelay { get; init; }
    [JsonPropertyName("final_attack_value")] public int FinalAttackValue { get; init; }
    /// <summary>
    /// Perk rarities have values for uncommon, rare and legendary only; the donation amounts
    /// further down also cover common.
    /// </summary>
    [JsonPropertyName("uncommon_perk_rarity")] public int UncommonPerkRarityValue { get; init; }
    [JsonPropertyName("rare_perk_rarity")] public int RarePerkRarityValue { get; init; }
    [JsonPropertyName("legendary_perk_rarity")] public int LegendaryPerkRarityValue { get; init; }
    /// <summary>
    /// The two bounds are separate keys and are not compared here, so change them together and keep
    /// the minimum no higher than the maximum.
    /// </summary>
    [JsonPropertyName("min_bonus_stats")] public int MinBonusStats { get; init; }
    [JsonPropertyName("max_bonus_stats")] public int MaxBonusStats { get; init; }
    [JsonPropertyName("max_equipment_level")] public int MaxEquipmentLevel { get; init; }

    [JsonPropertyName("tutorial_card_level")] public int TutorialCardLevel { get; init; }
    [JsonPropertyName("combat_tutorial_start_stamina")] public int TutorialStartStamina { get; init; }
    /// <summary>
    /// The argument of RowOf names the table to which the id belongs, here quests. The id is empty
    /// when the key is absent, so check for that before a lookup.
    /// </summary>
    [JsonPropertyName("combat_tutorial_quest_id"), RowOf("quests")] public string CombatTutorialQuestID { get; init; } = "";
    [JsonPropertyName("combat_tutorial_special_card_id"), RowOf("cards")] public string CombatTutorialSpecialCardID { get; init; } = "";
    [JsonPropertyName("combat_tutorial_special_card_stamina")] public int CombatTutorialSpecialCardStamina { get; init; }
    [JsonPropertyName("tutorial_quest_loot_box_id"), RowOf("loot_box")] public string TutorialQuestLootBoxID { get; init; } = "";
    [JsonPropertyName("enhance_tutorial_armor_id"), RowOf("equipment_armor")] public string EnhanceTutorialArmorID { get; init; } = "";
    [JsonPropertyName("enhance_tutorial_armor_level")] public int EnhanceTutorialArmorLevel { get; init; }
    [JsonPropertyName("enhance_tutorial_player_level")] public int EnhanceTutorialPlayerLevel { get; init; }
    /// <summary>
    /// The material is itself a row of equipment_armor, the same table as the armor that the
    /// tutorial enhances.
    /// </summary>
    [JsonPropertyName("enhance_tutorial_material_id"), RowOf("equipment_armor")]
    public string EnhanceTutorialMaterialID { get; init; } = "";
    [JsonPropertyName("card_upgrade_tutorial_id"), RowOf("cards")] public string CardUpgradeTutorialId { get; init; } = "";
    [JsonPropertyName("card_equip_tutorial_id"), RowOf("cards")] public string CardEquipTutorialId { get; init; } = "";

    [JsonPropertyName("quest_fast_forward_time")] public int QuestFastForwardTime { get; init; }
    [JsonPropertyName("quest_fast_forward_price")] public int QuestFastForwardPrice { get; init; }
    [JsonPropertyName("quest_slot")] public int QuestSlotLimit { get; init; }
    [JsonPropertyName("quest_daily_xp_limit")] public int QuestDailyXPLimit { get; init; }
    [JsonPropertyName("sponsor_quest_duration")] public int SponsorQuestDuration { get; init; }
    [JsonPropertyName("sponsor_quest_cooldown")] public int SponsorQuestCooldown { get; init; }
    [JsonPropertyName("free_loot_box_cooldown")] public int FreeLootBoxCooldown { get; init; }
    [JsonPropertyName("free_loot_box_claim_notification")] public int FreeLootBoxClaimReminderNotificationTime { get; init; }
    [JsonPropertyName("free_loot_box_return_notification")] public int FreeLootBoxReturnReminderNotificationTime { get; init; }
    [JsonPropertyName("loot_box_reward_slot")] public int LootBoxRewardSlot { get; init; }
    [JsonPropertyName("limit_reset_time")] public int LimitResetTime { get; init; }
    [JsonPropertyName("limit_ads_watched")] public int LimitAdsWatched { get; init; }
    /// <summary>
    /// Holds several numbers, where limit_ads_watched is a single one. It is empty when the key is
    /// absent, so check the length before using an index.
    /// </summary>
    [JsonPropertyName("limit_ads_reset"), CommaText] public int[] LimitAdsResetArray { get; init; } = [];
    [JsonPropertyName("daily_gem_remaining_day_noti")] public int DailyGemRemainingNotificationTime { get; init; }
    /// <summary>
    /// Has no RowOf, unlike the ids of quests, cards and equipment, so no table is declared for
    /// this id or the next.
    /// </summary>
    [JsonPropertyName("inbox_id_daily_gem_remaining_day")] public string InboxIDDailyGemRemainingDay { get; init; } = "";
    [JsonPropertyName("inbox_id_daily_gem_ended")] public string InboxIDDailyGemEnded { get; init; } = "";
    [JsonPropertyName("inbox_message_limit")] public int InboxMessageLimit { get; init; }
    /// <summary>
    /// GetDonationRewardAmount hands these four to Pick in the order common, uncommon, rare,
    /// legendary. They share one type, so a swapped pair would compile and pay the wrong amount.
    /// </summary>
    [JsonPropertyName("common_card_donate_currency")] public int CommonCardDonationCurrencyRewardAmount { get; init; }
    [JsonPropertyName("uncommon_card_donate_currency")] public int UncommonCardDonationCurrencyRewardAmount { get; init; }
    [JsonPropertyName("rare_card_donate_currency")] public int RareCardDonationCurrencyRewardAmount { get; init; }
    [JsonPropertyName("legendary_card_donate_currency")] public int LegendaryCardDonationCurrencyRewardAmount { get; init; }
    [JsonPropertyName("tailor_shop_price")] public int TailorShopPrice { get; init; }
    /// <summary>
    /// The amount of soft currency that one unit of hard currency covers.
    /// ConvertSoftCurrencyToHardCurrency adds this rate less one before its integer division, which
    /// rounds up: at a rate of 100, a missing 250 gives 349 / 100 = 3, 200 gives 299 / 100 = 2, and
    /// 0 gives 0. It must be above zero, since a zero rate, the default, makes the division throw.
    /// </summary>
    [JsonPropertyName("sc_to_hc_conversion")] public long SoftCurrencyToHardCurrencyConversion { get; init; }
    [JsonPropertyName("offer_end_time_filter")] public int OfferEndTimeFilter { get; init; }
    /// <summary>
    /// Names its table through a constant, not a literal. GameData.GetSkin searches the full body
    /// skins first and then the equipment skins, so a skin's id can come from either.
    /// </summary>
    [JsonPropertyName("init_skin"), PackedJson, RowOf(RowOfAttribute.Skins)] public string[] InitialSkins { get; init; } = [];

    /// <summary>
    /// A double, while the cooldowns of quests and loot boxes are whole seconds, so this one can
    /// hold fractions.
    /// </summary>
    [JsonPropertyName("kick_out_clan_cooldown")] public double KickOutClanCooldown { get; init; }
    [JsonPropertyName("max_players_in_clan")] public int MaxPlayerInClan { get; init; }
    [JsonPropertyName("chat_max_characters")] public int ChatMessageMaxCharacters { get; init; }
    [JsonPropertyName("chat_message_limit_time")] public int ChatMessageLimitTime { get; init; }
    [JsonPropertyName("chat_message_limit_count")] public int ChatMessageLimitCount { get; init; }
    /// <summary>
    /// Name and description each have a minimum and a maximum under separate keys. A maximum left
    /// out stays zero, and no length can then satisfy a minimum above zero.
    /// </summary>
    [JsonPropertyName("clan_name_min_length")] public int ClanNameMinLength { get; init; }
    [JsonPropertyName("clan_name_max_length")] public int ClanNameMaxLength { get; init; }
    [JsonPropertyName("clan_desc_min_length")] public int ClanDescriptionMinLength { get; init; }
    [JsonPropertyName("clan_desc_max_length")] public int ClanDescriptionMaxLength { get; init; }
    [JsonPropertyName("tournament_processing_time")] public int TournamentProcessingTime { get; init; }
    [JsonPropertyName("tournament_end_time_display")] public int TournamentEndTimeDisplay { get; init; }
    [JsonPropertyName("boss_event_processing_time")] public int BossFightProcessingTime { get; init; }
    /// <summary>
    /// Zero when the key is absent. Float division by zero gives infinity or NaN instead of an
    /// exception, so code that divides by this must check it first.
    /// </summary>
    [JsonPropertyName("boss_health_per_bar")] public float BossHealthPerBar { get; init; }
    [JsonPropertyName("ghost_bar_delay")] public float GhostBarDelay { get; init; }
    [JsonPropertyName("ghost_bar_transition")] public float GhostBarTransitionDuration { get; init; }

    [JsonPropertyName("ai_matchmaking_suggest_time_min")] public float AIMatchmakingSuggestTimeMin { get; init; }
    [JsonPropertyName("ai_matchmaking_suggest_time_max")] public float AIMatchmakingSuggestTimeMax { get; init; }
    /// <summary>
    /// This map and the three after it start as empty, not null. Data may leave out a difficulty,
    /// weapon or style, so read with TryGetValue unless the entry is known to exist.
    /// </summary>
    [JsonPropertyName("ai_selection_win_count"), PairText]
    public IReadOnlyDictionary<AIDifficulty, int> AISelectionWinCount { get; init; } = ReadOnlyDictionary<AIDifficulty, int>.Empty;
    [JsonPropertyName("ai_selection_win_rate"), PairText]
    public IReadOnlyDictionary<AIDifficulty, int> AISelectionWinRate { get; init; } = ReadOnlyDictionary<AIDifficulty, int>.Empty;
    /// <summary>
    /// Nothing here makes these weights, or those of the styles, add up to a fixed total such as
    /// 100; code that draws by weight has to sum them.
    /// </summary>
    [JsonPropertyName("ai_selection_weapon_weight"), PairText]
    public IReadOnlyDictionary<WeaponType, int> AISelectionWeaponWeight { get; init; } = ReadOnlyDictionary<WeaponType, int>.Empty;
    [JsonPropertyName("ai_selection_style_weight"), PairText]
    public IReadOnlyDictionary<AIStyle, int> AISelectionStyleWeight { get; init; } = ReadOnlyDictionary<AIStyle, int>.Empty;
    /// <summary>
    /// Carries neither CommaText nor PackedJson, unlike the other arrays of this record, so its
    /// JSON form differs from theirs.
    /// </summary>
    [JsonPropertyName("ai_emote"), RowOf("emote")] public string[] AIEmotes { get; init; } = [];
    [JsonPropertyName("ai_intro_banner"), RowOf("intro_banner")] public string AIBannerID { get; init; } = "";
    [JsonPropertyName("default_intro_banner"), RowOf("intro_banner")] public string DefaultBannerID { get; init; } = "";
    [JsonPropertyName("max_delay_time")] public int MaxObservationDelayTime { get; init; }
    [JsonPropertyName("default_notification_life_time")] public long DefaultNotificationLifeTime { get; init; }
    [JsonPropertyName("preload_timeout")] public float PreloadTimeout { get; init; }
    [JsonPropertyName("news_popup_pvp_rank")] public int NewsPopupPVPRank { get; init; }
    [JsonPropertyName("low_rating_comment_length")] public int LowRatingCommentLength { get; init; }
    /// <summary>
    /// The three previews are the answers of GetDefaultWeaponIDByWeaponType, one for each result of
    /// ByWeapon, and their ids come from the same table.
    /// </summary>
    [JsonPropertyName("default_ls_preview"), RowOf("equipment_weapon")] public string DefaultLongSwordPreview { get; init; } = "";
    [JsonPropertyName("default_ss_preview"), RowOf("equipment_weapon")] public string DefaultSwordAndShieldPreview { get; init; } = "";
    [JsonPropertyName("default_gw_preview"), RowOf("equipment_weapon")] public string DefaultGreatWeaponPreview { get; init; } = "";
    [JsonPropertyName("pvp_unlock_level")] public int PVPUnlockLevel { get; init; }
    /// <summary>
    /// Takes the id of a row in campaign_mode_chapter, although the key speaks of a stage;
    /// login_campaign_unlock points into the same table.
    /// </summary>
    [JsonPropertyName("autoplay_stage_require"), RowOf("campaign_mode_chapter")] public string AutoPlayStageRequired { get; init; } = "";
    [JsonPropertyName("login_campaign_unlock"), RowOf("campaign_mode_chapter")]
    public string DailyLoginRewardChapterRequired { get; init; } = "";
    [JsonPropertyName("campaign_normal_difficulty_range")] public int CampaignNormalDifficultyRange { get; init; }
    [JsonPropertyName("campaign_upcoming_episode")] public bool CampaignUpcomingEpisode { get; init; }
    /// <summary>
    /// Works as a pair with the amount below. With an interval of 300 seconds and an amount of 2,
    /// an hour has 12 intervals and so brings 24 energy. Integer division by an interval of zero
    /// throws, so zero needs a check before elapsed time is divided by it.
    /// </summary>
    [JsonPropertyName("campaign_energy_regen_interval")] public int CampaignEnergyRegenInterval { get; init; }
    [JsonPropertyName("campaign_energy_regen_amount")] public int CampaignEnergyRegenAmount { get; init; }

    /// <summary>The weapon that shows a card of the given class.</summary>
    public string GetDefaultWeaponIDByWeaponType(WeaponType weapon) =>
        ByWeapon(weapon, DefaultLongSwordPreview, DefaultSwordAndShieldPreview, DefaultGreatWeaponPreview);

    /// <summary>
    /// Passes the values in the order that ByWeapon expects, long sword first, which is the reverse
    /// of their declaration. The three share one type, so the compiler would not notice a swap.
    /// </summary>
    public FP GetPoiseHealth(WeaponType weapon) => ByWeapon(weapon, BasePoiseHealthLS, BasePoiseHealthSS, BasePoiseHealthGW);

    /// <summary>
    /// Tests for two weapon types and gives everything else the great weapon's value. A new type
    /// would get that value without an error until it has a parameter and a branch here. Both
    /// callers pass all three values, whichever is chosen, which costs little because they are
    /// plain property reads.
    /// </summary>
    static T ByWeapon<T>(WeaponType weapon, T longSword, T swordAndShield, T greatWeapon) =>
        weapon == WeaponType.LongSword ? longSword : weapon == WeaponType.SwordAndShield ? swordAndShield : greatWeapon;

    /// <summary>What a missing amount of soft currency costs in hard currency, rounded up.</summary>
    public long ConvertSoftCurrencyToHardCurrency(long amount) =>
        (amount + SoftCurrencyToHardCurrencyConversion - 1) / SoftCurrencyToHardCurrencyConversion;

    /// <summary>What a clan member receives for giving away a card.</summary>
    public int GetDonationRewardAmount(Rarity rarity) => rarity.Pick(CommonCardDonationCurrencyRewardAmount,
        UncommonCardDonationCurrencyRewardAmount, RareCardDonationCurrencyRewardAmount, LegendaryCardDonationCurrencyRewardAmount);
}
