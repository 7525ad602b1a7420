using System.Text.Json.Serialization;
using Quenvar.Json;

namespace Quenvar.Lirra.Ads;

public enum ShowResult { Failed, Skipped, Finished }

/// <summary>The ids of the rewarded videos' placement. The videos are short films of the game itself.</summary>
public sealed record AdsConfig(
    [property: JsonPropertyName("androidGameID")] string AndroidGameID,
    [property: JsonPropertyName("iOSGameID")] string IOSGameID,
    [property: JsonPropertyName("rewardedVideoPlacementID")] string RewardedVideoPlacementID);

/// <summary>Tells whether a rewarded video may be watched now, shows one, and claims its reward.</summary>
public sealed class AdsManager : GameFeature<AdsManager>
{
    const string ConfigPath = "Config/Ads/AdsConfig-Tamsel.json";

    public AdsConfig? Config { get; } = ContentFiles.IsExist(ConfigPath)
        ? AuthoredFile.Read<AdsConfig>(ContentFiles.PathOf(ConfigPath)) : null;
    public bool Initialized => Config is { AndroidGameID.Length: > 0, RewardedVideoPlacementID.Length: > 0 };

    /// <summary>A video was counted, or a new period has begun.</summary>
    public Signal AdsStatusChanged { get; } = new();

    public Signal<ShowResult> AdsCompleted { get; } = new();

    static DateTime Now => BackendService.Instance.ServerDateTime;

    protected override void OnSignedIn() => Check.That(Initialized, "Ads config not found, or without game id and placement id");

    protected override void OnFrame()
    {
        if (!CurrentPlayer.Exists || Now <= CurrentPlayer.Data.AdsResetTime)
            return;
        CurrentPlayer.Data.ResetAdsLimitIfDue(GameData.Current.GameConfig, Now);
        AdsStatusChanged.Raise();
    }

    /// <summary>True when no more videos are rewarded in this period.</summary>
    public static bool CheckAdsLimit() =>
        !CurrentPlayer.Exists || CurrentPlayer.Data.AdsWatched >= GameData.Current.GameConfig.LimitAdsWatched;

    public bool CheckAdsReady() => Initialized && !CheckAdsLimit();

    /// <summary>Shows the next film in turn, unless the limit is reached.</summary>
    public void ShowAd()
    {
        if (CheckAdsReady())
            FilmDialog.Show(ShortFilm.All[CurrentPlayer.Data.AdsWatched % ShortFilm.All.Count], offerID: "", AdsCompleted.Raise);
    }

    /// <param name="callback">Gets null when the claim has failed.</param>
    public void ClaimAdsReward(Action<ClaimAdsRewardResponse?> callback) => this.Ask(new ClaimAdsRewardRequest(), grant =>
    {
        AdsStatusChanged.Raise();
        callback(grant);
    }, explain: failure =>
    {
        EngineLog.Warning($"Fail to claim ads reward : {failure.ExceptionMessage}");
        callback(null);
        return true;
    });
}

public sealed class LirraAnalyticsAds : BaseLirraAnalyticsModule<LirraAnalyticsAds>
{
    public void LogAdsWatched(ShowResult result, RewardResponseData? rewards, int sessionID) => Log("adsWatched", () =>
    {
        var item = rewards?.RewardObjects.FirstOrDefault();
        return
        [
            ("adsNumber", Player.AdsWatched), ("adsStatus", result.ToString()),
            DialogSession(sessionID),
            SeasonLevel, .. PlayerInfo,
            ("rewardIDSlot1", item?.GetItemGameDataID()), ("rewardTypeSlot1", item?.GetRewardType()),
            ("rewardAmountSlot1", item == null ? null : 1),
            ("rewardRaritySlot1", item is PlayerLootBox ? null : item?.GetItem()?.Rarity),
            ("softCurrencyChange", rewards?.SoftCurrencyAdded), ("hardCurrencyChange", rewards?.HardCurrencyAdded),
            ("overchargeCurrencyChange", rewards?.OverchargeCurrencyAdded),
        ];
    });
}
