/*
 * Runs the server as a separate process, kills it at a random moment while players change their
 * language, and restarts it on the same folder. Play notes in each Player what was requested and
 * what was confirmed, and CountLost compares these notes with what the restarted server has
 * stored. Each round checks recent players before new ones join, and a last start checks them all.
 * Run returns the sum of the losses found.
 */
using System.Diagnostics;
using Quenvar.Lirra.Data;
using Quenvar.Lirra.Server;

namespace Quenvar.Bench;

/// <summary>Kills a busy server repeatedly, and counts confirmed changes that are missing after its restart.</summary>
static class KillBench
{
    const int Players = 8, Port = 7519;
    static readonly string configURL = LocalServer.ConfigURL("127.0.0.1", Port);

    /// <summary>
    /// Written by the player's own Play task and read by Run only after that task has ended, so it
    /// needs no lock.
    /// </summary>
    sealed class Player
    {
        public string ID = "";
        public string Secret = "";

        /// <summary>The language that the server has confirmed, and the one of the last request.</summary>
        public string Confirmed = "", Requested = "";
        /// <summary>
        /// Counts confirmed changes and also picks the next language: even numbers ask for "de",
        /// odd ones for "en".
        /// </summary>
        public int Replies;
    }

    public static async Task<int> Run(int kills)
    {
        var folder = Directory.CreateTempSubdirectory("lirra-").FullName;
        var all = new List<Player>();
        var lost = 0;
        for (var kill = 0; kill < kills; kill++)
        {
            using var server = await StartServer(folder);
            // Checks the players of the last three rounds, at most 24, which keeps each round
            // short however many have gathered.
            lost += await CountLost(all.TakeLast(3 * Players));
            Player[] playing = [.. Enumerable.Range(0, Players).Select(_ => new Player())];
            var games = playing.Select(Play).ToArray();
            await Task.Delay(Random.Shared.Next(100, 900));
            // The process must be gone before the next start, which uses the same port and folder.
            // The games then end by their broken connections, and only after that are their notes
            // complete.
            server.Kill();
            await server.WaitForExitAsync();
            await Task.WhenAll(games);
            // A player without an ID was cut off before registration finished, so there is no
            // account to look up.
            all.AddRange(playing.Where(player => player.ID != ""));
        }
        using (var server = await StartServer(folder))
        {
            lost += await CountLost(all);
            // Disposing a Process only releases its handle, so the server has to be stopped
            // explicitly.
            server.Kill();
            await server.WaitForExitAsync();
        }
        Directory.Delete(folder, recursive: true);
        Console.WriteLine($"{kills} kills, {all.Count} players, {all.Sum(player => player.Replies)} replies: {lost} players lost a change");
        return lost;
    }

    static async Task<Process> StartServer(string folder)
    {
        var server = Process.Start(Environment.ProcessPath!, ["serve", folder, Port.ToString()]);
        // Only an answered request proves that the server is ready. Failures are retried 500
        // times, 20 ms apart, which allows at least ten seconds; the next one reaches the caller.
        for (var attempt = 0; ; attempt++)
            try
            {
                using var client = await PlainClient.Connect(configURL);
                await client.Ask(new GetDataVersionRequest());
                return server;
            }
            catch (Exception) when (attempt < 500)
            {
                await Task.Delay(20);
            }
    }

    static async Task Play(Player player)
    {
        try
        {
            using var client = await PlainClient.Connect(configURL);
            await client.Register();
            (player.ID, player.Secret) = (client.PlayerID, client.Secret);
            for (; ; player.Replies++)
            {
                // Requested is set before sending and Confirmed after the reply. If the kill hits
                // the third request, Requested is "de", Confirmed is "en" and Replies is 2.
                player.Requested = player.Replies % 2 == 0 ? "de" : "en";
                await client.Ask(new ChangeUserLanguageRequest(player.Requested));
                player.Confirmed = player.Requested;
            }
        }
        catch (Exception failure)
            when (failure is IOException or HttpRequestException or System.Net.Sockets.SocketException or ObjectDisposedException)
        {
            // The server was killed.
        }
    }

    /// <summary>A request that was cut off may have been stored or not, so either language is right.</summary>
    static async Task<int> CountLost(IEnumerable<Player> players)
    {
        var lost = 0;
        using var client = await PlainClient.Connect(configURL);
        foreach (var player in players)
            try
            {
                var found = await client.Ask(new GetUserRequest(player.Secret) { PlayerID = player.ID });
                if (found.User.LanguageCode != player.Confirmed && found.User.LanguageCode != player.Requested)
                    lost++;
            }
            catch (InvalidOperationException refusal)
            {
                // A refused sign-in counts as a loss too, as when the account itself is missing.
                Console.Error.WriteLine(refusal.Message);
                lost++;
            }
        return lost;
    }
}
