/*
 * Checks the shop's rotating shelves and its boxes by requests to a TestServer, without a screen.
 * Every test gets its own server and a player past the tutorial with 10,000 gems and 100,000 gold,
 * the sums that the price checks subtract from. A shelf is asked for first, and what it offers
 * decides what may be bought; moving server.Now brings the next one.
 */
using Quenvar.Lirra.Server;
using Quenvar.Lirra.Showcase;

namespace Quenvar.Tests;

public sealed class ShelfTests : IDisposable
{
    /// <summary>
    /// Field initialisers run before the constructor body, so the server exists when the player is
    /// registered on it.
    /// </summary>
    readonly TestServer server = new();
    readonly TestPlayer player;

    public ShelfTests() => player = server.Register(Life.PastTutorial)
        .Edit(account => (account.Data.User.HardCurrency, account.Data.User.SoftCurrency) = (10_000, 100_000));

    /// <summary>
    /// Read anew at each use, so a check after a request sees the current balance.
    /// </summary>
    LirraUser User => player.Data.User;

    public void Dispose() => server.Dispose();

    [Fact]
    public void A_daily_offer_is_delivered_as_shown_and_sold_once()
    {
        var shelf = player.Ask(new GetDailyOfferShopRequest());
        var (card, piece) = (shelf.CardItems[0], shelf.EquipmentShopItems[2]);
        var (cardData, pieceData) =
            (server.GameData.GetGameDataCardById(card.ItemId)!, server.GameData.GetGameDataEquipmentById(piece.ItemId)!);
        // Six different offers, with the full twelve hours left because the server's clock has not
        // moved.
        Assert.Equal((6, 12 * 3600L), (shelf.GetItemIDs().Distinct().Count(), shelf.TimeRemaining));

        player.Ask(new PurchaseCardRequest(card.ItemId));
        Assert.Equal(piece.Level, player.Ask(new PurchaseEquipmentRequest(piece.ItemId)).Equipment.Level);
        Assert.Equal(100_000 - cardData.NPCRandomAmount * cardData.PriceSoftCurrency, User.SoftCurrency);
        // The third piece is priced in gems: its gold price divided by 80 and rounded up, so 100
        // gold would make 2 gems. The 80.0 keeps the fraction that the rounding needs.
        Assert.Equal(10_000 - Math.Ceiling(pieceData.PriceSoftCurrency / 80.0), User.HardCurrency);

        player.Refused(new PurchaseCardRequest(card.ItemId));
        // A card that exists but is not on today's shelf is refused just as one already bought.
        player.Refused(new PurchaseCardRequest(server.GameData.Cards.First(other => !shelf.GetItemIDs().Contains(other.ID)).ID));
        var again = player.Ask(new GetDailyOfferShopRequest());
        Assert.Equal(shelf.GetItemIDs(), again.GetItemIDs());
        // A sold offer keeps its place on the shelf and is only marked, so the order of the IDs
        // stays the same.
        Assert.Equal([true, false, false], again.CardItems.Select(offer => offer.Bought));
    }

    [Fact]
    public void An_offer_that_cannot_be_paid_stays_for_sale()
    {
        var offer = player.Ask(new GetDailyOfferShopRequest()).EquipmentShopItems[0];
        // The gold is taken away after the offer was drawn. A refused payment must leave no trace,
        // or the offer would be lost unpaid.
        player.Edit(account => account.Data.User.SoftCurrency = 0).Refused(new PurchaseEquipmentRequest(offer.ItemId));
        Assert.False(player.Ask(new GetDailyOfferShopRequest()).EquipmentShopItems[0].Bought);
    }

    [Fact]
    public void Each_shelf_can_be_drawn_anew_three_times_a_day_and_keeps_its_end()
    {
        Check(new GetDailyOfferShopRequest(), new ResetDailyShopRequest(), 15);
        Check(new GetSkinShopRequest(), new ResetSkinShopRequest(), 20);
        Check(new GetEmoteShopRequest(), new ResetEmoteShopRequest(), 10);
        // Twelve hours bring the attempts back to zero.
        server.Now += TimeSpan.FromHours(12);
        Assert.Equal(0, player.Ask(new GetSkinShopRequest()).User!.SkinShopResetAttempt);

        // Draws a shelf anew three times and expects the fourth to be refused without a charge; at
        // 15 gems that makes 45 in all. The end must stay put, so that a reset cannot prolong a
        // shelf.
        void Check<TList, TReset>(GameRequest<TList> list, GameRequest<TReset> reset, long price)
            where TList : ShelfModel where TReset : ShelfModel
        {
            var (gems, shelf) = (User.HardCurrency, (ShelfModel)player.Ask(list));
            for (var i = 0; i < 3; i++)
            {
                var next = player.Ask(reset);
                // The comparison is with the shelf just before, not the first one. Offers may
                // repeat, but at least one must be new.
                Assert.NotEmpty(next.GetItemIDs().Except(shelf.GetItemIDs()));
                Assert.Equal(shelf.GetEnd(server.Now), next.GetEnd(server.Now));
                shelf = next;
            }
            player.Refused(reset);
            Assert.Equal(gems - 3 * price, User.HardCurrency);
        }
    }

