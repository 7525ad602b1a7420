/*
 * Opens the shop, its popups, its previews and its loose widgets, one for each entry. Entries that
 * need the store derive from StoreGallery, whose Fill marks the game as ready and puts off Show
 * until PurchaseReady is done. The others do not wait for the store.
 */
using Quenvar.Lirra.Ads;
using Quenvar.Lirra.Shop;

namespace Quenvar.Lirra.Showcase;

/// <summary>Starts the store as the main menu would, and shows something once it is ready.</summary>
abstract class StoreGallery : WidgetGallery
{
    protected static QVStoreService Store => QVStoreService.Instance;

    protected override void Fill(GameData data)
    {
        Store.SetGameReady(true);
        // Overrides of Show can count on a ready store because they are reached only through this
        // call.
        Follow(() => Show(data), Store.PurchaseReady);
    }

    protected abstract void Show(GameData data);
}

/// <summary>The whole shop, as a player in Japan sees it: with the legal note.</summary>
[GalleryEntry("shop")]
sealed class ShopGallery : StoreGallery
{
    protected override void Show(GameData data)
    {
        // Set before the dialog opens, since the region decides whether the legal note is shown.
        CurrentPlayer.Profile.Region = "jp";
        LirraDialogHelper.ShowShopDialog(ShopPanelType.Promotion, ShopEnterType.ShopButton);
    }
}

[GalleryEntry("shop-special-promotion")]
sealed class SpecialPromotionGallery : StoreGallery
{
    protected override void Show(GameData data) => GameLocations.Instance.GoToLocation(GameLocation.Offer, "smiths_secret");
}

[GalleryEntry("shop-gems-received")]
sealed class ReceiveCurrencyGallery : StoreGallery
{
    /// <summary>
    /// The lookup can give null, so "gems_550" must be a product of the store. It is looked up in
    /// Show, not earlier, because the products are there only once the store is ready.
    /// </summary>
    protected override void Show(GameData data) => IAPResponseDialog.ShowCurrencyReward(Store.GetProduct("gems_550")!);
}

[GalleryEntry("shop-gold-received")]
sealed class ReceiveGoldGallery : WidgetGallery
{
    /// <summary>
    /// Gold comes from the game data and not from the store, so there is nothing to wait for. The
    /// list needs at least one item.
    /// </summary>
    protected override void Fill(GameData data) => DialogManager.Show<ShopReceiveCurrencyPopup>(popup =>
        popup.InitSoftCurrency(data.SoftCurrencyShop[0], "shop/bank-shop-panel/receive-gold".Get()));
}

[GalleryEntry("shop-skin-preview")]
sealed class SkinShopPreviewGallery : WidgetGallery
{
    /// <summary>
    /// The ID must exist in the game data: the exclamation mark only quiets the compiler and would
    /// pass a null on.
    /// </summary>
    protected override void Fill(GameData data) => SkinShopPreviewDialog.Show(data.GetGameDataSkinShopByID("SS-frost")!);
}

[GalleryEntry("shop-weapon-preview")]
sealed class WeaponShopPreviewGallery : WidgetGallery
{
    protected override void Fill(GameData data) => SkinShopPreviewDialog.Show(data.GetGameDataSkinShopByID("SS-cup-arms")!);
}

[GalleryEntry("subscription-claim")]
sealed class SubscriptionClaimGallery : DialogGallery
{
    protected override void Show()
    {
        // The day is taken from the server's clock, not the machine's. A NextClaimDate of today
        // makes the reward due at once, and ValidUntil, two days on, keeps the subscription
        // running.
        var today = GalleryPlayer.Server.Clock.Now.Date;
        GalleryPlayer.SignIn(change: player =>
            player.Data.Subscriptions.Add(new() { SubscriptionID = "SUB-lantern", NextClaimDate = today, ValidUntil = today.AddDays(2) }));
        new SubscriptionAutoOpen().TryOpen();
    }
}

[GalleryEntry("film-rewards")] sealed class AdsInfoGallery : DialogGallery<AdsInfoDialog>;

/// <summary>The widgets of the shop that no screen uses, and the sub-menu bar by itself.</summary>
[GalleryEntry("shop-widgets")]
sealed class ShopWidgetsGallery : WidgetGallery
{
    protected override void Fill(GameData data)
    {
        var page = World.Layouts.Build("ShopWidgetsPage", Object);
        page.GetInChildren<ShopSubMenu>()!.Setup(["shop/filter/all", "shop/filter/cards", "common/misc/equipment"], selected: 0);
        // Index 1 needs two of these buttons in the layout; the first stays as built, for
        // comparison.
        page.GetAllInChildren<ItemIconButton>()[1].SetButtonSprite(purchased: true);
        var toggles = page.GetAllInChildren<ActivationToggle>();
        // The first toggle drives the second to the opposite state: isOn true makes the second
        // inactive.
        toggles[0].ActivationButtonClicked += isOn => toggles[1].RefreshButtonStatus(!isOn);
        toggles[1].RefreshButtonStatus(isActive: true);
        page.GetInChildren<OfferEquipmentItemPerk>()!.SetPerkData(data.EquipmentPerks[0]);
        var faces = page.GetInChildren<CharacterShopFacePresetToggleHolder>()!;
        // Waits for the holder's own start and then turns its filter round, so the preset that was
        // not chosen at first is shown.
        faces.OnStarted += () => faces.SetGenderFilter(!faces.IsFilterMale);
    }
}

[GalleryEntry("shop-legal-note")] sealed class ShopLegalNoteGallery : DialogGallery<JapanTransactionConsentDialog>;
