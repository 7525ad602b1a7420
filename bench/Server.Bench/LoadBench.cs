/*
 * Fills a temporary server with copied accounts, connects games over real connections and judges
 * how fast it replies. Run calls Populate, signs the games in, lets FoundClans make some of them
 * clan officers, and then calls Measure twice, first to warm up and then for the result. Print
 * reports each kind of request and the total, whose 99th percentile decides the outcome together
 * with the longest hold of the server. CostBench uses Populate and GetAllKinds as well; the latter
 * goes through the five turns for game numbers 0 to 2, which leaves out the search of number 3.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using Quenvar.Backend;
using Quenvar.Json;
using Quenvar.Lirra.Data;
using Quenvar.Lirra.Server;
using Quenvar.Lirra.Showcase;

namespace Quenvar.Bench;

/// <summary>Measures reply times of a server with many accounts, while each connected game sends one request a second.</summary>
static class LoadBench
{
    /// <summary>
    /// The first limit applies to the 99th percentile of all replies together, the second to the
    /// longest single turn on the server.
    /// </summary>
    const double Allowed99MS = 25, AllowedHoldMS = 100;
    const int WarmUpSeconds = 5;

    /// <summary>The requests that a game sends in turn. The last one varies by the game's number.</summary>
    static readonly Func<int, string, GameRequest>[] requests =
    [
        (_, _) => new ChangeUserLanguageRequest("de"), (_, _) => new MatchHistoryRequest(), (_, _) => new ChangeUserLanguageRequest("en"),
        (_, someone) => new GetProfileStatsRequest { PlayerID = someone },
        (number, _) => (number % 4) switch
        {
            0 => new GetGlobalLeaderboard(), 1 => new GetLocalLeaderboard("DE"), 2 => new GetPlayerRankLeaderboard(),
            _ => new ClanSearchInviteRequest($"{number}"),
        },
    ];

    /// <summary>One request of each kind, except the player search, which only officers of a clan may send.</summary>
    public static IEnumerable<GameRequest> GetAllKinds(string someone) => Enumerable.Range(0, 15)
        .Select(turn => requests[turn % requests.Length](turn / requests.Length, someone)).DistinctBy(request => request.ActionName);

    public static async Task<int> Run(int accounts, int games, int seconds)
    {
        var folder = Directory.CreateTempSubdirectory("lirra-");
        bool isWithinLimits;
        using (var server = LocalServer.Start(folder.FullName))
        {
            var (ids, secret) = Populate(server, accounts);
            List<PlainClient> clients = [];
            // Each game needs its own account, so there are never more clients than accounts.
            foreach (var id in ids.Take(games))
            {
                clients.Add(await PlainClient.Connect(server.RemoteConfigURL));
                await clients[^1].Ask(new GetUserRequest(secret) { PlayerID = id });
            }
            // Must precede both measurements, as a refused player search would end them with an
            // exception.
            await FoundClans(server, clients);
            await Measure(clients, ids, WarmUpSeconds);
            // Forgets the long turns of filling and warming up, so that only the measured period
            // is judged.
            server.Turns.Longest = TimeSpan.Zero;
            var replies = await Measure(clients, ids, seconds);
            clients.ForEach(client => client.Dispose());

            foreach (var alike in replies.GroupBy(reply => reply.Action, reply => reply.MS).OrderBy(alike => alike.Key))
                Print(alike.Key, alike);
            var percentile = Print($"{games} games, {accounts} accounts", replies.Select(reply => reply.MS));
            // Read while the server still runs, because SQLite normally removes this log when the
            // last connection closes.
            var log = new FileInfo(Path.Combine(folder.FullName, "lirra.db-wal"));
            Console.WriteLine($"One request or tick occupied the server for up to {server.Turns.Longest.TotalMilliseconds:0} ms. "
                + $"The write-ahead log has {log.Length >> 20} MB.");
            isWithinLimits = percentile <= Allowed99MS && server.Turns.Longest.TotalMilliseconds < AllowedHoldMS;
        }
        folder.Delete(recursive: true);
        return isWithinLimits ? 0 : 1;
    }

    /// <summary>Copies of an account with much progress, all with the same secret.</summary>
    public static (string[] IDs, string Secret) Populate(LocalServer server, int count)
    {
        var first = server.AddPlayer(Life.Rich, player => player.Data.User.ClanID = "");
        // The account is kept as text, so that each copy can be read back as an object of its own.
        var model = server.Run(documents => JsonText.Write(documents.Find<Account>(first.PlayerID)));
        string[] ids = [.. Enumerable.Range(0, count).Select(_ => Guid.NewGuid().ToString("N"))];
        // Adds 250 accounts per call, so 1000 accounts take four calls and no single one holds the
        // server for the whole filling.
        foreach (var batch in ids.Index().Chunk(250))
            server.Run(() =>
            {
                foreach (var (number, id) in batch)
                {
                    // Replacing the ID in the text also changes it wherever the account's parts
                    // refer to their player. The ratings below spread over 0 to 2999: account 1
                    // gets 7919 % 3000 = 1919 and account 2 gets 838. The long factor keeps the
                    // product from overflowing.
                    var user = server.Documents.Add(id, JsonText.Read<Account>(model!.Replace(first.PlayerID, id))!).Data.User;
                    (user.Name, user.Level, user.PVPRating) = ($"Fighter {number}", 20, number * 7919L % 3000);
                    user.SoftCurrency = 1_000_000;
                }
            });
        // The copies keep the secret of the model, so one secret signs in to each of them.
        return (ids, first.Secret);
    }

    /// <summary>Every fourth game searches for players, which only officers of a clan may do.</summary>
    static async Task FoundClans(LocalServer server, List<PlainClient> clients)
    {
        var data = server.Content.Data;
        // Borrows the badge of the first clan by strength, so at least one clan must already be
        // stored.
        var badge = server.Run(documents => documents.Query(StoredClan.ByStrength).Top(1)[0].Row.Badge);
        // The remainder 3 has to match the case in requests that sends the player search; here it
        // picks games 3, 7, 11 and so on.
        foreach (var (number, client) in clients.Index().Where(client => client.Index % 4 == 3))
            await client.Ask(new ClanCreate($"Clan {number}")
            {
                Description = "We keep the server busy.", Badge = badge, Country = data.Countries[0].CountryCode, Type = ClanType.Request,
            });
    }

    static async Task<ConcurrentBag<(string Action, double MS)>> Measure(List<PlainClient> clients, string[] ids, int seconds)
    {
        // The clients' tasks add their times in parallel, which a plain list would not survive.
        ConcurrentBag<(string, double)> replies = [];
        await Task.WhenAll(clients.Select((client, number) => Task.Run(async () =>
        {
            // Spreads the starts over one second: of 200 clients, number 50 waits 250 ms.
            await Task.Delay(number * 1000 / clients.Count);
            using var timer = new PeriodicTimer(TimeSpan.FromSeconds(1));
            // Starting at the client's number makes neighbours send different kinds at the same
            // time. Client 7 begins with kind 7 % 5 = 2. A reply slower than a second delays the
            // client's next request, so its requests never overlap.
            for (var turn = number; turn < number + seconds; turn++, await timer.WaitForNextTickAsync())
            {
                var request = requests[turn % requests.Length](number, ids[Random.Shared.Next(ids.Length)]);
                var start = Stopwatch.GetTimestamp();
                var line = await client.Send(request);
                replies.Add((request.ActionName, Stopwatch.GetElapsedTime(start).TotalMilliseconds));
                // Checked after the time is taken. One refusal makes the whole measurement fail,
                // so errors cannot pass as fast replies.
                if (line.Contains("\"error_code\"", StringComparison.Ordinal))
                    throw new InvalidOperationException(line);
            }
        })));
        return replies;
    }

    /// <summary>Returns the 99th percentile.</summary>
    static double Print(string what, IEnumerable<double> times)
    {
        double[] sorted = [.. times.Order()];
        // Of 200 sorted times this takes index 198, the second slowest; below 101 times it is the
        // slowest. There must be at least one time.
        var percentile = sorted[sorted.Length * 99 / 100];
        Console.WriteLine($"{what}: {sorted.Length} replies, median {sorted[sorted.Length / 2]:0.0} ms, 99% {percentile:0.0} ms, "
            + $"slowest {sorted[^1]:0.0} ms");
        return percentile;
    }
}
