using Quenvar.Lirra.Server;
using Quenvar.Lirra.Showcase;

namespace Quenvar.Tests;

public sealed class AppearanceRuleTests
{
    const string LongSword = "Long Sword";

    [Fact]
    public void The_first_look_and_a_repeated_one_are_free_and_a_change_costs_its_price()
    {
        using var server = new TestServer();
        var price = server.GameData.GameConfig.TailorShopPrice;
        var player = server.Register().Edit(account => account.Data.User.HardCurrency = price);
        var user = player.Data.User;

        player.Refused(Look("Al"));
        player.Refused(Look("Shithead"));
        player.Refused(Look("Edda", face: Lirra.Data.Face.Male));
        player.Refused(Look("Edda", gender: Gender.Minion));
        Assert.False(player.Data.User.CharacterCreated);

        Assert.Equal(price, player.Ask(Look("Edda")).User!.HardCurrency);
        Assert.Equal(price, player.Ask(Look("Edda")).User!.HardCurrency);
        Assert.Equal(0, player.Ask(Look("Edda Pike")).User!.HardCurrency);
        player.Refused(Look("Edda"));
        Assert.Equal("Edda Pike", player.Data.User.Name);

        ChangeAppearanceRequest Look(string name, string gender = Gender.Female, string face = Lirra.Data.Face.Female) =>
            new(name, gender, face, user.HairColor, user.SkinColor, user.EyeColor);
    }

    [Fact]
    public void A_skin_preset_takes_only_owned_skins_that_fit_and_no_armour_beside_a_set()
    {
        using var server = new TestServer();
        var player = server.Register(Life.Rich);

        player.Refused(new ChangeEquipmentSkinRequest(LongSword, ["SK-road-gw"], null));
        player.Refused(new ChangeEquipmentSkinRequest(LongSword, ["SK-frost-helmet"], null));
        player.Refused(new ChangeEquipmentSkinRequest(LongSword, ["FBP-statue-helmet"], "FB-scarecrow"));
        player.Refused(new ChangeEquipmentSkinRequest("Spoon", [], null));

        player.Ask(new ChangeEquipmentSkinRequest(LongSword, ["SK-road-helmet", "SK-ember-helmet"], null));
        Assert.Equal(["SK-ember-helmet"], player.Data.SkinPresets[LongSword]);
        player.Ask(new ChangeEquipmentSkinRequest(LongSword, ["FBP-statue-helmet", "SK-road-feet", "SK-road-ls"], "FB-statue"));
        Assert.Equal(["SK-road-ls"], player.Data.SkinPresets[LongSword]);
    }

    [Fact]
    public void Only_owned_cosmetics_are_switched_and_an_emote_is_bought_once()
    {
        using var server = new TestServer();
        var player = server.Register().Edit(account => account.Data.User.HardCurrency = 10_000);
        var offered = player.Ask(new GetEmoteShopRequest()).EmoteShopItems;
        var sold = server.GameData.Emotes.First(emote => offered.Contains(emote.ID) && !player.Data.Emotes.Has(emote.ID));

        foreach (var id in new[] { sold.ID, "SK-road-helmet" })
        {
            player.Refused(new ActivateCosmeticRequest(id));
            player.Refused(new DeactivateCosmeticRequest(id));
        }
        foreach (var slot in new int?[] { null, -1, PlayerEmoticon.SlotCount })
            player.Refused(new ActivateCosmeticRequest("EI-hello", slot));
        player.Ask(new DeactivateCosmeticRequest("EM-bow"));
        player.Refused(new DeactivateCosmeticRequest("EM-cheer"));

        Assert.True(player.Ask(new PurchaseEmoteRequest(sold.ID)).Emote is { IsNew: true, IsActive: false });
        player.Refused(new PurchaseEmoteRequest(sold.ID));
        Assert.Equal(10_000 - sold.HardCurrencyPrice, player.Data.User.HardCurrency);
    }

    [Fact]
    public void Matches_draw_among_the_active_banners()
    {
        using var server = new TestServer();
        var player = server.Register(Life.Rich);
        player.Ask(new ActivateCosmeticRequest("IB-ember"));
        var account = player.Account;

        var drawn = Enumerable.Range(0, 30).Select(_ => MatchMaker.Describe(account, chance: server.Server.Chance).IntroBanner!.CosmeticID);
        Assert.Equal(["IB-ember", "IB-plain"], drawn.Distinct().Order());
    }
}
