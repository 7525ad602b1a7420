/*
 * Holds the game's tables in one object, which is read whole from JSON and then searched, merged
 * and turned into login calendars by the rest of the class. Read starts the work: the serializer
 * fills the members and calls OnDeserialized, which sorts two tables before a caller sees them.
 * Tables with an init setter stay as they were read, while those with a private setter are
 * replaced, in OnDeserialized or in the update methods. The updates assign new arrays and do not
 * write into old ones, and Snapshot depends on this, since its shallow copy shares the arrays.
 * Read carries nothing over from the data in force, so rows pushed earlier remain only if the new
 * document has them too.
 */
namespace Quenvar.Lirra.Data;

/// <summary>
/// All tables of the game, as the server sends them. A new document makes a new object; only the live configuration and
/// the products for real money are ever replaced by themselves.
/// </summary>
[LargeRecord]
public sealed partial class GameData : IJsonOnDeserialized
{
    public const string DefaultLanguageCode = "en";

    [JsonPropertyName("version")] public string Version { get; init; } = "";
    /// <summary>
    /// JsonInclude lets the serializer use the private setter; without it the products in the
    /// document would be passed over and the table would stay empty. The same holds for the other
    /// members that carry it.
    /// </summary>
    [JsonPropertyName("game_products"), JsonInclude] public GameProduct[] GameProducts { get; private set; } = [];
    [JsonPropertyName("asset_bundles")] public AssetBundleConfig AssetBundle { get; init; } = new();

