/*
 * Plays trades against a simulated player to find those that leave it richer. Run creates one
 * player per tested level, lets Enrich fill its account and Liquidate clear its boxes and spares,
 * then takes the trades from GetTrades one after another. Each trade is repeated, and Liquidate
 * turns what it brought into currency before the next repetition. The trades of a level share one
 * player, so its balance and clock carry over from one trade to the next. Run returns the number
 * of gains over the tested levels.
 */
using System.Globalization;

namespace Quenvar.Bench;

/// <summary>
/// Searches for trades that gain currency when they are repeated. Each trade is made many times by a player who turns everything into soft
/// currency in the best way: with a full card collection, so that cards are paid back, and by selling equipment. Hard currency counts as
/// what the best pack of soft currency gives for it. While each single trade loses, every combination of them loses too.
/// </summary>
static class TradeSearch
{
    const int Times = 20, Plenty = 100_000_000;

    static readonly int[] playerLevels = [1, 15, 31, 50];

    sealed record Trade(string Name, Action Run);

    public static int Run()
    {
        var gains = 0;
        foreach (var level in playerLevels)
        {
            using var player = new Player(new(2027, 3, 1, 10, 0, 0, DateTimeKind.Utc), seed: level, Life.Rich);
            // The cast comes before the division, which keeps the fraction. Packs of 1000 for 10
            // and 12,000 for 100 give 100 and 120, so one unit of hard currency would count as
            // 120.
            var gemPrice = player.GameData.SoftCurrencyShop.Max(pack => (double)pack.RewardAmount / pack.Price);
            player.SignIn();
            Enrich(player, level);
            // Boxes and spares that the player already has must go first, or their sale would
            // count as income of the first trade.
            Liquidate(player);
            Console.WriteLine($"Level {level}, rank {player.Rank.Rank}");
            // GetTrades is an iterator, so it reads prices, rank and open sales between the
            // trades, not all of them beforehand.
            foreach (var trade in GetTrades(player))
            {
                var before = GetWealth();
                var spent = 0.0;
                for (var i = 0; i < Times; i++)
                {
                    // The cost is taken before Liquidate and the gain after it. A purchase for 500
                    // whose contents sell for 420 costs 500 and leaves -80.
                    var start = GetWealth();
                    trade.Run();
                    spent += start - GetWealth();
                    Liquidate(player);
                }
                var gain = (GetWealth() - before) / Times;
                Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
                    $"  {trade.Name,-34} costs {spent / Times,9:0} and leaves {gain,9:0}{(gain > 0 ? "  A GAIN" : "")}"));
                // Breaking even is no gain. A trade that gains at three levels adds three to the
                // result.
                gains += gain > 0 ? 1 : 0;
            }

