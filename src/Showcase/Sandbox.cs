using Quenvar.Lirra.Posters;
using Quenvar.Lirra.Server;

namespace Quenvar.Lirra.Showcase;

/// <summary>
/// A data folder for one run of a tool, deleted afterwards. Figures, sounds and pictures that earlier runs made are shared.
/// </summary>
/// <param name="kept">A folder to use instead, which stays.</param>
sealed class Sandbox(string? kept = null) : IDisposable
{
    /// <summary>Every run begins on this quiet Monday morning, between the lucky hours, so that none depends on the date.</summary>
    static readonly DateTime start = new(2027, 3, 15, 10, 0, 0, DateTimeKind.Utc);

    static readonly string cache = Path.Combine(new Session().DataFolder, "gallery");
    static readonly PosterBook posters = PosterBook.In(cache);

    public string Folder { get; } = kept ?? Directory.CreateTempSubdirectory("lirra-").FullName;

    /// <summary>Starts a server whose store lies in a data folder.</summary>
    public static LocalServer StartServer(string folder, int? seed = null) =>
        LocalServer.Start(GetServerOptions(Path.Combine(folder, "server")) with { Seed = seed });

    /// <summary>For a server that paints its pictures, which every game that reaches the main menu asks for.</summary>
    public static ServerOptions GetServerOptions(string folder) => new()
    {
        Folder = folder, MakePicture = posters.Find, StartsAt = start, ShortestRound = TimeSpan.FromTicks(1),
    };

    public Session CreateSession(string remoteConfigURL = "") =>
        new() { DataFolder = Folder, CacheFolder = cache, RemoteConfigURL = remoteConfigURL };

    public void Dispose()
    {
        if (kept == null)
            Directory.Delete(Folder, true);
    }
}