    [JsonPropertyName("achievement")] public GameDataAchievement[] Achievements { get; init; } = [];
    [JsonPropertyName("cards")] public GameDataCard[] Cards { get; init; } = [];
    [JsonPropertyName("cards_level")] public GameDataCardLevel[] CardsLevels { get; init; } = [];
    /// <summary>
    /// A row is tied to its card by GameDataID, the key that GetCardActionsConfig searches. A card
    /// without a row here gets a report and null there.
    /// </summary>
    [JsonPropertyName("cards_configuration")] public CardActionsConfig[] CardActionsConfigs { get; init; } = [];
    [JsonPropertyName("equipment_armor")] public GameDataEquipmentArmor[] EquipmentArmors { get; init; } = [];
    [JsonPropertyName("equipment_skin_armor")] public GameDataEquipmentArmor[] EquipmentSkinArmors { get; init; } = [];
    [JsonPropertyName("equipment_level")] public GameDataEquipmentLevel[] EquipmentLevels { get; init; } = [];
    /// <summary>
    /// MinValue and MaxValue are what a description shows for "{range}" when no rolled value is
    /// given. With the type percent both are multiplied by 100 first, so 0.05 and 0.1 are written
    /// as 5 and 10.
    /// </summary>
    [JsonPropertyName("equipment_perks")] public GameDataEquipmentPerk[] EquipmentPerks { get; init; } = [];
    [JsonPropertyName("equipment_weapon")] public GameDataEquipmentWeapon[] EquipmentWeapons { get; init; } = [];
    /// <summary>
    /// Has the row type of the ordinary weapons but is searched apart from them:
    /// GetEquipmentWeaponById does not look here.
    /// </summary>
    [JsonPropertyName("equipment_skin_weapon")] public GameDataEquipmentWeapon[] EquipmentSkinWeapons { get; init; } = [];
    [JsonPropertyName("equipment_skin_set")] public GameDataEquipmentSkinSet[] EquipmentSkinSets { get; init; } = [];
    [JsonPropertyName("full_body_skin_set")] public GameDataFullBodySkinSet[] EquipmentFullBodySkinSets { get; init; } = [];
    [JsonPropertyName("equipment_full_body_skin")] public GameDataEquipment[] EquipmentFullBodySkins { get; init; } = [];
    [JsonPropertyName("equipment_starting_rank")] public GameDataEquipmentStartingRank[] EquipmentStartingRanks { get; init; } = [];
    [JsonPropertyName("perk_pool")] public PerkPool[] PerkPools { get; init; } = [];
    /// <summary>
    /// Row order matters. GetStatus takes the first row whose Effect fits and whose Group is either
    /// empty or that of the perk, so a row with an empty Group fits every group and must stand
    /// behind the rows for single groups of the same effect, or it hides them.
    /// </summary>
    [JsonPropertyName("perk_status")] public PerkStatus[] PerkStatuses { get; init; } = [];
    [JsonPropertyName("ai_equipment")] public AIEquipment[] AIEquipments { get; init; } = [];
    [JsonPropertyName("ai_equipment_pool")] public AIEquipmentPool[] AIEquipmentPools { get; init; } = [];
    [JsonPropertyName("ai_skin_pool")] public AISkinPool[] AISkinPools { get; init; } = [];
    [JsonPropertyName("ai_config")] public AIConfig[] AIConfigs { get; init; } = [];
    [JsonPropertyName("ai_perks")] public GameDataAIPerk[] AIPerks { get; init; } = [];
    [JsonPropertyName("ai_initiate_weight")] public AIInitiateWeight[] AIInitiateWeights { get; init; } = [];
    [JsonPropertyName("ai_combo_weight")] public AIComboWeight[] AIComboWeights { get; init; } = [];
    [JsonPropertyName("ai_counter_weight")] public AICounterWeight[] AICounterWeight { get; init; } = [];
    [JsonPropertyName("ai_movesets")] public GameDataMoveset[] AIMovesets { get; init; } = [];
    [JsonPropertyName("ai_patterns")] public AIPattern[] AIPatterns { get; init; } = [];
    [JsonPropertyName("ai_selection")] public AISelection[] AISelections { get; init; } = [];
    [JsonPropertyName("tutorial_check_point")] public TutorialCheckpointData[] TutorialCheckpoints { get; init; } = [];
    /// <summary>
    /// GetDays takes LimitResetTime from here as the hours to subtract before it compares dates.
    /// With 5, a moment at 04:59 still counts to the day before and 05:00 begins the new one;
    /// monthly campaigns ignore it and use 0.
    /// </summary>
    [JsonPropertyName("game_config")] public GameConfig GameConfig { get; init; } = new();
    /// <summary>
    /// UpdateGameConfigLive replaces this object whole, so a reference kept from before an update
    /// goes on showing the old values.
    /// </summary>
    [JsonPropertyName("game_config_liveops"), JsonInclude] public GameConfigLive GameConfigLive { get; private set; } = new();
    /// <summary>
    /// JsonRequired makes a document without this member fail to read, so the data in force stays.
    /// An empty array is accepted: MaxPlayerLevel casts to int? so that Max gives null instead of
    /// throwing, and then returns 0. The rows need no order for it.
    /// </summary>
    [JsonPropertyName("player_level"), JsonRequired] public GameDataPlayerLevel[] PlayerLevels { get; init; } = [];
    [JsonPropertyName("pvp_ranks")] public PVPRank[] PvpRanks { get; init; } = [];
    [JsonPropertyName("matchmaking")] public PVPBracketData[] Matchmaking { get; init; } = [];
    /// <summary>
    /// Searched both by Id and by Category with PvpRank. Where several rows share a category and
    /// rank, the second search returns the one that stands first.
    /// </summary>
    [JsonPropertyName("loot_box")] public GameDataLootbox[] LootBoxes { get; init; } = [];
    [JsonPropertyName("shop_loot_box")] public GameDataShopLootBox[] ShopLootBox { get; init; } = [];
    [JsonPropertyName("soft_currency_shop")] public GameDataSoftCurrencyShop[] SoftCurrencyShop { get; init; } = [];
    [JsonPropertyName("currencies")] public GameDataCurrency[] Currencies { get; init; } = [];
    [JsonPropertyName("xp_boost")] public GameDataXpBoost[] XpBoosts { get; init; } = [];
    [JsonPropertyName("inventory_slots")] public GameDataInventorySlot[] InventorySlots { get; init; } = [];
    /// <summary>
    /// GetGameDataTutorialQuestByOrder picks its quests from this table too, by the type Event and
    /// QuestOrder, so a change of either value in a row also changes what that method finds.
    /// </summary>
    [JsonPropertyName("quests")] public GameDataQuest[] Quests { get; init; } = [];
    /// <summary>
    /// Rows of the same type as Quests, but with a lookup of their own: GetSponsorQuestByID
    /// searches only here and GetGameDataQuestByID only there.
    /// </summary>
    [JsonPropertyName("sponsor_quests")] public GameDataQuest[] SponsorQuests { get; init; } = [];
    [JsonPropertyName("daily_quests")] public GameDataDailyQuest[] DailyQuests { get; init; } = [];
    [JsonPropertyName("character_customization")] public GameDataCharacterCustomization[] CharacterCustomizations { get; init; } = [];
    [JsonPropertyName("emote")] public GameDataEmote[] Emotes { get; init; } = [];
    [JsonPropertyName("bg_image")] public GameDataBackground[] Backgrounds { get; init; } = [];
    [JsonPropertyName("emoticon")] public GameDataEmoticon[] Emoticons { get; init; } = [];
    [JsonPropertyName("intro_banner")] public GameDataIntroBanner[] IntroBanners { get; init; } = [];
    [JsonPropertyName("chat_bubble")] public GameDataChatBubble[] ChatBubbles { get; init; } = [];
    [JsonPropertyName("execution")] public GameDataExecution[] Executions { get; init; } = [];
    [JsonPropertyName("npc_level")] public GameDataNpcLevel[] NpcLevels { get; init; } = [];
    [JsonPropertyName("clan_badge")] public GameDataClanBadge[] ClanBadges { get; init; } = [];
    [JsonPropertyName("clan_strength")] public ClanStrengthData[] ClanStrength { get; init; } = [];
    [JsonPropertyName("country")] public GameDataCountry[] Countries { get; init; } = [];
    [JsonPropertyName("chat_activity")] public ChatActivity[] ChatActivity { get; init; } = [];
    [JsonPropertyName("chat_line")] public GameDataChatLine[] ChatLines { get; init; } = [];
    /// <summary>
    /// Required like the player levels. The private setter serves OnDeserialized, which leaves the
    /// rows in ascending order of Rarity whatever their order in the document.
    /// </summary>
    [JsonPropertyName("card_shuffling"), JsonRequired, JsonInclude]
    public DeckRarityChance[] DeckRarityChances { get; private set; } = [];
    /// <summary>
    /// UpdateEvents merges pushed rows into this table by TournamentID.
    /// </summary>
    [JsonPropertyName("tournament_data_liveops"), JsonInclude]
    public TournamentDataLiveOps[] TournamentDataLiveOps { get; private set; } = [];
    [JsonPropertyName("tournament_round_reward_liveops")]
    public TournamentRoundRewardLiveOps[] TournamentRoundRewardLiveOps { get; init; } = [];
    [JsonPropertyName("tournament_end_reward_liveops")] public TournamentEndRewardLiveOps[] TournamentEndRewardLiveOps { get; init; } = [];
    [JsonPropertyName("tournament_clan_reward_liveops")]
    public TournamentClanRewardLiveOps[] TournamentClanRewardLiveOps { get; init; } = [];
    [JsonPropertyName("tournament_player_reward_liveops")]
    public TournamentPlayerRewardLiveOps[] TournamentPlayerRewardLiveOps { get; init; } = [];
    [JsonPropertyName("tournament_rule_liveops")] public TournamentRuleLiveops[] TournamentRuleLiveOps { get; init; } = [];
    [JsonPropertyName("tournament_special_mode_liveops")]
    public TournamentSpecialModeLiveops[] TournamentSpecialModeLiveOps { get; init; } = [];
    [JsonPropertyName("tournament_rule")] public TournamentRuleData[] TournamentRuleData { get; init; } = [];
    [JsonPropertyName("tournament_special_mode")] public TournamentSpecialModeData[] TournamentSpecialModeData { get; init; } = [];
    [JsonPropertyName("news")] public NewsData[] NewsDatas { get; init; } = [];

