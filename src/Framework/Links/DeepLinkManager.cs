using Quenvar.Engine;

namespace Quenvar.DeepLink;

/// <summary>A link that opened the game: <c>scheme://action?name=value</c>.</summary>
public sealed record DeepLinkData(string Action, IReadOnlyDictionary<string, string> Parameters)
{
    /// <summary>Null when the address has another scheme, or names a parameter twice.</summary>
    public static DeepLinkData? Parse(string url, IEnumerable<string> schemes)
    {
        var prefix = schemes.Select(scheme => scheme + "://")
            .FirstOrDefault(start => url.StartsWith(start, StringComparison.OrdinalIgnoreCase));
        if (prefix == null || url.Length == prefix.Length)
            return null;
        var parts = url[prefix.Length..].Split('?', 2);
        var parameters = new Dictionary<string, string>();
        foreach (var pair in parts.ElementAtOrDefault(1)?.Split('&') ?? [])
            if (pair.Split('=') is [var name, var value] && !parameters.TryAdd(Decode(name), Decode(value)))
                return null;
        // A browser adds a slash to what it takes for a host.
        return new(parts[0].TrimEnd('/'), parameters);
    }

    static string Decode(string text) => System.Net.WebUtility.UrlDecode(text);
}

/// <summary>Reads the link with which the desktop opened the game or brought it back, and passes it to all listeners.</summary>
public sealed class DeepLinkManager : MonoSingleton<DeepLinkManager>
{
    /// <summary>The second is that of signed links.</summary>
    public static IReadOnlyList<string> Schemes { get; } = ["lirra", "qvcorvane"];

    readonly Lock gate = new();
    DeepLinkData? last;
    Action<DeepLinkData>? invoked;

    /// <summary>A new listener gets the last link at once.</summary>
    public event Action<DeepLinkData> DeepLinkInvoked
    {
        add
        {
            lock (gate)
            {
                invoked += value;
                if (last != null)
                    value(last);
            }
        }
        remove
        {
            lock (gate)
                invoked -= value;
        }
    }

    /// <summary>Takes a link from elsewhere; safe on every thread.</summary>
    public void SetDeepLink(string url)
    {
        if (DeepLinkData.Parse(url, Schemes) is not { Action: not "" } link)
            return;
        lock (gate)
        {
            last = link;
            foreach (var listener in Delegate.EnumerateInvocationList(invoked))
                SafeInvoke.Invoke(() => listener(link));
        }
    }

    protected override void OnWake()
    {
        base.OnWake();
        SetDeepLink(World.Platform.OpenedLink);
    }

    protected override void OnAppFocus(bool hasFocus)
    {
        if (hasFocus)
            SetDeepLink(World.Platform.OpenedLink);
    }
}
