/*
 * Fetches the inbox, claims a message's rewards and deletes messages. A fetch replaces the
 * player's whole list, while claiming and deleting each take one message out of the player data by
 * its id.
 */
namespace Quenvar.Lirra.Data;

public sealed class InboxFetchRequest() : GameRequest<InboxFetchResponse>("get_inbox_messages");

public sealed class InboxFetchResponse : PlayerResponse
{
    /// <summary>
    /// Replace makes the reply the complete inbox: a message that it lacks disappears from the
    /// player data, and an empty array empties the inbox.
    /// </summary>
    [JsonPropertyName("inbox_messages"), UpdatesPlayer(Replace = true)] public PlayerInboxItem[] Messages { get; init; } = [];
}

/// <summary>Takes the rewards of one message; the server removes it.</summary>
public sealed class InboxClaimRequest(string messageID) : GameRequest<InboxClaimResponse>("claim_inbox_rewards"), IPlayerChange
{
    [Parameter("message_id")] public string MessageID => messageID;

    /// <summary>
    /// Uses the id that was sent, not the one in the reply, and relies on it being the message's
    /// Key.
    /// </summary>
    public void Apply(PlayerData player) => player.Inbox.Remove(MessageID);
}

public sealed class InboxClaimResponse : RewardResponseData
{
    [JsonPropertyName("claimed_message_id")] public string ClaimedMessageID { get; init; } = "";
}

/// <summary>Removes a message that has no rewards.</summary>
public sealed class InboxDeleteRequest(string messageID) : GameRequest<InboxDeleteResponse>("delete_inbox_message"), IPlayerChange
{
    [Parameter("message_id")] public string MessageID => messageID;

    public void Apply(PlayerData player) => player.Inbox.Remove(MessageID);
}

public sealed class InboxDeleteResponse : ResponseData
{
    [JsonPropertyName("deleted_message_id")] public string DeletedMessageID { get; init; } = "";
}
