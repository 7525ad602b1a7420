/*
 * Finds single rows of the tables by scanning them from the start and returning the first match,
 * so row order decides between duplicates and the cost grows with the table. Most lookups go
 * through First, which reports a miss by way of Check.That and then returns null; the others call
 * FirstOrDefault and give null in silence, for keys whose absence is no error. Either way callers
 * must be ready for null. Tables are read at the time of the call, so a lookup after an update
 * sees the new rows, while a row kept from before stays the old one.
 */
using System.Globalization;

namespace Quenvar.Lirra.Data;

// Finding one record by its key: the first that fits, in the order of its table.
public sealed partial class GameData
{
    /// <summary>
    /// Strings are compared exactly, case included, here and in the other lookups by text: "us"
    /// does not find a row with "US". A miss is silent.
    /// </summary>
    public GameDataCountry? GetGameDataCountry(string countryCode) => Countries.FirstOrDefault(row => row.CountryCode == countryCode);
    public GameDataClanBadge? GetClanBadgesById(string id) => ClanBadges.FirstOrDefault(row => row.BadgeId == id);
    /// <summary>
    /// Searches the sets; the single skins are in another table, which GetGameDataFullBodySkinByID
    /// searches.
    /// </summary>
    public GameDataFullBodySkinSet? GetGameDataFullBodySkinSetByID(string id) =>
        First(EquipmentFullBodySkinSets, row => row.ID == id, "Cannot find GameDataFullBodySkinSet for this ID: {0}", id);
    public GameDataEquipment? GetGameDataFullBodySkinByID(string id) =>
        First(EquipmentFullBodySkins, row => row.ID == id, "Full body skin id {0} not found", id);
    /// <summary>
    /// Unlike the lookup of a full body set, this one does not report a miss.
    /// </summary>
    public GameDataEquipmentSkinSet? GetGameDataEquipmentSkinSetById(string id) => EquipmentSkinSets.FirstOrDefault(row => row.ID == id);
    /// <summary>
    /// Covers only the ordinary weapons. The id of a weapon skin is reported as invalid here even
    /// if the skin table has it.
    /// </summary>
    public GameDataEquipmentWeapon? GetEquipmentWeaponById(string id) =>
        First(EquipmentWeapons, row => row.ID == id, "Invalid weapon ID: {0}", id);
    public GameDataEquipmentPerk? GetEquipmentPerkById(string id) =>
        First(EquipmentPerks, row => row.ID == id, "Perk ID {0} not found", id);
    /// <summary>
    /// The rank must match exactly; there is no fall-back to the nearest lower one.
    /// </summary>
    public GameDataEquipmentStartingRank? GetEquipmentStartingRankByRank(int rank) =>
        First(EquipmentStartingRanks, row => row.StartingRank == rank, "Equipment starting rank not found rank {0}", rank);
    /// <summary>
    /// Silent on a miss, whereas the lookup of the same card's configuration reports one.
    /// </summary>
    public GameDataCard? GetGameDataCardById(string id) => Cards.FirstOrDefault(row => row.ID == id);
    /// <summary>
    /// Takes the id of the card, which the row holds in GameDataID.
    /// </summary>
    public CardActionsConfig? GetCardActionsConfig(string cardGameDataId) =>
        First(CardActionsConfigs, row => row.GameDataID == cardGameDataId, "Card {0} has no configuration", cardGameDataId);
    public GameDataEmote? GetGameDataEmoteById(string id) => First(Emotes, row => row.ID == id, "Emote [{0}] not found in gamedata", id);
    public GameDataBackground? GetGameDataBackgroundById(string id) =>
        First(Backgrounds, row => row.ID == id, "Background [{0}] not found in gamedata", id);
    public GameDataEmoticon? GetGameDataEmoticonById(string id) =>
        First(Emoticons, row => row.ID == id, "Emoticon [{0}] not found in gamedata", id);
    public GameDataIntroBanner? GetGameDataIntroBannerById(string id) =>
        First(IntroBanners, row => row.ID == id, "Banner [{0}] not found in gamedata", id);
    public GameDataChatBubble? GetGameDataChatBubbleById(string id) =>
        First(ChatBubbles, row => row.ID == id, "Chat bubble [{0}] not found in gamedata", id);
    /// <summary>
    /// Both values must fit the same row. A row for the weapon type with another rarity does not
    /// serve as a substitute, and the report names both values.
    /// </summary>
    public GameDataExecution? GetGameDataExecutionByWeaponType(WeaponType weaponType, Rarity rarity) =>
        First(Executions, row => row.WeaponType == weaponType && row.Rarity == rarity,
            "Execution [{0}, {1}] not found in gamedata", weaponType, rarity);
    /// <summary>
    /// The key is PresetID, so callers pass the id of a preset.
    /// </summary>
    public GameDataCharacterCustomization? GetCharacterCustomizationByID(string id) =>
        First(CharacterCustomizations, row => row.PresetID == id, "Cannot find character customization id : {0}", id);
    /// <summary>
    /// The key is the id of the skin set on sale. If several rows offered the same set, the first
    /// would be returned.
    /// </summary>
    public GameDataSkinShop? GetGameDataSkinShopByID(string id) =>
        First(SkinShopData, row => row.SkinSetID == id, "Skin shop [{0}] not found in gamedata", id);
    public GameDataXpBoost? GetGameDataXpBoostByID(string id) => First(XpBoosts, row => row.ID == id, "Xp boost id {0} not found", id);
    public GameDataCurrency? GetGameDataCurrencyByID(CurrencyID id) =>
        First(Currencies, row => row.CurrencyID == id, "Currency ID not found", id);
    public SubscriptionPackage? GetSubscriptionPackageByID(string id) =>
        First(SubscriptionPackages, row => row.SubscriptionID == id, "Cannot find the subscription package Id : {0}", id);
    public GameDataQuest? GetGameDataQuestByID(string id) =>
        First(Quests, row => row.ID == id, "Game data quest should not be null : {0}", id);
    /// <summary>
    /// Searches the sponsor table alone; an id from Quests ends in a report and null.
    /// </summary>
    public GameDataQuest? GetSponsorQuestByID(string id) =>
        First(SponsorQuests, row => row.ID == id, "Sponsor quest game data should not be null : {0}", id);
    public GameDataDailyQuest? GetGameDataDailyQuestByID(string id) =>
        First(DailyQuests, row => row.ID == id, "Game data daily quest should not be null : {0}", id);
    /// <summary>
    /// Only rows of the type Event count, so a quest of another type with the same QuestOrder is
    /// passed over.
    /// </summary>
    public GameDataQuest? GetGameDataTutorialQuestByOrder(int questOrder) =>
        First(Quests, row => row.QuestType == QuestType.Event && row.QuestOrder == questOrder,
            "Tutorial Quest Order[{0}] not found", questOrder);
    public GameDataLootbox? GetGameDataLootBoxByID(string id) => First(LootBoxes, row => row.Id == id, "GameData loot box not found", id);
    /// <summary>
    /// PvpRank is compared for equality. If a category has rows for ranks 1 and 5, asking for 3
    /// gives a report and null, not the box of rank 1.
    /// </summary>
    public GameDataLootbox? GetGameDataLootBoxByCategoryAndRank(LootBoxCategory category, int pvpRank) =>
        First(LootBoxes, row => row.Category == category && row.PvpRank == pvpRank, "GameData loot box not found", category, pvpRank);
    /// <summary>
    /// Silent, so a caller may ask for a rank beyond the table, such as the one after the highest,
    /// and take null as the answer.
    /// </summary>
    public PVPRank? GetPVPRankByValue(int rank) => PvpRanks.FirstOrDefault(row => row.Rank == rank);

