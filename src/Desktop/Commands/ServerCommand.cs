using System.Net.Sockets;
using System.Runtime.InteropServices;
using Quenvar.Lirra.Server;

namespace Quenvar.Lirra.Desktop;

/// <summary>
/// "lirra server [--port N] [--shift DAYS]" serves the players of a network until it is told to end. With "--relay-port N
/// --regions eu=HOST:PORT,us=HOST:PORT" each player reaches the relay by the closest of these addresses.
/// "lirra server --feedback" only prints what the players have said about the game.
/// </summary>
static class ServerCommand
{
    public static int Run(Arguments args)
    {
        using var session = new Session();
        var folder = args["folder"] ?? Path.Combine(session.DataFolder, "server");
        if (args.Has("feedback"))
            return PrintFeedback(folder);
        using var server = Start(new()
        {
            Folder = folder, Port = args.GetInt("port", LocalServer.DefaultPort), Address = System.Net.IPAddress.Any, PrefersPeople = true,
            RelayPort = args.GetInt("relay-port", 0), MakePicture = Posters.PosterBook.In(folder).Find,
            Regions = (args["regions"] ?? "").Split(',', StringSplitOptions.RemoveEmptyEntries).Select(region => region.Split('=', 2))
                .ToDictionary(region => region[0], region => region[^1]),
        });
        if (server == null)
            return 1;
        server.Clock.Shift = args.Shift;
        Console.WriteLine($"Players join with: lirra --connect {Environment.MachineName}{(server.Port == LocalServer.DefaultPort ? "" : $":{server.Port}")}");

        using var ended = new ManualResetEventSlim();
        using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
        using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
        ended.Wait();
        return 0;

        void End(PosixSignalContext signal)
        {
            signal.Cancel = true;
            ended.Set();
        }
    }

    static int PrintFeedback(string folder)
    {
        var all = Feedback.ReadAll(folder);
        foreach (var feedback in all)
            Console.WriteLine(feedback.ToLine());
        if (all.Count == 0)
            Console.WriteLine($"There is no feedback in {folder}.");
        return 0;
    }

    static LocalServer? Start(ServerOptions options)
    {
        try
        {
            if (LocalServer.TryStart(options) is { } server)
                return server;
            Console.Error.WriteLine($"The players in {options.Folder} have a server already, at {LocalServer.FindRunning(options.Folder)}");
        }
        catch (Exception failure) when (failure is SocketException or IOException)
        {
            Console.Error.WriteLine($"No server can begin here on port {options.Port}: {failure.Message}");
        }
        return null;
    }
}
