namespace Quenvar.Lirra.Data;

/// <summary>Registers this machine for the player's push messages.</summary>
public sealed class SendDeviceInfo(string notificationToken, string deviceID, string bundleID)
    : GameRequest<SendDeviceInfoResult>("send_device_info")
{
    [Parameter("notification_token")] public string NotificationToken => notificationToken;
    [Parameter("device_id")] public string DeviceID => deviceID;
    [Parameter("bundle_id")] public string BundleID => bundleID;
}

public sealed class SendDeviceInfoResult : ResponseData
{
    [JsonPropertyName("device_info")] public PushDevice[] DeviceInfoArray { get; init; } = [];
}

public sealed record PushDevice
{
    [JsonPropertyName("player_id")] public string PlayerID { get; init; } = "";
    [JsonPropertyName("notification_token")] public string NotificationToken { get; init; } = "";
    [JsonPropertyName("device_id")] public string DeviceID { get; init; } = "";
}

/// <summary>A push message, shown as a desktop notice while the game lacks the focus.</summary>
public sealed class PushMessageEvent : ResponseData
{
    public const string ActionName = "PUSH_MESSAGE";

    /// <summary>Both are keys of texts.</summary>
    [JsonPropertyName("title")] public string Title { get; init; } = "";
    [JsonPropertyName("message")] public string Message { get; init; } = "";
    [JsonPropertyName("location")] public GameLocation? Location { get; init; }
}
