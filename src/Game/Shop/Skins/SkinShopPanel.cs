namespace Quenvar.Lirra.Shop;

/// <summary>This week's skin sets.</summary>
public sealed class SkinShopPanel() : BaseShelfPanel<GetSkinShopResponse>(ShopPanelType.Skin, "shop/common/refresh-skin-shop-title")
{
    protected override ShelfResets Resets => new(CurrentPlayer.Profile.SkinShopResetAttempt,
        GameData.Current.GameConfigLive.SkinShopResetAttempt, GameData.Current.GameConfigLive.SkinShopResetPrice);

    protected override void SendReset() => this.Ask(new ResetSkinShopRequest(), ShowReset);

    protected override bool CanBringNew(GetSkinShopResponse shelf) =>
        WeeklyWares.GetSkinSets(GameData.Current, CurrentPlayer.Data).HasNewFor(shelf.WeeklySkin);

    protected override void AddItems(GetSkinShopResponse shelf)
    {
        foreach (var set in shelf.WeeklySkin.Select(GameData.Current.GetGameDataSkinShopByID).OfType<GameDataSkinShop>())
            Strip.Add<SkinShopItemUI>().Init(set);
    }
}

/// <summary>The faces, which are skins for the helmet slot and always on sale.</summary>
public sealed class FacialShopPanel : BaseShopPanel
{
    [Element] ShopStrip strip = null!;

    protected override void OnSelected()
    {
        var faces = GameData.Current.FaceShopItems;
        strip.Clear();
        foreach (var face in faces)
            strip.Add<SkinShopItemUI>().Init(face);
        ShopNotificationManager.Instance.GetShopNotificationHandlerByType(ShopPanelType.FacialAppearance)!
            .MarkAllItemsSeen(faces.Select(face => face.SkinSetID));
    }
}

/// <summary>The card of a skin set or a face: it can be tried on and bought, and is grey once the player owns all of it.</summary>
public sealed class SkinShopItemUI : Component
{
    [Element] OfferFace face = null!;
    [Element] Label bannerText = null!;
    [Element] Button previewButton = null!;
    [Element] PurchaseSkinButton purchaseSkinButton = null!;

    public GameDataSkinShop Set { get; private set; } = null!;

    public void Init(GameDataSkinShop set)
    {
        Set = set;
        face.Show(set.Name.Get(), set.BannerURLs.For(LocalizationManager.Instance.CurrentLanguageCode),
            ProductForms.TextOf(set is GameDataFaceShop { BannerTextKey: not "" and var banner } ? banner : set.Tag),
            ProductForms.ParseColor(set.TitleColor));
        face.InfoButton.Clicked += () => DialogManager.Show<OfferDetailsDialog>(dialog => dialog.SetSkinSetData(set));
        previewButton.Clicked += () => SkinShopPreviewDialog.Show(set);
        purchaseSkinButton.Init(set);
        Follow(UpdateVisual, CurrentPlayer.Data.EquipmentSkins.Changed, CurrentPlayer.Data.FullBodySkinSets.Changed);
        UpdateVisual();
    }

    void UpdateVisual()
    {
        var owned = Set.SkinRewards.Count(CurrentPlayer.Data.HasSkin);
        var all = Set.SkinRewards.Length;
        face.Poster.SetGrey(owned == all);
        bannerText.Text = owned > 0 && owned < all ? "shop/skin/reduced".Format(owned, all, Set.Price.ToText()) : Set.Description.Get();
    }
}

/// <summary>Sells the missing pieces of a set at the reduced price, wherever the set is shown.</summary>
public sealed class PurchaseSkinButton : ShopBuyButton
{
    GameDataSkinShop set = null!;

    Price Price => Price.Hard(set.GetReducedPrice(CurrentPlayer.Data));

    public void Init(GameDataSkinShop skinSet)
    {
        set = skinSet;
        Clicked += () => ShopConfirmationPopup.Show("shop/skin/purchase-title".Get(), "shop/skin/purchase-message".Get(),
            [Price], PurchaseType.BuySkinSet, set.SkinSetID, Buy);
        Follow(UpdateVisual, CurrentPlayer.Data.EquipmentSkins.Changed, CurrentPlayer.Data.FullBodySkinSets.Changed);
        UpdateVisual();
    }

    void UpdateVisual()
    {
        Interactable = !set.HasAll(CurrentPlayer.Data);
        if (Interactable)
            SetPrice(Price);
        else
            SetPrice("common/misc/owned".Get());
    }

    /// <summary>The dialog manager sends the request, because a change of the shelf may have destroyed this button.</summary>
    void Buy(Price price)
    {
        var before = CurrentPlayer.Profile;
        DialogManager.Instance.Ask(new PurchaseSkinRequest(set.SkinSetID), reply =>
        {
            BaseShopPanel.PlaySpendCurrencySound(price.Currency);
            DialogManager.Show<RewardDialog>(dialog => dialog.Init(reply.GetRewardData()));
            LirraAnalyticsShop.Instance.BuyItem(set.SkinSetID, PurchaseType.BuySkinSet, 1, price, before);
        });
    }
}
