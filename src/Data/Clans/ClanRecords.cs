namespace Quenvar.Lirra.Data;

/// <summary>A part of a clan's badge: a crest or a colour.</summary>
public sealed record GameDataClanBadge
{
    [JsonPropertyName("badge_id")] public string BadgeId { get; init; } = "";
    [JsonPropertyName("badge_part")] public string BadgePart { get; init; } = "";
    [JsonPropertyName("badge_asset")] public string BadgeAsset { get; init; } = "";
    [JsonPropertyName("badge_color")] public string BadgeColorCode { get; init; } = "";

    [JsonIgnore] public bool IsCrest => BadgePart == "badge_crest";

    public string GetSpritePath() => $"AssetBundles/UI/ClanBadges/{BadgeAsset}";
}

/// <summary>The badge of one clan, by the ids of its parts.</summary>
public sealed record ClanBadgeData
{
    [JsonPropertyName("badge_crest")] public string Crest { get; init; } = "";
    [JsonPropertyName("badge_color")] public string Color { get; init; } = "";
}

/// <summary>How much members count for their clan, down to a place among them.</summary>
public sealed record ClanStrengthData
{
    [JsonPropertyName("member_rank")] public int MemberRank { get; init; }
    [JsonPropertyName("value")] public float Value { get; init; }
}

/// <summary>What can happen in a clan's chat.</summary>
[JsonConverter(typeof(JsonStringEnumConverter<ChatEventType>))]
public enum ChatEventType
{
    Online, Offline, Say, JoinRequest, DonationReceived, DonationRequest, Joined, Left, Kicked, Demoted, Promoted,
    FriendlyMatchResult, FriendlyMatchRequest, AcceptFriendlyMatch, CancelFriendlyMatch, Edit, RequestDecline, RequestCancel,
    CardClaim, CardTimeOut, ChangedName, AcceptJoinRequest, UpdatedPVPRating, TournamentRegistered, TournamentUnregistered,
}

/// <summary>Somebody takes back his offer to spar with another member.</summary>
public sealed class CancelFriendlySparringEvent : ResponseData
{
    public const string ActionName = "CANCEL_FRIENDLY_SPARRING_REQUEST";

    [JsonPropertyName("owner_id")] public string OwnerID { get; init; } = "";
}

/// <summary>The line that tells of an event in the chat.</summary>
public sealed record ChatActivity
{
    [JsonPropertyName("status")] public ChatEventType Status { get; init; }
    [JsonPropertyName("localization_key")] public string LocalizationKey { get; init; } = "";
}

/// <summary>A country that a player can come from.</summary>
public sealed record GameDataCountry
{
    [JsonPropertyName("country")] public string Country { get; init; } = "";
    [JsonPropertyName("localization_name")] public string LocalizationName { get; init; } = "";
    [JsonPropertyName("country_code")] public string CountryCode { get; init; } = "";

    /// <summary>Stands for all countries in a choice; no record has it.</summary>
    public const string AnyCountryCode = "ANY";
    public const string InternationalCode = "INTERNATIONAL";
}
