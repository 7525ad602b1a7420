/*
 * Changes one thing about the first of two equal fighters and sees how many of 100 matches it then
 * wins. Run does so for a level, for card levels and for each legendary perk, and then puts the
 * best perks together. All numbers come from Fight, which gives both sides the same average
 * player, so what differs is the equipment.
 */
using Quenvar.Numerics;

namespace Quenvar.Bench;

/// <summary>Measures what levels, perks and purchases are worth between average players.</summary>
static class PerkTrial
{
    const int MostPerks = 6, HighestShare = 85;

    static readonly Trial.Stage stage = Trial.Stages[^1];
    static readonly SparringSeat player = Tactic.All["average"];

    /// <summary>Returns 1 when the best perks together decide too much.</summary>
    public static int Run(int matches)
    {
        foreach (var known in Trial.Stages)
        {
            var level = Fight(matches, known with { Level = known.Level + 1 }, known);
            var cards = Fight(matches, known with { CardLevel = known.CardLevel + 1 }, known);
            Trial.Print($"Level {known.Level,2}: one more wins {level:0} of 100, one more of each card {cards:0}");
        }
        // Played four times as often, because this result is subtracted from that of each perk and
        // its error would shift all gains alike.
        var none = Fight(matches * 4, stage, stage);
        var perks = Trial.Data.EquipmentPerks.Where(perk => perk.PerkRank == Rarity.Legendary)
            .Select(perk => new OwnedPerk(perk, FP.FromFloat(perk.MaxValue)))
            .Select(perk => (Perk: perk, Gain: Fight(matches, stage, stage, perk) - none)).OrderByDescending(row => row.Gain).ToArray();
        foreach (var (perk, gain) in perks)
            Trial.Print($"{gain,5:+0.0;-0.0;0.0}  {perk.GameData.ID}");
        // The perks are sorted by gain, so the first of each group is its best one.
        OwnedPerk[] best = [.. perks.Select(row => row.Perk).DistinctBy(perk => perk.GameData.PerkGroup).Take(MostPerks)];
        var together = Fight(matches * 2, stage, stage, best);
        var bought = Fight(matches, stage with { CardLevel = 12 }, stage, best);
        Trial.Print($"The best {MostPerks} against none win {together:0}, with cards of level 12 {bought:0}");
        // Only the perks decide the exit code. The result with bought cards is just printed.
        return together > HighestShare ? 1 : 0;
    }

    /// <summary>
    /// Nine matches in a row cover all pairs of three weapons. Match 14 gives the first side weapon
    /// 2 and number 4, and the other weapon 1 and number 1. Without perks, the first side gets an
    /// empty array.
    /// </summary>
    static double Fight(int matches, Trial.Stage mine, Trial.Stage theirs, params OwnedPerk[] perks)
    {
        var weapons = WeaponType.Members!;
        return Trial.Fight(matches,
            new(number => mine.CreateFighter(weapons[number % 3], number / 3) with { EquipmentPerks = perks }, player),
            new(number => theirs.CreateFighter(weapons[number / 3 % 3], number / 9), player));
    }
}
