using Quenvar.Lirra.Shop;

namespace Quenvar.Lirra.Ads;

/// <summary>Opens the rewarded videos from the main menu, with a badge while one can be watched.</summary>
public sealed class AdsDialogButton : MenuButton
{
    public override int GetNotificationCount() => AdsManager.Instance.CheckAdsReady() ? 1 : 0;
    protected override void OnClicked() => DialogManager.Show<AdsDialog>().BeginVisit(hasNotification: GetNotificationCount() > 0);

    protected override void OnWake()
    {
        base.OnWake();
        Follow(Refresh, AdsManager.Instance.AdsStatusChanged);
    }
}

/// <summary>Starts a rewarded video and claims its reward. At the limit the button is disabled until the next period begins.</summary>
public sealed class AdsDialog : BaseShopPopup
{
    [Element] ShopPoster poster = null!;
    [Element] Button adsButton = null!;
    [Element] Button adsInfoButton = null!;
    [Element] Label watchedText = null!;
    [Element] ProgressBar watchedBar = null!;
    [Element] SceneObject activePanel = null!;
    [Element] SceneObject inactivePanel = null!;
    [Element] ShopCountdown resetTimer = null!;

    static AdsManager Manager => AdsManager.Instance;

    internal static void ShowVideoErrorMessage() =>
        LirraDialogHelper.ShowMessage("ads/dialog/error/title".Get(), "ads/dialog/error/message".Get());

    protected override void OnCreated()
    {
        poster.Show(ShortFilm.All[0].PosterURL);
        adsButton.Clicked += Manager.ShowAd;
        adsInfoButton.Clicked += () => DialogManager.Show<AdsInfoDialog>();
        Follow(OnAdsComplete, Manager.AdsCompleted);
        Follow(UpdatePanelByAdsStatus, Manager.AdsStatusChanged);
        UpdatePanelByAdsStatus();
    }

    void UpdatePanelByAdsStatus()
    {
        var data = CurrentPlayer.Data;
        var limit = GameData.Current.GameConfig.LimitAdsWatched;
        var isReady = Manager.CheckAdsReady();
        activePanel.SetActive(adsButton.Interactable = isReady);
        inactivePanel.SetActive(!isReady);
        poster.SetGrey(!isReady);
        adsButton.Text = (data.AdsWatched > 0 ? "ads/dialog/keep-watching" : "ads/dialog/start-watching").Get();
        watchedBar.Max = limit;
        watchedBar.Value = data.AdsWatched;
        watchedText.Text = "ads/dialog/watched".Format(data.AdsWatched, limit);
        resetTimer.Show(data.AdsResetTime - BackendService.Instance.ServerDateTime);
    }

    void OnAdsComplete(ShowResult result)
    {
        if (result == ShowResult.Finished)
            Manager.ClaimAdsReward(Finish);
        else
            Finish(null);

        void Finish(RewardResponseData? grant)
        {
            LirraAnalyticsAds.Instance.LogAdsWatched(result, grant, SessionID);
            if (grant != null)
                RewardDialog.Show(grant);
            else
                ShowVideoErrorMessage();
        }
    }
}

/// <summary>Shows the first three of the rewards that a video may give.</summary>
public sealed class AdsInfoDialog : BaseShopPopup
{
    const int MaxRewardInfo = 3;

    [Element] RewardItemPanel rewardPanel = null!;

    protected override void OnCreated() => rewardPanel.Init(GameData.Current.AdsRewardData
        .Where(row => row.ShowOrder > 0).OrderBy(row => row.ShowOrder).Take(MaxRewardInfo).Select(row => row.GetRewardData()));
}
