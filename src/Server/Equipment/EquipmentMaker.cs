using System.Globalization;

namespace Quenvar.Lirra.Server;

/// <summary>Creates owned pieces with random stats and perks.</summary>
static class EquipmentMaker
{
    /// <param name="chance">Null makes a plain piece: middling stats, the least bonus, no perk and no "new" mark.</param>
    public static PlayerEquipment Make(GameData data, GameDataEquipment piece, string playerID, Random? chance = null)
    {
        var level = data.GetEquipmentLevelByLevelAndRarity(piece.Rarity, data.GetStartingLevel(piece), fallbackToMaxLevel: true)!;
        var (min, max) = piece.GetStatRange(level);
        var minBonus = data.GameConfig.MinBonusStats;
        var maxBonus = Math.Max(minBonus, data.GetEquipmentStartingRankByRank(piece.StartingRank)?.GetMaxBonusByRarity(piece.Rarity) ?? 0);
        var made = new PlayerEquipment
        {
            PlayerID = playerID, EquipmentDbId = Guid.NewGuid().ToString("N"), GameDataID = piece.ID, Slot = (int)piece.SlotID,
            Level = (int)level.Level, XP = level.XPRequired, IsNew = chance != null,
            Stats = chance?.Next(min, max + 1) ?? (min + max) / 2,
            BonusStats = chance?.Next(minBonus, maxBonus + 1) ?? minBonus,
        };
        if (chance != null)
            RollPerk(data, piece, made, chance);
        return made;
    }

    /// <summary>Gives a piece without a perk one of its pool, with the chance of its rarity.</summary>
    public static void RollPerk(GameData data, GameDataEquipment piece, PlayerEquipment equipment, Random chance)
    {
        if (equipment.HasPerk() || chance.NextSingle() * 100 >= (data.GetOverchargeSettingByRarity(piece.Rarity)?.PerkPercent ?? 0))
            return;
        var pool = piece.GetPossiblePerks(data).ToArray();
        var draw = chance.NextSingle() * pool.Sum(entry => entry.Weight);
        if (pool.FirstOrDefault(entry => (draw -= entry.Weight) < 0).Perk is not { } perk)
            return;
        // Card levels are whole, and the description must say what the fight uses.
        var digits = perk.PerkValueType == PerkValueType.CardLevel ? 0 : 3;
        var value = Math.Round(double.Lerp(perk.MinValue, perk.MaxValue, chance.NextDouble()), digits);
        equipment.Perks = new() { [perk.ID] = value.ToString(CultureInfo.InvariantCulture) };
    }
}
