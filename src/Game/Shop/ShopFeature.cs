namespace Quenvar.Lirra.Shop;

/// <summary>Gives the shop its locations and its banners in the main menu's carousel.</summary>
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

        var store = QVStoreService.Instance;
        SpecialBanners.Instance.Add(GetPromotionBanners,
            store.StatusChanged, store.GameProductsUpdated, StorePurchaseDoneHandler.Instance.OnPostProcessDone);
        SpecialBanners.Instance.Add(GetSkinBanners, ShopNotificationManager.Instance.SkinShelf.ShelfChanged,
            CurrentPlayer.Data.EquipmentSkins.Changed, CurrentPlayer.Data.FullBodySkinSets.Changed);
    }

    static IEnumerable<SpecialBanner> GetPromotionBanners() =>
        from product in PromotionShopPanel.GetProducts()
        let payload = product.GetPromotion()
        where payload is { IsMainMenuBanner: true }
        select new SpecialBanner(SpecialBannerType.Promotion, payload.TitleText, payload.GetMainMenuBannerURL(),
            BackendService.Instance.ServerDateTime + product.GetTimeLeft());

    static IEnumerable<SpecialBanner> GetSkinBanners() => ShopNotificationManager.Instance.SkinShelf.Shelf is not { } shelf ? [] :
        from set in shelf.WeeklySkin.Select(GameData.Current.GetGameDataSkinShopByID)
        where set != null && !set.HasAll(CurrentPlayer.Data)
        select new SpecialBanner(SpecialBannerType.Skin, set.Name.Get(),
            set.MainMenuBannerImageURL.For(LocalizationManager.Instance.CurrentLanguageCode), shelf.ValidUntil);

    static void ShowBank(CurrencyID currency) => LirraDialogHelper.ShowBankShop(currency, ShopEnterType.News, PurchaseType.BuySoftCurrency);
}

/// <summary>Opens the shop from the main menu, and counts the offers that the player has not seen.</summary>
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
