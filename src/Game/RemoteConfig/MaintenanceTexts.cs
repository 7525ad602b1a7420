namespace Quenvar.Lirra.Backend;

/// <summary>The texts that players see during maintenance: those of the remote configuration, or else the game's own.</summary>
public static class MaintenanceTexts
{
    public static string GetTitle(this MaintenanceInfo info) => Find(info.Titles, "common/maintenance-title");
    public static string GetMessage(this MaintenanceInfo info) => Find(info.Messages, "common/maintenance-mesage");

    static string Find(IReadOnlyDictionary<string, string> texts, string key) =>
        (texts.GetValueOrDefault(LocalizationManager.Instance.CurrentLanguageCode.ToLowerInvariant())
            ?? texts.GetValueOrDefault(MaintenanceInfo.AnyLanguage)) is { Length: > 0 } text
            ? text : LocalizationManager.Instance.GetLocalizedString(key);
}
