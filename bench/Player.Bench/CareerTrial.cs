namespace Quenvar.Bench;

/// <summary>Plays some careers in one way and counts what they win with the equipment that they really have.</summary>
static class CareerTrial
{
    const int Careers = 3, MatchesPerChapter = 60;

    public static int Run(string tactic, int weeks)
    {
        var careers = Enumerable.Range(0, Careers).Select(seed => new Career(seed, Tactic.All[tactic])).ToArray();
        Parallel.ForEach(careers, career =>
        {
            for (var day = 0; day < weeks * 7; day++)
                career.PlayEvening(day);
        });
        foreach (var kind in careers.SelectMany(career => career.Results).GroupBy(fight => fight.Kind).OrderBy(kind => kind.Key))
        {
            var won = kind.Count(fight => fight.IsWon);
            Trial.Print($"{kind.Key,-10}  {won,4} of {kind.Count(),4}  {100.0 * won / kind.Count(),3:0} %");
        }
        Console.WriteLine("chapter, won by those who come there for the first time");
        foreach (var chapter in careers.SelectMany(career => career.FightArrivals(MatchesPerChapter)).GroupBy(row => row.Chapter.ChapterID)
            .OrderBy(chapter => chapter.First().Opponent.AINumber))
        {
            var opponent = chapter.First().Opponent;
            var (level, won) = (chapter.Average(row => row.Level), chapter.Average(row => row.Won));
            Trial.Print($"{chapter.Key}  {opponent.AINumber} {opponent.AIDifficulty,-10}  level {level,4:0.0}  {won,3:0} %");
        }
        foreach (var career in careers)
            career.Dispose();
        return 0;
    }
}
