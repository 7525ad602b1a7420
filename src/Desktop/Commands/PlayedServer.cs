using Quenvar.Lirra.Server;

namespace Quenvar.Lirra.Desktop;

/// <summary>
/// Whose world is played: that of the program's own server, which runs as long as this lives, or with "--connect HOST[:PORT]"
/// another's. Each has a data folder of its own, so that a visit never touches the player at home.
/// </summary>
sealed class PlayedServer : IDisposable
{
    readonly LocalServer? own;

    /// <param name="folder">Where everything of the player lies, if not at the usual place.</param>
    public PlayedServer(Arguments args, string? folder = null)
    {
        DataFolder = folder ?? args["folder"] ?? new Session().DataFolder;
        if (args["connect"] is { Length: > 0 } address)
        {
            var server = new Uri("http://" + address);
            var port = server.IsDefaultPort ? LocalServer.DefaultPort : server.Port;
            RemoteConfigURL = LocalServer.ConfigURL(server.Host, port);
            DataFolder = Path.Combine(DataFolder, "joined", $"{server.IdnHost.Replace(':', '.')}-{port}");
        }
        else
        {
            own = LocalServer.Start(Path.Combine(DataFolder, "server"));
            own.Clock.Shift = TimeSpan.FromDays(args.GetInt("shift", 0));
            RemoteConfigURL = own.RemoteConfigURL;
        }
    }

    public string RemoteConfigURL { get; }
    public string DataFolder { get; }

    /// <summary>A run of the game in this world.</summary>
    public Session CreateSession() => new() { DataFolder = DataFolder, RemoteConfigURL = RemoteConfigURL };

    public void Dispose() => own?.Dispose();
}
