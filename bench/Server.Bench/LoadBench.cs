using System.Collections.Concurrent;
using System.Diagnostics;
using Quenvar.Lirra.Data;
using Quenvar.Lirra.Server;

namespace Quenvar.Bench;

/// <summary>Many players at once, each of whose requests changes something.</summary>
static class LoadBench
{
    public static async Task<int> Run(int players, int seconds)
    {
        var folder = Directory.CreateTempSubdirectory("lirra-").FullName;
        using var server = LocalServer.Start(folder);
        var times = new ConcurrentBag<double>();
        await Task.WhenAll(Enumerable.Range(0, players).Select(number => Task.Run(() => Play(number, server, seconds, times))));

        double[] sorted = [.. times.Order()];
        Console.WriteLine($"{sorted.Length} replies: median {sorted[sorted.Length / 2]:0.00} ms, 99% {sorted[sorted.Length * 99 / 100]:0.00} ms, slowest {sorted[^1]:0.00} ms");
        return sorted[^1] < 50 ? 0 : 1;
    }

    static async Task Play(int number, LocalServer server, int seconds, ConcurrentBag<double> times)
    {
        using var client = await PlainClient.Connect(server.RemoteConfigURL);
        await client.Register();
        await Task.Delay(number * 50);
        for (var i = 0; i < seconds; i++)
        {
            var start = Stopwatch.GetTimestamp();
            await client.Ask(new ChangeUserLanguageRequest(i % 2 == 0 ? "de" : "en"));
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            await Task.Delay(1000);
        }
    }
}
