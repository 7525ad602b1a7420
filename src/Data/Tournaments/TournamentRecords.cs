namespace Quenvar.Lirra.Data;

/// <summary>A clan's row in a tournament, with the outcomes of its members' matches.</summary>
public sealed record TournamentLeaderboardItem : EventClanRecord
{
    [JsonPropertyName("win_matches")] public int TotalWin { get; init; }
    [JsonPropertyName("draw_matches")] public int TotalDraw { get; init; }
    [JsonPropertyName("lose_matches")] public int TotalLose { get; init; }
    [JsonPropertyName("current_total_score_for_current_tournament")] public int? TotalScore { get; init; }
}

/// <summary>One round of a tournament that is played in rounds, clan against clan.</summary>
public sealed record TournamentRoundResult
{
    [JsonPropertyName("round_result")] public BattleWinState RoundResult { get; init; }
    [JsonPropertyName("round")] public int Round { get; init; }
    [JsonPropertyName("tournament_score")] public int TournamentScore { get; init; }
    [JsonPropertyName("tournament_matches_played")] public int TournamentMatchesPlayed { get; init; }
    [JsonPropertyName("mvp_info")] public MVPInfo? MVP { get; init; }
    [JsonPropertyName("win_matches")] public int WinMatches { get; init; }
    [JsonPropertyName("lose_matches")] public int LoseMatches { get; init; }
    [JsonPropertyName("draw_matches")] public int DrawMatches { get; init; }
    [JsonPropertyName("round_opponent_clan")] public TournamentClanResultData? OpponentClanData { get; init; }
}

/// <summary>A clan and its score in one round.</summary>
public record TournamentClanResultData
{
    [JsonPropertyName("clan_id")] public string ClanID { get; init; } = "";
    [JsonPropertyName("clan_name")] public string ClanName { get; init; } = "";
    [JsonPropertyName("clan_badge")] public ClanBadgeData ClanBadge { get; init; } = new();
    [JsonPropertyName("tournament_score")] public int TournamentScore { get; init; }
}

/// <summary>The most valuable player of a round; the score is the player's own.</summary>
public sealed record MVPInfo : TournamentClanResultData
{
    [JsonPropertyName("player_id")] public string PlayerID { get; init; } = "";
    [JsonPropertyName("player_name")] public string PlayerName { get; init; } = "";
    [JsonPropertyName("level")] public int PlayerLevel { get; init; }
    [JsonPropertyName("pvp_rating")] public long PVPRating { get; init; }
    [JsonPropertyName("is_on_buffer_rating")] public bool IsOnBufferRating { get; init; }
    [JsonPropertyName("win_matches")] public int WinMatches { get; init; }
    [JsonPropertyName("lose_matches")] public int LoseMatches { get; init; }
    [JsonPropertyName("draw_matches")] public int DrawMatches { get; init; }

    public int GetBattlePlayed() => WinMatches + LoseMatches + DrawMatches;
}