    [Fact]
    public void A_reset_that_could_only_bring_what_the_player_owns_is_refused()
    {
        var shelf = player.Ask(new GetEmoteShopRequest()).EmoteShopItems;
        // The player gets every emote that is not on the shelf, so a reset could draw nothing new
        // that he lacks.
        foreach (var emote in server.GameData.Emotes.Where(emote => !shelf.Contains(emote.ID)))
            player.Edit(account => account.Data.Emotes.Put(new PlayerEmote { CosmeticID = emote.ID }));
        player.Refused(new ResetEmoteShopRequest());
        // The refusal must cost neither gems nor one of the attempts.
        Assert.Equal((10_000, 0), (User.HardCurrency, User.EmoteShopOfferResetAttempt));
        server.Now += TimeSpan.FromDays(7);
        Assert.Empty(shelf.Except(player.Ask(new GetEmoteShopRequest()).EmoteShopItems));
    }

    [Fact]
    public void A_set_from_the_shelf_costs_less_for_owned_pieces_and_gives_the_rest()
    {
        var shelf = player.Ask(new GetSkinShopRequest()).WeeklySkin;
        // The set needs more than one piece, so that something is left to buy once the first is
        // owned.
        var set = server.GameData.SkinShopData.First(set => shelf.Contains(set.SkinSetID) && set.SkinRewards.Length > 1);
        player.Edit(account => server.Server.Features.Get<Grants>()
            .Give(account, [new(RewardType.Skin, set.SkinRewards[0])], new RewardResponseData()));

        Assert.Equal(set.SkinRewards[1..], player.Ask(new PurchaseSkinRequest(set.SkinSetID)).GetRewardData().Select(piece => piece.ID));
        // One owned piece takes PriceReducePerPiece off once.
        Assert.Equal(10_000 - set.Price + set.PriceReducePerPiece, User.HardCurrency);
        player.Refused(new PurchaseSkinRequest(set.SkinSetID));
        player.Refused(new PurchaseSkinRequest(server.GameData.SkinShopData.First(other => !shelf.Contains(other.SkinSetID)).SkinSetID));
    }

    [Fact]
    public void Boxes_are_sold_as_offered_and_the_first_card_box_is_free()
    {
        string BoxOf(LootBoxCategory category, int rank) => server.GameData.GetGameDataLootBoxByCategoryAndRank(category, rank)!.Id;
        var rank = User.GetPVPRank(server.GameData)!.Rank;
        var (cards, pieces) = (BoxOf(LootBoxCategory.WeaponMasterSale, rank), BoxOf(LootBoxCategory.BlacksmithSale, rank));
        // Makes the first card box free.
        player.Edit(account => account.Data.User.IsTutorialLootboxAvailable = true);

        // Three refusals that must change nothing: a box sent with the wrong request, two card
        // boxes at once, and five boxes for gold.
        player.Refused(new PurchaseLootBoxSkillShopRequest(pieces, 1));
        player.Refused(new PurchaseLootBoxSkillShopRequest(cards, 2));
        player.Refused(new PurchaseEquipmentLootBoxRequest(pieces, 5, CurrencyID.SoftCurrency));
        player.Ask(new PurchaseLootBoxSkillShopRequest(cards, 1));
        player.Ask(new PurchaseLootBoxSkillShopRequest(cards, 1));
        player.Ask(new PurchaseEquipmentLootBoxRequest(pieces, 1, CurrencyID.SoftCurrency));
        // Two card boxes for 70 gems together show that one was free and that the refusals before
        // did not use it up. The 4800 gold are for the single equipment box.
        Assert.Equal((10_000 - 70, 100_000 - 4800), (User.HardCurrency, User.SoftCurrency));
    }
}
