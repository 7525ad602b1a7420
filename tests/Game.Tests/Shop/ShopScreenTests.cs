/*
 * Drives the shop through its dialogs in a TestGame, with the game's own server behind it. Press
 * works the buttons, Opened waits for the dialog that should follow, and CurrentPlayer.Profile
 * shows what the client believes it owns. Where a screen cannot bring about a case, the test sends
 * a request itself, changes the player's data before Play, or pushes an event from the server. The
 * cases are about purchases cut short, refused or repeated, and about films, subscriptions and
 * badges.
 */
using Quenvar.Lirra.Ads;
using Quenvar.Lirra.News;
using Quenvar.Lirra.Shop;
using Quenvar.Lirra.Showcase;

namespace Quenvar.Tests;

public sealed class ShopScreenTests
{
    /// <param name="isGranted">Only the reply with the goods was lost.</param>
    [Theory, InlineData(false), InlineData(true)]
    public void A_purchase_that_the_game_never_heard_of_is_delivered_at_the_next_start(bool isGranted)
    {
        using var game = new TestGame().Play(Life.Rich).GoHome();
        var before = CurrentPlayer.Profile.HardCurrency;
        // Asked for directly and not through the shop, so the client's store knows nothing of the
        // purchase.
        var purchase = game.Ask(new StorePurchaseRequest($"{StoreReceipt.PackageName}.gems_100")).ModelData;
        if (isGranted)
            Assert.True(game.Ask(ReceiptValidationRequest.For(purchase, PurchasePlatform.GetPlatformString())).IsSuccess);

        GameRestart.RestartGame();
        // The first gems_100 pays double, hence 200. The sum is the same in both cases, so a
        // receipt that was already granted must not pay again.
        game.Until(() => CurrentPlayer.Exists && CurrentPlayer.Profile.HardCurrency == before + 200);
        // The purchase has to be confirmed as well, or it would be delivered at each start; and
        // the player must see no error for it.
        game.Until(() => game.Ask(new StoreProductsRequest([])).ModelData.OpenPurchases is []);
        Assert.Null(DialogManager.Instance.GetDialogByType<CommonModalDialog>());
        game.GoHome();
    }

    [Fact]
    public void News_lead_to_a_special_offer_that_survives_a_cancelled_sheet_and_is_sold_once()
    {
        using var game = new TestGame().Play(Life.Rich).GoHome();
        var news = NewsManager.Instance.GetAllNews().Single(news => news.ProductID == "smiths_secret");
        NewsManager.PerformNewsAction(news);
        // Cancelling the payment sheet must lead back to the offer and leave it for sale.
        game.Press("buyButton").Press("cancelButton").Opened<SpecialPromotionPopup>();

        var embers = CurrentPlayer.Profile.OverchargeCurrency;
        game.Press("buyButton").Press("confirmButton").Opened<RewardDialog>();
        Assert.Equal(embers + 150, CurrentPlayer.Profile.OverchargeCurrency);
        Assert.DoesNotContain(news, NewsManager.Instance.GetAllNews());

        game.GoHome();
        // The test still holds the news that is gone from the list. Acting on it must not leave
        // the sold offer on the screen.
        NewsManager.PerformNewsAction(news);
        game.Until(() => DialogManager.Instance.GetDialogByType<SpecialPromotionPopup>() == null);
    }

    [Fact]
    public void Single_skins_and_outfits_on_sale_can_be_previewed()
    {
        using var game = new TestGame().Play(Life.Rich).GoHome();
        // One set for each type of first reward is enough to reach the different previews.
        foreach (var set in GameData.Current.SkinShopData.DistinctBy(set => set.GetRewards(GameData.Current).First().Type))
        {
            SkinShopPreviewDialog.Show(set);
            game.Until(() => DialogManager.Instance.GetTopDialog() is not MainMenuDialog);
            game.GoHome();
        }
    }

    [Fact]
    public void A_refused_receipt_shows_the_error_and_the_bank_follows_a_pushed_product()
    {
        using var game = new TestGame().Play(Life.Rich).GoHome();
        var (store, gems) = (QVStoreService.Instance, CurrentPlayer.Profile.HardCurrency);
        // Replaces the receipt by an empty object before it is handed in, which makes the server
        // refuse it.
        store.PurchaseService.RequestManager.RequestParametersOverride = purchase => new(PurchasePlatform.Google, purchase.ProductID, "{}");
        game.Press("ShopButton").Press("bankTab").Press("buy gems_100").Press("confirmButton").Opened<CommonModalDialog>();
        game.Press("YesButton").Opened<ShopDialog>();
        Assert.Equal(gems, CurrentPlayer.Profile.HardCurrency);
        // A refused purchase must not stay open, or the next start would try it again.
        Assert.Empty(game.Ask(new StoreProductsRequest([])).ModelData.OpenPurchases);

        var (me, withdrawn) = (CurrentPlayer.Profile.PlayerId, store.GetProduct("gems_100")! with { IsActive = false });
        // The withdrawn product is pushed while the bank is open. Its button has to go, and
        // gems_550 must remain to show that the bank itself is still there.
        game.Server.Run(() => game.Server.Push(me, LiveOpsEvent.GameProducts, new UpdatedData<GameProduct[]> { Data = [withdrawn] }));
        game.Until(() => game.World.FindButton("buy gems_100") == null && game.World.FindButton("buy gems_550") != null);
    }

