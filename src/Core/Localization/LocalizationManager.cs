using System.Globalization;
using Quenvar.Build;
using Quenvar.Json;

namespace Quenvar.Localization;

/// <summary>
/// The texts of the current language by their keys. They come from the table that a server sent and this installation
/// keeps, or from the one that ships with the game.
/// </summary>
public sealed class LocalizationManager : Singleton<LocalizationManager>
{
    const string LanguageDatapath = "languageData.json";
    const string CurrentLanguageCodeKey = "currentLanguageCodeKey";
    const string CacheVersionKey = "localizationVersion";
    const string CacheOriginKey = "localizationOrigin";
    const int DefaultCacheVersion = -1;

    Dictionary<string, string> languageData = [];

    /// <summary>One of the <see cref="TrialLanguages"/>, in which every text shows; empty for a real language.</summary>
    string trial = "";
    LocalizationConfig config = new() { SupportedLanguages = [], DefaultLanguageCode = "" };
    string preloadedLocalization = "";

    /// <summary>A language change or a download has ended, with new texts or without.</summary>
    public event Action? LanguageDataParsed;

    public string CurrentLanguageCode { get; private set; } = "";

    /// <summary>The server's version of the texts that are shown; -1 for those that shipped with the game.</summary>
    public int CacheVersion { get; private set; } = DefaultCacheVersion;
    public IReadOnlyDictionary<string, LocalizationLanguage> SupportedLanguages { get; private set; } =
        new Dictionary<string, LocalizationLanguage>();

    /// <summary>The server, once there is one.</summary>
    public LocalizationSource? Source { get; set; }

    public WritingDirection WritingDirection => trial == "rtl" ? WritingDirection.RightToLeft
        : SupportedLanguages.GetValueOrDefault(CurrentLanguageCode)?.WritingDirection ?? default;

    /// <summary>The language and build that the cached texts belong to. A newer build has keys that an older table lacks.</summary>
    string CacheOrigin => $"{CurrentLanguageCode} {BuildInfo.GetBuildNumber()} {BuildInfo.GetCommitHash()}";

    /// <summary>Loads the languages and texts that ship with the game.</summary>
    public void Init(string defaultLanguage = "", IReadOnlyCollection<string>? languages = null) => Init(
        AuthoredFile.Read<LocalizationConfig>(ContentFiles.PathOf("text/localization.json")),
        ShippedTexts.Table, defaultLanguage, languages);

    /// <param name="preloadedLocalization">The shipped texts as comma-separated lines.</param>
    /// <param name="languages">Narrows the supported languages, when it names any.</param>
    public void Init(LocalizationConfig config, string preloadedLocalization, string defaultLanguage = "",
        IReadOnlyCollection<string>? languages = null)
    {
        this.config = config;
        this.preloadedLocalization = preloadedLocalization;
        SupportedLanguages = config.SupportedLanguages
            .Where(language => languages is not { Count: > 0 } || languages.Contains(language.LanguageCode))
            .ToDictionary(language => language.LanguageCode);
        var saved = Preferences.GetString(CurrentLanguageCodeKey);
        CurrentLanguageCode = IsValid(saved) ? saved : GetDefaultLanguageCode(defaultLanguage.ToLowerInvariant());
        if (!ReadCache())
            ReadPreloaded();
    }

    public bool IsValid(string languageCode) => SupportedLanguages.ContainsKey(languageCode.ToLowerInvariant());

    /// <summary>Whether the game lacks the system's language. False if the system names none, as with "C".</summary>
    public bool IsSystemLanguageMissing =>
        config.UseSystemLanguage && CultureInfo.CurrentUICulture is { Name: not "" } system && !IsValid(system.TwoLetterISOLanguageName);

    /// <summary>The device's language, the wanted one, the configured one or any: the first that is supported.</summary>
    public string GetDefaultLanguageCode(string customDefaultLanguage)
    {
        var system = config.UseSystemLanguage ? CultureInfo.CurrentUICulture.TwoLetterISOLanguageName : "";
        return new[] { system, customDefaultLanguage, config.DefaultLanguageCode }.FirstOrDefault(IsValid)
            ?? SupportedLanguages.Keys.FirstOrDefault("");
    }

    /// <summary>The text of a key; without one the default, or else the marked key, so that the gap is seen.</summary>
    public string GetLocalizedString(string key, string? defaultText = null, bool shouldPreprocess = true)
    {
        if (!languageData.TryGetValue(key, out var text))
            return defaultText ?? "[!]" + key;
        return shouldPreprocess ? PreProcessText(text) : text;
    }

