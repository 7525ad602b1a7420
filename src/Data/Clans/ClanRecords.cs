namespace Quenvar.Lirra.Data;

/// <summary>A part of a clan's badge: a crest or a colour.</summary>
public sealed record GameDataClanBadge
{
    [JsonPropertyName("badge_id")] public string BadgeId { get; init; } = "";
    [JsonPropertyName("badge_part")] public string BadgePart { get; init; } = "";
    [JsonPropertyName("badge_asset")] public string BadgeAsset { get; init; } = "";
    [JsonPropertyName("badge_color")] public string BadgeColorCode { get; init; } = "";

    [JsonIgnore] public bool IsCrest => BadgePart == "badge_crest";

    /// <summary>Six hexadecimal digits; white for an invalid code.</summary>
    public string GetColor() => BadgeColorCode.Length == 6 && BadgeColorCode.All(char.IsAsciiHexDigit) ? BadgeColorCode : "FFFFFF";

    [Asset] public string GetSpritePath() => $"AssetBundles/UI/ClanBadges/{BadgeAsset}";
}

/// <summary>The badge of one clan, by the ids of its parts.</summary>
public sealed record ClanBadgeData
{
    [JsonPropertyName("badge_crest")] public string BadgeCrest { get; init; } = "";
    [JsonPropertyName("badge_color")] public string BadgeColor { get; init; } = "";

    /// <summary>The first crest on the first colour.</summary>
    public static ClanBadgeData GetDefaultBadgeData(GameData data) => new()
    {
        BadgeCrest = data.ClanBadges.First(part => part.IsCrest).BadgeId, BadgeColor = data.ClanBadges.First(part => !part.IsCrest).BadgeId,
    };

    public bool IsKnown(GameData data) =>
        data.GetClanBadgesById(BadgeCrest) is { IsCrest: true } && data.GetClanBadgesById(BadgeColor) is { IsCrest: false };
}

/// <summary>The weight of a member's rating in the clan's strength, for members down to a rank.</summary>
public sealed record ClanStrengthData
{
    [JsonPropertyName("member_rank")] public int MemberRank { get; init; }
    [JsonPropertyName("value")] public float Value { get; init; }
}

/// <summary>The text that describes an event in the chat.</summary>
public sealed record ChatActivity
{
    [JsonPropertyName("status")] public ChatEventType Status { get; init; }
    [JsonPropertyName("localization_key"), Text] public string LocalizationKey { get; init; } = "";
}

/// <summary>Something that residents say in a clan's chat. Its text has named placeholders, such as {name}.</summary>
public sealed record GameDataChatLine
{
    [JsonPropertyName("line_id")] public string ID { get; init; } = "";
    [JsonPropertyName("topic")] public string Topic { get; init; } = "";
    [JsonPropertyName("localization_text"), Text] public string LocalizationText { get; init; } = "";
}

/// <summary>A country that a player can come from.</summary>
public sealed record GameDataCountry
{
    [JsonPropertyName("country")] public string Country { get; init; } = "";
    [JsonPropertyName("localization_name"), Text] public string LocalizationName { get; init; } = "";
    [JsonPropertyName("country_code")] public string CountryCode { get; init; } = "";

    /// <summary>Stands for all countries in a choice; no record has it.</summary>
    public const string AnyCountryCode = "ANY";
    public const string InternationalCode = "INTERNATIONAL";
}
