using Quenvar.Json;
using Quenvar.Lirra.Data;
using Quenvar.Numerics;

public class RecordTests
{
    [Fact]
    public void A_card_grows_with_its_level()
    {
        var card = JsonText.Read<GameDataCard>("""
            {"id":"A","cards_type":"Attack","stamina_cost":"3","param_a_base":10,"param_a_change_per_level":"2.5","note":true}
            """)!;
        Assert.Equal((CardType.Attack, 3), (card.CardType, card.StaminaCost));
        Assert.Equal((FP)10, new GameDataCardAttackParams(card, 1).Damage);
        Assert.Equal(FP.Ratio(65, 2), new GameDataCardAttackParams(card, 10).Damage);
        Assert.Equal(FP.Zero, new GameDataCardAttackParams(card, 10).BreakDefenseChance);
        Assert.Contains("\"note\":\"true\"", JsonText.Write(card));
    }

    [Fact]
    public void Packed_texts_become_lists()
    {
        var config = JsonText.Read<CardActionsConfig>("""
            {"get_hit_type":" medium, heavy ,knockdown","combo_get_hit_type":",","poise_damage":"10,,5","get_hit_distance":"1,,0.5",
             "post_action_effects1":"heal","post_action_effects2":"enemy_stun;gethit, all_in","offbalance_direction":null}
            """)!;
        Assert.Equal([CardGetHitType.Medium, CardGetHitType.Heavy, CardGetHitType.KnockDown], config.GetHitTypes);
        Assert.Empty(config.ComboGetHitTypes);
        Assert.Equal([10, 0, 5, 0, 0], new[] { 0, 1, 2, 3, -1 }.Select(hit => (int)config.GetPoiseDamageByHit(hit)));
        Assert.Equal([FP.One, FP.Half], config.GetHitDistanceRatios);
        Assert.Equal(["heal", "enemy_stun;gethit", "all_in"], config.PostActionEffects);

        var game = JsonText.Read<GameConfig>("""
            {"limit_ads_reset":"360, 720,x","ai_selection_weapon_weight":"Long Sword:40, Great Weapon:30, Long Sword",
              "init_skin":"[\"S1\"]","cards_max_limit":{"0":9}}
            """)!;
        Assert.Equal([360, 720], game.LimitAdsResetArray);
        Assert.Equal([(WeaponType.LongSword, 40), (WeaponType.GreatWeapon, 30)],
            game.AISelectionWeaponWeight.Select(pair => (pair.Key, pair.Value)));
        // Only a pattern may stand without its weight.
        Assert.Equal([("a", 5), ("b", 1), ("c", 0)],
            JsonText.Read<AIConfig>("""{"patterns":"a:5, b,c:0"}""")!.Patterns.Select(pair => (pair.Key, pair.Value)));
        Assert.Equal(("S1", 9), (game.InitialSkins[0], game.CardsMaxLimit[0]));
        Assert.Empty(JsonText.Read<GameConfig>("""{"init_skin":"[oops"}""")!.InitialSkins);
    }
}
