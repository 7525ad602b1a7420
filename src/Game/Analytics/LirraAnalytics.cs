using Quenvar.Analytics;
using Quenvar.DeviceManagement;
using Quenvar.Utilities.Performance;

namespace Quenvar.Lirra.Analytics;

/// <summary>What the game reports of its player in general: that he came, and that he rose.</summary>
public sealed class LirraAnalytics : BaseLirraAnalyticsModule<LirraAnalytics>
{
    static LirraUser Profile => Player.User;
    static LirraAnalyticsCache Cache => LirraAnalyticsCache.Instance;

    /// <summary>Purchases are reported only where the remote configuration says that they are real.</summary>
    public bool IsLiveAnalytics { get; set; }

    public void Initialize()
    {
        var manager = AnalyticsManager.Instance;
        manager.AddAnalytics(new LirraEngagement());
        manager.AddAnalytics(new LirraAttributionSDK());
        manager.AddAnalytics(new Ads.LirraOfferWall());
        manager.SetGroupFilter(eventName => eventName switch
        {
            "transaction" => IsLiveAnalytics ? AnalyticsType.All : AnalyticsType.None,
            "finishedCharacterCreation" => AnalyticsType.Attribution,
            "levelUp" or "logIn" => AnalyticsType.Engagement | AnalyticsType.Attribution,
            _ => AnalyticsType.Engagement,
        });
    }

    /// <summary>Whatever fails in here, the player is signed in.</summary>
    public void LoggedIn(string playerID, bool isNewPlayer) => SafeInvoke.Invoke(() =>
    {
        AnalyticsManager.Instance.SetUserAttribute(playerID);
        if (isNewPlayer)
            Log("newPlayer", () => [("userLevel", Profile.Level)]);
        if (isNewPlayer || !Cache.IsCacheValid())
            Cache.NewCache();
        else
            LogLevelUp("Unknown");
        Log("logIn", CreateLogInParams);
    });

    static IEnumerable<(string, object?)> CreateLogInParams() =>
    [
        ("deviceID", DeviceManager.Instance.GetDeviceID()),
        ("hardCurrency", Profile.HardCurrency), ("softCurrency", Profile.SoftCurrency), ("overchargeCurrency", Profile.OverchargeCurrency),
        ("graphicQuality", GetGraphicQuality()),
        ("networkType", World.Current.Device.Network),
        ("playerID", Profile.PlayerId),
        ("batterPercentage", World.Current.Device.BatteryLevel * 100),
        ("pvpRank", Profile.GetPVPRank()?.Rank), ("pvpRating", Profile.PVPRating),
        ("playerRegion", Profile.Region),
        ("platform", World.Current.Device.OperatingSystem),
        ("currentEnergy", Profile.GetTotalEnergy()), ("maxEnergy", Profile.GetMaxEnergy(GameData.Current)),
        ("clanID", Profile.ClanID is { Length: > 0 } clan ? clan : null),
        ("subscriptionRemainingDays", Player.Subscriptions.FirstOrDefault()?.GetRemainingDay()),
        ("publisherID", Profile.IsSocialLoggedIn() ? Profile.PublisherID : null),
    ];

    static string GetGraphicQuality() => World.Current.Quality.ToString().ToUpperInvariant();

    /// <summary>Reports a level that was not reported yet; false when there is none.</summary>
    public bool LogLevelUp(string levelUpName) => SafeInvoke.InvokeWithResult(() =>
    {
        if (Cache.Data.Level == Profile.Level)
            return false;
        Check.That(Cache.Data.Level < Profile.Level, "player level should never decrease");
        Log("levelUp", () => [("levelUpName", levelUpName), ("userLevel", Profile.Level)]);
        Cache.Data.Level = Profile.Level;
        Cache.Save();
        return true;
    }, false);

    /// <summary>How smoothly the menu ran, while the player was there.</summary>
    public void LogLeavingMainMenu(FPSCollector frameRate) => Log("leavingMainMenu", () =>
    [
        ("minFPS", frameRate.Min), ("averageFPS", (float)frameRate.Average), ("maxFPS", frameRate.Max),
        ("deviceID", DeviceManager.Instance.GetDeviceID()), ("graphicQuality", GetGraphicQuality()),
    ]);
}