    public string PreProcessText(string text) => TrialLanguages.Write(trial, text) ??
        (SupportedLanguages.GetValueOrDefault(CurrentLanguageCode) is { AdjustsThaiMarks: true } ? ThaiFontAdjuster.Adjust(text) : text);

    public bool HasLocalizedKey(string key) => languageData.ContainsKey(key);

    /// <summary>Starts with a language of the game or a made-up one, to test layouts; false if there is no such language.</summary>
    public bool Try(string language)
    {
        Init();
        if (TrialLanguages.Write(language, "") != null)
            // It is written from English texts, also on a German desktop.
            (trial, language) = (language, config.DefaultLanguageCode);
        if (!IsValid(language))
            return false;
        ChangeLanguage(language, usePreloaded: true);
        return true;
    }

    /// <summary>Shows another language, from the server or from the texts that shipped with the game.</summary>
    public void ChangeLanguage(string languageCode, bool usePreloaded = false)
    {
        if (!usePreloaded)
        {
            Download(languageCode);
            return;
        }
        CurrentLanguageCode = languageCode;
        CacheVersion = DefaultCacheVersion;
        Preferences.SetString(CurrentLanguageCodeKey, languageCode);
        Preferences.Save();
        ReadPreloaded();
        LanguageDataParsed?.Invoke();
    }

    /// <summary>Brings the current language up to date.</summary>
    public void Download() => Download(CurrentLanguageCode);

    /// <summary>Asks the server for a language; without a server, the shipped texts serve.</summary>
    public void Download(string languageCode)
    {
        Check.That(languageCode.Length > 0, "LanguageCode must be set");
        var isCurrent = languageCode == CurrentLanguageCode;
        if (Source != null)
            Source(languageCode, isCurrent ? CacheVersion : DefaultCacheVersion,
                (update, problem) => TakeAnswer(languageCode, update, problem));
        else if (isCurrent)
            LanguageDataParsed?.Invoke();
        else
            ChangeLanguage(languageCode, usePreloaded: true);
    }

    void TakeAnswer(string languageCode, LocalizationUpdate? update, string problem)
    {
        if (update == null)
            EngineLog.Error("Error downloading localization file: " + problem);
        else
            Take(languageCode, update);
        LanguageDataParsed?.Invoke();
    }

    void Take(string languageCode, LocalizationUpdate update)
    {
        CurrentLanguageCode = languageCode;
        if (!update.HasUpdate)
            return;
        languageData.Clear();
        foreach (var (key, value) in update.LocalizationDictionary)
            SetLocalizationValue(key, value);
        CacheVersion = update.LocalizationVersion;
        WriteCache();
    }

    /// <summary>Empty texts are reported and left out; "\n" becomes a line end.</summary>
    public void SetLocalizationValue(string key, string value)
    {
        if (Check.That(!string.IsNullOrEmpty(value), $"LocalizationKey {key} has null or empty value"))
            languageData[key] = value.Replace("\\n", "\n");
    }

    void ReadPreloaded()
    {
        foreach (var (key, text) in ShippedTexts.Of(CurrentLanguageCode, preloadedLocalization))
            SetLocalizationValue(key, text);
    }

    /// <summary>Takes the texts of the last download, if they are of the current language and this build.</summary>
    bool ReadCache()
    {
        var version = Preferences.GetInt(CacheVersionKey, DefaultCacheVersion);
        if (version == DefaultCacheVersion || Preferences.GetString(CacheOriginKey) != CacheOrigin)
            return false;
        languageData = FileWrapper.LoadJson<Dictionary<string, string>>(LanguageDatapath);
        if (languageData.Count == 0)
            return false;
        CacheVersion = version;
        return true;
    }

    /// <summary>The file has no valid version while it is replaced: whatever interrupts this, texts and version never disagree.</summary>
    void WriteCache()
    {
        Preferences.SetInt(CacheVersionKey, DefaultCacheVersion);
        Preferences.SetString(CurrentLanguageCodeKey, CurrentLanguageCode);
        Preferences.Save();
        if (!FileWrapper.TrySave(LanguageDatapath, JsonText.Write(languageData)))
            return;
        Preferences.SetInt(CacheVersionKey, CacheVersion);
        Preferences.SetString(CacheOriginKey, CacheOrigin);
        Preferences.Save();
    }
}
