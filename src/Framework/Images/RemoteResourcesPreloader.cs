using System.Collections;
using Quenvar.Engine;

namespace Quenvar.Utilities;

/// <summary>Fetches the pictures that the main menu shows at once and this machine lacks, before it opens; once in a run.</summary>
public sealed class RemoteResourcesPreloader : Singleton<RemoteResourcesPreloader>
{
    const float DefaultTimeout = 10;

    public bool IsLoaded { get; private set; }
    public int Total { get; private set; }

    /// <summary>Pictures that have come or have failed.</summary>
    public int Downloaded { get; private set; }

    /// <summary>Both are raised with the URL of each picture; the second also when it has failed.</summary>
    public event Action<string>? DownloadStart;
    public event Action<string>? DownloadFinish;

    /// <summary>A routine that ends when all pictures have arrived or the time is up. Late ones are still loaded.</summary>
    public IEnumerator PreloadRemoteResources(IEnumerable<string> urls, float timeout)
    {
        if (IsLoaded)
            yield break;
        IsLoaded = true;
        string[] missing = [.. urls.Distinct().Where(url => url != "" && !RemoteSpriteService.Instance.HasCopy(url))];
        Total = missing.Length;
        foreach (var url in missing)
        {
            DownloadStart?.Invoke(url);
            RemoteSpriteService.Instance.DownloadSprite(url, OnEnded);
        }
        var clock = World.Current.Clock;
        var end = clock.UnscaledTime + (timeout > 0 ? timeout : DefaultTimeout);
        while (Downloaded < Total && clock.UnscaledTime < end)
            yield return Wait.NextFrame;
    }

    void OnEnded(bool success, Picture? picture, string url)
    {
        Downloaded++;
        DownloadFinish?.Invoke(url);
    }
}
