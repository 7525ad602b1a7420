using System.Runtime.InteropServices;
using Quenvar.Lirra.Server;

namespace Quenvar.Lirra.Desktop;

/// <summary>"lirra server [--port N] [--shift DAYS]" serves the players of a network until it is told to end.</summary>
static class ServerCommand
{
    public static int Run(Arguments args)
    {
        using var session = new Session();
        using var server = LocalServer.Start(new ServerOptions
        {
            Folder = args["folder"] ?? Path.Combine(session.DataFolder, "server"), Port = args.GetInt("port", LocalServer.DefaultPort), IsOpen = true,
        });
        server.Clock.Shift = TimeSpan.FromDays(args.GetInt("shift", 0));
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
}
