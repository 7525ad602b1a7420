namespace Quenvar.Lirra.SettingsManagement;

/// <summary>Reports changes of the settings.</summary>
public sealed class LirraAnalyticsSettings : BaseLirraAnalyticsModule<LirraAnalyticsSettings>
{
    public void LogChangeLanguage(string oldLanguage, string newLanguage) =>
        Log("changeLanguage", () => [.. PlayerInfo, ("oldLanguage", oldLanguage), ("newLanguage", newLanguage), SeasonLevel]);
}