    /// <summary>News of other types are not shown.</summary>
    [JsonPropertyName("active_news_type_array")] public NewsType[] ActiveNewsType { get; init; } = [];
    [JsonPropertyName("subscription")] public SubscriptionPackage[] SubscriptionPackages { get; init; } = [];
    /// <summary>
    /// Kept in ascending order of StartDate: OnDeserialized sorts after a read and UpdateEvents
    /// sorts again after a merge, since a new season would otherwise land at the end. Code that
    /// assigns this table must keep that order.
    /// </summary>
    [JsonPropertyName("season_data"), JsonInclude] public SeasonPassData[] SeasonPassDataArray { get; private set; } = [];
    [JsonPropertyName("season_level")] public SeasonPassLevel[] SeasonPassLevels { get; init; } = [];
    [JsonPropertyName("season_reward")] public SeasonPassReward[] SeasonPassRewards { get; init; } = [];
    [JsonPropertyName("season_actions")] public SeasonPassAction[] SeasonPassActions { get; init; } = [];
    /// <summary>
    /// UpdateEventLootboxes merges by ID and does not sort, so a new row comes last whatever its
    /// dates.
    /// </summary>
    [JsonPropertyName("event_loot_box_campaign"), JsonInclude] public EventLootBoxData[] EventLootboxes { get; private set; } = [];
    [JsonPropertyName("campaign_mode_episode")] public CampaignEpisodeData[] CampaignEpisodeDataArray { get; init; } = [];
    [JsonPropertyName("campaign_mode_chapter")] public CampaignChapterData[] CampaignChapterDataArray { get; init; } = [];
    [JsonPropertyName("campaign_mode_challenges")] public CampaignChallengeData[] CampaignChallengeDataArray { get; init; } = [];
    [JsonPropertyName("campaign_mode_branch")] public CampaignChapterBranchData[] CampaignChapterBranchDataArray { get; init; } = [];
    [JsonPropertyName("campaign_reward_pool")] public CampaignRewardPoolData[] CampaignRewardPoolArray { get; init; } = [];
    [JsonPropertyName("overcharge_setting")] public OverchargeSetting[] OverchargeSettingData { get; init; } = [];
    [JsonPropertyName("overcharge_level")] public OverchargeLevelData[] OverchargeLevelData { get; init; } = [];
    [JsonPropertyName("insufficient_soft_currency")] public InsufficientSoftCurrency[] InsufficientSoftCurrencyData { get; init; } = [];
    [JsonPropertyName("loot_box_chance")] public LootBoxChanceLevel[] LootBoxChanceLevelData { get; init; } = [];
    [JsonPropertyName("ai_names")] public GameDataAIName[] AINames { get; init; } = [];
    /// <summary>
    /// Merged by EventID in UpdateLuckyHours, which UpdateEvents does not call; lucky hours are
    /// pushed on their own.
    /// </summary>
    [JsonPropertyName("lucky_hour_liveops"), JsonInclude] public LuckyHourData[] LuckyHourDataArray { get; private set; } = [];
    [JsonPropertyName("ads_rewards")] public AdsRewardModel[] AdsRewardData { get; init; } = [];
    [JsonPropertyName("skin_set_shop")] public GameDataSkinShop[] SkinShopData { get; init; } = [];
    [JsonPropertyName("local_notification_offer")] public GameDataLocalNotificationOffer[] LocalNotificationOffers { get; init; } = [];
    [JsonPropertyName("face_shop")] public GameDataFaceShop[] FaceShopItems { get; init; } = [];
    /// <summary>
    /// GetLoginCalendars joins the player's records to these rows by Id and makes a calendar for
    /// each active match, so an Id that stood twice could give one record two calendars. The merge
    /// in UpdateEvents groups by Id and leaves one row for each.
    /// </summary>
    [JsonPropertyName("daily_login_campaign"), JsonInclude]
    public GameDataDailyLoginCampaign[] DailyLoginCampaigns { get; private set; } = [];
    /// <summary>
    /// One table for the rewards of the campaigns. GetDays picks those whose Id the campaign lists,
    /// sorts them by Day and drops days beyond the campaign's length, so a reward for day 31 does
    /// not appear in a month of 30 days.
    /// </summary>
    [JsonPropertyName("daily_login_rewards")] public GameDataDailyLoginReward[] DailyLoginReward { get; init; } = [];
    [JsonPropertyName("autoplay_ai_pvp_rank")] public GameDataAutoPlayAiPvpRank[] AutoPlayAiPvpRanks { get; init; } = [];
    [JsonPropertyName("user_segment")] public UserSegmentData[] UserSegments { get; init; } = [];
    [JsonPropertyName("publisher_config")] public PublisherConfig[] PublisherConfigs { get; init; } = [];
    /// <summary>
    /// UpdateEvents merges pushed rows by BossEventID.
    /// </summary>
    [JsonPropertyName("boss_event_liveops"), JsonInclude] public BossFightGameData[] BossFightGameData { get; private set; } = [];
    [JsonPropertyName("boss_event_reward_liveops")] public BossFightClanReward[] BossFightClanRewards { get; init; } = [];
    [JsonPropertyName("boss_event_set_liveops")] public BossFightSet[] BossFightSets { get; init; } = [];
    [JsonPropertyName("boss_data")] public BossData[] BossDataArray { get; init; } = [];
    [JsonPropertyName("get_stronger_suggestions")] public GetStrongerConfig[] GetStrongerGameData { get; init; } = [];
    [JsonPropertyName("battle_scene")] public BattleScene[] BattleScenes { get; init; } = [];

