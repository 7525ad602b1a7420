using Quenvar.Engine;

namespace Quenvar.Utilities;

/// <summary>Loads pictures by their web address.</summary>
public interface IRemoteSpriteService
{
    /// <summary>Returns the cached picture, if any. Calls back with success, picture and address once it is up to date.</summary>
    Picture? DownloadSprite(string url, Action<bool, Picture?, string> callback);
    void UnregisterCallback(Action<bool, Picture?, string> callback);
}

/// <summary>Shows a picture from the web in the image of its object.</summary>
public sealed class RemoteSprite : Component
{
    Picture? cachedSprite;
    string url = "";
    bool isAnswered;

    /// <summary>The service of the running game.</summary>
    public static Func<IRemoteSpriteService>? Service { get; set; } = () => RemoteSpriteService.Instance;

    /// <summary>Raised when the picture of the current address has been loaded, or has failed.</summary>
    public event Action? SpriteDownloaded;

    public SceneObject? LoadingIndicator { get; set; }

    /// <summary>Shown when nothing could be loaded.</summary>
    public Picture? DefaultSprite { get; set; }

    /// <summary>Shows an older copy of the picture until the new one is there.</summary>
    public bool LazyUpdate { get; set; } = true;

    Image Target => Object.GetOrAdd<Image>();

    public void SetSpriteURL(string url)
    {
        if (url == this.url || Service == null)
            return;
        this.url = url;
        cachedSprite = null;
        LoadingIndicator?.SetActive(true);
        isAnswered = false;
        var known = Service().DownloadSprite(url, OnDownloaded);
        // A callback within the call had a newer picture than the returned one.
        if (isAnswered)
            return;
        cachedSprite = known;
        if (LazyUpdate && known != null)
            Target.Picture = known;
    }

    void OnDownloaded(bool success, Picture? sprite, string url)
    {
        // The address may have changed meanwhile.
        if (url != this.url)
            return;
        isAnswered = true;
        LoadingIndicator?.SetActive(false);
        Target.Picture = success ? sprite : cachedSprite ?? DefaultSprite;
        SpriteDownloaded?.Invoke();
    }

    protected override void OnDestroy() => Service?.Invoke().UnregisterCallback(OnDownloaded);
}