    [Fact]
    public void An_offline_purchase_succeeds_and_changes_nothing()
    {
        using var game = new TestGame().Play(Life.Rich).GoHome();
        var gems = CurrentPlayer.Profile.HardCurrency;
        // In offline mode the reward dialog appears without the server, so the balance stays as it
        // was.
        QVStoreService.Instance.PurchaseService.RequestManager.IsOfflineMode = true;
        game.Press("ShopButton").Press("bankTab").Press("buy gems_100").Press("confirmButton").Opened<RewardDialog>();
        Assert.Equal(gems, CurrentPlayer.Profile.HardCurrency);
    }

    [Fact]
    public void Clothes_bought_while_their_shelf_is_drawn_anew_are_shown_all_the_same()
    {
        using var game = new TestGame().Play(Life.Rich, player => player.Data.User.HardCurrency = 10_000).GoHome();
        game.Press("ShopButton").Press("skinTab").Press("purchaseSkinButton").Opened<ShopConfirmationPopup>();
        // The cell is kept to see it die: a countdown of zero has the shelf drawn anew under the
        // open question, and the Yes must then work without the cell it came from.
        var cell = game.World.Find<SkinShopItemUI>()!;
        game.World.Find<ShelfHeader>()!.Countdown.Show(TimeSpan.Zero);
        game.Until(() => !cell.IsAlive);
        game.Press("YesButton").Opened<RewardDialog>();
    }

    [Fact]
    public void The_films_rest_at_their_limit_and_wake_by_themselves_and_a_skipped_one_pays_nothing()
    {
        // Five films are the limit, and a reset time years ahead keeps the button away.
        using var game = new TestGame().Play(Life.Rich, player =>
            (player.Data.AdsWatched, player.Data.AdsResetTime) = (5, DateTime.UtcNow.AddYears(5))).GoHome();
        game.Press("AdsDialogButton").Opened<AdsDialog>();
        Assert.Null(game.World.FindButton("adsButton"));

        // The time is changed with the dialog open, so the button has to come back without opening
        // it again.
        CurrentPlayer.Data.AdsResetTime = game.Backend.ServerDateTime;
        game.Press("adsButton").Press("skipButton").Opened<CommonModalDialog>();
        game.Press("YesButton").Opened<AdsDialog>();
        // The five are forgotten with the reset, and the skipped film is not counted.
        Assert.Equal(0, CurrentPlayer.Data.AdsWatched);
    }

    [Fact]
    public void A_subscriber_is_greeted_with_the_gems_of_the_day_once()
    {
        using var game = new TestGame();
        var today = game.Server.Clock.Now.Date;
        game.Play(Life.PastTutorial, player =>
        {
            player.Data.User.HardCurrency = 1000;
            player.Data.Subscriptions.Add(new() { SubscriptionID = "SUB-lantern", NextClaimDate = today, ValidUntil = today.AddDays(2) });
        });
        // The way home is walked step by step only while the greeting is not on top, since the
        // left side is asked first. Going home in one go would pass the dialog that the next line
        // wants to see.
        game.Until(() => DialogManager.Instance.GetTopDialog() is ClaimSubscriptionDialog || Journey.Home().IsDone());
        game.Opened<ClaimSubscriptionDialog>();

        game.GoHome();
        // 1000 gems at the start and 30 for the day, paid a single time.
        Assert.Equal(1030, CurrentPlayer.Profile.HardCurrency);
        game.Press("SubscriptionButton").Opened<SubscriptionInfoDialog>();
    }

    [Fact]
    public void A_tab_that_was_seen_loses_its_badge_and_a_changed_name_is_not_dropped_unasked()
    {
        using var game = new TestGame().Play(Life.Rich).GoHome();
        var daily = ShopNotificationManager.Instance.GetShopNotificationHandlerByType(ShopPanelType.DailyOffering)!;
        var shop = game.Press("ShopButton").Opened<ShopDialog>();
        // The badge must have counted something first, or the zero after the visit would prove
        // nothing.
        game.Until(() => daily.NewItemCount > 1);
        game.Press("dailyTab").Until(() => daily.NewItemCount == 0);

        // Picks the toggle that the player does not have, so that there is a change to lose.
        game.Press("characterTab").Press(CurrentPlayer.Profile.IsMale() ? "femaleToggle" : "maleToggle");
        // A No keeps him on the character tab with his change. Escape asks again, and only the Yes
        // lets him leave.
        game.Press("bankTab").Press("NoButton").Opened<ShopDialog>();
        Assert.Equal(ShopPanelType.Character, shop.CurrentPanelType);
        game.World.Input.Tap(Key.Escape);
        game.Press("YesButton").Opened<MainMenuDialog>();
    }
}
