/*
 * Checks the server's side of the store: orders, signed receipts, offers with a time, the season
 * pass, subscriptions and paid films. A purchase takes three steps: Order opens it, Hand turns it
 * into the receipt request that pays it out, and StoreConfirmRequest closes it. Buy does the first
 * two. The tests share one player per server and move server.Now to let offers, days and films
 * pass.
 */
using Quenvar.Lirra.Server;
using Quenvar.Lirra.Showcase;

namespace Quenvar.Tests;

public sealed class StoreTests : IDisposable
{
    const string Subscription = "SUB-lantern";

    readonly TestServer server = new();
    readonly TestPlayer player;

    public StoreTests() => player = server.Register(Life.PastTutorial);

    long Gems => player.Data.User.HardCurrency;

    public void Dispose() => server.Dispose();

    static StorePurchaseRequest Order(string product) => new($"{StoreReceipt.PackageName}.{product}");
    /// <summary>
    /// Makes the request without sending it, so a test can alter it or send it twice.
    /// </summary>
    static ReceiptValidationRequest Hand(StoreTransaction purchase) => ReceiptValidationRequest.For(purchase, PurchasePlatform.Google);
    /// <summary>
    /// Leaves the purchase unconfirmed, so it stays open on the server.
    /// </summary>
    StoreResponseModel Buy(string product) => player.Ask(Hand(player.Ask(Order(product))));

    [Fact]
    public void A_receipt_pays_once_and_only_its_buyer_and_only_what_was_signed()
    {
        var (purchase, before) = (player.Ask(Order("gems_100")), Gems);
        var good = Hand(purchase);
        // The product inside the receipt is changed after signing, so the signature no longer
        // fits.
        var dearer = Hand(purchase with { Receipt = purchase.Receipt.Replace("gems_100", "gems_2600") });
        // Here the receipt stays good, but the request around it names the dearer product.
        var renamed = new ReceiptValidationRequest(good.Platform, dearer.ProductID, good.Receipt)
        {
            PackageID = good.PackageID, PackageName = good.PackageName, PurchaseToken = good.PurchaseToken,
        };
        var otherToken = Hand(purchase);
        otherToken.PurchaseToken = "unused";
        // Signed by the store itself but for another package, so the signature holds and the
        // refusal has a code of its own.
        var foreign = server.Server.Features.Get<PracticeStore>().Sign(new("com.other", good.ProductID, player.ID, "token"));

        foreach (var bad in new[] { dearer, renamed, otherToken, new(good.Platform, good.ProductID, "{") })
            Assert.Equal(ReceiptValidationRequest.InvalidReceiptCode, player.Refused(bad));
        // Another player must neither get the goods nor use the receipt up: its buyer is still
        // paid below.
        Assert.Equal(ReceiptValidationRequest.InvalidReceiptCode, server.Register(Life.PastTutorial).Refused(good));
        Assert.Equal(ReceiptValidationRequest.InvalidAppIDCode, player.Refused(Hand(foreign)));

        Assert.NotNull(player.Ask(good).FirstTimeOffer);
        Assert.Equal(ReceiptValidationRequest.AlreadyUsedReceiptCode, player.Refused(good));
        // The first gems_100 pays 200, the next one 100, which makes 300.
        Assert.Equal(before + 200, Gems);
        Assert.Null(Buy("gems_100").FirstTimeOffer);
        Assert.Equal(before + 300, Gems);

        player.Ask(new StoreConfirmRequest(purchase.TransactionID));
        // The receipt stays used after its purchase is closed, so confirming opens no way to be
        // paid again.
        Assert.Equal(ReceiptValidationRequest.AlreadyUsedReceiptCode, player.Refused(good));
    }

    [Fact]
    public void Whoever_owns_too_much_buys_nothing_more_but_gets_what_he_has_paid_and_can_open_and_sell()
    {
        // Ordered before the boxes are piled up, so it counts as paid when the limit is reached.
        var (purchase, rank) = (player.Ask(Order("gems_2600")), player.Data.User.GetPVPRank(server.GameData)!.Rank);
        var pieces = server.GameData.GetGameDataLootBoxByCategoryAndRank(LootBoxCategory.BlacksmithSale, rank)!.Id;
        var buyBox = new PurchaseEquipmentLootBoxRequest(pieces, 1, CurrencyID.HardCurrency);
        player.Edit(account =>
        {
            while (account.Data.LootBoxes.Count < 10_000)
                account.AddLootBox(pieces, server.GameData);
        });

        // What is paid must be delivered even at the limit of 10,000 boxes, while new orders and
        // boxes are refused. Opening and selling have to work, as they are the way back under it.
        player.Ask(Hand(purchase));
        player.Refused(Order("gems_100"));
        player.Refused(buyBox);
        var opened = player.Ask(new OpenLootBox(player.Data.LootBoxes.First().LootBoxDatabaseID));
        player.Ask(new SellEquipmentRequest(opened.RewardObjects.OfType<PlayerEquipment>().First().EquipmentDbId));

        player.Edit(account => account.Data.LootBoxes.Replace([.. account.Data.LootBoxes.Take(5000)]));
        player.Ask(buyBox);
    }

