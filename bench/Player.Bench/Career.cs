using System.Globalization;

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
    int idleDays, printedResults;

    GameData GameData => player.GameData;
    PlayerData Data => player.Data;
    LirraUser User => player.User;
    DateTime Now => player.Now;
    TimeSpan TimeLeft => eveningEnd - Now;

    /// <summary>Returns 1 when the player was stuck or missed a goal.</summary>
    public int Play(int weeks)
    {
        Console.WriteLine(
            "week  level  rank  rating  power    gold  gems  embers  cards  card levels  season  chapters     won  idle days");
        for (var day = 0; day < weeks * 7; day++)
        {
            PlayEvening(day);
            if (day % 7 == 6)
                Print(day / 7 + 1);
        }
        complaints.ForEach(Console.WriteLine);
        return complaints.Count == 0 ? 0 : 1;
    }

    public void PlayEvening(int day)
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

    void Print(int week)
    {
        var won = results.Skip(printedResults).Count(fight => fight.IsWon);
        var fights = results.Count - printedResults;
        printedResults = results.Count;
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
            $"{week,4}  {User.Level,5}  {player.Rank.Rank,4}  {User.PVPRating,6}  {player.Power,5}  {User.SoftCurrency,6}  "
            + $"{User.HardCurrency,4}  {User.OverchargeCurrency,6}  {Data.Cards.Count,5}  {Data.Cards.Sum(card => card.Level),11}  "
            + $"{Data.SeasonPassProgression.Level,6}  {Data.CompletedChapters.Count,8}  {$"{won}/{fights}",6}  {idleDays,9}"));
    }

    public void Dispose() => player.Dispose();
}
