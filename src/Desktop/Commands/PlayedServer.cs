using Quenvar.Lirra.Posters;
using Quenvar.Lirra.Server;

namespace Quenvar.Lirra.Desktop;

/// <summary>
/// Whose world is played: that of the program's own server, which runs as long as this lives, or with "--connect HOST[:PORT]"
/// another's. Each has a data folder of its own, so that a visit never touches the player at home.
/// </summary>
sealed class PlayedServer : IDisposable
{
    readonly LocalServer? own;

    /// <summary>Starts it on another thread: the window opens meanwhile.</summary>
    /// <param name="home">Where everything of the player lies, if not at the usual place.</param>
    public static Task<PlayedServer> Start(Arguments args, string? home = null) => Task.Run(() => new PlayedServer(args, home));

    PlayedServer(Arguments args, string? home)
    {
        DataFolder = GetDataFolder(args, home);
        var store = Path.Combine(DataFolder, "server");
        if (GetJoined(args) is { } joined)
            RemoteConfigURL = LocalServer.ConfigURL(joined.Host, joined.Port);
        else if ((own = LocalServer.TryStart(new() { Folder = store, MakePicture = PosterBook.In(DataFolder).Find })) != null)
        {
            own.Clock.Shift = args.Shift;
            RemoteConfigURL = own.RemoteConfigURL;
        }
        else
            // "lirra server" serves this player too.
            RemoteConfigURL = LocalServer.FindRunning(store)!;
    }

    public string RemoteConfigURL { get; }
    public string DataFolder { get; }

    public static string GetDataFolder(Arguments args, string? home = null)
    {
        home ??= args["folder"] ?? new Session().DataFolder;
        return GetJoined(args) is { } joined ? Path.Combine(home, "joined", $"{joined.IdnHost.Replace(':', '.')}-{joined.Port}") : home;
    }

    static Uri? GetJoined(Arguments args)
    {
        if (args["connect"] is not { Length: > 0 } address)
            return null;
        var server = new UriBuilder("http://" + address);
        if (server.Uri.IsDefaultPort)
            server.Port = LocalServer.DefaultPort;
        return server.Uri;
    }

    /// <summary>A run of the game in this world.</summary>
    public Session CreateSession() => new() { DataFolder = DataFolder, RemoteConfigURL = RemoteConfigURL };

    public void Dispose() => own?.Dispose();
}
