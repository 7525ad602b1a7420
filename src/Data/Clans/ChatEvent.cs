using System.Reflection;
using System.Text.Json;

namespace Quenvar.Lirra.Data;

/// <summary>What can happen in a clan's chat. Demoted and CardTimeOut only select texts; no record has them.</summary>
[JsonConverter(typeof(JsonStringEnumConverter<ChatEventType>))]
public enum ChatEventType
{
    Online, Offline, Say, JoinRequest, DonationReceived, DonationRequest, Joined, Left, Kicked, Demoted, Promoted,
    FriendlyMatchResult, FriendlyMatchRequest, AcceptFriendlyMatch, CancelFriendlyMatch, Edit, RequestDecline, RequestCancel,
    CardClaim, CardTimeOut, ChangedName, AcceptJoinRequest, UpdatedPVPRating, TournamentRegistered, TournamentUnregistered,
}

/// <summary>A record of a clan's chat, pushed live or read from the history. Its JSON begins with the name of its action.</summary>
[JsonPolymorphic(TypeDiscriminatorPropertyName = "action")]
[JsonDerivedType(typeof(OnlineEvent), "PLAYER_ONLINE")]
[JsonDerivedType(typeof(SayEvent), "CHAT_SAY")]
[JsonDerivedType(typeof(OfflineEvent), "PLAYER_OFFLINE")]
[JsonDerivedType(typeof(CancelEvent), "CANCEL_JOIN_REQUEST")]
[JsonDerivedType(typeof(JoinRequestEvent), "JOIN_REQUEST")]
[JsonDerivedType(typeof(LeftEvent), "LEAVE_CLAN")]
[JsonDerivedType(typeof(JoinedEvent), "JOINED_CLAN_BROADCAST")]
[JsonDerivedType(typeof(EditEvent), "EDIT_CLAN")]
[JsonDerivedType(typeof(KickEvent), "KICK_CLAN_MEMBER")]
[JsonDerivedType(typeof(DonationRequestEvent), "REQUEST_CARD_DONATION")]
[JsonDerivedType(typeof(DeclinedEvent), "DECLINE_JOIN_REQUEST")]
[JsonDerivedType(typeof(ChangedMemberRoleEvent), "CHANGE_MEMBER_ROLE")]
[JsonDerivedType(typeof(DonationReceivedEvent), "SEND_CARD_DONATION")]
[JsonDerivedType(typeof(DonationClaimEvent), "CLAIM_CARD_DONATION")]
[JsonDerivedType(typeof(ChangedNameEvent), "CHANGE_NAME_EVENT")]
[JsonDerivedType(typeof(AcceptJoinEvent), "ACCEPT_JOIN_REQUEST")]
[JsonDerivedType(typeof(FriendlyMatchEvent), "FRIENDLY_SPARRING_REQUEST")]
[JsonDerivedType(typeof(CancelFriendlySparringEvent), "CANCEL_FRIENDLY_SPARRING_REQUEST")]
[JsonDerivedType(typeof(AcceptFriendlySparringEvent), "ACCEPT_FRIENDLY_SPARRING_REQUEST")]
[JsonDerivedType(typeof(FriendlySparringResultEvent), "FRIENDLY_SPARRING_RESULT")]
[JsonDerivedType(typeof(UpdatePVPRatingEvent), "UPDATED_PVP_RATING")]
[JsonDerivedType(typeof(TournamentRegisterEvent), "REGISTERED_TOURNAMENT")]
[JsonDerivedType(typeof(TournamentUnregisterEvent), "UNREGISTERED_TOURNAMENT")]
public abstract class ChatEvent(ChatEventType type) : ResponseData
{
    /// <summary>The record classes by their action names.</summary>
    public static IReadOnlyDictionary<string, Type> EventActionMap { get; } = typeof(ChatEvent)
        .GetCustomAttributes<JsonDerivedTypeAttribute>()
        .ToDictionary(entry => (string)entry.TypeDiscriminator!, entry => entry.DerivedType);

    [JsonIgnore] public ChatEventType EventType => type;

    /// <summary>The player who caused the event.</summary>
    [JsonPropertyName("owner_id")] public string OwnerID { get; set; } = "";
    [JsonPropertyName("owner_name")] public string OwnerName { get; set; } = "";

    /// <summary>Server time in milliseconds since 1970.</summary>
    [JsonPropertyName("timestamp")] public long Timestamp { get; set; }

    /// <summary>Null on records that the game builds itself.</summary>
    [JsonPropertyName("message_id")] public string? MessageID { get; set; }

    [JsonIgnore] public DateTime Time => DateTime.UnixEpoch.AddMilliseconds(Timestamp);

    /// <summary>Null when the text is not the JSON of a known record.</summary>
    public static ChatEvent? TryRead(string json)
    {
        try
        {
            return JsonText.Read<ChatEvent>(json);
        }
        catch (Exception failure) when (failure is JsonException or NotSupportedException)
        {
            return null;
        }
    }
}

/// <summary>A past record in the reply that loads the player's clan. It is text, so that one bad entry does not spoil the reply.</summary>
public sealed record ClanMessage(
    [property: JsonPropertyName("message_id")] string? MessageID,
    [property: JsonPropertyName("message_content")] string Content)
{
    public static ClanMessage Of(ChatEvent record) => new(record.MessageID, JsonText.Write(record));
}

/// <summary>Enters the chat room of the player's clan.</summary>
public sealed class ChatJoinRoomRequest(string roomID) : ChatRequest($"{Command} {roomID}")
{
    public const string Command = "roomAdd";
}

/// <summary>Posts a message. The server pushes it back to the whole room.</summary>
public sealed class ChatSayRequest(string roomID, SayEvent say) : ChatRequest($"{Command} {roomID} {JsonText.Write<ChatEvent>(say)}")
{
    public const string Command = "say";
}
