using Quenvar.Analytics;
using Quenvar.DeviceManagement;
using Quenvar.Engine;
using Quenvar.Utilities.Performance;

namespace Quenvar.Lirra.Analytics;

/// <summary>What the game reports of its player in general: that he came, and that he rose.</summary>
public sealed class LirraAnalytics : BaseLirraAnalyticsModule<LirraAnalytics>
{
    const string levelKey = "analyticsLevel", playerKey = "analyticsPlayer";

    static LirraUser Profile => Player.User;
    static string GraphicQuality => World.Current.Quality.ToString().ToUpperInvariant();

    public void Initialize() => AnalyticsManager.Instance.Add(new LocalAnalytics(() => BackendService.Instance.ServerDateTime));

    public void LoggedIn(string playerID, bool isNewPlayer)
    {
        AnalyticsManager.Instance.SetUser(playerID);
        if (isNewPlayer)
            Log("newPlayer", () => [("userLevel", Profile.Level)]);
        if (isNewPlayer || Preferences.GetString(playerKey) != playerID)
            Remember(playerID);
        else
            LogLevelUp("Unknown");
        Log("logIn", () =>
        [
            ("deviceID", DeviceManager.Instance.GetDeviceID()),
            ("hardCurrency", Profile.HardCurrency), ("softCurrency", Profile.SoftCurrency), ("overchargeCurrency", Profile.OverchargeCurrency),
            ("graphicQuality", GraphicQuality),
            ("networkType", World.Current.Device.Network),
            ("playerID", playerID),
            ("batterPercentage", World.Current.Device.BatteryLevel * 100),
            ("pvpRank", Profile.GetPVPRank()?.Rank), ("pvpRating", Profile.PVPRating),
            ("playerRegion", Profile.Region),
            ("platform", World.Current.Device.OperatingSystem),
            ("clanID", Profile.ClanID is { Length: > 0 } clan ? clan : null),
        ]);
    }

    /// <summary>Reports a level that was not reported yet; false when there is none.</summary>
    public bool LogLevelUp(string levelUpName)
    {
        var known = Preferences.GetInt(levelKey);
        if (known == Profile.Level)
            return false;
        Check.That(known < Profile.Level, "player level should never decrease");
        Log("levelUp", () => [("levelUpName", levelUpName), ("userLevel", Profile.Level)]);
        Remember(Profile.PlayerId);
        return true;
    }

    /// <summary>How smoothly the menu ran, while the player was there.</summary>
    public void LeftMainMenu(FPSCollector frameRate) => Log("leavingMainMenu", () =>
    [
        ("minFPS", frameRate.Min), ("averageFPS", (float)frameRate.Average), ("maxFPS", frameRate.Max),
        ("deviceID", DeviceManager.Instance.GetDeviceID()), ("graphicQuality", GraphicQuality),
    ]);

    static void Remember(string playerID)
    {
        Preferences.SetString(playerKey, playerID);
        Preferences.SetInt(levelKey, Profile.Level);
        Preferences.Save();
    }
}
