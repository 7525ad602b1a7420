namespace Quenvar.Lirra.Data;

/// <summary>The reply of any leaderboard.</summary>
public abstract class BaseLeaderboardResponse : ResponseData
{
    /// <summary>The listed rows, as the server sent them.</summary>
    protected abstract IEnumerable<BaseLeaderboardItemData> GetListed();

    /// <summary>The asker's own record and place, for boards that show it even beyond the listed rows.</summary>
    protected virtual BaseLeaderboardItemData? GetOwnRow() => null;

    /// <summary>The rows to show, best first. The own record follows them when they lack it.</summary>
    public List<BaseLeaderboardItemData> GetLeaderboardDatas(LeaderboardDataType board, LirraUser user)
    {
        List<BaseLeaderboardItemData> rows =
        [
            .. GetListed().OrderBy(row => row.GetRank()).ThenByDescending(row => row.GetScore(board))
                .ThenByDescending(row => (row as LeaderboardPlayerItemData)?.PlayerLevel),
        ];
        if (GetOwnRow() is { } own && !rows.Exists(row => row.IsOwnLeaderboardData(user)))
            rows.Add(own);
        return rows;
    }
}

/// <summary>A board of players that also tells the asker's place.</summary>
public abstract class PlayerLeaderboardResponse : BaseLeaderboardResponse
{
    [JsonPropertyName("user_record")] public LeaderboardPlayerItemData? UserRecord { get; set; }
    [JsonPropertyName("user_rank_on_leaderboard")] public int UserRank { get; set; }

    /// <summary>Each board sends its rows under a name of its own.</summary>
    public abstract LeaderboardPlayerItemData[] Rows { get; set; }

    protected override IEnumerable<BaseLeaderboardItemData> GetListed() => Rows;
    protected override BaseLeaderboardItemData? GetOwnRow() => UserRecord == null ? null : UserRecord with { CustomPlacement = UserRank };
}

public sealed class GetGlobalLeaderboardResponse : PlayerLeaderboardResponse
{
    [JsonPropertyName("global_leaderboard")] public override LeaderboardPlayerItemData[] Rows { get; set; } = [];
}

public sealed class GetLocalLeaderboardResponse : PlayerLeaderboardResponse
{
    [JsonPropertyName("local_leaderboard")] public override LeaderboardPlayerItemData[] Rows { get; set; } = [];

    /// <summary>This board ends with its listed rows.</summary>
    protected override BaseLeaderboardItemData? GetOwnRow() => null;
}

public sealed class GetPlayerRankLeaderboardResponse : PlayerLeaderboardResponse
{
    [JsonPropertyName("rank_leaderboard")] public override LeaderboardPlayerItemData[] Rows { get; set; } = [];
}

public sealed class GetFriendLeaderboardResponse : PlayerLeaderboardResponse
{
    [JsonPropertyName("leaderboard")] public override LeaderboardPlayerItemData[] Rows { get; set; } = [];
}

public sealed class SeasonalPlayerScoreLeaderboardResponse : PlayerLeaderboardResponse
{
    [JsonPropertyName("seasonal_player_score_leaderboard")] public override LeaderboardPlayerItemData[] Rows { get; set; } = [];
}

/// <summary>A board of clans that also tells the place of the asker's clan.</summary>
public abstract class ClanLeaderboardResponse : BaseLeaderboardResponse
{
    [JsonPropertyName("clan_record")] public LeaderboardClanItemData? ClanRecord { get; set; }
    [JsonPropertyName("clan_rank_on_leaderboard")] public int ClanRank { get; set; }

    /// <summary>Each board sends its rows under a name of its own.</summary>
    public abstract LeaderboardClanItemData[] Rows { get; set; }

    protected override IEnumerable<BaseLeaderboardItemData> GetListed() => Rows;
    protected override BaseLeaderboardItemData? GetOwnRow() => ClanRecord == null ? null : ClanRecord with { CustomPlacement = ClanRank };
}

public sealed class ClanStrengthLeaderboardResponse : ClanLeaderboardResponse
{
    [JsonPropertyName("clan_strength_leaderboard")] public override LeaderboardClanItemData[] Rows { get; set; } = [];
}

public sealed class SeasonalClanScoreLeaderboardResponse : ClanLeaderboardResponse
{
    [JsonPropertyName("seasonal_clan_score_leaderboard")] public override LeaderboardClanItemData[] Rows { get; set; } = [];
}
