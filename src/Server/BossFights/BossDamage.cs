using Quenvar.Numerics;

namespace Quenvar.Lirra.Server;

/// <summary>
/// Bounds the damage that a player can report of a boss battle. No honest battle comes near: the bound spends the stamina of a whole round
/// on the best attack and lets every hit land. "bench/Player.Bench -- damage" searches for the decks that come closest.
/// </summary>
static class BossDamage
{
    /// <summary>By how much each support card and each perk can raise the damage.</summary>
    const float SupportShare = .4f, PerkShare = .1f;

    const float Margin = 1.5f;

    /// <summary>The least worth of a point of stamina, for decks that live by counter-attacks.</summary>
    const float MinWorth = .3f;

    public static int GetMax(GameData data, Account player, AIEquipment boss)
    {
        var fighter = MatchMaker.Describe(player);
        var attack = PlayerStatsCalculator.GetTotalStats(data, player.Data.User.Level, fighter.Equipments).ATK;
        return GetMax(data, (float)attack, fighter.Cards, fighter.Equipments.Sum(piece => piece.PerkFPs.Count), boss.AIDef);
    }

    public static int GetMax(GameData data, float attack, IReadOnlyList<PlayerCard> deck, int perkCount, int defence)
    {
        var rules = data.GameConfigLive;
        var stamina = (float)(rules.StaminaStartFP + rules.RoundDurationFP * rules.StaminaRatioFP);
        var worth = deck.Select(card => GetWorth(data, card)).Append(MinWorth).Max();
        var supports = deck.Count(card => card.GetGameData(data)?.CardType == CardType.Support);
        return (int)(Margin * attack * attack / (attack + defence) * stamina * worth
            * (1 + SupportShare * supports) * (1 + PerkShare * perkCount));
    }

    /// <summary>What a card's hits and its smoulder do for each point of stamina, as a multiple of the attack.</summary>
    static float GetWorth(GameData data, PlayerCard owned)
    {
        if (owned.GetGameData(data) is not { } card || card.CardType != CardType.Attack)
            return 0;
        var attack = new GameDataCardAttackParams(card, owned.Level);
        var hits = data.GetCardActionsConfig(card.ID)?.GetHitDistanceRatios.Length ?? 1;
        var smoulder = attack.CurseInterval > 0 ? attack.CurseDamage * (attack.CurseDuration / attack.CurseInterval) : FP.Zero;
        return (float)(FPMath.Max(attack.Damage, attack.SpecialConditionDamage) * hits + smoulder) / card.StaminaCost;
    }
}
