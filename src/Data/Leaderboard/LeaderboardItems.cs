namespace Quenvar.Lirra.Data;

/// <summary>One row of any leaderboard.</summary>
public abstract record BaseLeaderboardItemData
{
    /// <summary>The place to show instead of the row's position in the list; 0 is no place.</summary>
    [JsonIgnore] public int? CustomPlacement { get; init; }

    /// <summary>The place, on boards whose rows carry it.</summary>
    public virtual int? GetRank() => null;

    /// <summary>What the row has on a board; null when the server sent nothing.</summary>
    public abstract long? GetScore(LeaderboardDataType board);

    /// <summary>Whether the row is of this player or of the player's clan.</summary>
    public abstract bool IsOwnLeaderboardData(LirraUser user);
}

/// <summary>A player's row. The clan events derive theirs from it.</summary>
public record LeaderboardPlayerItemData : BaseLeaderboardItemData
{
    [JsonPropertyName("player_id")] public string PlayerId { get; init; } = "";
    [JsonPropertyName("level")] public int PlayerLevel { get; init; }
    [JsonPropertyName("pvp_rating")] public long PvpRating { get; init; }
    [JsonPropertyName("pvp_rating_gained")] public long? DiffRating { get; init; }
    [JsonPropertyName("is_on_buffer_rating")] public bool IsOnBufferRating { get; init; }
    [JsonPropertyName("name")] public string PlayerName { get; init; } = "";
    [JsonPropertyName("current_seasonal_player_total_score")] public long? CurrentSeasonalTotalScore { get; init; }

    /// <summary>Only on the board of friends.</summary>
    [JsonPropertyName("socialnet_id")] public string? SocialnetId { get; init; }

    public override long? GetScore(LeaderboardDataType board) => board switch
    {
        LeaderboardDataType.Daily or LeaderboardDataType.Weekly or LeaderboardDataType.Monthly => DiffRating,
        LeaderboardDataType.IndividualTournament => CurrentSeasonalTotalScore,
        _ => PvpRating,
    };

    public override bool IsOwnLeaderboardData(LirraUser user) => PlayerId == user.PlayerId;
}

/// <summary>A clan's row. The clan events derive theirs from it.</summary>
public record LeaderboardClanItemData : BaseLeaderboardItemData
{
    [JsonPropertyName("clan_id")] public string ClanID { get; init; } = "";
    [JsonPropertyName("clan_name")] public string ClanName { get; init; } = "";
    [JsonPropertyName("amount_members")] public int MemberCount { get; init; }
    [JsonPropertyName("clan_badge")] public ClanBadgeData ClanBadge { get; init; } = new();
    [JsonPropertyName("current_strength")] public long CurrentClanStrength { get; init; }
    [JsonPropertyName("current_seasonal_clan_total_score")] public long? CurrentSeasonalClanTotalScore { get; init; }

    public override long? GetScore(LeaderboardDataType board) =>
        board == LeaderboardDataType.ClanStrength ? CurrentClanStrength : CurrentSeasonalClanTotalScore;

    public override bool IsOwnLeaderboardData(LirraUser user) => ClanID == user.ClanID;
}
