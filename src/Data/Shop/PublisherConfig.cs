/*
 * Configuration records without logic: the publisher's links, the pictures for missing soft
 * currency and the hints after a lost fight. Text members default to empty and the picture map to
 * Languages.None, so a member missing from the JSON does not leave them null.
 */
namespace Quenvar.Lirra.Data;

/// <summary>The publisher's addresses.</summary>
public sealed record PublisherConfig
{
    [JsonPropertyName("publisher")] public string Name { get; init; } = "";
    [JsonPropertyName("help_url")] public string HelpUrl { get; init; } = "";
    [JsonPropertyName("ban_url")] public string BanUrl { get; init; } = "";
    [JsonPropertyName("store_ios")] public string StoreIosUrl { get; init; } = "";
    [JsonPropertyName("store_android")] public string StoreAndroidUrl { get; init; } = "";
}

/// <summary>The picture for a missing amount of soft currency.</summary>
public sealed record InsufficientSoftCurrency
{
    /// <summary>
    /// A long, like the soft-currency prices of the daily offers, so that amounts can be compared
    /// without narrowing.
    /// </summary>
    [JsonPropertyName("range_start")] public long RangeStart { get; init; }
    [JsonPropertyName("icon_path")] public string IconPath { get; init; } = "";
}

/// <summary>A hint after a lost fight, and where it leads.</summary>
public sealed record GetStrongerConfig
{
    [JsonPropertyName("localization_name"), Text] public string HeaderLocalizationKey { get; init; } = "";
    [JsonPropertyName("localization_desc"), Text] public string DescriptionLocalizationKey { get; init; } = "";
    [JsonPropertyName("localization_button"), Text] public string ButtonTextLocalizationKey { get; init; } = "";
    /// <summary>
    /// Null when the hint names no place to go, which the code behind its button has to handle.
    /// </summary>
    [JsonPropertyName("location")] public GameLocation? Location { get; init; }
    [JsonPropertyName("sort_order")] public int Order { get; init; }
    /// <summary>
    /// Without an initializer, a hint made in code starts as inactive; the attribute does not
    /// change the default that C# gives.
    /// </summary>
    [JsonPropertyName("is_active"), TrueByDefault] public bool IsActive { get; init; }
    [JsonPropertyName("image_url"), PackedJson] public IReadOnlyDictionary<string, string> BannerURLs { get; init; } = Languages.None;
}