            // Reads the live balance at each call. Unopened boxes and unsold equipment have no
            // value here, so Liquidate must run before a gain is judged.
            double GetWealth() => player.User.SoftCurrency + gemPrice * player.User.HardCurrency;
        }
        return gains;
    }

    /// <summary>Gives the player more currency than can be spent, and every card at its collecting limit.</summary>
    static void Enrich(Player player, int level) => player.Edit(account =>
    {
        var (data, game) = (account.Data, player.GameData);
        var user = data.User;
        // Keeps the player at this level, whatever experience the trades give.
        (user.Level, user.XP) = (level, 0);
        // Takes the highest rating among the ranks open to this level. If ranks from levels 1, 10
        // and 40 ask for 0, 500 and 2000, a player of level 15 gets 500.
        user.PVPRating = game.PvpRanks.Where(rank => rank.PlayerLevelRequire <= level).Max(rank => rank.PVPRatingRequire);
        user.SoftCurrency = user.HardCurrency = user.OverchargeCurrency = Plenty;
        data.Cards.Replace(game.Cards.Select(card =>
            new PlayerCard(card.ID, 12) { Amount = game.GameConfigLive.GetCardCollectingLimit(card.Rarity), PlayerID = account.ID }));
        // Prices for the first time are paid only once.
        data.FirstOfferItems.Put([.. game.SoftCurrencyShop.Select(pack => pack.ItemID)
            .Concat(game.EventLootboxes.SelectMany(sale => sale.GetPacks()).Select(pack => pack.ProductID)).Distinct()
            .Select(id => new PlayerFirstOfferItem { PurchaseID = id, PlayerID = account.ID })]);
        user.IsTutorialLootboxAvailable = false;
        data.CompletedChapters.Replace(game.CampaignChapterDataArray.Select(chapter =>
            new CompletedChapterData { ChapterID = chapter.ChapterID, Challenges = chapter.ChallengeIDs }));
    });

    static void Liquidate(Player player)
    {
        // Looks up the first box anew each time; the loop ends only because an opened box leaves
        // the list.
        while (player.Data.LootBoxes.FirstOrDefault() is { } box)
        {
            player.Ask(new OpenLootBox(box.LootBoxDatabaseID));
            SellSpares(player);
        }
        // Equipment can also arrive without a box, as in BuyShelf, so spares are sold even when
        // there was no box to open.
        SellSpares(player);
    }

    static void SellSpares(Player player)
    {
        // Works on a copy, because each sale changes the equipment that the spares come from.
        foreach (var piece in player.Spares.ToArray())
            player.Ask(new SellEquipmentRequest(piece.EquipmentDbId));
    }

    static IEnumerable<Trade> GetTrades(Player player)
    {
        var data = player.GameData;
        foreach (var pack in data.SoftCurrencyShop)
            yield return new($"gold, {pack.ItemID}", () => player.Ask(new PurchaseSoftCurrencyRequest(null, pack.ItemID)));
        foreach (var offer in data.ShopLootBox)
            foreach (var price in offer.GetPrices(player.User))
            {
                // Declared inside the loops, so each delegate keeps the box and price of its own
                // offer until Run calls it.
                var box = data.GetGameDataLootBoxByCategoryAndRank(offer.Category!, player.Rank.Rank)!.Id;
                void BuyEquipment() => player.Ask(new PurchaseEquipmentLootBoxRequest(box, offer.LootBoxAmount, price.Currency));
                if (offer.Category == LootBoxCategory.WeaponMasterSale)
                    yield return new($"{offer.LootBoxAmount} card boxes",
                        () => player.Ask(new PurchaseLootBoxSkillShopRequest(box, offer.LootBoxAmount)));
                else if (offer.Category == LootBoxCategory.BlacksmithSale)
                {
                    yield return new($"{offer.LootBoxAmount} equipment boxes for {price.Currency.Value}", BuyEquipment);
                    // EnhanceBoxes has to open the boxes itself, because Liquidate would sell the
                    // pieces of each box before they could be combined.
                    if (offer.LootBoxAmount == 1)
                        yield return new("  the same, enhanced before the sale", () =>
                        {
                            BuyEquipment();
                            EnhanceBoxes(player);
                        });
                }
            }
        foreach (var sale in data.EventLootboxes.Where(sale => sale.IsAvailable(player.Now)))
            foreach (var pack in sale.GetPacks())
                yield return new($"{pack.Amount} {sale.LootboxID}",
                    () => player.Ask(new PurchaseEventLootBoxRequest(sale.ID, pack.ProductID)));
        yield return new("energy, spent on chapters", () => SpendEnergy(player));
        yield return new("season levels, with the premium row", () => BuySeasonLevels(player));
        // Stays last, because BuyShelf moves the clock a day per repetition, which could change
        // the sales and season that the other trades meet.
        yield return new("the day's equipment", () => BuyShelf(player));
    }

    static void EnhanceBoxes(Player player)
    {
        while (player.Data.LootBoxes.FirstOrDefault() is { } box)
            player.Ask(new OpenLootBox(box.LootBoxDatabaseID));
        // A slot needs two spares, one to improve and one to use up. With sale values of 100, 300
        // and 200, the piece worth 300 is upgraded with the other two. The array fixes the groups
        // before upgrades change the spares.
        foreach (var slot in player.Spares.GroupBy(piece => piece.Slot).Where(slot => slot.Count() > 1).ToArray())
        {
            var best = slot.MaxBy(piece => piece.GetEquipmentLevel(player.GameData)!.SellValue)!;
            // Pieces that cannot be enhanced stay spares, and Liquidate sells them with the rest.
            if (best.CanEnhance(player.GameData, player.User.Level))
                player.Ask(new UpgradeEquipmentRequest(best.EquipmentDbId, [.. slot.Except([best]).Select(piece => piece.EquipmentDbId)]));
        }
    }

    static void SpendEnergy(Player player)
    {
        player.Ask(new PurchaseEnergyRequest());
        var (data, user) = (player.GameData, player.User);
        // Takes the last open chapter in listed order; at least one must be open. With a maximum
        // energy of 60 and a chapter that needs 25, the loop below fights at 60 and 35 and stops
        // at 10.
        var chapter = EpisodeNodeData.CreateAll(data).SelectMany(episode => episode.AllChapters)
            .Last(chapter => chapter.IsOpen(player.Data));
        // Spends as much as the purchase gave. Energy that regenerates costs nothing.
        for (var left = user.GetMaxEnergy(data); left >= chapter.Data.EnergyRequired; left -= chapter.Data.EnergyRequired)
            player.Ask(new AutoCompletedCampaignBattleRequest(chapter.ChapterID, chapter.EpisodeNode.EpisodeID, WeaponType.LongSword));
    }

    static void BuySeasonLevels(Player player)
    {
        // Starts each repetition from level 1 of the same season with fresh progress, so that the
        // levels can be bought and claimed again. The premium row is simply switched on, so its
        // price is not part of the cost.
        player.Edit(account => account.Data.SeasonPassProgression = new()
        {
            SeasonID = account.Data.SeasonPassProgression.SeasonID, Level = 1, IsPremiumTierUnlocked = true,
        });
        // Needs a running season at the player's time, and relies on each purchase raising the
        // level.
        while (player.Data.SeasonPassProgression.Level < player.GameData.GetRunningSeason(player.Now)!.SeasonLevelMax)
            player.Ask(new SeasonPassPurchaseLevelRequest());
        player.Ask(new SeasonPassClaimAllRequest());
    }

    static void BuyShelf(Player player)
    {
        // A new day comes before each purchase, so that repetitions do not meet a shelf they have
        // already bought.
        player.Wait(TimeSpan.FromDays(1));
        foreach (var offer in player.Ask(new GetDailyOfferShopRequest()).EquipmentShopItems)
            player.Ask(new PurchaseEquipmentRequest(offer.ItemId));
    }
}
