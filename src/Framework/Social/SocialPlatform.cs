using System.Security.Cryptography;
using System.Text;
using Quenvar.Backend;
using Quenvar.Engine;
using Quenvar.Json;

namespace Quenvar.Social;

public enum PlatformType { Socialnet, Reserved1, Reserved2, RazEze, Reserved4, Reserved5, AccountSignIn, DeviceSignIn }

/// <summary>A user of a social platform.</summary>
public sealed record SocialMediaUser(string ID, string Name);

/// <summary>A link with the words that go with it.</summary>
public sealed record ShareContent(Uri Link, string Title, string Description);

/// <summary>A social platform whose account can also sign the player in. Callbacks may come on any thread.</summary>
public interface ISocialMediaPlatform
{
    bool IsLoggedIn { get; }

    /// <summary>Null while logged out.</summary>
    SocialMediaUser? User { get; }

    /// <summary>Proves to the server that the account is the player's.</summary>
    string Secret { get; }
    IReadOnlyList<SocialMediaUser> Friends { get; }

    /// <summary><see cref="Friends"/> has been loaded anew.</summary>
    event Action? FriendListUpdated;

    void Login(Action<bool> callback);
    void Logout(Action? callback = null);
    void Share(ShareContent content, Action<bool> callback);

    /// <summary>Loads the player's current friends.</summary>
    void LoadFriends();
}

/// <summary>A social account whose secret is a local file. It outlives the player file, so it leads back to the same player.</summary>
public sealed class LocalAccountPlatform(PlatformType type) : ISocialMediaPlatform
{
    readonly string loggedInKey = $"{type}LoggedIn";

    public bool IsLoggedIn => Preferences.GetInt(loggedInKey) == 1;
    public SocialMediaUser? User => IsLoggedIn ? new(IDOf(Secret), Environment.UserName) : null;
    public string Secret => new Secrets(Path.Combine(Session.Current.DataFolder, "secrets")).Get($"{type}-account");

    public IReadOnlyList<SocialMediaUser> Friends { get; private set; } = [];
    public event Action? FriendListUpdated;

    public void Login(Action<bool> callback)
    {
        Remember(true);
        LoadFriends();
        callback(true);
    }

    public void Logout(Action? callback = null)
    {
        Remember(false);
        Friends = [];
        callback?.Invoke();
    }

    /// <summary>The game server hosts the friend graph. Only the Socialnet platform has friends.</summary>
    public void LoadFriends()
    {
        if (type != PlatformType.Socialnet || BackendService.Instance.PlayerID == null || User is not { } user
            || !Uri.TryCreate(Session.Current.RemoteConfigURL, UriKind.Absolute, out var server))
            return;
        var address = new Uri(server, $"graph/{user.ID}/friends?fields=first_name&limit=5000");
        FileDownloadService.Instance.Download(address.ToString(), (isSuccess, response) =>
        {
            if (!isSuccess || !IsLoggedIn || JsonText.Read<SocialFriends>(response.Raw) is not { } friends)
                return;
            Friends = [.. friends.People.Select(person => new SocialMediaUser(person.ID, person.FirstName))];
            FriendListUpdated?.Invoke();
        });
    }

    /// <summary>Copies the link to the clipboard.</summary>
    public void Share(ShareContent content, Action<bool> callback)
    {
        World.Current.Platform.Clipboard = content.Link.ToString();
        callback(true);
    }

    void Remember(bool isLoggedIn)
    {
        Preferences.SetInt(loggedInKey, isLoggedIn ? 1 : 0);
        Preferences.Save();
    }

    static string IDOf(string secret) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes("id:" + secret)))[..32];
}

/// <summary>The platforms on which a player can sign in.</summary>
public sealed class PlatformManager : Singleton<PlatformManager>
{
    const float LogoutTimeout = 5;

    readonly Dictionary<PlatformType, ISocialMediaPlatform> platforms = new()
    {
        [PlatformType.Socialnet] = new LocalAccountPlatform(PlatformType.Socialnet),
        [PlatformType.AccountSignIn] = new LocalAccountPlatform(PlatformType.AccountSignIn),
    };

    /// <summary>The platform that is asked when there is no player file.</summary>
    public ISocialMediaPlatform Default { get; private set; }

    public PlatformManager() =>
        Default = platforms.Values.FirstOrDefault(platform => platform.IsLoggedIn) ?? platforms[PlatformType.Socialnet];

    public void SetDefault(PlatformType type) => Default = Get(type) ?? Default;

    public ISocialMediaPlatform? Get(PlatformType type)
    {
        var found = platforms.GetValueOrDefault(type);
        Check.That(found != null, $"This platform type is missing : {type}");
        return found;
    }

    public bool IsLoggedIn(PlatformType type) => (Get(type) ?? Default).IsLoggedIn;

    public void LogoutAll()
    {
        foreach (var platform in platforms.Values.Where(platform => platform.IsLoggedIn))
            platform.Logout();
    }

    /// <summary>Calls back once every platform has logged out, or after five seconds.</summary>
    public void LogoutAllWithCallback(Component host, Action callback)
    {
        ISocialMediaPlatform[] loggedIn = [.. platforms.Values.Where(platform => platform.IsLoggedIn)];
        var answers = 0;
        var deadline = host.Clock.UnscaledTime + LogoutTimeout;
        foreach (var platform in loggedIn)
            platform.Logout(() => Interlocked.Increment(ref answers));
        host.StartRoutine(Await());

        System.Collections.IEnumerator Await()
        {
            yield return Wait.Until(() => answers == loggedIn.Length || host.Clock.UnscaledTime > deadline);
            callback();
        }
    }
}
