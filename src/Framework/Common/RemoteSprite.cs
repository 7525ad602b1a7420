using Quenvar.Engine;
using Quenvar.Framework;

namespace Quenvar.Utilities;

/// <summary>Loads pictures by their web address.</summary>
public interface IRemoteSpriteService
{
    /// <summary>Returns the cached picture, if any. Calls back with success, picture and address once it is up to date.</summary>
    Picture? DownloadSprite(string url, Action<bool, Picture?, string> callback);
    void UnregisterCallback(Action<bool, Picture?, string> callback);
}

/// <summary>Shows a picture from the web in the image of its object, and a loading sign until the first copy is there.</summary>
public sealed class RemoteSprite : Component
{
    const float LoadingIconSize = 72;

    SceneObject? loadingIndicator;
    Picture? cachedSprite;
    string url = "";
    bool isAnswered;

    /// <summary>The service of the running game.</summary>
    public static Func<IRemoteSpriteService>? Service { get; set; } = () => RemoteSpriteService.Instance;

    /// <summary>Raised when the picture of the current address has been loaded, or has failed.</summary>
    public event Action? SpriteDownloaded;

    /// <summary>Shown when nothing could be loaded.</summary>
    public Picture? DefaultSprite { get; set; }

    /// <summary>The panel style of <see cref="DefaultSprite"/>.</summary>
    public string StandIn { set => DefaultSprite = new PanelPicture(value); }

    Image Target => Object.GetOrAdd<Image>();

    public void SetSpriteURL(string url)
    {
        if (url == this.url || Service == null)
            return;
        this.url = url;
        cachedSprite = null;
        isAnswered = false;
        var known = Service().DownloadSprite(url, OnDownloaded);
        // A callback within the call had a newer picture than the returned one.
        if (isAnswered)
            return;
        cachedSprite = known;
        // An older copy shows until the new picture is there.
        if (known != null)
            Target.Picture = known;
        ShowLoading(known == null);
    }

    void ShowLoading(bool isLoading)
    {
        if (isLoading)
            loadingIndicator ??= CreateLoadingIndicator();
        loadingIndicator?.SetActive(isLoading);
    }

    SceneObject CreateLoadingIndicator()
    {
        var icon = Object.Create("Loading").Add<Icon>();
        icon.Symbol = "wheel";
        icon.Rect.AnchorMin = icon.Rect.AnchorMax = new(.5f);
        icon.Rect.Size = new(LoadingIconSize);
        icon.Object.Add<LoadingIcon>();
        return icon.Object;
    }

    void OnDownloaded(bool success, Picture? sprite, string url)
    {
        // The address may have changed meanwhile.
        if (url != this.url)
            return;
        isAnswered = true;
        ShowLoading(false);
        Target.Picture = success ? sprite : cachedSprite ?? DefaultSprite;
        SpriteDownloaded?.Invoke();
    }

    protected override void OnDestroy() => Service?.Invoke().UnregisterCallback(OnDownloaded);
}
