namespace Quenvar.Bench;

// What the player has won, and how his chances were when he came to each chapter.
sealed partial class Career
{
    readonly List<(string Kind, bool IsWon)> results = [];

    /// <summary>The player as he was when he first fought each chapter.</summary>
    readonly Dictionary<string, MatchmakingUserData> arrivals = [];

    /// <summary>The kind of each fight is "rank" with the rank's number, "campaign", "tournament" or "boss".</summary>
    public IReadOnlyList<(string Kind, bool IsWon)> Results => results;

    /// <summary>Fights each chapter again, as the player was when he first came there.</summary>
    public IEnumerable<(CampaignChapterData Chapter, AIEquipment Opponent, int Level, double Won)> FightArrivals(int matches) =>
        from arrival in arrivals
        let chapter = EpisodeNodeData.CreateAll(GameData).SelectMany(episode => episode.AllChapters)
            .First(chapter => chapter.ChapterID == arrival.Key).Data
        let opponent = GameData.GetAIEquipmentData(chapter.AINumber)!
        let they = Describe(opponent, isStory: true)
        select (chapter, opponent, arrival.Value.User.Level, Trial.Fight(matches, new(_ => CreateFighter(arrival.Value), tactic),
            new(_ => PlayerBattleData.Create(GameData, they), SparringMatch.Computer(opponent.AIDifficulty))));
}