    [Fact]
    public void The_store_sells_what_is_on_sale_and_an_open_purchase_outlives_its_offer()
    {
        Assert.Equal(ErrorCode.NotFound, player.Refused(Order("weekend_basket")));
        var purchase = player.Ask(Order("sunforged_regalia"));
        // An open purchase blocks a second order of the same offer.
        Assert.Equal(ErrorCode.NotFound, player.Refused(Order("sunforged_regalia")));

        // The offer has ended after eight days, which the new player shows, but the open purchase
        // can still be handed in and confirmed.
        server.Now += TimeSpan.FromDays(8);
        Assert.Equal(ErrorCode.NotFound, server.Register(Life.PastTutorial).Refused(Order("sunforged_regalia")));
        // The veteran's kit replaces it this week.
        Assert.Equal(ErrorCode.NotFound, player.Refused(Order("road_kit")));
        Assert.Equal([purchase], player.Ask(new StoreProductsRequest([])).OpenPurchases);
        player.Ask(Hand(purchase));
        player.Ask(new StoreConfirmRequest(purchase.TransactionID));
        Assert.Empty(player.Ask(new StoreProductsRequest([])).OpenPurchases);

        // The offer comes again, but not for who has had it.
        server.Now += TimeSpan.FromDays(7);
        server.Register(Life.PastTutorial).Ask(Order("sunforged_regalia"));
        Assert.Equal(ErrorCode.NotFound, player.Refused(Order("sunforged_regalia")));
    }

    [Fact]
    public void The_dearer_season_product_unlocks_the_premium_row_and_adds_ten_levels()
    {
        // Read before buying, because the levels are added to what the player has.
        var level = player.Data.SeasonPassProgression.Level;
        var progression = Buy("season_premium_extra").SeasonPassProgression!;
        Assert.Equal((true, level + 10), (progression.IsPremiumTierUnlocked, progression.Level));
        // The cheaper product would add nothing once the premium row is open, so it is no longer
        // sold.
        Assert.Equal(ErrorCode.NotFound, player.Refused(Order("season_premium")));
    }

    [Fact]
    public void A_subscription_pays_thirty_days_once_each_and_announces_its_end()
    {
        var before = Gems;
        Buy("lantern_money");
        var mailDays = new List<int>();
        // The clock moves at the end of each round, so day 0 is the day of the purchase.
        for (var day = 0; day < 30; day++, server.Now += TimeSpan.FromDays(1))
        {
            player.SignIn();
            if (player.Data.Inbox.Any(message => message.Tag == InboxTag.Subscription && message.StartDate.Date == server.Now.Date))
                mailDays.Add(day);
            // Two claims a day show that the second is answered but pays nothing; day 5 is left
            // out and is not made up for later.
            for (var claim = 0; claim < (day == 5 ? 0 : 2); claim++)
                player.Ask(new ClaimSubscriptionRequest(Subscription));
        }

        // 60 gems for buying and 30 for each of 29 claimed days make 930.
        Assert.Equal(before + 60 + 29 * 30, Gems);
        // The warning comes on one day only, the 28th, counted from 0 as 27.
        Assert.Equal([27], mailDays);
        Assert.Equal(ErrorCode.NotFound, player.Refused(new ClaimSubscriptionRequest(Subscription)));
        Assert.Equal("subscription/inbox/ended", Assert.Single(player.SignIn().Inbox, mail => mail.Tag == InboxTag.Subscription).Message);
    }

    [Fact]
    public void Buying_a_running_subscription_again_adds_thirty_days() =>
        Assert.Equal(Buy("lantern_money").PlayerSubscription!.ValidUntil.AddDays(30), Buy("lantern_money").PlayerSubscription!.ValidUntil);

    [Fact]
    public void A_film_pays_when_it_has_had_its_time_and_five_times_in_a_period()
    {
        var claim = new ClaimAdsRewardRequest();
        server.Now += TimeSpan.FromMinutes(1);
        player.Ask(new StartFilmRequest(""));
        server.Now += TimeSpan.FromSeconds(13);
        // Thirteen seconds are less than the film's length, so there is nothing to claim yet.
        player.Refused(claim);
        for (var film = 1; film <= 5; film++)
        {
            Watch("");
            Assert.Equal(film, player.Ask(claim).AdsWatched);
            // A film pays once; the next claim needs a new film.
            player.Refused(claim);
        }
        Watch("");
        player.Refused(claim);
        server.Now += TimeSpan.FromHours(12);
        // No new film is started here: the sixth, refused at the limit, pays in the new period and
        // is its first.
        Assert.Equal(1, player.Ask(claim).AdsWatched);

        // A trader's film pays only for itself, and only once.
        var before = Gems;
        Watch("inn");
        player.Refused(claim);
        player.Refused(new ClaimOfferWallRequest("wool"));
        player.Ask(new ClaimOfferWallRequest("inn"));
        Watch("inn");
        player.Refused(new ClaimOfferWallRequest("inn"));
        Assert.Equal(before + 10, Gems);

        // Moves the clock by exactly the film's length, so a claim must be accepted at that moment
        // and not only after it.
        void Watch(string offerID)
        {
            player.Ask(new StartFilmRequest(offerID));
            server.Now += StartFilmRequest.Length;
        }
    }
}
