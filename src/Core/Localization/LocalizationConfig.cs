namespace Quenvar.Localization;

public enum WritingDirection { LeftToRight, RightToLeft }

/// <summary>A language that the game can speak.</summary>
public sealed record LocalizationLanguage
{
    /// <summary>Lower case: names the column of the shipped texts and the table on the server.</summary>
    public required string LanguageCode { get; init; }
    public WritingDirection WritingDirection { get; init; }

    /// <summary>For fonts that carry shifted Thai marks as letters of their own.</summary>
    public bool AdjustsThaiMarks { get; init; }

    /// <summary>Where this language's texts look different, by the names of the text styles.</summary>
    public IReadOnlyDictionary<string, LocalizedTextStyle>? TextStyles { get; init; }
}

/// <summary>What a language changes about a text style; a label's own size wins.</summary>
/// <param name="Style">Another style, for another weight or case; null keeps it.</param>
/// <param name="FontSize">0 keeps the style's.</param>
public sealed record LocalizedTextStyle(string? Style = null, float FontSize = 0, float LineSpacing = 1);

/// <summary>The supported languages, and the one that a new player gets.</summary>
public sealed record LocalizationConfig
{
    public required IReadOnlyList<LocalizationLanguage> SupportedLanguages { get; init; }
    public required string DefaultLanguageCode { get; init; }
    public bool UseSystemLanguage { get; init; }
}

/// <summary>A server's reply: the whole table if its version differs from the cached one.</summary>
public sealed record LocalizationUpdate(
    int LocalizationVersion, bool HasUpdate, IReadOnlyDictionary<string, string> LocalizationDictionary);

/// <summary>
/// Asks a server for a language's table newer than the cached version, and answers on the main thread with it or with what went wrong.
/// </summary>
public delegate void LocalizationSource(string languageCode, int cachedVersion, Action<LocalizationUpdate?, string> answer);
