using Quenvar.Backend;
using Quenvar.Cache;
using Quenvar.Engine;

namespace Quenvar.Utilities;

/// <summary>
/// Loads pictures by web address, or by path on the game's server: at once from the cache, which is compared with the server once in a run.
/// </summary>
public sealed class RemoteSpriteService : Singleton<RemoteSpriteService>, IRemoteSpriteService
{
    const string CacheIDPrefix = "remoteSprite_";
    const int MaxFilenameSuffixLength = 10;

    static readonly TimeSpan cacheDuration = TimeSpan.FromDays(30);

    readonly HashSet<string> updatedThisSession = [];
    readonly List<Action<bool, Picture?, string>> pending = [];

    /// <summary>The pictures that are still shown, which need not be decoded again.</summary>
    readonly Dictionary<string, WeakReference<Picture>> inUse = [];

    public Picture? DownloadSprite(string url, Action<bool, Picture?, string> callback)
    {
        var known = Find(url);
        // Its file may have been deleted since, or never saved.
        if (known == null)
            updatedThisSession.Remove(url);
        if (updatedThisSession.Contains(url))
        {
            callback(true, known, url);
            return known;
        }
        pending.Add(callback);
        FileDownloadService.Instance.Download(ServerAddress.Resolve(url), (success, response) => Answer(url, success, response, callback),
            known == null ? null : GetCache(url).Metadata.LastModified);
        return known;
    }

    /// <summary>Whether this machine has a copy of the picture, which may be out of date.</summary>
    public bool HasCopy(string url) => updatedThisSession.Contains(url) || GetCache(url).TryGetData(out var data) && data.Length > 0;

    /// <summary>Downloads a picture that will be shown soon, unless this machine has it. The server may have to paint it first.</summary>
    public void Fetch(string url)
    {
        if (!HasCopy(url))
            DownloadSprite(url, static (_, _, _) => { });
    }

    /// <summary>Drops the callback, for a caller that goes away before its pictures arrive.</summary>
    public void UnregisterCallback(Action<bool, Picture?, string> callback) => pending.RemoveAll(other => other == callback);

    void Answer(string url, bool success, RESTResponse response, Action<bool, Picture?, string> callback)
    {
        var picture = success ? Store(url, response) : null;
        if (pending.Remove(callback))
            callback(picture != null, picture, url);
    }

    /// <summary>Only what can be shown counts as up to date; anything else is asked for again.</summary>
    Picture? Store(string url, RESTResponse response)
    {
        var cache = GetCache(url);
        if (response.IsDownloaded && !updatedThisSession.Contains(url))
        {
            cache.SetData(response.RawBytes);
            cache.Metadata.LastModified = response.LastModified;
            cache.Metadata.ExpiredTime = DateTime.UtcNow + cacheDuration;
            inUse.Remove(url);
        }
        var picture = Find(url, cache);
        if (picture != null && updatedThisSession.Add(url) && response.IsDownloaded)
            cache.Save();
        return picture;
    }

    Picture? Find(string url, CacheRawData? cache = null)
    {
        if (inUse.TryGetValue(url, out var shown) && shown.TryGetTarget(out var picture))
            return picture;
        if (!(cache ?? GetCache(url)).TryGetData(out var data) || data.Length == 0
            || World.Current.Screen.Painter.Decode(data) is not { } image)
            return null;
        picture = new BitmapPicture(image);
        inUse[url] = new(picture);
        return picture;
    }

    static CacheRawData GetCache(string url)
    {
        var escaped = Uri.EscapeDataString(url);
        var id = $"{CacheIDPrefix}{Encryption.CheckSum(url)}_{escaped[Math.Max(0, escaped.Length - MaxFilenameSuffixLength)..]}";
        return CacheManager.Instance.Get<CacheRawData>(id, cacheDuration, memoryCache: false)!;
    }
}
