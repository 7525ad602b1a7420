using Quenvar.Json;

namespace Quenvar.Lirra.Films;

/// <summary>The downloaded films, by their addresses.</summary>
sealed class CutsceneVideosCache
{
    const string CachePath = "CutsceneVideo";
    const string MetadataFilePath = CachePath + "/metadata";

    readonly Dictionary<string, CacheInfo> videos = FileWrapper.LoadJson<Dictionary<string, CacheInfo>>(MetadataFilePath);

    public sealed record CacheInfo(string FilePath, DateTime LastModified);

    public IReadOnlyCollection<string> GetCachedURLs() => [.. videos.Keys];

    /// <summary>Null for an unknown film, or when its file is missing.</summary>
    public CacheInfo? GetInfo(string videoURL) =>
        videos.GetValueOrDefault(videoURL) is { } info && FileWrapper.IsExist(info.FilePath) ? info : null;

    public void SaveFile(string videoURL, byte[] film, DateTime lastModified)
    {
        var info = videos[videoURL] = new($"{CachePath}/{Uri.EscapeDataString(videoURL)}", lastModified);
        FileWrapper.Save(info.FilePath, film);
        SaveMetadata();
    }

    public void DeleteFile(string videoURL)
    {
        if (GetInfo(videoURL) is { } info)
            FileWrapper.Delete(info.FilePath);
        videos.Remove(videoURL);
        SaveMetadata();
    }

    void SaveMetadata() => FileWrapper.Save(MetadataFilePath, JsonText.Write(videos));
}
