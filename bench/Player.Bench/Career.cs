namespace Quenvar.Bench;

/// <summary>
/// Simulates a player who plays half an hour each evening and buys nothing in the store. The evenings cross the end of a month, of a year
/// and of a season.
/// </summary>
sealed partial class Career(int seed, SparringSeat tactic) : IDisposable
{
    /// <summary>A Monday, outside the lucky hours.</summary>
    static readonly DateTime firstEvening = new(2027, 11, 29, 19, 0, 0, DateTimeKind.Utc);
    static readonly TimeSpan evening = TimeSpan.FromMinutes(30);

    const int MaxDaysForFirstEpisode = 14, MaxIdleDays = 2;

    readonly Player player = new(firstEvening, seed, Life.PastTutorial);
    readonly List<string> complaints = [];
    DateTime eveningEnd;
    int idleDays;

    GameData GameData => player.GameData;
    PlayerData Data => player.Data;
    LirraUser User => player.User;
    DateTime Now => player.Now;
    TimeSpan TimeLeft => eveningEnd - Now;

    /// <summary>What <see cref="CareerTrial"/> prints after each week.</summary>
    public static readonly (string Name, Func<Career, double> Get)[] Progress =
    [
        ("level", career => career.User.Level), ("rank", career => career.player.Rank.Rank), ("rating", career => career.User.PVPRating),
        ("power", career => career.player.Power), ("gold", career => career.User.SoftCurrency),
        ("gems", career => career.User.HardCurrency), ("embers", career => career.User.OverchargeCurrency),
        ("cards", career => career.Data.Cards.Count), ("card levels", career => career.Data.Cards.Sum(card => card.Level)),
        ("season", career => career.Data.SeasonPassProgression.Level), ("chapters", career => career.Data.CompletedChapters.Count),
        ("fights", career => career.results.Count), ("won", career => career.results.Count(fight => fight.IsWon)),
    ];

    /// <summary>The days on which the player was stuck or missed a goal.</summary>
    public IReadOnlyList<string> Complaints => complaints;

    public void PlayWeek(int week)
    {
        for (var day = week * 7 - 7; day < week * 7; day++)
            PlayEvening(day);
    }

    void PlayEvening(int day)
    {
        player.Wait(firstEvening.AddDays(day) - Now);
        eveningEnd = Now + evening;
        var (before, season) = (Achieved, GameData.GetRunningSeason(Now)!);
        player.SignIn();
        VisitClan();
        BeginFights();
        do
        {
            CollectRewards();
            Improve();
            members.TryAdd(User.Level, Me);
            newcomers.TryAdd(player.Rank.Rank, Me);
        } while (TryFight());
        CollectRewards();
        StartQuestTimer(isLast: true);
        player.SignOut();

        idleDays = Achieved == before ? idleDays + 1 : 0;
        if (idleDays > MaxIdleDays)
            complaints.Add($"Day {day + 1}: nothing was gained for {idleDays} days");
        if (day + 1 == MaxDaysForFirstEpisode && !EpisodeNodeData.CreateAll(GameData)[0].IsEpisodeCleared(Data))
            complaints.Add($"Day {day + 1}: the first episode is not finished");
        // The last evening of the season.
        if (season.EndDate < firstEvening.AddDays(day + 1) && Data.SeasonPassProgression.Level < season.SeasonLevelMax)
            complaints.Add($"Day {day + 1}: {season.SeasonID} ends at level {Data.SeasonPassProgression.Level} of {season.SeasonLevelMax}");
    }

    /// <summary>The progress that is compared at the end of each evening.</summary>
    (int Level, int Chapters, int CardLevels, int Equipment, int SeasonLevel) Achieved => (User.Level, Data.CompletedChapters.Count,
        Data.Cards.Sum(card => card.Level), player.Worn.Sum(piece => piece.GetTotalStats()), Data.SeasonPassProgression.Level);

    public void Dispose() => player.Dispose();
}
