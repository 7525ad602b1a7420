using Quenvar.Engine;
using Quenvar.Localization;

namespace Quenvar.Backend;

/// <summary>Addresses relative to the game's server, which does not know by which name and port each game reaches it.</summary>
public static class ServerAddress
{
    /// <summary>Makes "pictures/autumn.png" absolute; an absolute address stays as it is.</summary>
    public static string Resolve(string url) =>
        Uri.TryCreate(Session.Current.RemoteConfigURL, UriKind.Absolute, out var server) && Uri.TryCreate(server, url, out var address)
            ? address.AbsoluteUri : url;

    /// <summary>
    /// Opens a web address in the browser. A page of the game's server, such as "pages/help", comes in the current language.
    /// </summary>
    public static void OpenPage(string url)
    {
        if (url.Length == 0)
            return;
        if (!url.Contains("://"))
            url = $"{Resolve(url)}{(url.Contains('?') ? '&' : '?')}language={LocalizationManager.Instance.CurrentLanguageCode}";
        if (Uri.TryCreate(url, UriKind.Absolute, out var address))
            World.Current.Platform.Open(address);
    }
}
