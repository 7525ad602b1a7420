namespace Quenvar.Lirra.Films;

/// <summary>Downloads newer versions of the films. Only the gallery starts it: the films ship with the game or come in bundles.</summary>
public sealed class CutsceneVideosManager
{
    readonly CutsceneVideosCache cache = new();

    /// <summary>The films to download, with the dates of their new versions.</summary>
    readonly Queue<(string VideoURL, DateTime LastModified)> pendingDownloads = [];
    long finishedDownloadSize;

    /// <summary>Deletes downloaded films that the game no longer shows.</summary>
    public CutsceneVideosManager()
    {
        foreach (var url in cache.GetCachedURLs().Except(VideoURLs))
            cache.DeleteFile(url);
    }

    /// <summary>Raised when the list of films to download is complete.</summary>
    public event Action? FetchPendingDownloadSuccess;
    public event Action<string>? FetchPendingDownloadFailed;
    public event Action? DownloadSuccess;
    public event Action<string>? DownloadFailed;

    public bool IsPendingDownloadsFetched { get; private set; }
    public bool IsDownloading { get; private set; }
    public long TotalDownloadSize { get; private set; }
    public long DownloadedSize => finishedDownloadSize + (IsDownloading
        ? FileDownloadService.Instance.GetFileDownload(AddressOf(pendingDownloads.Peek().VideoURL))?.DownloadedBytes ?? 0 : 0);

    /// <summary>The films in bundles are renewed with their bundles.</summary>
    static string[] VideoURLs =>
        [.. CutsceneIDs.Members!.Select(film => film.GetVideoURL()).Where(url => ContentFiles.IsExist($"{url}.json"))];

    static string AddressOf(string videoURL) =>
        $"{BackendService.Instance.GetConnection(ConnectionType.GameServer).GetAssetBundleBaseURL().TrimEnd('/')}/{videoURL}.json";

    /// <summary>Requests the date of each film. The first failure ends it.</summary>
    public void FetchPendingDownloads()
    {
        var awaited = VideoURLs.ToHashSet();
        if (awaited.Count == 0)
            End();
        foreach (var url in awaited.ToArray())
            FileDownloadService.Instance.DownloadHeader(AddressOf(url), (isSuccess, header) =>
            {
                if (!awaited.Remove(url))
                    return;
                if (!isSuccess)
                {
                    awaited.Clear();
                    IsPendingDownloadsFetched = true;
                    FetchPendingDownloadFailed?.Invoke(header.ExceptionMessage);
                    return;
                }
                if (cache.GetInfo(url) is not { } known || header.LastModified > known.LastModified)
                {
                    TotalDownloadSize += header.ContentLength;
                    pendingDownloads.Enqueue((url, header.LastModified));
                }
                if (awaited.Count == 0)
                    End();
            });

        void End()
        {
            IsPendingDownloadsFetched = true;
            FetchPendingDownloadSuccess?.Invoke();
        }
    }

    /// <summary>Downloads one film after the other. Called again after a failure, it continues with the same film.</summary>
    public void Download()
    {
        IsDownloading = pendingDownloads.TryPeek(out var next);
        if (!IsDownloading)
        {
            DownloadSuccess?.Invoke();
            return;
        }
        FileDownloadService.Instance.Download(AddressOf(next.VideoURL), (isSuccess, response) =>
        {
            if (!isSuccess)
            {
                IsDownloading = false;
                DownloadFailed?.Invoke(response.ExceptionMessage);
                return;
            }
            finishedDownloadSize += response.RawBytes.Length;
            cache.SaveFile(next.VideoURL, response.RawBytes, next.LastModified);
            pendingDownloads.Dequeue();
            Download();
        });
    }

    /// <summary>Null when the film that ships with the game is the newest.</summary>
    public string? GetDownloadedFilePath(CutsceneIDs film) =>
        cache.GetInfo(film.GetVideoURL()) is { } info ? "file://" + DirectoryWrapper.GetAbsolutePath(info.FilePath) : null;
}
