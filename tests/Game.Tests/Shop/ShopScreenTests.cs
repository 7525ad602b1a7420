using Quenvar.Lirra.News;
using Quenvar.Lirra.Shop;
using Quenvar.Lirra.Showcase;

namespace Quenvar.Tests;

public sealed class ShopScreenTests
{
    [Fact]
    public void A_purchase_that_the_game_never_heard_of_is_delivered_at_the_next_start()
    {
        using var game = new TestGame().Play(Life.Rich).GoHome();
        var before = CurrentPlayer.Profile.HardCurrency;
        Assert.True(game.Ask(new StorePurchaseRequest($"{StoreReceipt.PackageName}.gems_100")).IsSuccess);

        GameRestart.RestartGame();
        game.Until(() => CurrentPlayer.Exists && CurrentPlayer.Profile.HardCurrency == before + 200);
        game.Until(() => game.Ask(new StoreProductsRequest([])).ModelData.OpenPurchases is []);
        game.GoHome();
    }

    [Fact]
    public void News_lead_to_a_special_offer_that_survives_a_cancelled_sheet_and_is_sold_once()
    {
        using var game = new TestGame().Play(Life.Rich).GoHome();
        var news = NewsManager.Instance.GetAllNews().Single(news => news.ProductID == "smiths_secret");
        NewsManager.PerformNewsAction(news);
        game.Press("buyButton").Press("cancelButton").Opened<SpecialPromotionPopup>();

        var embers = CurrentPlayer.Profile.OverchargeCurrency;
        game.Press("buyButton").Press("confirmButton").Opened<RewardDialog>();
        Assert.Equal(embers + 150, CurrentPlayer.Profile.OverchargeCurrency);

        game.GoHome();
        NewsManager.PerformNewsAction(news);
        game.Until(() => DialogManager.Instance.GetDialogByType<SpecialPromotionPopup>() == null);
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
        game.Until(() => DialogManager.Instance.GetTopDialog() is ClaimSubscriptionDialog || Journey.Home().IsDone());
        game.Opened<ClaimSubscriptionDialog>();

        game.GoHome();
        Assert.Equal(1030, CurrentPlayer.Profile.HardCurrency);
        game.Press("SubscriptionButton").Opened<SubscriptionInfoDialog>();
    }

    [Fact]
    public void A_tab_that_was_seen_loses_its_badge_and_a_changed_name_is_not_dropped_unasked()
    {
        using var game = new TestGame().Play(Life.Rich).GoHome();
        var daily = ShopNotificationManager.Instance.GetShopNotificationHandlerByType(ShopPanelType.DailyOffering)!;
        var shop = game.Press("ShopButton").Opened<ShopDialog>();
        game.Until(() => daily.NewItemCount == 6);
        game.Press("dailyTab").Until(() => daily.NewItemCount == 0);

        game.Press("characterTab").Press(CurrentPlayer.Profile.IsMale() ? "femaleToggle" : "maleToggle");
        game.Press("bankTab").Press("NoButton").Opened<ShopDialog>();
        Assert.Equal(ShopPanelType.Character, shop.CurrentPanelType);
        game.World.Input.Tap(Key.Escape);
        game.Press("YesButton").Opened<MainMenuDialog>();
    }
}
