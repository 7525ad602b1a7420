namespace Quenvar.Lirra.Shop;

/// <summary>Shows a running subscription: its picture, its daily amount and the days that are left.</summary>
public abstract class BaseSubscriptionDialog : BaseShopPopup
{
    [Element] Label remainingText = null!;
    [Element] Label rewardAmountText = null!;
    [Element] Image image = null!;

    protected SubscriptionPackage Package { get; private set; } = null!;

    public virtual void Init(PlayerSubscription subscription)
    {
        Package = GameData.Current.GetSubscriptionPackageByID(subscription.SubscriptionID) ?? new();
        rewardAmountText.Text = "subscription/reward-amount-format".Format(Package.DailyHardCurrency);
        image.Sprite = Package.GetPackagePath();
    }

    protected void SetRemainingDay(int days)
    {
        var isEnding = days <= GameData.Current.GameConfig.DailyGemRemainingNotificationTime;
        var color = World.Screen.Painter.FindColor(isEnding ? "warning" : "hpGain") ?? Color.White;
        remainingText.Text = "subscription/remaining-day-text".Format(days, color.ToString().TrimStart('#'));
    }
}

/// <summary>Claims today's hard currency as it opens. The local player changes when the dialog is closed, by its one button.</summary>
public sealed class ClaimSubscriptionDialog : BaseSubscriptionDialog
{
    ClaimSubscriptionModel? claim;
    LirraUser? profileAtReply;

    public override void Init(PlayerSubscription subscription)
    {
        base.Init(subscription);
        CloseButton.Clicked += TakeReward;
        Ask(new ClaimSubscriptionRequest(subscription.SubscriptionID), OnClaimed, failed: Close);
    }

    /// <summary>The server has paid already, so the back key takes the reward too.</summary>
    public override void OnBackButton()
    {
        if (BackKey.Instance.IsAllowed)
            CloseButton.Click();
    }

    void OnClaimed(ClaimSubscriptionModel reply)
    {
        claim = reply;
        profileAtReply = CurrentPlayer.Profile;
        CurrentPlayer.Data.Inbox.Remove(reply.RemovedMessage);
        SetRemainingDay(reply.PlayerSubscription.GetRemainingDay());
        LirraAnalyticsSubscription.Instance.LogDailyGemClaimed(reply.PlayerSubscription,
            reply.User.HardCurrency - profileAtReply.HardCurrency);
    }

    void TakeReward()
    {
        if (claim == null)
            return;
        CurrentPlayer.Data.Subscriptions.Put(claim.PlayerSubscription);
        // A profile that came with a later reply holds the reward already, and more.
        if (ReferenceEquals(CurrentPlayer.Profile, profileAtReply))
            CurrentPlayer.UpdatePlayerProfile(claim.User);
        IAPResponseDialog.ShowCurrencyRewards((Package.DailyHardCurrency, Package.GetIconPath()));
    }
}

/// <summary>The days that are left and the time to the next reward; near the end also the way to the shop.</summary>
public sealed class SubscriptionInfoDialog : BaseSubscriptionDialog
{
    const int ShopButtonDays = 3;

    [Element] Button shopButton = null!;
    [Element] Label nextRewardTimerText = null!;

    public override void Init(PlayerSubscription subscription)
    {
        base.Init(subscription);
        var days = subscription.GetRemainingDay();
        SetRemainingDay(days);
        shopButton.Visible = days <= ShopButtonDays;
        shopButton.Clicked += () => CloseWithAnswer(() =>
            LirraDialogHelper.ShowShopDialog(ShopPanelType.Promotion, ShopEnterType.Redirect, PurchaseType.Subscription));
        if (days == 0 || subscription.NextClaimDate is not { } next)
            return;
        var timer = Object.Add<CountdownTimer>();
        timer.TimeUpdated += left => nextRewardTimerText.Text =
            "subscription/next-rewards-text".Format(TimeFormat.Format(left, TimeFormat.Component.Hour, TimeFormat.Component.Minute));
        timer.TimerFinished += () => nextRewardTimerText.Text = "";
        timer.StartCountdown(next);
    }
}

/// <summary>What a subscription product gives, and its purchase.</summary>
public sealed class SubscriptionProductInfoDialog : BaseShopPopup
{
    [Element] Label titleText = null!;
    [Element] Label description = null!;
    [Element] Label amountText = null!;
    [Element] Label bonusText = null!;
    [Element] Label rulesText = null!;
    [Element] ShopPoster productImage = null!;
    [Element] ShopBuyButton purchaseButton = null!;

    public void Init(GameProduct product)
    {
        var payload = product.GetPromotion()!;
        var package = GameData.Current.GetSubscriptionPackageByID(payload.SubscriptionID) ?? new();
        titleText.Text = payload.TitleText;
        titleText.Color = payload.GetColor();
        description.Text = "subscription/shop/reward-info/buy-for".Format(package.DailyHardCurrency.ToText());
        amountText.Text = "subscription/shop/reward-info/amount-format".Format(package.TotalRewards.ToText());
        bonusText.Text = payload.HardCurrency > 0 ? "subscription/shop/reward-info/bonus".Format(payload.HardCurrency) : "";
        rulesText.Text = "subscription/shop/reward-info/rules".Format(package.DayAmount);
        productImage.Show(payload.PopupImageUrl);
        purchaseButton.SetPrice(product.GetPriceText());
        purchaseButton.Clicked += () => CloseWithAnswer(() => QVStoreService.Instance.Purchase(product));
    }

    protected override void OnCreated() => BeginVisit();
}

/// <summary>A subscription product in the bank's strip.</summary>
public sealed class SubscriptionShopItem : BaseShopItem
{
    [Element] Image image = null!;
    [Element] Label bannerText = null!;
    [Element] Button infoButton = null!;

    public void Setup(GameProduct product)
    {
        var payload = product.GetPromotion()!;
        ItemMessage.Text = payload.TitleText;
        ItemMessage.Color = payload.GetColor();
        bannerText.Text = payload.BannerText;
        image.Sprite = GameData.Current.GetSubscriptionPackageByID(payload.SubscriptionID)?.GetPackagePath() ?? "";
        BuyButton.SetPrice(product.GetPriceText());
        BuyButton.Clicked += () => QVStoreService.Instance.Purchase(product);
        infoButton.Clicked += () => DialogManager.Show<SubscriptionProductInfoDialog>(dialog => dialog.Init(product));
    }
}