    /// <summary>The highest level that a player can reach.</summary>
    [JsonIgnore] public int MaxPlayerLevel => PlayerLevels.Max(level => (int?)level.PlayerLevel) ?? 0;

    /// <summary>The same tables in an object of its own, which later live updates of this one leave as it is.</summary>
    public GameData Snapshot() => (GameData)MemberwiseClone();

    /// <summary>Puts a new live configuration in the place of the old one; without one the old one stays.</summary>
    public void UpdateGameConfigLive(GameConfigLive? gameConfigLive)
    {
        // The result of the check decides, so null leaves the old configuration in force. The
        // compiler cannot infer from the call that the value is not null, hence the "!" below.
        if (Check.That(gameConfigLive != null, "Updated config data cannot be null"))
            GameConfigLive = gameConfigLive!;
    }

    /// <summary>Puts changed products in the place of the old ones and new ones behind them; returns the new ones.</summary>
    public GameProduct[] UpdateGameProducts(GameProduct[] updated)
    {
        // Collected before GameProducts is assigned, since new means absent from the old table.
        // With A and B known and an update of B and C, only C is new.
        var known = GameProducts.Select(product => product.ProductID).ToHashSet();
        // Made an array at once because it is used twice, as the tail of the new table and as the
        // result.
        GameProduct[] added = [.. updated.Where(product => !known.Contains(product.ProductID))];
        // Known products keep their places. If the update names one more than once, its last row
        // wins; one that it does not name stays as it is. From A, B and an update of B and C comes
        // A, the new B, C.
        GameProducts =
        [
            .. GameProducts.Select(product => updated.LastOrDefault(newer => newer.ProductID == product.ProductID) ?? product),
            .. added,
        ];
        // Holds only the products that were unknown before, so an update that merely changes known
        // ones returns an empty array.
        return added;
    }

