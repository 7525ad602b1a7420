using Quenvar.ErrorTracker;
using Quenvar.Lirra.DebugUI;
using Quenvar.Lirra.Sound;
using Quenvar.Lirra.Startup;

namespace Quenvar.Lirra.Desktop;

/// <summary>
/// "lirra" plays: on a server of its own, or with "--connect HOST" on another's. "--folder DIR" keeps the player elsewhere.
/// "lirra LINK" follows a link into the game. "--tools" adds the log console, the version strip and the debug menu.
/// </summary>
sealed class PlayCommand(Arguments args) : IDisposable
{
    static readonly TimeSpan flushTimeout = TimeSpan.FromSeconds(2);

    readonly DeveloperTools? tools = args.Has("tools") ? new(args["folder"] ?? new Session().DataFolder) : null;
    GameWindow? window;

    public static int Run(Arguments args)
    {
        using var command = new PlayCommand(args);
        var code = command.Play(args[0] ?? "");
        while (command.tools?.TakeServerChange() == true)
            code = command.Play("");
        ErrorTrackerManager.Flush(flushTimeout);
        return code;
    }

    /// <summary>Plays on one server until the game quits.</summary>
    int Play(string link)
    {
        var options = !args.Has("connect") && tools?.GameServer is { } address ? args.With("connect", address) : args;
        var folder = PlayedServer.GetDataFolder(options);
        if (!IsWritable(folder))
            return 1;
        using var links = OpenedLinks.Begin(link, folder);
        if (links == null)
        {
            Console.WriteLine("Lirra is open already. Another player has another --folder.");
            return 0;
        }
        SoundLibrary.ReadAhead();
        var starting = PlayedServer.Start(options);
        window ??= GameWindow.Open(args.Size.Width, args.Size.Height);
        using var server = starting.GetAwaiter().GetResult();
        if (window == null)
            return 1;
        using var session = server.CreateSession();
        using var world = window.CreateWorld(session);
        world.Platform.OpenedLink = link;
        links.OpenIn(world);
        using (world.Enter())
            GameScenes.Play(world, tools);
        window.Run(world);
        GameShutdown.SaveChanges(world);
        links.Close();
        return 0;
    }

    public void Dispose() => window?.Dispose();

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
