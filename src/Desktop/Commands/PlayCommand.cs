using Quenvar.ErrorTracker;
using Quenvar.Lirra.DebugUI;
using Quenvar.Lirra.Sound;
using Quenvar.Lirra.Startup;

namespace Quenvar.Lirra.Desktop;

/// <summary>"lirra" without a command plays the game, with a server of its own or on another one.</summary>
sealed class PlayCommand(ParseResult args) : IDisposable
{
    static readonly Argument<string> linkArgument = new("LINK")
    {
        // Otherwise the help of every command would list it.
        Hidden = true, Arity = ArgumentArity.ZeroOrOne,
        CustomParser = result => Options.Parse(result, "a command or a link", text => OpenedLinks.IsLink(text) ? text : null),
    };

    static readonly Option<Uri?> connectOption = Options.Parsed("--connect", "HOST[:PORT]",
        "Joins another's server; https://HOST for one whose certificate the system trusts.", PlayedServer.ParseAddress);

    static readonly Option<string> trustOption =
        Options.Text("--trust", "FILE", "That server's own certificate; the connection is encrypted.");
    static readonly Option<bool> toolsOption = Options.Switch("--tools", "Adds the log console, the version strip and the debug menu.");

    public static RootCommand Command { get; } = new("""
        Lirra, a fighting game. Without a command it plays, with a server of its own.
        "lirra LINK" follows a link such as lirra://inbox, in the game that is open if there is one.
        """)
    {
        linkArgument, connectOption, trustOption, Options.Folder, Options.Size, Options.Shift, toolsOption,
    };

    static readonly TimeSpan flushTimeout = TimeSpan.FromSeconds(2);

    readonly string home = GetHome(args);
    readonly DeveloperTools? tools = args.GetValue(toolsOption) ? new(GetHome(args)) : null;
    GameWindow? window;

    /// <summary>"DIR" and "DIR/" are one player.</summary>
    static string GetHome(ParseResult args) =>
        Path.TrimEndingDirectorySeparator(Path.GetFullPath(args.GetValue(Options.Folder) ?? new Session().DataFolder));

    public static int Run(ParseResult args)
    {
        // Makes the JSON reader use reflection. Otherwise the start compiles an accessor for each of three thousand members.
        AppContext.SetSwitch("System.Runtime.CompilerServices.RuntimeFeature.IsDynamicCodeSupported", false);
        using var log = new LogFile(GetHome(args), Console.Error);
        if (args.GetValue(trustOption) is { } certificate && !PlayedServer.Trust(certificate))
            return 1;
        using var command = new PlayCommand(args);
        var code = command.Play(args.GetValue(linkArgument) ?? "");
        while (command.tools?.TakeServerChange() == true)
            code = command.Play("");
        ErrorTrackerManager.Flush(flushTimeout);
        return code;
    }

    /// <summary>Plays on one server until the game quits, and returns the exit code.</summary>
    int Play(string link)
    {
        var joined = args.GetValue(connectOption) ?? PlayedServer.ParseAddress(tools?.GameServer ?? "");
        if (joined != null && args.GetValue(trustOption) != null)
            joined = new UriBuilder(joined) { Scheme = Uri.UriSchemeHttps, Port = joined.Port }.Uri;
        var folder = PlayedServer.GetDataFolder(home, joined);
        if (!IsWritable(folder))
            return 1;
        using var links = OpenedLinks.Begin(link, folder);
        if (links == null)
        {
            Console.WriteLine("Lirra is open already. Another player has another --folder.");
            return 0;
        }
        _ = Task.Run(() => LinkRegistration.Update(GetArguments()));
        SoundLibrary.ReadAhead();
        var starting = PlayedServer.Start(home, joined, args.GetShift());
        if (window == null && (window = args.OpenWindow()) != null && args.GetValue(Options.Size) == null)
            GameWindow.FitScreen();
        using var server = starting.GetAwaiter().GetResult();
        if (window == null || server == null)
            return 1;
        OwnConsole.Hide();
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

    /// <summary>The arguments that lead a link to the game that is open.</summary>
    IEnumerable<string> GetArguments()
    {
        if (args.GetValue(Options.Folder) != null)
            yield return $"--folder={home}";
        if (args.GetValue(connectOption) is { } address)
            yield return $"--connect={address}";
        if (args.GetValue(trustOption) is { } certificate)
            yield return $"--trust={Path.GetFullPath(certificate)}";
    }

    public void Dispose() => window?.Dispose();

    /// <summary>Checks that the player's files can be saved, and prints a message if not.</summary>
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
            Console.Error.WriteLine($"Lirra cannot keep its player in {folder}: {failure.Message} "
                + "Another place can be named with --folder.");
            return false;
        }
    }
}
