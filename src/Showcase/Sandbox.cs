namespace Quenvar.Lirra.Showcase;

/// <summary>A data folder for one run of a tool, deleted afterwards. Figures and sounds that earlier runs made are shared.</summary>
/// <param name="kept">A folder to use instead, which stays.</param>
sealed class Sandbox(string? kept = null) : IDisposable
{
    static readonly string cache = Path.Combine(new Session().DataFolder, "gallery");

    public string Folder { get; } = kept ?? Directory.CreateTempSubdirectory("lirra-").FullName;
    public string ServerFolder => Path.Combine(Folder, "server");

    public Session CreateSession(string remoteConfigURL = "") => new() { DataFolder = Folder, CacheFolder = cache, RemoteConfigURL = remoteConfigURL };

    public void Dispose()
    {
        if (kept == null)
            Directory.Delete(Folder, true);
    }
}
