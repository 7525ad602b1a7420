namespace Quenvar.Lirra.Data;

/// <summary>A player's score and place in a clan event. Without a score the place is 0.</summary>
public sealed record UserRecord : LeaderboardPlayerItemData
{
    [JsonPropertyName("player_score")] public long PlayerScore { get; init; }
    [JsonPropertyName("rank")] public int Rank { get; init; }

    public override int? GetRank() => Rank;
    public override long? GetScore(LeaderboardDataType board) => PlayerScore;
}

/// <summary>A clan's score and place in a clan event.</summary>
public record EventClanRecord : LeaderboardClanItemData
{
    [JsonPropertyName("clan_score")] public int ClanScore { get; init; }
    [JsonPropertyName("rank")] public int Rank { get; init; }

    public override int? GetRank() => Rank;
    public override long? GetScore(LeaderboardDataType board) => ClanScore;
}

/// <summary>A board of all players of an event, or of the members of one clan.</summary>
public sealed class PlayerScoreLeaderboardData : BaseLeaderboardResponse
{
    [JsonPropertyName("leaderboard")] public UserRecord[] Leaderboard { get; init; } = [];
    [JsonPropertyName("user_record")] public UserRecord? UserRecord { get; init; }
    [JsonPropertyName("user_rank_on_leaderboard")] public int UserRankOnLeaderboard { get; init; }

    protected override IEnumerable<BaseLeaderboardItemData> GetListed() => Leaderboard;
    protected override BaseLeaderboardItemData? GetOwnRow() => UserRecord;
}

/// <summary>The board of the clans of an event.</summary>
public sealed class ClanScoreLeaderboardData<TRow> : BaseLeaderboardResponse where TRow : EventClanRecord
{
    [JsonPropertyName("leaderboard")] public TRow[] Leaderboard { get; init; } = [];
    [JsonPropertyName("clan_record")] public TRow? ClanRecord { get; init; }
    [JsonPropertyName("clan_rank_on_leaderboard")] public int ClanRankOnLeaderboard { get; init; }

    protected override IEnumerable<BaseLeaderboardItemData> GetListed() => Leaderboard;
    protected override BaseLeaderboardItemData? GetOwnRow() => ClanRecord;
}

/// <summary>The rewards for the final places of an event.</summary>
public sealed class EventClaimRewardResponseData : RewardResponseData
{
    /// <summary>An earlier request has claimed them, and this reply grants nothing.</summary>
    [JsonPropertyName("claimed")] public bool Claimed { get; init; }

    public bool HasRewards() => RewardObjects.Count + GetCurrencyRewardsDict().Count > 0;
}
