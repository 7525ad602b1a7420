/*
 * Adds up weapon, armour, character HP and perks in fixed-point numbers and converts the sum to
 * int at the end. GetEquipmentsPower takes the stats from PlayerStatsCalculator and leaves the
 * perks to GetPerkPower. That method reduces them to one per group with GetNonDuplicatedPerks and
 * weighs their effects from GetEffect by rarity.
 */
namespace Quenvar.Lirra.Data;

/// <summary>Sums up a fighter's level and equipment in one number.</summary>
public static class EquipmentPowerCalculator
{
    public static int GetEquipmentsPower(GameData data, int playerLevel, IReadOnlyCollection<PlayerEquipment> equipments)
    {
        // The weapon is assigned and armour is summed: with two weapons only the last counts. A
        // piece without game data falls into the armour branch.
        FP weapon = default, armor = default;
        foreach (var equipment in equipments)
            if (equipment.GetGameData(data)?.IsWeapon == true)
                weapon = PlayerStatsCalculator.GetEquipmentStat(data, equipment) * data.GameConfig.FinalAttackValue;
            else
                armor += PlayerStatsCalculator.GetEquipmentStat(data, equipment);
        return (int)(weapon + armor + (int)data.GetCharacterHp(playerLevel) + GetPerkPower(data, equipments));
    }

    static FP GetPerkPower(GameData data, IReadOnlyCollection<PlayerEquipment> equipments)
    {
        var perks = GetNonDuplicatedPerks(data, equipments);
        // Leaves before the divisions below; a perk also implies at least one piece, so neither
        // divisor is zero.
        if (perks.Count == 0)
            return FP.Zero;
        FP multipliers = default, effects = default;
        foreach (var (perk, value) in perks)
        {
            Check.That(perk.PerkRank != Rarity.Common, "Common perk shouldn't exist.");
            multipliers += perk.PerkRank.Pick(0, data.GameConfig.UncommonPerkRarityValue, data.GameConfig.RarePerkRarityValue,
                data.GameConfig.LegendaryPerkRarityValue);
            effects += GetEffect(perk, value);
        }
        // Average multiplier times average effect, scaled by perks per piece. With multipliers 2
        // and 4, effects 10 and 20 and four pieces: 3 * 15 / 4 * 2 = 22.5, rounded up to 23.
        return FPMath.Ceiling(multipliers / perks.Count * (effects / perks.Count) / equipments.Count * perks.Count);
    }

    /// <summary>Of each group of perks only the best works; of equals, the last.</summary>
    public static IReadOnlyCollection<(GameDataEquipmentPerk Perk, FP Value)> GetNonDuplicatedPerks(GameData data,
        IEnumerable<PlayerEquipment> equipments)
    {
        // Replacing a group's perk keeps the group's place, so the result follows the order in
        // which groups first appear.
        var best = new OrderedDictionary<string, (GameDataEquipmentPerk Perk, FP Value)>();
        foreach (var (id, value) in equipments.SelectMany(equipment => equipment.PerkFPs))
            if (data.GetEquipmentPerkById(id) is { } perk
                && (!best.TryGetValue(perk.PerkGroup, out var known) || !GameDataPerk.IsBetterPerk(perk, value, known.Perk, known.Value)))
                best[perk.PerkGroup] = (perk, value);
        return best.Values;
    }

    /// <summary>Maps a perk's value from its value range to its effect range.</summary>
    static FP GetEffect(GameDataEquipmentPerk perk, FP value)
    {
        var range = FP.FromFloat(perk.MaxValue - perk.MinValue);
        // A range of zero width would divide by zero; its share of 1 gives the full
        // MaxEffectValue. Otherwise, value 15 in 10 to 20 has share 0.5, which turns effects 100
        // to 200 into 150.
        var share = range == FP.Zero ? FP.One : (value - FP.FromFloat(perk.MinValue)) / range;
        return FP.FromFloat(perk.MinEffectValue) + FP.FromFloat(perk.MaxEffectValue - perk.MinEffectValue) * share;
    }
}
