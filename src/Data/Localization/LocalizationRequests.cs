namespace Quenvar.Lirra.Data;

/// <summary>Asks for a language's texts if the server's version differs from the cached one; -1 if none is cached.</summary>
public sealed class GetLocalizationRequest(string languageCode, int cachedVersion)
    : GameRequest<GetLocalizationResponse>("get_localization")
{
    [Parameter("language_code")] public string LanguageCode => languageCode;
    [Parameter("cached_version")] public int CachedVersion => cachedVersion;
}

public sealed class GetLocalizationResponse : ResponseData
{
    [JsonPropertyName("localization_version")] public int LocalizationVersion { get; init; }
    [JsonPropertyName("has_update")] public bool HasUpdate { get; init; }

    /// <summary>The whole table, if there is an update.</summary>
    [JsonPropertyName("localization")]
    public IReadOnlyDictionary<string, string> Localization { get; init; } = new Dictionary<string, string>();
}

/// <summary>Stores the player's language.</summary>
public sealed class ChangeUserLanguageRequest(string languageCode) : GameRequest<NoData>("change_user_language"), IPlayerChange
{
    [Parameter("language_code")] public string LanguageCode => languageCode;

    public void Apply(PlayerData player) => player.User.LanguageCode = languageCode;
}