    /// <summary>Reads a new document; one that is damaged is reported and leaves the one in force.</summary>
    public static GameData? Read(ReadOnlySpan<byte> document, GameData? inForce)
    {
        // A JsonException covers broken syntax, a value of the wrong type and a missing required
        // member. Other exceptions are not caught here and reach the caller.
        try
        {
            // When the text yields no object, as the JSON literal null does, the data in force is
            // returned without a report.
            return JsonText.Read<GameData>(document) ?? inForce;
        }
        catch (System.Text.Json.JsonException failure)
        {
            // Only the message is logged, not the document.
            EngineLog.Error($"Game data cannot be read: {failure.Message}");
            // The very object passed in, so a caller can tell by reference that nothing was
            // replaced. It is null when no data was in force yet, as at a first read.
            return inForce;
        }
    }

    /// <summary>
    /// The serializer calls this once the members are set, so it can rely on both tables being
    /// filled. An object made in code does not pass through here.
    /// </summary>
    void IJsonOnDeserialized.OnDeserialized()
    {
        // OrderBy is stable: seasons with the same StartDate keep their order in the document.
        SeasonPassDataArray = [.. SeasonPassDataArray.OrderBy(season => season.StartDate)];
        // Sorted only here, as no update method replaces this table.
        DeckRarityChances = [.. DeckRarityChances.OrderBy(chance => chance.Rarity)];
    }
}
