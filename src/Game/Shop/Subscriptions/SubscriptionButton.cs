namespace Quenvar.Lirra.Shop;

/// <summary>Shows on the main menu while a subscription runs. In its last days a note appears for a moment at each return.</summary>
public sealed class SubscriptionButton : MenuButton
{
    SceneObject popup = null!;
    CountdownTimer timer = null!;

    static PlayerSubscription? Subscription => CurrentPlayer.Data.Subscriptions.FirstOrDefault(one => one.IsValid());

    public override bool IsAvailable => Subscription != null;

    protected override void OnWake()
    {
        base.OnWake();
        popup = World.Layouts.Build("SubscriptionReminder", Object);
        timer = Object.Add<CountdownTimer>();
        timer.TimerFinished += () => popup.SetActive(false);
        Follow(Refresh, CurrentPlayer.Data.Subscriptions.Changed);
    }

    protected override void OnEnable()
    {
        var days = Subscription?.GetRemainingDay();
        var limit = GameData.Current.GameConfig.DailyGemRemainingNotificationTime;
        popup.SetActive(days <= limit);
        popup.GetInChildren<Label>(includeInactive: true)!.Text = "subscription/main-menu/popup/days-left".Format(days ?? 0);
        // The same figure is the number of days and the seconds for which the note stays.
        timer.StartCountdown(TimeSpan.FromSeconds(limit));
    }

    protected override void OnClicked()
    {
        if (Subscription is not { } subscription)
            return;
        DialogManager.Show<SubscriptionInfoDialog>(dialog => dialog.Init(subscription));
        LirraAnalyticsSubscription.Instance.LogSubscriptionIconPressed(subscription.GetRemainingDay());
    }
}

/// <summary>Opens one claim dialog for each subscription that is due.</summary>
sealed class SubscriptionAutoOpen() : AutoOpen(AutoOpenMoment.AfterArrival)
{
    public override bool TryOpen()
    {
        PlayerSubscription[] due =
            [.. CurrentPlayer.Data.Subscriptions.Where(one => one.IsClaimable(BackendService.Instance.ServerDateTime))];
        foreach (var subscription in due)
            DialogManager.Show<ClaimSubscriptionDialog>(dialog => dialog.Init(subscription));
        return due.Length > 0;
    }
}

public sealed class LirraAnalyticsSubscription : BaseLirraAnalyticsModule<LirraAnalyticsSubscription>
{
    public void LogDailyGemClaimed(PlayerSubscription subscription, long hardCurrencyChange) => Log("dailyGemClaimed", () =>
    [
        ("subscriptionRemainingDays", subscription.GetRemainingDay()),
        ("nextRewardAvailableTime", (int)Math.Round((subscription.NextClaimDate - ServerTime)?.TotalMinutes ?? 0)),
        ("hardCurrencyChange", hardCurrencyChange),
    ]);

    public void LogSubscriptionIconPressed(int remainingDays) =>
        Log("subscriptionIconPressed", () => [("subscriptionRemainingDays", remainingDays)]);
}
