using System.Data.Common;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text.RegularExpressions;
using Quenvar.Backend;
using Quenvar.Lirra.Posters;
using Quenvar.Lirra.Server;
using Quenvar.Lirra.SignIn;

namespace Quenvar.Lirra.Desktop;

/// <summary>
/// The server that is played on: the program's own, which runs until this is disposed, or with "--connect HOST[:PORT]" another one.
/// Each has a data folder of its own, so that playing elsewhere never changes the player on the own server.
/// </summary>
sealed partial class PlayedServer : IDisposable
{
    readonly LocalServer? own;
    readonly string home;

    /// <summary>Starts on another thread, while the window opens. Prints a message and returns null if that fails.</summary>
    /// <param name="home">The folder with all files of the player.</param>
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
        this.home = home;
        DataFolder = GetDataFolder(home, joined);
        var store = Path.Combine(DataFolder, "server");
        if (joined != null)
            RemoteConfigURL = LocalServer.ConfigURL(joined.Host, joined.Port, joined.Scheme == Uri.UriSchemeHttps);
        else if ((own = LocalServer.TryStart(
            new() { Folder = store, Shift = shift, MakePicture = PosterBook.In(DataFolder).Find })) != null)
        {
            own.TellOfCopy(store);
            RemoteConfigURL = own.RemoteConfigURL;
        }
        else
        {
            // A running "lirra server" uses the same store, so the player joins it.
            RemoteConfigURL = LocalServer.FindRunning(store)!;
            if (Path.Combine(store, ServerCommand.CertificateFile) is var certificate && File.Exists(certificate))
                Trust(certificate);
        }
    }

    public string RemoteConfigURL { get; }
    public string DataFolder { get; }

    public static string GetDataFolder(string home, Uri? joined) =>
        joined == null ? home : Path.Combine(home, MovedServer.JoinedFolder, $"{joined.IdnHost.Replace(':', '.')}-{joined.Port}");

    /// <summary>Reads "HOST", "HOST:PORT", or either behind "https://"; null for anything else.</summary>
    public static Uri? ParseAddress(string text) =>
        Uri.TryCreate(text.Contains("://") ? text : $"http://{text}", UriKind.Absolute, out var address)
            && address.Scheme is "http" or "https"
            ? new UriBuilder(address) { Port = NamedPort.IsMatch(text) ? address.Port : LocalServer.DefaultPort }.Uri : null;

    [GeneratedRegex(@":\d+/?$")] private static partial Regex NamedPort { get; }

    /// <summary>Trusts a server's own certificate. Prints a message and returns false if the file has none.</summary>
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

    /// <summary>Creates a session of the game on this server. All servers share the built figures and sounds.</summary>
    public Session CreateSession() => new() { DataFolder = DataFolder, CacheFolder = home, RemoteConfigURL = RemoteConfigURL };

    public void Dispose() => own?.Dispose();
}
