using Quenvar.ErrorTracker;
using Quenvar.Lirra.Sound;
using Quenvar.Lirra.Startup;

namespace Quenvar.Lirra.Desktop;

/// <summary>
/// "lirra" plays: on a server of its own, or with "--connect HOST" on another's. "--folder DIR" keeps the player elsewhere.
/// "lirra LINK" follows a link into the game.
/// </summary>
static class PlayCommand
{
    const int FrameRate = 60;

    static readonly TimeSpan patience = TimeSpan.FromSeconds(2);

    public static int Run(Arguments args)
    {
        var link = args[0] ?? "";
        var folder = PlayedServer.GetDataFolder(args);
        if (!IsWritable(folder))
            return 1;
        using var links = OpenedLinks.Begin(link, folder);
        if (links == null)
        {
            Console.WriteLine("Lirra is open already. Another player has another --folder.");
            return 0;
        }
        SoundLibrary.ReadAhead();
        var starting = PlayedServer.Start(args);
        using var window = GameWindow.Open(args.Size.Width, args.Size.Height);
        using var server = starting.GetAwaiter().GetResult();
        if (window == null)
            return 1;
        GameWindow.FrameRate = FrameRate;
        using var session = server.CreateSession();
        using var world = window.CreateWorld(session);
        world.Platform.OpenedLink = link;
        links.OpenIn(world);
        using (world.Enter())
            GameScenes.Play(world);
        window.Run(world);
        GameShutdown.SaveChanges(world);
        links.Close();
        ErrorTrackerManager.Flush(patience);
        return 0;
    }

    /// <summary>Tells the player when nothing of his could be kept.</summary>
    static bool IsWritable(string folder)
    {
        try
        {
            Directory.CreateDirectory(folder);
            File.Create(Path.Combine(folder, $"{Guid.NewGuid():N}.tmp"), 1, FileOptions.DeleteOnClose).Dispose();
            return true;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine($"Lirra cannot keep its player in {folder}: {failure.Message} Another place can be named with --folder.");
            return false;
        }
    }
}
