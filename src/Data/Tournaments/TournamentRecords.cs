namespace Quenvar.Lirra.Data;

/// <summary>A clan's row in a tournament, with the outcomes of its members' matches.</summary>
public sealed record TournamentLeaderboardItem : EventClanRecord
{
    [JsonPropertyName("win_matches")] public int TotalWin { get; init; }
    [JsonPropertyName("draw_matches")] public int TotalDraw { get; init; }
    [JsonPropertyName("lose_matches")] public int TotalLose { get; init; }
    [JsonPropertyName("current_total_score_for_current_tournament")] public int? TotalScore { get; init; }
}
