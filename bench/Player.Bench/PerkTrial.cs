using Quenvar.Numerics;

namespace Quenvar.Bench;

/// <summary>Measures perks, and what can be bought, between average players of equal level.</summary>
static class PerkTrial
{
    const int MostPerks = 6, HighestShare = 85;

    static readonly Trial.Stage stage = Trial.Stages[^1];
    static readonly SparringSeat player = Tactic.All["average"];

    /// <summary>Prints what each Legendary perk gains, and the best six together; returns 1 when these decide too much.</summary>
    public static int Run(int matches)
    {
        var none = Fight(matches * 4, []);
        var perks = Trial.Data.EquipmentPerks.Where(perk => perk.PerkRank == Rarity.Legendary)
            .Select(perk => new OwnedPerk(perk, FP.FromFloat(perk.MaxValue)))
            .Select(perk => (Perk: perk, Gain: Fight(matches, [perk]) - none)).OrderByDescending(row => row.Gain).ToArray();
        foreach (var (perk, gain) in perks)
            Trial.Print($"{gain,5:+0.0;-0.0}  {perk.GameData.ID}");
        OwnedPerk[] best = [.. perks.Select(row => row.Perk).DistinctBy(perk => perk.GameData.PerkGroup).Take(MostPerks)];
        var together = Fight(matches * 2, best);
        Trial.Print($"The best {MostPerks} against none win {together:0} of 100");
        Trial.Print($"With cards of level 12 against {stage.CardLevel} and Legendary equipment, {Fight(matches * 2, best, 12, 108):0}");
        return together > HighestShare ? 1 : 0;
    }

    /// <param name="equipment">The equipment's share of the usual attack and defence, in percent.</param>
    static double Fight(int matches, OwnedPerk[] perks, int? cardLevel = null, int equipment = 100) => Trial.Fight(matches, new(number =>
    {
        var fighter = Create(number % 3, number / 3, cardLevel);
        var stats = fighter.Stats;
        return fighter with
        {
            EquipmentPerks = perks,
            Stats = stats with { ATK = stats.ATK * equipment / 100, DEF = stats.DEF * equipment / 100 },
        };
    }, player), new(number => Create(number / 3 % 3, number / 9), player));

    static PlayerBattleData Create(int weapon, int number, int? cardLevel = null) =>
        (stage with { CardLevel = cardLevel ?? stage.CardLevel }).CreateFighter(WeaponType.Members![weapon], number);
}
