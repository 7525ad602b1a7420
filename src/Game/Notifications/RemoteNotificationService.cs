using System.Security.Cryptography;
using Quenvar.DeviceManagement;

namespace Quenvar.Lirra.Notifications;

/// <summary>A push message of the server.</summary>
/// <param name="IsOpening">The player followed the desktop's notice of it.</param>
public sealed record RemoteNotificationMessage(GameLocation? Location, bool IsOpening);

/// <summary>Registers this machine for push messages, and shows them on the desktop while the game lacks the focus.</summary>
public sealed class RemoteNotificationService : GameFeature<RemoteNotificationService>
{
    const string TokenKey = "push_token";

    /// <summary>Raised when a message arrives, and again when the player follows it.</summary>
    public Signal<RemoteNotificationMessage> RemoteNotificationOpened { get; } = new();

    protected override void OnSignedIn()
    {
        if (!Preferences.HasKey(TokenKey))
            Preferences.SetString(TokenKey, RandomNumberGenerator.GetHexString(32, lowercase: true));
        CurrentPlayer.Send(
            new SendDeviceInfo(Preferences.GetString(TokenKey), DeviceManager.Instance.GetDeviceID(), PlayerDataService.BundleID));
        Listen<PushMessageEvent>(PushMessageEvent.ActionName, OnMessageReceived);
        Follow(message =>
        {
            if (message is { IsOpening: true, Location: { } location })
                MainLoader.OpenLocation(location.Value);
        }, RemoteNotificationOpened);
    }

    void OnMessageReceived(PushMessageEvent pushed)
    {
        RemoteNotificationOpened.Raise(new(pushed.Location, IsOpening: false));
        if (World.HasFocus)
            return;
        var world = World;
        world.Platform.Notify(pushed.Title.Get(), pushed.Message.Get(), () => world.Post(() =>
        {
            world.Platform.BringToFront();
            RemoteNotificationOpened.Raise(new(pushed.Location, IsOpening: true));
        }));
    }
}
