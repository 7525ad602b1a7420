/*
 * Registers the analytics back ends, decides which of them gets which event, and reports sign-ins,
 * level-ups and the frame rate of the main menu. Initialize has to run before the first event,
 * since the back ends and the filter are set there. LoggedIn compares the profile with the level
 * kept in LirraAnalyticsCache, so a level gained since the last report is still logged at the next
 * sign-in.
 */
using Quenvar.Analytics;
using Quenvar.Build;
using Quenvar.Configs;
using Quenvar.DeviceManagement;
using Quenvar.Utilities.Performance;

namespace Quenvar.Lirra.Analytics;

/// <summary>Sets up the back ends and the event filter, and reports sign-ins and level-ups.</summary>
public sealed class LirraAnalytics : BaseLirraAnalyticsModule<LirraAnalytics>
{
    static LirraUser Profile => Player.User;
    static LirraAnalyticsCache Cache => LirraAnalyticsCache.Instance;

    /// <summary>Purchases are reported only where the remote configuration says that they are real.</summary>
    public bool IsLiveAnalytics { get; set; }

    public void Initialize()
    {
        var manager = AnalyticsManager.Instance;
        var settings = ConfigsHelper.GetEnvironmentConfig<AnalyticsSettings>(GameEnvironment.Region, "AnalyticsSettings")!;
        manager.AddAnalytics(new LirraEngagement(settings));
        manager.AddAnalytics(new LirraAttributionSDK(settings));
        manager.AddAnalytics(new Ads.LirraOfferWall());
        // IsLiveAnalytics is read each time the filter runs, so it can change after this call;
        // until it is set, "transaction" goes to no back end. A name that is not listed goes to
        // engagement alone.
        manager.SetGroupFilter(eventName => eventName switch
        {
            "transaction" => IsLiveAnalytics ? AnalyticsType.All : AnalyticsType.None,
            "finishedCharacterCreation" => AnalyticsType.Attribution,
            "levelUp" or "logIn" => AnalyticsType.Engagement | AnalyticsType.Attribution,
            _ => AnalyticsType.Engagement,
        });
    }

    /// <summary>A failure in here does not stop the sign-in.</summary>
    public void LoggedIn(string playerID, bool isNewPlayer) => SafeInvoke.Invoke(() =>
    {
        AnalyticsManager.Instance.SetUserAttribute(playerID);
        if (isNewPlayer)
            Log("newPlayer", () => [("userLevel", Profile.Level)]);
        // Without a valid cache there is no earlier level to compare with, so the cache is started
        // anew and no level-up is logged.
        if (isNewPlayer || !Cache.IsCacheValid())
            Cache.NewCache();
        else
            LogLevelUp("Unknown");
        Log("logIn", CreateLogInParams);
    });

    static IEnumerable<Field> CreateLogInParams() =>
    [
        ("deviceID", DeviceManager.Instance.GetDeviceID()),
        ("hardCurrency", Profile.HardCurrency), ("softCurrency", Profile.SoftCurrency), ("overchargeCurrency", Profile.OverchargeCurrency),
        GraphicQuality, NetworkType, ("playerID", Profile.PlayerId), Battery, Rank, Rating,
        ("playerRegion", Profile.Region),
        ("platform", World.Current.Device.OperatingSystem),
        ("currentEnergy", Profile.GetTotalEnergy()), ("maxEnergy", Profile.GetMaxEnergy(GameData.Current)),
        ClanID,
        ("subscriptionRemainingDays", Player.Subscriptions.FirstOrDefault(one => one.IsValid())?.GetRemainingDay()),
        ("publisherID", Profile.IsSocialLoggedIn() ? Profile.PublisherID : null),
    ];

    /// <summary>Reports a level that was not reported yet; false when there is none.</summary>
    public bool LogLevelUp(string levelUpName) => SafeInvoke.InvokeWithResult(() =>
    {
        if (Cache.Data.Level == Profile.Level)
            return false;
        Check.That(Cache.Data.Level < Profile.Level, "player level should never decrease");
        // A cached level of 4 and a profile level of 6 give one event with userLevel 6, not two.
        // The level is saved after Log, which keeps its failures to itself, so an event that
        // failed is not tried again.
        Log("levelUp", () => [("levelUpName", levelUpName), ("userLevel", Profile.Level)]);
        Cache.Data.Level = Profile.Level;
        Cache.Save();
        return true;
    }, false);

    /// <summary>Reports the frame rate of a visit to the main menu.</summary>
    public void LogLeavingMainMenu(FPSCollector frameRate) => Log("leavingMainMenu", () =>
    [
        ("minFPS", frameRate.Min), ("averageFPS", (float)frameRate.Average), ("maxFPS", frameRate.Max),
        ("deviceID", DeviceManager.Instance.GetDeviceID()), GraphicQuality,
    ]);
}
