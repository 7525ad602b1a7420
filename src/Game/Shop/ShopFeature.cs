namespace Quenvar.Lirra.Shop;

/// <summary>Says how the shop's locations are opened.</summary>
sealed class ShopFeature : GameFeature<ShopFeature>
{
    static readonly (GameLocation Location, ShopPanelType Tab)[] tabs =
    [
        (GameLocation.ShopOffer, ShopPanelType.Promotion), (GameLocation.ShopCurrency, ShopPanelType.Bank),
        (GameLocation.ShopEquipment, ShopPanelType.Artifacts), (GameLocation.ShopCard, ShopPanelType.Artifacts),
        (GameLocation.ShopSkin, ShopPanelType.Skin), (GameLocation.ShopEmote, ShopPanelType.Emote),
        (GameLocation.ShopFacial, ShopPanelType.FacialAppearance),
    ];

    protected override void OnSignedIn()
    {
        foreach (var (location, tab) in tabs)
            AddLocation(location, _ => LirraDialogHelper.ShowShopDialog(tab, ShopEnterType.News));
        AddLocation(GameLocation.ShopSoftCurrency, _ => ShowBank(CurrencyID.SoftCurrency));
        AddLocation(GameLocation.ShopHardCurrency, _ => ShowBank(CurrencyID.HardCurrency));
        AddLocation(GameLocation.Offer, productID =>
        {
            if (Check.That(productID != "", "Missing product id to open special promotion popup"))
                DialogManager.Show<SpecialPromotionPopup>(popup => popup.Init(productID));
        });
        Follow(LirraAnalyticsShop.Instance.OnUserDataChanged, CurrentPlayer.Data.UserDataChanged);
    }

    static void ShowBank(CurrencyID currency) => LirraDialogHelper.ShowBankShop(currency, ShopEnterType.News, PurchaseType.BuySoftCurrency);
}

/// <summary>Leads from the main menu to the shop, and counts the offers that the player has not seen.</summary>
public sealed class ShopButton : MenuButton
{
    static ShopNotificationManager Notifications => ShopNotificationManager.Instance;

    public override int GetNotificationCount() => Notifications.GetNotificationCount();
    protected override void OnClicked() => LirraDialogHelper.ShowShopDialog(ShopPanelType.Promotion, ShopEnterType.ShopButton);

    protected override void OnWake()
    {
        base.OnWake();
        Follow(base.Refresh, Notifications.CountChanged);
    }

    public override void Refresh()
    {
        base.Refresh();
        Notifications.Refresh();
    }
}
