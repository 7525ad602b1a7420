namespace Quenvar.Lirra.Data;

/// <summary>Asks for a language's texts, when the server has others than the cached ones; -1 is none.</summary>
public sealed class GetLocalizationRequest(string languageCode, int cachedVersion) : GameRequest<GetLocalizationResponse>("get_localization")
{
    [Parameter("language_code")] public string LanguageCode => languageCode;
    [Parameter("cached_version")] public int CachedVersion => cachedVersion;
}

public sealed class GetLocalizationResponse : ResponseData
{
    [JsonPropertyName("localization_version")] public int LocalizationVersion { get; init; }
    [JsonPropertyName("has_update")] public bool HasUpdate { get; init; }

    /// <summary>The whole table, if there is an update.</summary>
    [JsonPropertyName("localization")] public IReadOnlyDictionary<string, string> Localization { get; init; } = new Dictionary<string, string>();
}

/// <summary>Remembers in which language the player wants to be spoken to.</summary>
public sealed class ChangeUserLanguageRequest(string languageCode) : GameRequest<NoData>("change_user_language"), IPlayerChange
{
    [Parameter("language_code")] public string LanguageCode => languageCode;

    public void Apply(PlayerData player) => player.User.LanguageCode = languageCode;
}