    /// <summary>What a fighter shows for a perk; null for one that is not seen.</summary>
    public StatusEffectType? GetStatus(GameDataPerk perk) =>
        PerkStatuses.FirstOrDefault(row => row.Effect == perk.PerkEffect && (row.Group == "" || row.Group == perk.PerkGroup))?.Status;

    /// <summary>
    /// Goes by the enum value in the row's Scene.
    /// </summary>
    public BattleScene? GetBattleScene(PVPScene scene) =>
        First(BattleScenes, row => row.Scene == scene, "BattleScene data not found from scene name : {0}", scene);
    /// <summary>
    /// A rarity without a row gives null and no report, while a missing level in the next lookup is
    /// reported.
    /// </summary>
    public OverchargeSetting? GetOverchargeSettingByRarity(Rarity rarity) =>
        OverchargeSettingData.FirstOrDefault(row => row.Rarity == rarity);
    public OverchargeLevelData? GetOverchargeLevelDataByLevel(int level) =>
        First(OverchargeLevelData, row => row.Level == level, "Overcharge level data shouldn't be null. Level : {0}", level);
    public PerkPool? GetPerkPoolByID(string id) => First(PerkPools, row => row.PoolID == id, "Perk pool shouldn't be null. ID : {0}", id);
    public AIEquipmentPool? GetAIEquipmentPool(string poolID) =>
        First(AIEquipmentPools, row => row.ID == poolID, "AI equipment pool not found on id[{0}]", poolID);
    public AISkinPool? GetAISkinPool(string poolID) =>
        First(AISkinPools, row => row.PoolID == poolID, "AI Skin pool not found on id[{0}]", poolID);
    /// <summary>
    /// Finds a boss by the number of its computer opponent, not by an id of the boss.
    /// </summary>
    public BossData? GetBossDataByAINumber(int aiNumber) =>
        First(BossDataArray, row => row.AINumber == aiNumber, "BossData with the following AI number is not exist: {0}", aiNumber);
    public TutorialCheckpointData? GetTutorialCheckpointDataByCheckPoint(TutorialCheckpoint checkPoint) =>
        First(TutorialCheckpoints, row => row.Checkpoint == checkPoint, "No checkpoint found in tutorial checkpoints: {0}", checkPoint);
    /// <summary>
    /// LiveOpsID is the key of the live table. GetTournamentRuleDataByID searches
    /// TournamentRuleData by RuleID instead, so the two kinds of id cannot be exchanged.
    /// </summary>
    public TournamentRuleLiveops? GetTournamentRuleLiveOpsByID(string liveOpsID) =>
        First(TournamentRuleLiveOps, row => row.LiveOpsID == liveOpsID, "Tournament rule LiveOps ID {0} not found", liveOpsID);
    /// <summary>
    /// The same division as for the rules: LiveOpsID here, SpecialModeID in
    /// GetTournamentSpecialModeDataByID.
    /// </summary>
    public TournamentSpecialModeLiveops? GetTournamentSpecialModeLiveOpsByID(string liveOpsID) =>
        First(TournamentSpecialModeLiveOps, row => row.LiveOpsID == liveOpsID,
            "Tournament special mode LiveOps ID {0} not found", liveOpsID);
    public TournamentRuleData? GetTournamentRuleDataByID(string id) =>
        First(TournamentRuleData, row => row.RuleID == id, "Rule's id [{0}] not exist in GameData", id);
    public TournamentSpecialModeData? GetTournamentSpecialModeDataByID(string id) =>
        First(TournamentSpecialModeData, row => row.SpecialModeID == id, "SpecialMode's id [{0}] not exist in GameData", id);
    public TournamentClanRewardLiveOps? GetTournamentClanRewardDataByID(string id) =>
        First(TournamentClanRewardLiveOps, row => row.ClanRewardID == id, "ClanReward's id [{0}] not exist", id);
    public TournamentPlayerRewardLiveOps? GetTournamentPlayerRewardDataByID(string id) =>
        First(TournamentPlayerRewardLiveOps, row => row.PlayerRewardID == id, "PlayerReward's id [{0}] not exist", id);
    /// <summary>
    /// UpdateEvents can replace the row of a season, so ask again after a push instead of keeping
    /// the result.
    /// </summary>
    public SeasonPassData? GetSeasonPassDataByID(string seasonID) =>
        First(SeasonPassDataArray, row => row.SeasonID == seasonID, "Season Pass's id [{0}] not exist in GameData", seasonID);
    public SeasonPassReward? GetSeasonPassRewardByID(string rewardID) =>
        First(SeasonPassRewards, row => row.RewardID == rewardID, "Season Pass reward's id [{0}] not exist in GameData", rewardID);
    /// <summary>
    /// The level is not limited to the range of the table: one above the last row gives a report
    /// and null.
    /// </summary>
    public SeasonPassLevel? GetSeasonPassLevelByLevel(int level) =>
        First(SeasonPassLevels, row => row.SeasonLevel == level, "Season Pass level [{0}] not exist in GameData", level);
    public SeasonPassAction? GetSeasonPassActionByID(string actionID) =>
        First(SeasonPassActions, row => row.ActionID == actionID, "Season pass action id [{0}] not exist in GameData", actionID);
    public CampaignEpisodeData? GetCampaignEpisodeDataByID(string id) =>
        First(CampaignEpisodeDataArray, row => row.EpisodeID == id, "CampaignEpisodeData not found {0}", id);
    /// <summary>
    /// A miss appears in the report under the name CampaignLevelData, which helps when searching a
    /// log.
    /// </summary>
    public CampaignChapterData? GetCampaignChapterDataByID(string id) =>
        First(CampaignChapterDataArray, row => row.ChapterID == id, "CampaignLevelData not found {0}", id);
    public CampaignChallengeData? GetCampaignChallengeDataByID(string id) =>
        First(CampaignChallengeDataArray, row => row.ChallengeID == id, "CampaignChallengeData not found {0}", id);
    public CampaignChapterBranchData? GetCampaignChapterBranchDataByBranchID(string branchID) =>
        First(CampaignChapterBranchDataArray, row => row.BranchID == branchID, "Not found data for branch id [{0}]", branchID);
    /// <summary>
    /// For a caller that expects the campaign to exist. GetLoginCalendars does its own join
    /// instead, in which a record whose campaign is gone simply drops out.
    /// </summary>
    public GameDataDailyLoginCampaign? GetGameDataDailyLoginCampaignByCampaignId(string campaignId) =>
        First(DailyLoginCampaigns, row => row.Id == campaignId, "GameDataDailyLoginCampaign should not be null", campaignId);
    public BossFightClanReward? GetBossFightClanRewardByID(string id) =>
        First(BossFightClanRewards, row => row.ClanRewardID == id, "BossFightClanReward's id [{0}] not exist", id);
    /// <summary>
    /// Takes a BossSetID; the clan rewards of boss fights are found by ClanRewardID in the lookup
    /// before.
    /// </summary>
    public BossFightSet? GetBossFightSetByID(string id) =>
        First(BossFightSets, row => row.BossSetID == id, "BossFightSet's id [{0}] not exist", id);

    /// <summary>The first row that fits; when there is none, the report tells what was asked for.</summary>
    static T? First<T>(IEnumerable<T> table, Func<T, bool> fits, string report, params ReadOnlySpan<object?> asked) where T : class
    {
        // Stops at the first match. An empty table and one without a match both give null, which
        // the constraint to classes makes distinct from any row.
        var found = table.FirstOrDefault(fits);
        // The text is built only after a miss. It is a format string: "Level : {0}" asked with 12
        // becomes "Level : 12", and a literal brace in a new report must be doubled or the
        // formatting throws. The invariant culture keeps numbers the same on every device.
        if (found == null)
            Check.That(false, string.Format(CultureInfo.InvariantCulture, report, asked));
        // Null after a miss, if the check lets the call go on.
        return found;
    }
}
