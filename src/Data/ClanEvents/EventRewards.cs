namespace Quenvar.Lirra.Data;

/// <summary>A bundle that an event gives: one item, currencies and a look.</summary>
public record BaseEventReward
{
    [JsonPropertyName("reward"), RewardKind("reward_id", "reward_category")] public RewardType? RewardType { get; init; }
    [JsonPropertyName("reward_id")] public string RewardID { get; init; } = "";
    [JsonPropertyName("reward_category")] public LootBoxCategory? LootBoxCategory { get; init; }
    [JsonPropertyName("reward_amount")] public int RewardAmount { get; init; }
    [JsonPropertyName("hard_currency_reward")] public int HardCurrencyReward { get; init; }
    [JsonPropertyName("soft_currency_reward")] public int SoftCurrencyReward { get; init; }
    [JsonPropertyName("overcharge_currency_reward")] public int OverchargeCurrencyReward { get; init; }
    [JsonPropertyName("skin_set_reward"), RowOf($"{RowOfAttribute.Skins} equipment_skin_set")]
    public string SkinSetReward { get; init; } = "";

    /// <summary>A bundle of one reward. A currency needs no id.</summary>
    public static BaseEventReward Of(RewardType? type, string id, int amount, LootBoxCategory? category) => new()
    {
        RewardType = type, RewardID = id, RewardAmount = amount, LootBoxCategory = category,
        SkinSetReward = type == RewardType.Skin ? id : "",
        HardCurrencyReward = type == RewardType.HardCurrency ? amount : 0,
        SoftCurrencyReward = type == RewardType.SoftCurrency ? amount : 0,
        OverchargeCurrencyReward = type == RewardType.OverchargeCurrency ? amount : 0,
    };

    /// <summary>The overcharge currency is listed before the soft one.</summary>
    protected virtual bool ListsSoftCurrencyLast => false;

    /// <summary>The bundle as single rewards; a kind is listed once.</summary>
    public RewardData[] GetRewardData() =>
    [
        .. new RewardData[]
        {
            new(SkinSetReward != "" ? RewardType.Skin : null, SkinSetReward, 1),
            new(RewardID != "" || RewardType == RewardType.LootBox ? RewardType : null, RewardID, RewardAmount)
                { Category = LootBoxCategory },
            new(HardCurrencyReward > 0 ? RewardType.HardCurrency : null, CurrencyID.HardCurrency.Value, HardCurrencyReward),
            new(SoftCurrencyReward > 0 ? RewardType.SoftCurrency : null, CurrencyID.SoftCurrency.Value, SoftCurrencyReward),
            new(OverchargeCurrencyReward > 0 ? RewardType.OverchargeCurrency : null,
                CurrencyID.OverchargeCurrency.Value, OverchargeCurrencyReward),
        }.Where(reward => reward.Type != null).DistinctBy(reward => reward.Type)
            .OrderBy(reward => ListsSoftCurrencyLast && reward.Type == RewardType.SoftCurrency),
    ];
}

/// <summary>A bundle for a range of places on a leaderboard.</summary>
public abstract record LeaderboardReward : BaseEventReward
{
    [JsonPropertyName("leaderboard_rank_min")] public int LeaderboardRankMin { get; init; }
    [JsonPropertyName("leaderboard_rank_max")] public int LeaderboardRankMax { get; init; }
}

public static class LeaderboardRewards
{
    /// <summary>The first bundle whose range holds a place; null for place 0 and beyond the last range.</summary>
    public static LeaderboardReward? ForRank(this IEnumerable<LeaderboardReward> rewards, int rank) =>
        rewards.FirstOrDefault(reward => MathHelper.Between(rank, reward.LeaderboardRankMin, reward.LeaderboardRankMax));

    /// <summary>The bundle for the highest number of wins that was reached; null below the lowest.</summary>
    public static TournamentEndRewardLiveOps? ForWins(this IEnumerable<TournamentEndRewardLiveOps> rewards, int wins) =>
        rewards.Where(reward => reward.WinCount <= wins).MaxBy(reward => reward.WinCount);
}

public sealed record TournamentClanRewardLiveOps : LeaderboardReward
{
    [JsonPropertyName("clan_reward_id")] public string ClanRewardID { get; init; } = "";
    protected override bool ListsSoftCurrencyLast => true;
}

public sealed record TournamentPlayerRewardLiveOps : LeaderboardReward
{
    [JsonPropertyName("player_reward_id")] public string PlayerRewardID { get; init; } = "";
    protected override bool ListsSoftCurrencyLast => true;
}

public sealed record BossFightClanReward : LeaderboardReward
{
    [JsonPropertyName("clan_reward_id")] public string ClanRewardID { get; init; } = "";
}

/// <summary>A player's reward for a number of wins, at the end of a tournament.</summary>
public sealed record TournamentEndRewardLiveOps : BaseEventReward
{
    [JsonPropertyName("end_reward_id")] public string EndRewardID { get; init; } = "";
    [JsonPropertyName("win_count")] public int WinCount { get; init; }
}

[JsonConverter(typeof(JsonStringEnumConverter<BattleWinState>))]
public enum BattleWinState { Lose, Win, Draw }

public static class BattleWinStateExtensions
{
    /// <summary>The same outcome for the other fighter.</summary>
    public static BattleWinState Reverse(this BattleWinState state) =>
        state switch { BattleWinState.Win => BattleWinState.Lose, BattleWinState.Lose => BattleWinState.Win, _ => state };
}

/// <summary>The reward for one fight of a tournament.</summary>
public sealed record TournamentRoundRewardLiveOps : BaseEventReward
{
    [JsonPropertyName("roundreward_id")] public string RoundRewardID { get; init; } = "";
    [JsonPropertyName("result")] public BattleWinState BattleResult { get; init; }
}
