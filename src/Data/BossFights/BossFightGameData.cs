/*
 * Holds a clan boss fight and its sets as data rows, and works out what they mean for one moment
 * and one member. GetEventPhase turns the clock into a phase, which GetMilestones takes as an
 * argument together with the clan's kill times and the member's join time and claims.
 * GetMilestones gets its sets from GetBossFightSetArray, whose sorting by SetOrder decides which
 * set counts as the last. The records store no progress, so all of it has to be passed in.
 */
namespace Quenvar.Lirra.Data;

/// <summary>The phases of a boss fight by the server's clock.</summary>
public enum BossFightPhase { None, WaitingToStart, Start, Processing, Rewarding, End }

/// <summary>A clan's boss fight: its days, its bosses and its rewards.</summary>
public sealed record BossFightGameData : IClanEvent
{
    [JsonPropertyName("boss_event_id")] public string BossEventID { get; init; } = "";
    [JsonPropertyName("localization_name"), Text] public string LocalizationName { get; init; } = "";
    [JsonPropertyName("localization_story"), Text] public string LocalizationStory { get; init; } = "";
    [JsonPropertyName("boss_event_banner")] public string BannerURL { get; init; } = "";
    [JsonPropertyName("boss_event_banner_black")] public string BannerBlackURL { get; init; } = "";
    [JsonPropertyName("start_date"), EventStart] public DateTime StartDate { get; init; }
    /// <summary>
    /// Rewarding begins at this very moment, and fighting stops earlier: with an end at 12:00 and
    /// 10 processing minutes, Start lasts until 11:50 and Processing covers 11:50 up to 12:00.
    /// </summary>
    [JsonPropertyName("end_date"), EventEnd] public DateTime EndDate { get; init; }
    /// <summary>
    /// A number of days after EndDate, not a date; at 0 the Rewarding phase is empty and End
    /// follows at once.
    /// </summary>
    [JsonPropertyName("reward_receive_deadline")] public int RewardReceiveDeadline { get; init; }
    /// <summary>
    /// The order of the ids has no effect, because GetBossFightSetArray sorts by SetOrder; an id
    /// without a set row is silently left out.
    /// </summary>
    [JsonPropertyName("boss_set"), CommaText, RowOf("boss_event_set_liveops")] public string[] BossSets { get; init; } = [];
    [JsonPropertyName("clan_reward"), CommaText, RowOf("boss_event_reward_liveops")] public string[] ClanRewards { get; init; } = [];
    [JsonPropertyName("milestone_reward_type"), RewardKind("milestone_reward_id", "milestone_reward_category")]
    public RewardType? MilestoneRewardType { get; init; }
    [JsonPropertyName("milestone_reward_id")] public string MilestoneRewardID { get; init; } = "";
    [JsonPropertyName("milestone_reward_amount")] public int MilestoneRewardAmount { get; init; }
    [JsonPropertyName("milestone_reward_category")] public LootBoxCategory? MilestoneLootboxCategory { get; init; }
    /// <summary>
    /// Counted from the SetOrder of the last set; zero or less means that there are no milestones
    /// beyond the sets.
    /// </summary>
    [JsonPropertyName("milestone_reward_interval")] public int MilestoneRewardInterval { get; init; }
    [JsonPropertyName("attempt_amount")] public int MaxBattleAttempt { get; init; }
    [JsonPropertyName("attempt_recharge_limit")] public int MaxRechargeAmount { get; init; }
    [JsonPropertyName("attempt_recharge_price")] public int RechargePrice { get; init; }

    string IClanEvent.ID => BossEventID;

    /// <summary>
    /// Pays for the milestones beyond the last set; each set brings its own reward for its first
    /// clearing.
    /// </summary>
    [JsonIgnore] public BaseEventReward MilestoneReward =>
        BaseEventReward.Of(MilestoneRewardType, MilestoneRewardID, MilestoneRewardAmount, MilestoneLootboxCategory);

    /// <summary>The phase at a moment; the last minutes of the event are reserved for counting scores.</summary>
    public BossFightPhase GetEventPhase(DateTime now, int processingMinutes) =>
        now < StartDate ? BossFightPhase.WaitingToStart
        : now < EndDate.AddMinutes(-processingMinutes) ? BossFightPhase.Start
        : now < EndDate ? BossFightPhase.Processing
        : now < GetRewardingEndDate() ? BossFightPhase.Rewarding
        : BossFightPhase.End;

    /// <summary>
    /// The first moment that no longer belongs to Rewarding, since GetEventPhase compares with
    /// "less than".
    /// </summary>
    public DateTime GetRewardingEndDate() => EndDate.AddDays(RewardReceiveDeadline);

