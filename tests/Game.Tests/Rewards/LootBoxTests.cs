using Quenvar.Lirra.Server;
using Quenvar.Lirra.Showcase;

namespace Quenvar.Tests;

/// <summary>The server's rules for boxes: the draw, opening, the free box and event boxes.</summary>
public sealed class LootBoxTests : IDisposable
{
    readonly TestServer server = new();

    GameData Data => server.GameData;

    public void Dispose() => server.Dispose();

    RewardData[][] Draw(string id, int times, int rank = 20, int level = 30)
    {
        var draw = new LootBoxDraw(Data, new(7), Data.GetGameDataLootBoxByID(id)!, new() { PVPRank = rank, PlayerLevel = level });
        return [.. Enumerable.Range(0, times).Select(_ => draw.Draw())];
    }

    Rarity RarityOf(RewardData reward) => Data.GetItem(reward.Type, reward.ID)!.Rarity;

    string Give(TestPlayer player, string id)
    {
        var databaseID = "";
        player.Edit(account => databaseID = account.AddLootBox(id, Data).LootBoxDatabaseID);
        return databaseID;
    }

    [Fact]
    public void Every_box_holds_its_guaranteed_slots_with_amounts_in_range()
    {
        foreach (var box in Data.LootBoxes.Where(box => !box.IsFixedRewardsLootBox && !box.RewardPool.HasItems))
            foreach (var contents in Draw(box.Id, 10, rank: Math.Max(1, box.PvpRank)))
            {
                Assert.Equal(box.SlotCount, contents.Count(reward => reward.ID != ""));
                Assert.InRange(contents.Single(reward => reward.Type == RewardType.SoftCurrency).Amount, box.SoftCurrencyMin,
                    box.SoftCurrencyMax);
                foreach (var type in (RewardType[])[RewardType.Card, RewardType.Equipment])
                    foreach (var slots in box.GetRarities(type, Data))
                    {
                        var drawn = Array.FindAll(contents, reward => reward.Type == type && RarityOf(reward) == slots.Rarity);
                        Assert.True(drawn.Length >= slots.Count, $"{box.Id} lacks a {slots.Rarity} {type}");
                        Assert.All(drawn, reward => Assert.InRange(reward.Amount, slots.MinAmount, slots.MaxAmount));
                    }
            }
    }

    [Fact]
    public void Draws_come_as_often_as_the_contents_dialogs_say()
    {
        RewardData[] cards = [.. Draw("LB-free", 10_000).SelectMany(contents => contents).Where(reward => reward.Type == RewardType.Card)];
        foreach (var slots in Data.GetGameDataLootBoxByID("LB-free")!.GetRarities(RewardType.Card, Data))
            Assert.Equal(slots.Percent, cards.Count(card => RarityOf(card) == slots.Rarity) / (float)cards.Length,
                MathF.Sqrt(slots.Percent) / 50);

        var pool = Data.GetGameDataLootBoxByID("LB-event-embers")!.RewardPool;
        RewardData[] drawn = [.. Draw("LB-event-embers", 4000).SelectMany(contents => contents)];
        foreach (var item in pool.Cards.Concat(pool.Equipment))
            Assert.Equal(pool.GetPercentage(item), 100f * drawn.Count(reward => reward.ID == item.ID) / drawn.Length, .4f);
    }

    [Fact]
    public void A_low_rank_finds_only_what_it_has_unlocked_or_the_earliest_of_a_rarity()
    {
        var cards = Draw("LB-quest-majestic", 200, rank: 1, level: 1).SelectMany(contents => contents)
            .Select(reward => Data.GetGameDataCardById(reward.ID)).OfType<GameDataCard>();
        Assert.All(cards, card =>
            Assert.Equal(Data.Cards.Where(other => other.Rarity == card.Rarity).Min(other => other.UnlockRank), card.UnlockRank));
    }

    [Fact]
    public void A_box_opens_once_for_its_owner_and_only_the_tutorial_box_with_a_full_inventory()
    {
        var (player, other) = (server.Register(), server.Register());
        var (first, second, tutorial) = (Give(player, "LB-quest-good"), Give(player, "LB-quest-good"), Give(player, "LB-tutorial"));
        Assert.Equal(ErrorCode.NotFound, other.Refused(new OpenLootBox(first)));
        player.Edit(account =>
        {
            while (account.Data.GetInventoryFreeSpace(Data) > 1)
                account.Data.Equipments.Add(EquipmentMaker.Make(Data, Data.EquipmentArmors[0], account.ID));
        });

        Assert.NotEmpty(player.Ask(new OpenLootBox(first)).RewardObjects);
        Assert.Equal(ErrorCode.NotFound, player.Refused(new OpenLootBox(first)));
        Assert.Equal(ErrorCode.BadRequest, player.Refused(new OpenLootBox(second)));
        var reply = player.Ask(new OpenLootBox(tutorial));

        Assert.Equal((300, 20), (reply.SoftCurrencyAdded, reply.HardCurrencyAdded));
        Assert.Equal(1, player.Data.Equipments.Single(piece => piece.GameDataID == "EQ-tollroad-helmet").Level);
        Assert.Equal([second], player.Data.LootBoxes.Select(box => box.LootBoxDatabaseID));
    }

    [Fact]
    public void Free_boxes_wait_for_their_cooldown_and_do_not_pile_up()
    {
        var player = server.Register();
        Assert.Equal("LB-free", player.Ask(new GetFreeLootBoxRequest()).FreeLootBox.LootBoxGameDataID);
        server.Now += TimeSpan.FromHours(7.9);
        player.Refused(new GetFreeLootBoxRequest());
        server.Now += TimeSpan.FromDays(3);
        player.Ask(new GetFreeLootBoxRequest());
        player.Refused(new GetFreeLootBoxRequest());
    }

    [Fact]
    public void An_event_box_has_its_first_price_once_and_is_sold_only_in_its_window()
    {
        var player = server.Register(Life.PastTutorial).Edit(account => account.Data.User.HardCurrency = 900);
        var single = new PurchaseEventLootBoxRequest("EL-embers", "EL-embers-1");
        Assert.Equal(855, player.Ask(single).User!.HardCurrency);
        Assert.Equal(765, player.Ask(single).User!.HardCurrency);
        Assert.Equal(ErrorCode.BadRequest, player.Refused(new PurchaseEventLootBoxRequest("EL-embers", "EL-embers-10")));
        server.Now += TimeSpan.FromDays(10);
        Assert.Equal(ErrorCode.NotFound, player.Refused(single));
        Assert.Equal(2, player.Data.LootBoxes.Count(box => box.LootBoxGameDataID == "LB-event-embers"));
    }
}
