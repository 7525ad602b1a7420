using Quenvar.Lirra.SocialManagement;

namespace Quenvar.Lirra.Quests;

/// <summary>The sponsor's place: sign in, choose a coupon, do its quest, claim it, and wait for the next.</summary>
public sealed class SponsorQuestElement : Component
{
    [Element] Panel background = null!;
    [Element] Label title = null!;
    [Element] Label description = null!;
    [Element] Label expirationTime = null!;
    [Element] SceneObject questIcon = null!;
    [Element] RemoteSprite couponImage = null!;
    [Element] QuestProgressBarController progress = null!;
    [Element] Button infoButton = null!;
    [Element] Button viewCouponButton = null!;
    [Element] SocialConnectButton loginButton = null!;
    [Element] Button chooseButton = null!;
    [Element] Button proceedButton = null!;
    [Element] Button claimButton = null!;
    CountdownTimer timer = null!;
    SponsorCouponData[] coupons = [];
    string timeKey = "";

    /// <summary>The remote configuration decides where there are sponsors. They come after the combat tutorial's quest.</summary>
    public static bool IsEnabled => QuestManager.GetCombatTutorialQuest() == null && BaseRemoteConfigService<RemoteConfig>.Instance.Config
        ?.RazEzeInfo?.IsSponsorQuestEnabled(CurrentPlayer.Profile.Region) == true;

    static PlayerQuest? Quest => QuestManager.GetActiveSponsorQuest();
    static string Language => LocalizationManager.Instance.CurrentLanguageCode;
    static LirraAnalyticsQuest Analytics => LirraAnalyticsQuest.Instance;

    protected override void OnWake()
    {
        timer = Object.Add<CountdownTimer>();
        timer.TimeUpdated += left => expirationTime.Text = QuestUIConfig.GetColoredTimeMessage(timeKey, left.ToText());
        timer.TimerFinished += FetchCoupons;
        loginButton.ConnectionSuccess += FetchCoupons;
        loginButton.ConnectionFailed += problem =>
        {
            if (problem != null)
                LirraDialogHelper.Explain("common/misc/error", "quest/sponsor/login-failed");
        };
        chooseButton.Clicked += Choose;
        proceedButton.Clicked += () => QuestLocationManager.ProceedQuest(Quest!.GetData()!);
        infoButton.Clicked += () => SponsorQuestInfoDialog.Show(Quest!.CouponData!).BeginVisit();
        claimButton.Clicked += () => Claim(Quest!);
        viewCouponButton.Clicked += ViewCoupons;
        Follow(RefreshUI, QuestManager.Quests.Changed, CurrentPlayer.Data.UserDataChanged);
    }

    protected override void OnEnable()
    {
        if (IsEnabled)
            FetchCoupons();
    }

    /// <summary>Revokes the coupons that were offered and not chosen.</summary>
    protected override void OnDestroy()
    {
        if (coupons.Length > 0 && CurrentPlayer.Exists && BackendService.HasInstance
            && BackendService.Instance.IsConnected(ConnectionType.GameServer))
            CurrentPlayer.Send(new SelectSponsorQuest(Language, null, null, [.. coupons.Select(coupon => coupon.Token)]));
    }

    void FetchCoupons()
    {
        RefreshUI();
        if (CurrentPlayer.IsSocialLoggedIn && Quest == null)
            CurrentPlayer.Send(new GetSponsorQuestCoupons(Language), response =>
            {
                coupons = response.IsSuccess ? response.ModelData.CouponsData : [];
                if (IsAlive)
                    RefreshUI();
            });
    }

    void RefreshUI()
    {
        var quest = Quest;
        var user = CurrentPlayer.Profile;
        var isRunning = quest?.IsCompleted() == false;
        var isDone = quest?.IsCompleted() == true;
        background.Style = isDone ? "questReady" : "questSponsor";
        questIcon.SetActive(quest == null);
        couponImage.Visible = quest != null;
        progress.Visible = proceedButton.Visible = infoButton.Visible = isRunning;
        claimButton.Visible = isDone;
        loginButton.Visible = quest == null && !CurrentPlayer.IsSocialLoggedIn;
        chooseButton.Visible = quest == null && CurrentPlayer.IsSocialLoggedIn;
        chooseButton.Interactable = coupons.Length > 0 && !user.IsSponsorQuestCoolingDown();
        viewCouponButton.Visible = !isRunning && CurrentPlayer.IsSocialLoggedIn;
        if (quest != null)
            ShowQuest(quest, isDone);
        else
            ShowOffer(user);
    }