    /// <summary>The sets of the event, in the order in which they are fought.</summary>
    public BossFightSet[] GetBossFightSetArray(GameData data) =>
        [.. data.BossFightSets.Where(set => BossSets.Contains(set.BossSetID)).OrderBy(set => set.SetOrder)];

    /// <summary>What the clans get for their final places, the best places first.</summary>
    public BossFightClanReward[] GetClanRewardDataArray(GameData data) =>
        [.. ClanRewards.Select(data.GetBossFightClanRewardByID).OfType<BossFightClanReward>().OrderBy(row => row.LeaderboardRankMin)];

    /// <summary>A member's milestones: one for each set, then one for every few further sets that the clan has cleared.</summary>
    /// <param name="killed">When the clan cleared each set, by its number.</param>
    public List<BossFightClaimMilestoneReward> GetMilestones(GameData data, BossFightPhase phase, IReadOnlyDictionary<int, DateTime> killed,
        DateTime joinTime, ICollection<int> claimed)
    {
        // Binds both the sorted array and its last element, which the further milestones build on;
        // without sets there is nothing to count from.
        if (GetBossFightSetArray(data) is not [.., var last] sets)
            return [];
        // With a last SetOrder of 5 and an interval of 3, the numbers 8, 11 and 14 pass, but just
        // those that the clan has already cleared. The interval is tested before the remainder is
        // taken, as a zero would otherwise throw.
        var further = killed.Keys.Order().Where(number =>
            number > last.SetOrder && MilestoneRewardInterval > 0 && (number - last.SetOrder) % MilestoneRewardInterval == 0);
        // Sets appear even while they are uncleared, with the status Lock. Further milestones come
        // from the kill times, so they show up once reached, and they carry the last set next to
        // the event's own reward.
        return
        [
            .. sets.Select(set => new BossFightClaimMilestoneReward(set.SetOrder, set, set.MilestoneReward, GetStatus(set.SetOrder))),
            .. further.Select(number => new BossFightClaimMilestoneReward(number, last, MilestoneReward, GetStatus(number))),
        ];

        // The order of the tests matters: outside Start to Rewarding even a claimed milestone is
        // Disable, and a claimed one is reported before the kill time is looked at. The range test
        // relies on the order in which BossFightPhase declares its members. Joining at the exact
        // moment of the kill still counts as being there.
        BossFightClaimStatus GetStatus(int number) =>
            phase is < BossFightPhase.Start or > BossFightPhase.Rewarding ? BossFightClaimStatus.Disable
            : claimed.Contains(number) ? BossFightClaimStatus.Claimed
            : !killed.TryGetValue(number, out var time) ? BossFightClaimStatus.Lock
            : joinTime <= time ? BossFightClaimStatus.Claimable
            : BossFightClaimStatus.Disable;
    }
}

/// <summary>Up to three bosses that are fought together.</summary>
public sealed record BossFightSet
{
    [JsonPropertyName("boss_set_id")] public string BossSetID { get; init; } = "";
    /// <summary>
    /// Zero marks an empty place; GetBossIDs leaves it out.
    /// </summary>
    [JsonPropertyName("boss_1"), RowOf("boss_data")] public int Boss1ID { get; init; }
    [JsonPropertyName("boss_2"), RowOf("boss_data")] public int Boss2ID { get; init; }
    [JsonPropertyName("boss_3"), RowOf("boss_data")] public int Boss3ID { get; init; }
    [JsonPropertyName("localization_name"), Text] public string BossSetName { get; init; } = "";
    [JsonPropertyName("milestone_reward_type"), RewardKind("milestone_reward_id", "milestone_reward_category")]
    public RewardType? MilestoneRewardType { get; init; }
    [JsonPropertyName("milestone_reward_id")] public string MilestoneRewardID { get; init; } = "";
    [JsonPropertyName("milestone_reward_amount")] public int MilestoneRewardAmount { get; init; }
    [JsonPropertyName("milestone_reward_category")] public LootBoxCategory? MilestoneLootboxCategory { get; init; }
    [JsonPropertyName("respawn_time")] public int RespawnTime { get; init; }
    /// <summary>
    /// Serves both as the sort key and as the number under which kill times and claims are looked
    /// up, so two sets of one event with the same value would share one status.
    /// </summary>
    [JsonPropertyName("set_order")] public int SetOrder { get; init; }

    /// <summary>
    /// Places 12, 0 and 7 give [12, 7], so an index in the result need not match the number of the
    /// place.
    /// </summary>
    public int[] GetBossIDs() => [.. new[] { Boss1ID, Boss2ID, Boss3ID }.Where(id => id != 0)];

    [JsonIgnore] public BaseEventReward MilestoneReward =>
        BaseEventReward.Of(MilestoneRewardType, MilestoneRewardID, MilestoneRewardAmount, MilestoneLootboxCategory);
}
