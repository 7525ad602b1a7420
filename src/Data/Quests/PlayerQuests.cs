namespace Quenvar.Lirra.Data;

/// <summary>What the objective of a quest names.</summary>
public enum QuestObjectiveType { Card, Equipment }

/// <summary>How far a quest is. A completed one waits for its timer to be started, then for the time itself.</summary>
public enum QuestState { Active, Completed, Waiting, Unlocked }

/// <summary>A quest that a player has.</summary>
public sealed class PlayerQuest : PlayerRecord
{
    [JsonPropertyName("player_id")] public string PlayerID { get; set; } = "";
    [JsonPropertyName("quest_database_id")] public string QuestDbID { get; set; } = "";
    [JsonPropertyName("quest_game_data_id")] public string GameDataID { get; set; } = "";
    [JsonPropertyName("quest_type_progress")] public int QuestTypeProgress { get; set; }
    [JsonPropertyName("quest_order")] public int QuestOrder { get; set; }
    [JsonPropertyName("start_timestamp")] public DateTime SearchStartTimeStamp { get; set; }
    [JsonPropertyName("end_timestamp")] public DateTime SearchEndTimeStamp { get; set; }
    [JsonPropertyName("created_at")] public DateTime CreateAt { get; set; }

    /// <summary>A copy of the game data's objective value.</summary>
    [JsonPropertyName("quest_objective_value")] public string QuestObjectiveValue { get; set; } = "";
    [JsonPropertyName("quest_objective_type")] public QuestObjectiveType? QuestObjectiveType { get; set; }
    [JsonPropertyName("is_event")] public bool IsEventQuest { get; set; }

    /// <summary>When the reward can be taken, once its timer runs.</summary>
    [JsonPropertyName("reward_unlocked_at")] public DateTime? UnlockedTime { get; set; }
    [JsonPropertyName("is_new")] public bool IsNew { get; set; }

    /// <summary>Only sponsors' quests have one.</summary>
    [JsonPropertyName("coupon")] public SponsorCouponData? CouponData { get; set; }

    protected internal override string Key => QuestDbID;
    [JsonIgnore] public bool IsSponsorQuest => CouponData != null;

    public GameDataQuest? GetData(GameData data) =>
        IsSponsorQuest ? data.GetSponsorQuestByID(GameDataID) : data.GetGameDataQuestByID(GameDataID);

    /// <summary>False for a quest that is missing from the game data.</summary>
    public bool IsCompleted(GameData data) => QuestTypeProgress >= GetData(data)?.QuestTypeAmount;

    /// <summary>The share that is done; more than 1 when the player did more than was asked.</summary>
    public float GetProgress(GameData data) =>
        GetData(data) is { QuestTypeAmount: > 0 } quest ? (float)QuestTypeProgress / quest.QuestTypeAmount : 0;

    /// <summary>A box without an unlock time can be claimed as soon as the quest is completed.</summary>
    public QuestState GetQuestState(GameData data, DateTime now) =>
        !IsCompleted(data) ? QuestState.Active
        : GetUnlockRemainingTime(data, now) <= TimeSpan.Zero ? QuestState.Unlocked
        : UnlockedTime == null ? QuestState.Completed : QuestState.Waiting;

    public TimeSpan GetTotalUnlockTime(GameData data) => TimeSpan.FromSeconds(GetData(data)?.RewardUnlockTime ?? 0);
    public TimeSpan GetUnlockRemainingTime(GameData data, DateTime now) => UnlockedTime - now ?? GetTotalUnlockTime(data);

    /// <summary>How long the timer would run if it were started now; a lucky hour shortens it.</summary>
    public TimeSpan GetUnlockDuration(GameData data, DateTime now) =>
        GetTotalUnlockTime(data) / data.GetLuckyMultiplier(LuckyHourType.ReduceQuestTime, now);

    public bool IsCombatTutorialQuest(GameData data) => GameDataID == data.GameConfig.CombatTutorialQuestID;

    /// <summary>The hard currency for claiming now: a price for each begun step of the remaining time. The first quest is free.</summary>
    public int GetFastForwardPrice(GameData data, DateTime now)
    {
        var steps = (int)Math.Ceiling(GetUnlockRemainingTime(data, now).TotalMinutes / data.GameConfig.QuestFastForwardTime);
        return IsCombatTutorialQuest(data) ? 0 : Math.Max(0, steps) * data.GameConfig.QuestFastForwardPrice;
    }

    /// <summary>The time until a sponsor's coupon expires; zero without a coupon.</summary>
    public TimeSpan GetExpiredRemainingTime(DateTime now) => CouponData?.ExpiredTime is { } end && end > now ? end - now : TimeSpan.Zero;

    public bool IsRerollable(LirraUser owner, GameData data, DateTime now) =>
        !IsCompleted(data) && !IsEventQuest && owner.CanRerollQuest(data, now);
}

/// <summary>One of today's daily quests.</summary>
public sealed class PlayerDailyQuest : PlayerRecord
{
    [JsonPropertyName("quest_game_data_id")] public string GameDataID { get; set; } = "";
    [JsonPropertyName("quest_type_progress")] public int QuestTypeProgress { get; set; }
    [JsonPropertyName("quest_objective_value")] public string QuestObjectiveValue { get; set; } = "";
    [JsonPropertyName("quest_objective_type")] public QuestObjectiveType? QuestObjectiveType { get; set; }
    [JsonPropertyName("is_new")] public bool IsNew { get; set; }
    [JsonPropertyName("slot")] public int Slot { get; set; }
    [JsonPropertyName("claimed")] public bool Claimed { get; set; }

    protected internal override string Key => GameDataID;

    public GameDataDailyQuest? GetGameData(GameData data) => data.GetGameDataDailyQuestByID(GameDataID);
    public bool IsCompleted(GameData data) => QuestTypeProgress >= GetGameData(data)?.QuestTypeAmount;
}