    void ShowOffer(LirraUser user)
    {
        title.Text = "quest/element/sponsor-quest-title".Get();
        description.Text = (!CurrentPlayer.IsSocialLoggedIn ? "quest/element/not-login-description"
            : chooseButton.Interactable ? "quest/element/sponsor-quest-description" : "quest/element/no-sponsor-quest-description").Get();
        CountDown("quest/element/coupon-in", user.IsSponsorQuestCoolingDown() ? user.SponsorQuestCooldownExpired : null);
    }

    void ShowQuest(PlayerQuest quest, bool isDone)
    {
        var data = quest.GetData()!;
        title.Text = isDone ? "quest/element/sponsor-reward-available".Get()
            : "quest/element/sponsor-title".Format(data.LocalizationName.Get());
        description.Text = isDone
            ? "quest/element/sponsor-reward-available-description".Get() : QuestDescriptionGenerator.GetDescriptionByGameData(data);
        couponImage.SetSpriteURL(quest.CouponData!.TextureURL);
        progress.Show(quest, quest.QuestTypeProgress, data.QuestTypeAmount);
        CountDown(isDone ? "quest/element/sponsor-reward/expiration" : "quest/element/sponsor-quest/expiration",
            quest.CouponData.ExpiredTime);
    }

    void CountDown(string key, DateTime? end)
    {
        timeKey = key;
        expirationTime.Visible = end != null;
        if (end is { } time)
            timer.StartCountdown(time);
        else
            timer.Stop();
    }

    void Choose()
    {
        var offered = coupons;
        Analytics.LogCouponViewed(offered);
        SponsorQuestSelectDialog.Show(offered, chosen =>
        {
            string[] revoked = [.. offered.Where(coupon => coupon != chosen).Select(coupon => coupon.Token)];
            this.Ask(new SelectSponsorQuest(Language, chosen.Token, chosen.Deal, revoked), reply =>
            {
                coupons = [];
                Analytics.LogCouponSelected(offered, chosen, reply.SponsorQuest!);
            }, explain: ExplainFailedChoice);
        });
    }

    bool ExplainFailedChoice(Response response)
    {
        var title = "quest/sponsor-request-error-dialog/error-title".Get();
        var popup = LirraDialogHelper.ShowMessage(title, "quest/sponsor-request-error-dialog/error-description".Get(), FetchCoupons);
        popup.DialogID = title;
        popup.ExitStatus = DialogExitStatus.CloseButton;
        popup.BeginVisit();
        return true;
    }

    void Claim(PlayerQuest quest)
    {
        var before = CurrentPlayer.Profile;
        this.Ask(new ClaimSponsorQuest(quest.QuestDbID), reply =>
        {
            Analytics.LogCouponClaimed(quest.CouponData!);
            QuestFlows.ShowXP(CurrentPlayer.Profile.XP - before.XP, before.GetPVPRank(),
                () => SponsorQuestInfoDialog.Show(quest.CouponData!, reply.DeeplinkURL));
        }, explain: response =>
        {
            if (response.StatusCode != ClaimSponsorQuest.InvalidCouponToken)
                return LirraDialogHelper.Explain("quest/sponsor-reward-claiming-error-dialog/error-title",
                    "quest/sponsor-reward-claiming-error-dialog/error-description");
            QuestManager.Quests.Remove(quest.QuestDbID);
            LirraDialogHelper.ShowMessage("quest/sponsor-reward-negative-razeze/error-title".Get(),
                "quest/sponsor-reward-negative-razeze-dialog/error-description".Get(), FetchCoupons);
            return true;
        });
    }

    void ViewCoupons() => LirraDialogHelper.ShowConfirmation(
        "quest/view-coupon/confirmation-title".Get(), "quest/view-coupon/confirmation-description".Get(), isYes =>
        {
            if (isYes)
                this.Ask(new GetCouponDeeplinkRequest(), reply =>
                {
                    Analytics.LogGoToRazEze("VIEW_COUPON");
                    ServerAddress.OpenPage(reply.DeeplinkURL);
                }, explain: _ => LirraDialogHelper.Explain(
                    "quest/view-coupon/confirmation-error-title", "quest/view-coupon/confirmation-error-description"));
        });
}
