namespace Quenvar.Lirra.Backend;

/// <summary>What players read while the servers rest: the configuration's own words, or else the game's.</summary>
public static class MaintenanceTexts
{
    public static string GetTitle(this MaintenanceInfo info) => Find(info.Titles, "common/maintenance-title");
    public static string GetMessage(this MaintenanceInfo info) => Find(info.Messages, "common/maintenance-mesage");

    static string Find(IReadOnlyDictionary<string, string> texts, string key) =>
        (texts.GetValueOrDefault(LocalizationManager.Instance.CurrentLanguageCode.ToLowerInvariant())
            ?? texts.GetValueOrDefault(MaintenanceInfo.AnyLanguage)) is { Length: > 0 } text
            ? text : LocalizationManager.Instance.GetLocalizedString(key);
}
