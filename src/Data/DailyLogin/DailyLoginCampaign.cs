namespace Quenvar.Lirra.Data;

/// <summary>The kinds of login calendar.</summary>
public sealed class DailyLoginRewardType : QVStringEnum<DailyLoginRewardType>
{
    public static readonly DailyLoginRewardType All = new("all");
    public static readonly DailyLoginRewardType NewPlayer = new("new_player");
    public static readonly DailyLoginRewardType Monthly = new("monthly");
    public static readonly DailyLoginRewardType Seasonal = new("seasonal");

    DailyLoginRewardType(string value) : base(value) { }
}

/// <summary>A login calendar with a reward for each day.</summary>
public sealed record GameDataDailyLoginCampaign
{
    [JsonPropertyName("campaign_id")] public string Id { get; init; } = "";
    [JsonPropertyName("localization_name"), Text] public string LocalizationName { get; init; } = "";
    [JsonPropertyName("localization_desc"), Text] public string LocalizationDesc { get; init; } = "";
    [JsonPropertyName("rewards"), CommaText, RowOf("daily_login_rewards")] public string[] Rewards { get; init; } = [];
    [JsonPropertyName("campaign_type")] public DailyLoginRewardType? CampaignType { get; init; }

    /// <summary>Days; a newcomer's calendar counts them from the newcomer's own first day.</summary>
    [JsonPropertyName("duration")] public int Duration { get; init; }
    [JsonPropertyName("start_date"), EventStart] public DateTime StartDate { get; init; }
    [JsonPropertyName("end_date"), EventEnd] public DateTime EndDate { get; init; }
    [JsonPropertyName("reward_reclaim_currency_id")] public CurrencyID? ReClaimCurrencyType { get; init; }
    [JsonPropertyName("reward_reclaim_amount")] public long ReClaimCurrencyAmount { get; init; }
    [JsonPropertyName("remote_background"), PackedJson]
    public IReadOnlyDictionary<string, string> BackgroundURLs { get; init; } = Languages.None;
    [JsonPropertyName("priority")] public int Priority { get; init; }

    /// <summary>
    /// Whether the calendar is open; a newcomer's one lasts to the end of its last day. The first began at <paramref name="begunAt"/>.
    /// </summary>
    public bool IsActive(DateTime now, DateTime? begunAt) => CampaignType == DailyLoginRewardType.NewPlayer
        ? now < begunAt?.AddDays(Duration)
        : StartDate <= now && now <= EndDate;
}

/// <summary>The reward of one day.</summary>
public sealed record GameDataDailyLoginReward
{
    [JsonPropertyName("id")] public string Id { get; init; } = "";
    [JsonPropertyName("day")] public int Day { get; init; }
    [JsonPropertyName("reward_type"), RewardKind("reward_id", "reward_category")] public RewardType? RewardType { get; init; }
    [JsonPropertyName("reward_id")] public string RewardId { get; init; } = "";
    [JsonPropertyName("reward_category")] public LootBoxCategory? RewardCategory { get; init; }
    [JsonPropertyName("amount")] public int Amount { get; init; }
    [JsonPropertyName("is_highlight")] public bool IsHighlight { get; init; }

    public RewardData GetRewardData() => new(RewardType, RewardId, Amount) { Category = RewardCategory };
}
