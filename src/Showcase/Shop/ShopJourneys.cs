/*
 * Walks through the shop's tabs, purchases and rewarded films, with stations on the way.
 * BaseShopJourney fills the player's purse and offers the steps that the walks share: View waits
 * until a screen is complete before its picture, and TakeRewards goes through a reward dialog and
 * closes it. The walks are lists built in one go, so whatever depends on the state of the game
 * sits in a lambda that is run later.
 */
using Quenvar.Lirra.Ads;
using Quenvar.Lirra.LootBoxes;
using Quenvar.Lirra.Server;
using Quenvar.Lirra.Shop;

namespace Quenvar.Lirra.Showcase;

/// <summary>A player past the tutorial has had the free card box.</summary>
sealed class ShopBelongings() : Belongings(Life.PastTutorial)
{
    public override void Give(Account player) => player.Data.User.IsTutorialLootboxAvailable = false;
}

abstract class BaseShopJourney(string name) : Journey(name)
{
    /// <summary>
    /// Sets the amounts instead of adding to them, so the walks start from the same balances
    /// whatever the account held.
    /// </summary>
    public override void Prepare(Account player) => (player.Data.User.HardCurrency, player.Data.User.SoftCurrency) = (6000, 48_250);

    /// <summary>Waits for the pictures that the server paints, then takes the station's.</summary>
    protected static IEnumerable<Step> View(string picture) =>
    [
        Until(() => !LoadingOverlay.IsShowing && DialogManager.Instance.IsSettled && World.FindAll<ShopPoster>()
            .All(poster => !poster.IsActive || poster.Object.GetInChildren<Image>()!.Picture != null)),
        Station(picture),
    ];

    /// <summary>
    /// Skips the reveal and waits for "closeButton" before the picture, so the rewards are all out
    /// by then. The dialog is closed at the end, and the caller goes on with whatever lies beneath
    /// it.
    /// </summary>
    protected static IEnumerable<Step> TakeRewards(string picture) =>
        [Opened<RewardDialog>(), Press("skipButton"), Find("closeButton"), Station(picture), Press("closeButton")];
}

/// <summary>The offers and the bank: the details of an offer, and purchases in the store.</summary>
sealed class StoreJourney() : BaseShopJourney("store")
{
    /// <summary>
    /// The order is fixed, as each press needs the screen that the steps before it have opened. The
    /// offer and the subscription are confirmed and lead to rewards, while the gold is left with
    /// Escape at its confirmation and costs nothing.
    /// </summary>
    protected override IEnumerable<Step> Walk() =>
    [
        Press("ShopButton"), Opened<ShopDialog>(), .. View("shop-offers"),
        Press("info sunforged_regalia"), Opened<OfferDetailsDialog>(), .. View("shop-offer-details"),
        Press("buyButton"), Opened<StoreSheet>(), Station("store-sheet"), Press("confirmButton"), .. TakeRewards("store-rewards"),
        Press("YesButton"),
        Press("bankTab"), .. View("shop-bank"),
        Press("subMenu1"), Press("buy SC-1"), Opened<ShopConfirmationPopup>(), Station("shop-buy-gold"), Press(Key.Escape),
        Press("infoButton"), Opened<SubscriptionProductInfoDialog>(), .. View("subscription-offer"),
        Press("purchaseButton"), Press("confirmButton"), .. TakeRewards("subscription-rewards"),
        Home(), Press("SubscriptionButton"), Opened<SubscriptionInfoDialog>(), Station("subscription-info"),
    ];
}

/// <summary>The other six tabs, with a purchase in most of them.</summary>
sealed class ShelvesJourney() : BaseShopJourney("shelves")
{
    /// <summary>
    /// The box is found by its price: a button outside a ShopLootBoxItem gives null, and null &gt;
    /// 0 is false, so it is passed over, as is a box without a price in soft currency. The last
    /// step waits for the new name, because the change may arrive after the press.
    /// </summary>
    protected override IEnumerable<Step> Walk() =>
    [
        Press("ShopButton"), Press("dailyTab"), Buy<ShopEquipmentItemUI>(), Press("YesButton"), Opened<ShopReceivedEquipmentPopup>(),
        Station("shop-equipment-bought"), Press("CloseButton"),
        Buy<SkillShopCardItem>(), Press("YesButton"), Opened<ShopCardPopup>(), Station("shop-card-bought"), Press("CloseButton"),
        .. View("shop-daily"),
        Press("ResetButton"), Opened<ResetShopDialog>(), Station("shop-refresh"), Press("confirmButton"),
        Press("skinTab"), .. View("shop-skins"),
        Press("faceTab"), .. View("shop-faces"), Press("previewButton"), Opened<SkinShopPreviewDialog>(), Station("shop-face-preview"),
        Press("purchaseButton"), Press("YesButton"), .. TakeRewards("shop-face-bought"), Opened<SkinShopPreviewDialog>(), Press(Key.Escape),
        Press("emoteTab"), .. View("shop-emotes"), Press("emoteIcon"), Opened<EmotePreviewDialog>(), Press(Key.Escape),
        Press("artifactsTab"), .. View("shop-boxes"),
        Press<ShopBuyButton>(button => button.Object.GetInParents<ShopLootBoxItem>()?.Offer.PriceSoftCurrency > 0),
        Opened<ShopConfirmationPopup>(), Station("shop-two-prices"), Press("secondButton"), Opened<ReceivedLootBoxDialog>(),
        Press(Key.Escape),
        Press("characterTab"), Press("femaleToggle"), Type("inputField", "Isolde Marr"), Station("shop-character"),
        Press("okButton"), Press("YesButton"), Until(() => CurrentPlayer.Profile.Name == "Isolde Marr"),
    ];

    /// <summary>
    /// Buy buttons share one type, so they are told apart by the item they sit in.
    /// Buy&lt;SkillShopCardItem&gt;() accepts a button only if a card item is among its parents.
    /// </summary>
    static Step Buy<T>() where T : BaseShopItem => Press<ShopBuyButton>(button => button.Object.GetInParents<T>() != null);
}

/// <summary>A rewarded film from its start to its reward, and one of the offer wall.</summary>
sealed class FilmsJourney() : BaseShopJourney("films")
{
    /// <summary>
    /// The first film is reached from the main menu and the second from the offer wall, which must
    /// be open again after the reward. Home in between closes the way to the first.
    /// </summary>
    protected override IEnumerable<Step> Walk() =>
    [
        Press("AdsDialogButton"), Opened<AdsDialog>(), .. View("films"), Press("adsButton"), .. Watch("film"), Home(),
        Press("ShopButton"), Press("bankTab"), Press("ShowButton"), Opened<OfferWallDialog>(), .. View("offer-wall"),
        Press("watchButton"), .. Watch("trader-film"), Opened<OfferWallDialog>(),
    ];

    /// <summary>
    /// Takes one film from its dialog to its reward. The wait for the countdown's "11" gives the
    /// picture the same moment on each run. The argument names two stations: "film" gives "film"
    /// and "film-reward".
    /// </summary>
    IEnumerable<Step> Watch(string picture) =>
    [
        Opened<FilmDialog>(),
        // The tour's frames may be faster than the server's clock.
        new("the server's clock", () =>
        {
            // Moves the server's time on by a whole film, so the reward is due there even if the
            // frames took less time. The shift adds up: two films move the clock by two lengths.
            Server.Clock.Shift += StartFilmRequest.Length;
            return true;
        }),
        Until(() => World.FindAll<Label>().Any(label => label is { Name: "countdownText", Text: "11" })), Station(picture),
        .. TakeRewards($"{picture}-reward"),
    ];
}
