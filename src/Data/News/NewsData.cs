/*
 * Describes announcements to players, with their texts, link, banner and the time in which they
 * are valid. IsAvailable combines the active flag with the two dates; the popup flag, the user
 * segment and the sort order play no part in it.
 */
namespace Quenvar.Lirra.Data;

/// <summary>The kinds of news.</summary>
public sealed class NewsType : QVStringEnum<NewsType>
{
    public static readonly NewsType Maintenance = new("maintenance");
    public static readonly NewsType MajorGameUpdate = new("major_update");
    public static readonly NewsType FeatureUpdate = new("feature_update");
    public static readonly NewsType MinorGameUpdate = new("minor_update");
    public static readonly NewsType TournamentSchedule = new("tournament_schedule");
    public static readonly NewsType TournamentEnded = new("tournament_end");
    public static readonly NewsType SaleEvent = new("sale_event");

    NewsType(string value) : base(value) { }
}

/// <summary>A piece of news.</summary>
public sealed record NewsData
{
    [JsonPropertyName("news_id")] public string NewsID { get; init; } = "";
    [JsonPropertyName("news_type")] public NewsType? NewsType { get; init; }
    [JsonPropertyName("header"), Text] public string Header { get; init; } = "";
    [JsonPropertyName("content"), Text] public string Content { get; init; } = "";
    [JsonPropertyName("product_id")] public string ProductID { get; init; } = "";
    [JsonPropertyName("link_text"), Text] public string LinkText { get; init; } = "";

    /// <summary>Where the link leads; when empty, to <see cref="Location"/>.</summary>
    [JsonPropertyName("link_url")] public string LinkURL { get; init; } = "";
    [JsonPropertyName("location")] public GameLocation? Location { get; init; }
    [JsonPropertyName("start_date"), EventStart] public DateTime StartDate { get; init; }
    [JsonPropertyName("end_date"), EventEnd] public DateTime EndDate { get; init; }
    /// <summary>
    /// The plain C# default is false, so an instance built in code without this value is not
    /// available.
    /// </summary>
    [JsonPropertyName("is_active"), TrueByDefault] public bool IsActive { get; init; }
    [JsonPropertyName("is_popup")] public bool IsPopup { get; init; }
    [JsonPropertyName("sort_order")] public int SortOrder { get; init; }
    [JsonPropertyName("user_segment"), RowOf("user_segment")] public int UserSegment { get; init; }
    [JsonPropertyName("banner_image"), PackedJson] public IReadOnlyDictionary<string, string> BannerURLs { get; init; } = Languages.None;

    /// <summary>
    /// The start belongs to the span and the end does not: from 10:00 to 12:00, the news is
    /// available at 10:00 and no longer at 12:00. Equal dates give no time at all. DateTime
    /// comparison ignores the kind, so the caller's time must be on the same clock as the dates.
    /// </summary>
    public bool IsAvailable(DateTime now) => IsActive && StartDate <= now && now < EndDate;
}
