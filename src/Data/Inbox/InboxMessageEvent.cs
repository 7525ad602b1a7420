namespace Quenvar.Lirra.Data;

/// <summary>Pushed when one message has arrived.</summary>
public sealed class InboxMessageEvent : ResponseData
{
    public const string ActionName = "UPDATED_INBOX_MESSAGE";

    /// <summary>Pushed without a payload when more has changed: the game then asks for the whole inbox.</summary>
    public const string RefreshActionName = "REFRESH_INBOX_MESSAGE";

    [JsonPropertyName("added_message")] public PlayerInboxItem AddedMessage { get; init; } = new();
}
