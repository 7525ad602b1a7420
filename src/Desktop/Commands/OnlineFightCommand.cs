using System.Diagnostics;
using System.Globalization;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Server;

namespace Quenvar.Lirra.Desktop;

/// <summary>
/// "lirra fight --online" lets pairs of simple players fight over the relay and a bad connection, all at once and in real time.
/// It ends with an error at the first step in which the fights of two players differ.
/// </summary>
static class OnlineFightCommand
{
    const int MaxMatchSeconds = 600;
    static readonly TimeSpan stepTime = TimeSpan.FromSeconds(0.02);

    public static int Run(int count, int seed, TrialLine line, int rules, Func<int, bool, MainGameplayManager> createFight)
    {
        using var relay = new RelayServer();
        OnlineMatch[] matches = [.. Enumerable.Range(1, count)
            .Select(number => new OnlineMatch($"trial-{number}", rules, isLocalMaster => createFight(number, isLocalMaster)))];
        OnlinePlayer[] players = [.. from match in matches
                                     from side in new[] { 0, 1 }
                                     select new OnlinePlayer(match, relay.Port, relay.Invite(match.RoomID), seed++, line)];
        var start = Stopwatch.GetTimestamp();
        string? failure = null;
        var workerCount = Math.Min(Environment.ProcessorCount, players.Length);
        Thread[] workers = [.. Enumerable.Range(0, workerCount).Select(worker => new Thread(() =>
        {
            try
            {
                Play([.. players.Where((_, index) => index % workerCount == worker)],
                    () => failure != null || matches.Any(match => match.Difference != null));
            }
            catch (Exception exception)
            {
                failure = exception.ToString();
            }
        }))];
        foreach (var worker in workers)
            worker.Start();
        foreach (var worker in workers)
            worker.Join();
        foreach (var player in players)
            player.Dispose();
        return Report(matches, players, line, failure, Stopwatch.GetElapsedTime(start));
    }

    /// <summary>Steps some players in real time until all have finished or something has failed.</summary>
    static void Play(OnlinePlayer[] players, Func<bool> hasFailed)
    {
        var start = Stopwatch.GetTimestamp();
        for (var next = stepTime; players.Any(player => !player.IsFinished) && !hasFailed(); next += stepTime)
        {
            if (next.TotalSeconds > MaxMatchSeconds)
                throw new TimeoutException("A match never ends");
            foreach (var player in players)
                player.FixedStep();
            if (next - Stopwatch.GetElapsedTime(start) is { Ticks: > 0 } rest)
                Thread.Sleep(rest);
        }
    }

    static int Report(OnlineMatch[] matches, OnlinePlayer[] players, TrialLine line, string? failure, TimeSpan time)
    {
        var (sent, lost, doubled, reordered) = (players.Sum(player => player.Line.Sent), players.Sum(player => player.Line.Lost),
            players.Sum(player => player.Line.Doubled), players.Sum(player => player.Line.Reordered));
        var steps = Math.Max(1, players.Sum(player => player.Steps));
        var delay = 1000 * players.Sum(player => player.TotalInputDelay) / steps;
        var stalls = 100.0 * players.Sum(player => player.Stalls) / steps;
        var pause = 1000 * players.Max(player => player.LongestPause);
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"""
            {matches.Length} matches, {matches.Sum(match => match.Compared)} steps compared, {time.TotalSeconds:0} s
            {sent} events sent, {lost} lost, {doubled} doubled, {reordered} overtaken
            {delay:0} ms from an input to its step, {stalls:0.0} % of the steps waited, the longest pause was {pause:0} ms
            """));
        failure ??= matches.Select(match => match.Difference).FirstOrDefault(difference => difference != null)
            ?? (matches.Any(match => match.Compared == 0) ? "A match was not fought" : null)
            ?? (line.Loss > 0 && lost == 0 ? "The bad line lost nothing" : null);
        if (failure != null)
            Console.Error.WriteLine(failure);
        return failure == null ? 0 : 1;
    }
}
