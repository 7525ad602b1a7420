namespace Quenvar.Lirra.SettingsManagement;

/// <summary>What the settings report.</summary>
public sealed class LirraAnalyticsSettings : BaseLirraAnalyticsModule<LirraAnalyticsSettings>
{
    public void LogChangeLanguage(string oldLanguage, string newLanguage) =>
        Log("changeLanguage", () => [.. PlayerInfo, ("oldLanguage", oldLanguage), ("newLanguage", newLanguage), SeasonLevel]);
}
