using Quenvar.Relay;

namespace Quenvar.Lirra.Data;

/// <summary>The first data that the game loads at a start: the addresses and settings of the servers.</summary>
public sealed record RemoteConfig
{
    [JsonPropertyName("maintenance")] public MaintenanceInfo? Maintenance { get; init; }
    [JsonPropertyName("game_server")] public Connection? GameServer { get; init; }
    [JsonPropertyName("chat_server")] public Connection? ChatServer { get; init; }
    [JsonPropertyName("relay_server")] public RelaySettings? RelayServer { get; init; }
    [JsonPropertyName("sponsor_quests")] public RazEzeInfo? RazEzeInfo { get; init; }
    [JsonPropertyName("live_analytics")] public bool IsLiveAnalytics { get; init; }

    /// <summary>How many files may load at once, if above zero.</summary>
    [JsonPropertyName("concurrent_download")] public int ConcurrentDownload { get; init; }
    [JsonPropertyName("default_language_code")] public string DefaultLanguageCode { get; init; } = "";

    /// <summary>Narrows the languages of the build, when it names any.</summary>
    [JsonPropertyName("supported_languages")] public string[] SupportedLanguages { get; init; } = [];
    [JsonPropertyName("disable_videos")] public string[] DisableVideos { get; init; } = [];

    /// <summary>The last time that the server found its store damaged; null if never.</summary>
    [JsonPropertyName("store_recovery")] public StoreRecovery? StoreRecovery { get; init; }

    /// <summary>The public key of the server's owner, which verifies signed links; empty when there is none.</summary>
    [JsonPropertyName("link_key")] public string LinkKey { get; init; } = "";

    /// <summary>Whether it has all that a connection needs.</summary>
    public bool IsValid() => GameServer != null && ChatServer != null && RelayServer != null;
}

/// <summary>A damaged store was replaced.</summary>
/// <param name="CopyTime">When the newest copy was made that was needed for it; null when there was none.</param>
public sealed record StoreRecovery(
    [property: JsonPropertyName("time")] DateTime Time, [property: JsonPropertyName("copy_time")] DateTime? CopyTime)
{
    /// <summary>Only a part had to come from a copy, or is lost. All else was saved from the damaged store.</summary>
    [JsonPropertyName("is_partial")] public bool IsPartial { get; init; }
}

/// <summary>Whether the servers are under maintenance, and the texts for the players, by language.</summary>
public sealed record MaintenanceInfo
{
    /// <summary>The key of a text for all languages that have none of their own.</summary>
    public const string AnyLanguage = "*";

    [JsonPropertyName("is_maintenance")] public bool IsMaintenance { get; init; }
    [JsonPropertyName("titles")] public IReadOnlyDictionary<string, string> Titles { get; init; } = Languages.None;
    [JsonPropertyName("messages")] public IReadOnlyDictionary<string, string> Messages { get; init; } = Languages.None;
}

/// <summary>The partner who sponsors quests in some countries.</summary>
public sealed record RazEzeInfo
{
    const string AllCountries = "all";

    [JsonPropertyName("base_url")] public string BaseURL { get; init; } = "";
    [JsonPropertyName("game_name")] public string GameName { get; init; } = "";
    [JsonPropertyName("company_uid")] public string CompanyUID { get; init; } = "";

    /// <summary>Country codes separated by commas, or "all" among them.</summary>
    [JsonPropertyName("sponsor_quest_countries")] public string SponsorQuestCountries { get; init; } = "";
    [JsonPropertyName("sponsor_quest_android")] public bool SponsorQuestAndroid { get; init; }
    [JsonPropertyName("sponsor_quest_ios")] public bool SponsorQuestIOS { get; init; }

    public bool IsSponsorQuestEnabled(string countryCode) => SponsorQuestAndroid && countryCode != "" && SponsorQuestCountries.Split(',')
        .Any(country => country.Equals(countryCode, StringComparison.OrdinalIgnoreCase)
            || country.Equals(AllCountries, StringComparison.OrdinalIgnoreCase));
}
