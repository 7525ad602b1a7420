using System.Globalization;

namespace Quenvar.Localization;

/// <summary>Turns keys into texts where they are shown: <c>"common/buttons/ok".Get()</c>.</summary>
public static class LocalizationKeyExtension
{
    public static string Get(this string localizationKey, string? defaultText = null, bool shouldPreprocess = true) =>
        LocalizationManager.Instance.GetLocalizedString(localizationKey, defaultText, shouldPreprocess);

    /// <summary>The text with its places {0}, {1} filled in.</summary>
    public static string Format(this string localizationKey, params ReadOnlySpan<object?> values) =>
        string.Format(CultureInfo.InvariantCulture, localizationKey.Get(), values);

    public static string InsertBullet(this string message) => "common/misc/bullet-point".Format(message);
}

public static class LocalizationHelper
{
    /// <summary>A language's own name for itself.</summary>
    public static string GetLanguageName(string languageCode) => $"language/name/{languageCode}".Get();
}
