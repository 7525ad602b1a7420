using Quenvar.Lirra.Server;
using Quenvar.Lirra.Showcase;

namespace Quenvar.Tests;

/// <summary>The server's rules for enhancing, overcharging and finding equipment.</summary>
public sealed class SmithTests : IDisposable
{
    readonly TestServer server = new();

    GameData Data => server.GameData;

    public void Dispose() => server.Dispose();

    [Fact]
    public void A_level_never_weakens_a_piece_and_experience_stops_at_the_cap()
    {
        var player = server.Register();
        player.Edit(account => account.Data.User.SoftCurrency = 1_000_000);
        for (var round = 0; round < 8; round++)
        {
            var piece = Give(player, "EQ-gatehouse-helmet", made => (made.Stats, made.BonusStats) = (206, 2));
            while (piece.CanEnhance(Data, playerLevel: 1))
            {
                var before = piece;
                var material = Give(player, "EQ-bracken-helmet");
                piece = player.Ask(new UpgradeEquipmentRequest(piece.EquipmentDbId, [material.EquipmentDbId])).Equipment;
                var growth = before.GetGrowth(Data, piece.GetEquipmentLevel(Data)!);
                Assert.InRange(piece.Stats, Math.Max(before.Stats, growth.MinStats), growth.MaxStats);
                Assert.InRange(piece.BonusStats, before.BonusStats, Math.Min(growth.MaxBonus, Data.GameConfig.MaxBonusStats));
            }
            Assert.Equal((6, 500), (piece.Level, piece.XP));
            player.Refused(new UpgradeEquipmentRequest(piece.EquipmentDbId, [Give(player, "EQ-hedge-helmet").EquipmentDbId]));
        }
    }

    [Fact]
    public void The_lesson_is_free_once_and_only_with_its_own_material()
    {
        var player = server.Register();
        player.Edit(account => account.Data.TutorialCheckpoints.Put(new PlayerTutorial { Set = TutorialSetType.EnhanceEquipment }));
        var material = Data.GameConfig.EnhanceTutorialMaterialID;

        Assert.Equal([false, true, false], [IsFree("EQ-gatehouse-helmet"), IsFree(material), IsFree(material)]);

        bool IsFree(string materialID)
        {
            var before = player.Data.User.SoftCurrency;
            var target = Give(player, Data.GameConfig.EnhanceTutorialArmorID);
            var reply = player.Ask(new UpgradeEquipmentRequest(target.EquipmentDbId, [Give(player, materialID).EquipmentDbId]));
            return reply.User!.SoftCurrency == before;
        }
    }

    [Fact]
    public void Overcharge_takes_exactly_the_free_duplicates_that_its_level_asks_for()
    {
        const string Rare = "EQ-stag-helmet";
        var player = server.Register(Life.Rich);
        var target = Give(player, Rare).EquipmentDbId;
        string Twin(Action<PlayerEquipment>? change = null) => Give(player, Rare, change).EquipmentDbId;
        string[][] refused =
            [[], [target], [Twin(), Twin()], [Twin(made => made.IsLocked = true)], [Give(player, "EQ-marshal-helmet").EquipmentDbId]];
        foreach (var materials in refused)
            player.Refused(new OverchargeEquipmentRequest(target, materials));
        player.Refused(new OverchargeEquipmentRequest(Twin(made => made.Level = 4), [Twin()]));
        string Common() => Give(player, "EQ-ferry-helmet").EquipmentDbId;
        player.Refused(new OverchargeEquipmentRequest(Common(), [Common()]));
        var (twin, embers) = (Twin(), player.Data.User.OverchargeCurrency);

        var reply = player.Ask(new OverchargeEquipmentRequest(target, [twin]));

        Assert.Equal(1, reply.Equipment.OverchargeLevel);
        Assert.InRange(reply.Equipment.OverchargeStats, 5, 9);
        Assert.Equal(embers - reply.Equipment.GetEquipmentLevel(Data)!.OverchargeCurrencyRequiredPerItem, reply.User!.OverchargeCurrency);
        Assert.False(player.Data.Equipments.Has(twin));
    }

