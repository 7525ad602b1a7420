namespace Quenvar.Lirra.Quests;

/// <summary>The coupons on offer, of which the player chooses one.</summary>
public sealed class SponsorQuestSelectDialog : LirraDialog
{
    [Element] SceneObject contentPanel = null!;
    [Element] Button closeButton = null!;

    public static SponsorQuestSelectDialog Show(IEnumerable<SponsorCouponData> coupons, Action<SponsorCouponData> chosen) =>
        DialogManager.Show<SponsorQuestSelectDialog>(dialog =>
        {
            dialog.closeButton.Clicked += dialog.OnBackButton;
            foreach (var coupon in coupons)
                dialog.World.Layouts.Build<SponsorQuestSelectItem>(dialog.contentPanel)
                    .Init(coupon, () => dialog.CloseWithCallback(() => chosen(coupon)));
        });
}

public sealed class SponsorQuestSelectItem : Component
{
    [Element] Label title = null!;
    [Element] Label expirationTime = null!;
    [Element] RemoteSprite couponImage = null!;
    [Element] Button chooseButton = null!;

    public void Init(SponsorCouponData coupon, Action chosen)
    {
        title.Text = coupon.Title;
        couponImage.SetSpriteURL(coupon.TextureURL);
        var hours = TimeFormat.Format(TimeSpan.FromHours(GameData.Current.GameConfig.SponsorQuestDuration), TimeFormat.Component.Hour, 1);
        expirationTime.Text = "quest/element/coupon-selection/expiration".Format($"<color=fireLight>{hours}</color>");
        chooseButton.Clicked += chosen;
    }
}

/// <summary>Shows a coupon. After its claim it leads to the voucher's page, and offers to close once that was opened.</summary>
public sealed class SponsorQuestInfoDialog : LirraDialog
{
    [Element] Label title = null!;
    [Element] Label message = null!;
    [Element] RemoteSprite couponImage = null!;
    [Element] Button openRazezeButton = null!;
    [Element] Button closeButton = null!;

    public static SponsorQuestInfoDialog Show(SponsorCouponData coupon, string? url = null) =>
        DialogManager.Show<SponsorQuestInfoDialog>(dialog => dialog.Init(coupon, url));

    void Init(SponsorCouponData coupon, string? url)
    {
        title.Text = url == null ? coupon.Title : "quest/sponsor-claim-confirmation/title".Get();
        message.Text = url == null ? "quest/sponsor/info".Get() : "quest/sponsor-claim-confirmation/description".Format("fireLight");
        couponImage.SetSpriteURL(coupon.TextureURL);
        openRazezeButton.Visible = url != null;
        closeButton.Visible = url == null;
        openRazezeButton.Clicked += () =>
        {
            LirraAnalyticsQuest.Instance.LogGoToRazEze("GO_TO_RAZEZE");
            ServerAddress.OpenPage(url!);
            closeButton.Visible = true;
        };
        closeButton.Clicked += OnCloseButton;
    }
}
