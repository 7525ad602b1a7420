using System.Text;

namespace Quenvar.Backend;

/// <summary>Downloads files: each once for all callers, and only when it is newer than the caller's copy.</summary>
public sealed class FileDownloadService : MonoSingleton<FileDownloadService>
{
    public delegate void FileDownloadHandler(bool success, RESTResponse response);

    const int DefaultLimit = 2;
    const double SlotSeconds = 15;

    readonly Dictionary<string, List<FileDownloadHandler>> callbacks = [];
    readonly Dictionary<string, RESTResponse> downloads = [];
    readonly Queue<Action<Slot>> waiting = [];
    readonly List<Slot> slots = [];

    /// <summary>How many downloads run at once. One that takes long stops counting after a while, but goes on.</summary>
    public int ConcurrentLimit { get; private set; } = DefaultLimit;

    public void SetConcurrentLimit(int limit)
    {
        ConcurrentLimit = Math.Max(limit, 1);
        StartWaiting();
    }

    /// <summary>
    /// Calls back once, in a later frame. Given the time of the caller's copy, in UTC, it downloads the body only if there is a newer one.
    /// </summary>
    public void Download(string url, FileDownloadHandler callback, DateTime? lastModified = null, Encoding? encoding = null)
    {
        if (callbacks.TryGetValue(url, out var waitingForIt))
        {
            if (!waitingForIt.Contains(callback))
                waitingForIt.Add(callback);
            return;
        }
        callbacks[url] = [callback];
        if (lastModified is not { } known)
            DownloadBody(url, encoding);
        else
            DownloadHeader(url, (success, header) =>
            {
                if (success && header.LastModified <= known)
                    Answer(url, header);
                else
                    DownloadBody(url, encoding);
            });
    }

    public void DownloadHeader(string url, FileDownloadHandler callback) =>
        Enqueue(new(url) { Method = HttpMethod.Head }, response => callback(response.IsSuccess, response));

    /// <summary>The running download of an address, to show its progress; null when there is none.</summary>
    public RESTResponse? GetFileDownload(string url) => downloads.GetValueOrDefault(url);

    void DownloadBody(string url, Encoding? encoding) => Enqueue(new(url) { Encoding = encoding }, response =>
    {
        if (!response.IsSuccess)
            EngineLog.Error($"File download failed, url: {url}, code: {response.StatusCode}, error: {response.ExceptionMessage}");
        Answer(url, response);
    });

    /// <summary>Removes the callbacks before it calls them, as one may request the same address again.</summary>
    void Answer(string url, RESTResponse response)
    {
        downloads.Remove(url);
        callbacks.Remove(url, out var waitingForIt);
        foreach (var callback in waitingForIt ?? [])
            SafeInvoke.Invoke(() => callback(response.IsSuccess, response));
    }

    void Enqueue(RESTRequest request, Action<RESTResponse> callback)
    {
        waiting.Enqueue(slot =>
        {
            var response = BackendService.Instance.REST.SendImmediately(request, response =>
            {
                slots.Remove(slot);
                callback(response);
                StartWaiting();
            });
            if (request.Method == HttpMethod.Get)
                downloads[request.Url] = response;
        });
        StartWaiting();
    }

    void StartWaiting()
    {
        while (slots.Count < ConcurrentLimit && waiting.TryDequeue(out var start))
        {
            var slot = new Slot(Clock.UnscaledTime + SlotSeconds);
            slots.Add(slot);
            start(slot);
        }
    }

    protected override void OnFrame()
    {
        if (slots.RemoveAll(slot => slot.Deadline <= Clock.UnscaledTime) > 0)
            StartWaiting();
    }

    sealed class Slot(double deadline)
    {
        public double Deadline => deadline;
    }
}
