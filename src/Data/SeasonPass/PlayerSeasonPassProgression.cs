/*
 * Keeps one player's standing in one season and derives from it what can be claimed and which
 * experience values apply. A reward is judged from the level, the premium flag and the claimed
 * dictionary of its tier, and GetClaimable applies that judgement to a whole track. The object is
 * mutable and changes nothing by itself: callers set its properties. The experience lookups go
 * through GameData and give 0 when no row is found.
 */
namespace Quenvar.Lirra.Data;

/// <summary>How far a player is in a season.</summary>
public sealed class PlayerSeasonPassProgression
{
    [JsonPropertyName("season_id")] public string SeasonID { get; set; } = "";
    [JsonPropertyName("season_xp")] public int SeasonXp { get; set; }
    [JsonPropertyName("daily_season_xp_gained")] public int DailyXpGained { get; set; }
    [JsonPropertyName("season_level")] public int Level { get; set; }
    [JsonPropertyName("is_premium_tier_unlocked")] public bool IsPremiumTierUnlocked { get; set; }
    [JsonPropertyName("is_all_rewards_claimed")] public bool IsAllRewardsClaimed { get; set; }
    /// <summary>
    /// Keyed by season level, one dictionary per tier. A level without an entry counts as
    /// unclaimed, just like one stored as false.
    /// </summary>
    [JsonPropertyName("claimed_premium_rewards")] public Dictionary<int, bool> ClaimedPremiumRewards { get; set; } = [];
    [JsonPropertyName("claimed_free_rewards")] public Dictionary<int, bool> ClaimedFreeRewards { get; set; } = [];

    public SeasonPassTier GetTier() => IsPremiumTierUnlocked ? SeasonPassTier.Premium : SeasonPassTier.Free;
    /// <summary>
    /// Hands out the stored dictionary itself, so writing to the result changes this progression.
    /// </summary>
    public Dictionary<int, bool> GetClaimed(SeasonPassTier tier) =>
        tier == SeasonPassTier.Free ? ClaimedFreeRewards : ClaimedPremiumRewards;
    public bool IsRewardClaimed(SeasonPassItem item) => GetClaimed(item.Tier).GetValueOrDefault(item.Level);

    /// <summary>
    /// The order of the tests decides which lock is reported. At level 4 without premium, a premium
    /// item of level 5 is LevelLocked; at level 5 it becomes TierLocked; once premium is unlocked
    /// it is Claimable, or Claimed if the premium dictionary holds true for 5.
    /// </summary>
    public SeasonPassRewardState GetRewardState(SeasonPassItem item) =>
        Level < item.Level ? SeasonPassRewardState.LevelLocked
        : item.Tier == SeasonPassTier.Premium && !IsPremiumTierUnlocked ? SeasonPassRewardState.TierLocked
        : IsRewardClaimed(item) ? SeasonPassRewardState.Claimed : SeasonPassRewardState.Claimable;

    /// <summary>
    /// Keeps the order of the track, with free before premium within a level. Empty cells must be
    /// dropped here, because GetRewardState does not look at whether there is a reward.
    /// </summary>
    public SeasonPassItem[] GetClaimable(IEnumerable<SeasonPassReward> track) =>
        [.. track.SelectMany(row => row.GetItems())
            .Where(item => !item.IsEmpty && GetRewardState(item) == SeasonPassRewardState.Claimable)];

    /// <summary>How many levels one purchase gives now.</summary>
    public int GetTotalAdditionalLevel(SeasonPassData season) => Math.Min(season.SeasonLevelMax - Level, season.AdditionalLevelAmount);

    public int GetCurrentLevelXPRequired(GameData data) => data.GetSeasonPassLevelByLevel(Level)?.XpRequired ?? 0;

    /// <summary>The experience of the next level; at the last one, its own.</summary>
    public int GetNextLevelXPRequired(GameData data) =>
        data.GetSeasonPassLevelByLevel(Math.Min(Level + 1, data.GetSeasonPassDataByID(SeasonID)?.SeasonLevelMax ?? Level))?.XpRequired ?? 0;
}
