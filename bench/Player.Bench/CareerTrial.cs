/*
 * Plays sixteen careers that differ in their seed and prints what became of them. PlayWeeks moves
 * them all forward one week at a time, since it averages their progress after each week, and its
 * exit code tells whether any of them complained. Run lets each career play its weeks without
 * waiting for the others, then groups the recorded fights and has the careers fight further
 * matches at new chapters and ranks. Both dispose the careers only after their last report,
 * because disposing one also deletes its server's folder.
 */
namespace Quenvar.Bench;

/// <summary>Plays some careers in one way, because one alone depends on luck.</summary>
static class CareerTrial
{
    const int Careers = 16, MatchesPerChapter = 60, MatchesPerOpponent = 60;

    /// <summary>
    /// The seeds run from 0 to 15. The array is filled at once, so each career starts its server a
    /// single time. An unknown tactic throws here.
    /// </summary>
    static Career[] Begin(string tactic) => [.. Enumerable.Range(0, Careers).Select(seed => new Career(seed, Tactic.All[tactic]))];

    /// <summary>Prints the average progress after each week. Returns 1 when a player was stuck or missed a goal.</summary>
    public static int PlayWeeks(int weeks)
    {
        var careers = Begin("average");
        Console.WriteLine($"week  {string.Join("  ", Career.Progress.Select(column => $"{column.Name,6}"))}");
        for (var week = 1; week <= weeks; week++)
        {
            // Returns only when all careers have finished the week, so the averages compare
            // players on the same day. Weeks must come in order, because each evening waits from
            // the current time until its own date.
            Parallel.ForEach(careers, career => career.PlayWeek(week));
            Console.WriteLine($"{week,4}  {string.Join("  ", Career.Progress.Select(column =>
                $"{careers.Average(column.Get):0}".PadLeft(Math.Max(6, column.Name.Length))))}");
        }
        // Players are numbered from 1, so player 1 has seed 0.
        string[] complaints = [.. careers.SelectMany((career, number) => career.Complaints.Select(line => $"Player {number + 1}: {line}"))];
        foreach (var complaint in complaints)
            Console.WriteLine(complaint);
        foreach (var career in careers)
            career.Dispose();
        return complaints.Length == 0 ? 0 : 1;
    }

    /// <summary>Counts what the players win with the equipment that they really have.</summary>
    public static int Run(string tactic, int weeks)
    {
        var careers = Begin(tactic);
        Parallel.ForEach(careers, career =>
        {
            for (var week = 1; week <= weeks; week++)
                career.PlayWeek(week);
        });
        foreach (var kind in careers.SelectMany(career => career.Results).GroupBy(fight => fight.Kind).OrderBy(kind => kind.Key))
        {
            var won = kind.Count(fight => fight.IsWon);
            Trial.Print($"{kind.Key,-10}  {won,4} of {kind.Count(),4}  {100.0 * won / kind.Count(),3:0} %");
        }
        Console.WriteLine("chapter, won by those who come there for the first time");
        // Each row weighs the same in the averages. The chapters follow the AI number of the first
        // opponent met in them.
        foreach (var chapter in careers.SelectMany(career => career.FightArrivals(MatchesPerChapter)).GroupBy(row => row.Chapter.ChapterID)
            .OrderBy(chapter => chapter.First().Opponent.AINumber))
        {
            var opponent = chapter.First().Opponent;
            var (level, won) = (chapter.Average(row => row.Level), chapter.Average(row => row.Won));
            Trial.Print($"{chapter.Key}  {opponent.AINumber} {opponent.AIDifficulty,-10}  level {level,4:0.0}  {won,3:0} %");
        }
        Console.WriteLine("ranked opponents, won with each weapon by those who come to the rank");
        foreach (var opponent in careers.SelectMany(career => career.FightEasyRanks(MatchesPerOpponent))
            .GroupBy(row => (row.Rank, row.Opponent)).OrderBy(rows => rows.Key.Rank).ThenBy(rows => rows.Key.Opponent.AINumber))
        {
            var ((rank, row), weapons) = (opponent.Key, opponent.GroupBy(fight => fight.Weapon).OrderBy(weapon => weapon.Key.Shorten)
                .Select(weapon => $"{weapon.Key.Shorten} {weapon.Average(fight => fight.Won),3:0}"));
            Trial.Print($"rank {rank}  {row.AINumber} {row.AIDifficulty,-10}  {string.Join("  ", weapons)}");
        }
        foreach (var career in careers)
            career.Dispose();
        return 0;
    }
}