    [Theory]
    [InlineData(12.5, 2, 1)]
    [InlineData(14, 1, 1)]
    [InlineData(16.5, 1, 2)]
    public void The_adviser_gains_more_in_his_lucky_hour_and_gives_a_box_for_a_new_level(double hour, int multiplier, int boxes)
    {
        server.Now = server.Now.Date.AddHours(hour);
        var before = (int)Data.GetNpcXpByLevel(4) - 1;
        var player = server.Register().Edit(account => account.Data.User.WeaponMasterNpcXp = before);
        var card = player.Data.Cards.Find(Data.GameConfig.CardUpgradeTutorialId)!;

        var reply = player.Ask(new UpgradeCardRequest(card.GameDataID));

        Assert.Equal(before + multiplier * card.GetLevelByRarity(Data)!.NpcXpGain, reply.User!.WeaponMasterNpcXp);
        Assert.Equal(boxes, reply.RewardLootBoxes.Length);
        player.Refused(new UpgradeCardRequest(card.GameDataID));
    }

    [Theory]
    [InlineData("EQ-ferry-ls", 0)]
    [InlineData("EQ-lantern-ls", 20)]
    [InlineData("EQ-stag-ls", 35)]
    [InlineData("EQ-winterhorn-ls", 50)]
    public void A_found_piece_has_a_perk_with_its_rarity_s_chance_and_none_rarer_than_itself(string id, int percent)
    {
        var (piece, chance) = (Data.GetGameDataEquipmentById(id)!, new Random(1));
        string[] perks = [.. Enumerable.Range(0, 1000).SelectMany(_ => EquipmentMaker.Make(Data, piece, "", chance).Perks.Keys)];

        Assert.InRange(perks.Length, percent * 8, percent * 12);
        Assert.All(perks, perk => Assert.True(Data.GetEquipmentPerkById(perk)!.PerkRank.RarityLevel <= piece.Rarity.RarityLevel));
    }

    /// <summary>A common piece of a level 1 player is capped at 500 experience; the materials give 60, 100 and 240.</summary>
    [Theory]
    [InlineData(240, "100 240", "100 240", false)]
    [InlineData(240, "100 240 60", "100 240", false)]
    [InlineData(250, "60 100 240", "60 240", true)]
    [InlineData(300, "60 100 240", "240", true)]
    [InlineData(240, "100 240 100", "240", false)]
    public void Picks_beyond_the_cap_are_refused_and_needless_ones_come_back(int xp, string clicks, string picked, bool isSurplusReported)
    {
        var pieces = new Dictionary<string, PlayerEquipment>
        {
            ["60"] = new() { GameDataID = "EQ-ferry-ls", Level = 1 },
            ["100"] = new() { GameDataID = "EQ-ferry-ls", Level = 6 },
            ["240"] = new() { GameDataID = "EQ-sunforged-ls", Level = 1 },
        };
        var selection = new EnhanceSelection(new() { GameDataID = "EQ-ferry-ls", Level = 5, XP = xp }, Data, playerLevel: 1);

        var reports = clicks.Split(' ').Count(click => selection.Toggle(pieces[click]));

        Assert.Equal(picked.Split(' ').Select(name => pieces[name]), selection.Materials);
        Assert.Equal(isSurplusReported ? 1 : 0, reports);
    }

    PlayerEquipment Give(TestPlayer player, string id, Action<PlayerEquipment>? change = null)
    {
        var made = EquipmentMaker.Make(Data, Data.GetGameDataEquipmentById(id)!, player.ID);
        change?.Invoke(made);
        player.Edit(account => account.Data.Equipments.Add(made));
        return made;
    }
}
