using System.Reflection;

namespace Quenvar.Lirra.Server;

/// <summary>One figure that a match can change, with the name under which it is remembered.</summary>
/// <param name="IsSum">Matches add to it. Any other figure is only taken back if it has not changed since.</param>
readonly record struct ProgressFigure(string Name, int Value, Action<int> Set, bool IsSum = true);

/// <summary>
/// What a match adds to a player's quests, achievements, season and career, so that it can be taken back when the match is voided.
/// Rewards that were claimed meanwhile stay.
/// </summary>
static class MatchProgress
{
    static readonly PropertyInfo[] careerFigures = [.. typeof(PlayerStatistics).GetProperties().Where(figure => figure.CanWrite)];

    /// <summary>The figures as they are now, by name.</summary>
    public static Dictionary<string, int> Read(Account player) =>
        GetFigures(player).ToDictionary(figure => figure.Name, figure => figure.Value);

    /// <summary>The old and the new value of each figure that has changed since <paramref name="before"/> was read.</summary>
    public static Dictionary<string, int[]> Compare(IReadOnlyDictionary<string, int> before, Account player) => GetFigures(player)
        .Where(figure => before.TryGetValue(figure.Name, out var old) && old != figure.Value)
        .ToDictionary(figure => figure.Name, figure => new[] { before[figure.Name], figure.Value });

    public static void TakeBack(IReadOnlyDictionary<string, int[]> changes, Account player)
    {
        foreach (var figure in GetFigures(player).ToList())
            if (changes.TryGetValue(figure.Name, out var change) && change is [var before, var after])
                if (figure.Value == after)
                    figure.Set(before);
                else if (figure.IsSum)
                    // What was counted since then stays.
                    figure.Set(Math.Max(0, figure.Value - Math.Max(0, after - before)));
    }

    static IEnumerable<ProgressFigure> GetFigures(Account player)
    {
        var data = player.Data;
        var season = data.SeasonPassProgression;
        foreach (var quest in data.Quests)
            yield return new($"quest/{quest.QuestDbID}", quest.QuestTypeProgress, value => quest.QuestTypeProgress = value);
        foreach (var quest in data.DailyQuests.Where(quest => !quest.Claimed))
            yield return new($"daily/{quest.GameDataID}", quest.QuestTypeProgress, value => quest.QuestTypeProgress = value);
        foreach (var held in data.Achievements.Where(held => !held.IsClaimed))
            yield return new($"achievement/{held.AchievementId}", held.AchievementProgress, value => held.AchievementProgress = value);
        foreach (var figure in careerFigures)
            yield return new($"career/{figure.Name}", (int)figure.GetValue(data.PlayerStats.Stats)!,
                value => figure.SetValue(data.PlayerStats.Stats, value), IsSum: !figure.IsDefined(typeof(HighestAttribute)));
        yield return new($"season/{season.SeasonID}/xp", season.SeasonXp, value => season.SeasonXp = value);
        yield return new($"season/{season.SeasonID}/level", season.Level, value => season.Level = Math.Max(1, value));
        yield return new($"season/{season.SeasonID}/{player.LastDay:yyyyMMdd}", season.DailyXpGained,
            value => season.DailyXpGained = value);
        yield return new($"matches/{player.LastDay:yyyyMMdd}", data.User.CurrentDailyMatchCount,
            value => data.User.CurrentDailyMatchCount = value);
        // A later defeat ends the streak with this match in it, and the next one is counted under another name.
        yield return new($"streak/{player.EndedStreaks}", player.WinStreak, value => player.WinStreak = value);
        yield return new("ended streaks", player.EndedStreaks, _ => player.ResumeStreak(), IsSum: false);
    }
}
