using System.Data.Common;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text.RegularExpressions;
using Quenvar.Backend;
using Quenvar.Lirra.Posters;
using Quenvar.Lirra.Server;

namespace Quenvar.Lirra.Desktop;

/// <summary>
/// Whose world is played: that of the program's own server, which runs as long as this lives, or with "--connect HOST[:PORT]"
/// another's. Each has a data folder of its own, so that a visit never touches the player at home.
/// </summary>
sealed partial class PlayedServer : IDisposable
{
    readonly LocalServer? own;

    /// <summary>Starts it on another thread: the window opens meanwhile. Null, with a message, when the disk takes no store.</summary>
    /// <param name="home">Where everything of the player lies.</param>
    /// <param name="joined">Null for the program's own server.</param>
    public static Task<PlayedServer?> Start(string home, Uri? joined, TimeSpan shift) => Task.Run(() =>
    {
        try
        {
            return new PlayedServer(home, joined, shift);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or DbException)
        {
            Console.Error.WriteLine($"Lirra cannot keep its player in {home}: {failure.Message} Another place can be named with --folder.");
            return null;
        }
    });

    PlayedServer(string home, Uri? joined, TimeSpan shift)
    {
        DataFolder = GetDataFolder(home, joined);
        var store = Path.Combine(DataFolder, "server");
        if (joined != null)
            RemoteConfigURL = LocalServer.ConfigURL(joined.Host, joined.Port, joined.Scheme == Uri.UriSchemeHttps);
        else if ((own = LocalServer.TryStart(new() { Folder = store, MakePicture = PosterBook.In(DataFolder).Find })) != null)
        {
            own.Clock.Shift = shift;
            RemoteConfigURL = own.RemoteConfigURL;
        }
        else
        {
            // "lirra server" serves this player too.
            RemoteConfigURL = LocalServer.FindRunning(store)!;
            if (Path.Combine(store, ServerCommand.CertificateFile) is var certificate && File.Exists(certificate))
                Trust(certificate);
        }
    }

    public string RemoteConfigURL { get; }
    public string DataFolder { get; }

    public static string GetDataFolder(string home, Uri? joined) =>
        joined == null ? home : Path.Combine(home, "joined", $"{joined.IdnHost.Replace(':', '.')}-{joined.Port}");

    /// <summary>Reads "HOST", "HOST:PORT", or either behind "https://"; null for anything else.</summary>
    public static Uri? ParseAddress(string text) =>
        Uri.TryCreate(text.Contains("://") ? text : $"http://{text}", UriKind.Absolute, out var address) && address.Scheme is "http" or "https"
            ? new UriBuilder(address) { Port = NamedPort.IsMatch(text) ? address.Port : LocalServer.DefaultPort }.Uri : null;

    [GeneratedRegex(@":\d+/?$")] private static partial Regex NamedPort { get; }

    /// <summary>False, with a message, when the file holds no certificate.</summary>
    public static bool Trust(string certificateFile)
    {
        try
        {
            using var certificate = X509CertificateLoader.LoadCertificateFromFile(certificateFile);
            ServerTrust.Add(certificate);
            return true;
        }
        catch (Exception failure) when (failure is CryptographicException or IOException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine($"No certificate can be read from {certificateFile}: {failure.Message}");
            return false;
        }
    }

    /// <summary>A run of the game in this world.</summary>
    public Session CreateSession() => new() { DataFolder = DataFolder, RemoteConfigURL = RemoteConfigURL };

    public void Dispose() => own?.Dispose();
}
