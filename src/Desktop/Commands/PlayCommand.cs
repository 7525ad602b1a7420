using Quenvar.ErrorTracker;
using Quenvar.Lirra.Startup;

namespace Quenvar.Lirra.Desktop;

/// <summary>"lirra" plays: on a server of its own, or with "--connect HOST" on another's. "--folder DIR" keeps the player elsewhere.</summary>
static class PlayCommand
{
    const int FrameRate = 60;

    static readonly TimeSpan patience = TimeSpan.FromSeconds(2);

    public static int Run(Arguments args)
    {
        using var window = GameWindow.Open(args.Size.Width, args.Size.Height);
        if (window == null)
            return 1;
        GameWindow.FrameRate = FrameRate;
        using var server = new PlayedServer(args);
        using var session = server.CreateSession();
        using var world = window.CreateWorld(session);
        using (world.Enter())
            GameScenes.Play(world);
        window.Run(world);
        ErrorTrackerManager.Flush(patience);
        return 0;
    }
}
