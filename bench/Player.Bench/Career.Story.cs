namespace Quenvar.Bench;

// What the player has won, and how his chances were when he came to each chapter and to the first ranks.
sealed partial class Career
{
    const int LastEasyRank = 3;

    readonly List<(string Kind, bool IsWon)> results = [];

    /// <summary>The player as he was when he first fought each chapter.</summary>
    readonly Dictionary<string, MatchmakingUserData> arrivals = [];

    /// <summary>The player as he was when he came to each rank.</summary>
    readonly Dictionary<int, MatchmakingUserData> newcomers = [];

    /// <summary>The kind of each fight is "rank" with the rank's number, "campaign", "tournament" or "boss".</summary>
    public IReadOnlyList<(string Kind, bool IsWon)> Results => results;

    /// <summary>Fights each chapter again, as the player was when he first came there.</summary>
    public IEnumerable<(CampaignChapterData Chapter, AIEquipment Opponent, int Level, double Won)> FightArrivals(int matches) =>
        from arrival in arrivals
        let chapter = EpisodeNodeData.CreateAll(GameData).SelectMany(episode => episode.AllChapters)
            .First(chapter => chapter.ChapterID == arrival.Key).Data
        let opponent = GameData.GetAIEquipmentData(chapter.AINumber)!
        select (chapter, opponent, arrival.Value.User.Level, Fight(matches, arrival.Value, opponent, isStory: true));

    /// <summary>Fights each opponent that a search may find in the first ranks, as the player was when he came there.</summary>
    public IEnumerable<(int Rank, AIEquipment Opponent, WeaponType Weapon, double Won)> FightEasyRanks(int matches) =>
        from newcomer in newcomers
        where newcomer.Key <= LastEasyRank
        from opponent in GameData.AIEquipments.Where(opponent => opponent.Matchmaking).Select(opponent => (Opponent: opponent,
            Selection: GameData.AISelections.First(row => row.AISelectionId == opponent.AISelectionId)))
            .GroupBy(row => (row.Selection.AIWeapon, row.Selection.AIDifficulty, row.Selection.AIStyle))
            .Select(rows => rows.MinBy(row => Math.Abs(row.Selection.PVPRating - newcomer.Value.User.PVPRating)).Opponent)
        select (newcomer.Key, opponent, favourite, Fight(matches, newcomer.Value, opponent));

    double Fight(int matches, MatchmakingUserData me, AIEquipment opponent, bool isStory = false)
    {
        var they = Describe(opponent, me.User.Level, isStory: isStory);
        return Trial.Fight(matches, new(_ => CreateFighter(me), tactic),
            new(_ => PlayerBattleData.Create(GameData, they), SparringMatch.Computer(opponent.AIDifficulty)));
    }
}
