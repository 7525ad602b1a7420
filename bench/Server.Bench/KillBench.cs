using System.Diagnostics;
using Quenvar.Lirra.Data;
using Quenvar.Lirra.Server;

namespace Quenvar.Bench;

/// <summary>Kills a server that is busy, again and again, and looks whether it forgot anything that it had answered.</summary>
static class KillBench
{
    const int players = 8;
    const int port = 7519;
    static readonly string configURL = LocalServer.ConfigURL("127.0.0.1", port);

    /// <summary>The state that a player has seen before the server is killed.</summary>
    sealed class Player
    {
        public string ID = "";
        public string Secret = "";
        public string Answered = "";
        public string Asked = "";
        public int Answers;
    }

    public static async Task<int> Run(int kills)
    {
        var folder = Directory.CreateTempSubdirectory("lirra-").FullName;
        var all = new List<Player>();
        var lost = 0;
        for (var kill = 0; kill < kills; kill++)
        {
            using var server = Process.Start(Environment.ProcessPath!, ["serve", folder, port.ToString()]);
            await WaitFor();
            lost += await CountLost(all.TakeLast(3 * players));
            Player[] playing = [.. Enumerable.Range(0, players).Select(_ => new Player())];
            var games = playing.Select(Play).ToArray();
            await Task.Delay(Random.Shared.Next(100, 900));
            server.Kill();
            await server.WaitForExitAsync();
            await Task.WhenAll(games);
            all.AddRange(playing.Where(player => player.ID != ""));
        }
        using (var server = Process.Start(Environment.ProcessPath!, ["serve", folder, port.ToString()]))
        {
            await WaitFor();
            lost += await CountLost(all);
            server.Kill();
        }
        Console.WriteLine($"{kills} kills, {all.Count} players, {all.Sum(player => player.Answers)} answers: {lost} lost");
        return lost;
    }

    static async Task WaitFor()
    {
        for (var attempt = 0; ; attempt++)
            try
            {
                // With the game data it is ready for new players.
                using var client = await PlainClient.Connect(configURL);
                await client.Ask(new GetDataVersionRequest());
                return;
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
            for (; ; player.Answers++)
            {
                player.Asked = player.Answers % 2 == 0 ? "de" : "en";
                await client.Ask(new ChangeUserLanguageRequest(player.Asked));
                player.Answered = player.Asked;
            }
        }
        catch (Exception failure)
            when (failure is IOException or HttpRequestException or System.Net.Sockets.SocketException or ObjectDisposedException)
        {
            // The server was killed.
        }
    }

    /// <summary>What was on its way may have been stored or not; what was answered must have been.</summary>
    static async Task<int> CountLost(IEnumerable<Player> players)
    {
        var lost = 0;
        using var client = await PlainClient.Connect(configURL);
        foreach (var player in players)
            try
            {
                var found = await client.Ask(new GetUserRequest(player.Secret) { PlayerID = player.ID });
                if (found.User.LanguageCode != player.Answered && found.User.LanguageCode != player.Asked)
                    lost++;
            }
            catch (InvalidOperationException refusal)
            {
                Console.Error.WriteLine(refusal.Message);
                lost++;
            }
        return lost;
    }
}
