namespace Quenvar.Lirra.Server;

/// <summary>
/// How a ranked match changes a rating, read from the content. The stronger the opponent, the more is won and the less is lost.
/// </summary>
sealed record RatingChange
{
    [JsonPropertyName("win")] public int Win { get; init; }
    [JsonPropertyName("lose")] public int Lose { get; init; }
    [JsonPropertyName("draw")] public int Draw { get; init; }
    [JsonPropertyName("win_against_computer")] public int WinAgainstComputer { get; init; }
    [JsonPropertyName("lose_against_computer")] public int LoseAgainstComputer { get; init; }
    [JsonPropertyName("per_100_rating_difference")] public int PerHundred { get; init; }

    /// <summary>The bounds of what a match against a person wins or loses.</summary>
    [JsonPropertyName("least")] public int Least { get; init; }
    [JsonPropertyName("most")] public int Most { get; init; }

    [Notes("pvp_ranks", "autoplay_ai_pvp_rank", "matchmaking", "player_level", "npc_level", "get_stronger_suggestions", "user_segment")]
    sealed record RanksFile([property: JsonPropertyName("rating_change")] RatingChange Change);

    public static RatingChange Read(string contentFolder) =>
        AuthoredFile.Read<RanksFile>(Path.Combine(contentFolder, "data", "ranks.json")).Change;

    /// <param name="ahead">By how much a person's rating is above the player's; none for the computer.</param>
    public long Of(BattleWinState state, long? ahead) => (state, ahead) switch
    {
        (BattleWinState.Draw, _) => Draw,
        (BattleWinState.Win, null) => WinAgainstComputer,
        (_, null) => LoseAgainstComputer,
        (BattleWinState.Win, { } more) => Math.Clamp(Win + more * PerHundred / 100, Least, Most),
        (_, { } more) => -Math.Clamp(-Lose - more * PerHundred / 100, Least, Most),
    };
}
