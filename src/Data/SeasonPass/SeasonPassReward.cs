/*
 * Defines the rows of a reward track and the actions that earn season experience. Each reward row
 * holds a free and a premium reward side by side in flat columns, which GetReward turns into a
 * RewardData for one tier and GetItems into two cells. Those cells are what
 * PlayerSeasonPassProgression judges and filters. An action row joins a kind of deed to the
 * experience it earns.
 */
namespace Quenvar.Lirra.Data;

/// <summary>What a level of the season gives in each row.</summary>
public sealed record SeasonPassReward
{
    /// <summary>
    /// Names the track, not the row: rows with the same id form one track, told apart by their
    /// level.
    /// </summary>
    [JsonPropertyName("season_reward_id")] public string RewardID { get; init; } = "";
    /// <summary>
    /// Also the key under which a claim is recorded, in the dictionary of its tier.
    /// </summary>
    [JsonPropertyName("season_level"), RowOf("season_level")] public int SeasonLevel { get; init; }
    /// <summary>
    /// Null means that the free cell is empty, whatever the id and amount say, since
    /// SeasonPassItem.IsEmpty tests the type alone. The premium type works the same way.
    /// </summary>
    [JsonPropertyName("free_reward_type"), RewardKind("free_reward_id", "free_reward_category")]
    public RewardType? FreeRewardType { get; init; }
    [JsonPropertyName("free_reward_id")] public string FreeRewardID { get; init; } = "";
    [JsonPropertyName("free_reward_amount")] public int FreeRewardAmount { get; init; }
    [JsonPropertyName("free_reward_category")] public LootBoxCategory? FreeRewardCategory { get; init; }
    [JsonPropertyName("premium_reward_type"), RewardKind("premium_reward_id", "premium_reward_category")]
    public RewardType? PremiumRewardType { get; init; }
    [JsonPropertyName("premium_reward_id")] public string PremiumRewardID { get; init; } = "";
    [JsonPropertyName("premium_reward_amount")] public int PremiumRewardAmount { get; init; }
    [JsonPropertyName("premium_reward_category")] public LootBoxCategory? PremiumRewardCategory { get; init; }

    /// <summary>
    /// Any tier other than Free takes the premium columns, so a third tier would silently get
    /// premium rewards.
    /// </summary>
    public RewardData GetReward(SeasonPassTier tier) => tier == SeasonPassTier.Free
        ? new(FreeRewardType, FreeRewardID, FreeRewardAmount) { Category = FreeRewardCategory }
        : new(PremiumRewardType, PremiumRewardID, PremiumRewardAmount) { Category = PremiumRewardCategory };

    /// <summary>
    /// Returns both cells, free first, even when one has no reward; callers that need real rewards
    /// must check IsEmpty, as GetClaimable does.
    /// </summary>
    public SeasonPassItem[] GetItems() => [new(SeasonPassTier.Free, this), new(SeasonPassTier.Premium, this)];
}

/// <summary>What earns season experience.</summary>
public sealed class SeasonPassActionSetting : QVStringEnum<SeasonPassActionSetting>
{
    /// <summary>
    /// The strings are the values that stand in the data, so changing one breaks the match with
    /// rows that use it.
    /// </summary>
    public static readonly SeasonPassActionSetting WinPvpGames = new("win_pvp_games");
    public static readonly SeasonPassActionSetting WinPveGames = new("win_pve_games");
    public static readonly SeasonPassActionSetting WinClanTournamentGames = new("win_clan_tournament_games");
    public static readonly SeasonPassActionSetting CompleteQuest = new("complete_quest");
    public static readonly SeasonPassActionSetting EnhanceEquipment = new("enhance_equipment");
    public static readonly SeasonPassActionSetting UpgradeCard = new("upgrade_card");

    SeasonPassActionSetting(string value) : base(value) { }
}

/// <summary>Something to do for season experience.</summary>
public sealed record SeasonPassAction
{
    [JsonPropertyName("season_action_id")] public string ActionID { get; init; } = "";
    [JsonPropertyName("localization_name"), Text] public string LocalizationName { get; init; } = "";
    [JsonPropertyName("localization_desc"), Text] public string LocalizationDesc { get; init; } = "";
    [JsonPropertyName("season_action_setting")] public SeasonPassActionSetting? ActionSetting { get; init; }
    [JsonPropertyName("season_action_xp")] public int ActionXp { get; init; }
    /// <summary>
    /// GetSeasonActions sorts by this in ascending order; actions with equal values keep their
    /// order in the table.
    /// </summary>
    [JsonPropertyName("sort_order")] public int SortOrder { get; init; }
}
