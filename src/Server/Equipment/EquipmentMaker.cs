using System.Globalization;

namespace Quenvar.Lirra.Server;

/// <summary>Makes new pieces: no two are quite alike.</summary>
static class EquipmentMaker
{
    /// <param name="isPlain">Without luck: middling stats, no bonus and no perk.</param>
    public static PlayerEquipment Make(GameData data, GameDataEquipment piece, string playerID, bool isPlain = false)
    {
        var level = data.GetEquipmentLevelByLevelAndRarity(piece.Rarity, data.GetStartingLevel(piece), fallbackToMaxLevel: true)!;
        var bonus = data.GetEquipmentStartingRankByRank(piece.StartingRank)?.GetMaxBonusByRarity(piece.Rarity) ?? 0;
        var (min, max) = GetStatRange(level, piece);
        var made = new PlayerEquipment
        {
            PlayerID = playerID, EquipmentDbId = Guid.NewGuid().ToString("N"), GameDataID = piece.ID, Slot = (int)piece.SlotID,
            Level = (int)level.Level, XP = level.XPRequired, IsNew = !isPlain,
            Stats = (int)(isPlain ? (min + max) / 2 : Random.Shared.NextInt64(min, max + 1)),
            BonusStats = isPlain ? data.GameConfig.MinBonusStats : Random.Shared.Next(data.GameConfig.MinBonusStats, Math.Max(bonus, data.GameConfig.MinBonusStats) + 1),
        };
        if (!isPlain && Random.Shared.NextSingle() < piece.Rarity.Pick(0, 0.5f, 0.75f, 1))
            AddPerk(data, piece, made);
        return made;
    }

    /// <summary>The stats that a piece can have at a level.</summary>
    public static (long Min, long Max) GetStatRange(GameDataEquipmentLevel level, GameDataEquipment piece) =>
        piece.IsWeapon ? (level.AttackValueMin, level.AttackValueMax) : (level.ArmorValueMin, level.ArmorValueMax);

    /// <summary>Draws a perk from the piece's pool, none that is rarer than the piece.</summary>
    public static void AddPerk(GameData data, GameDataEquipment piece, PlayerEquipment equipment)
    {
        var pool = (data.GetPerkPoolByID(piece.PerkPoolID)?.PerkPoolDataList ?? [])
            .Select(entry => (entry.Weight, Perk: data.GetEquipmentPerkById(entry.PerkID)))
            .Where(entry => entry.Perk != null && entry.Perk.PerkRank.CompareTo(piece.Rarity) <= 0).ToArray();
        var draw = Random.Shared.NextSingle() * pool.Sum(entry => entry.Weight);
        if (pool.FirstOrDefault(entry => (draw -= entry.Weight) < 0).Perk is not { } perk)
            return;
        var value = perk.MinValue + Random.Shared.NextDouble() * (perk.MaxValue - perk.MinValue);
        equipment.Perks = new() { [perk.ID] = Math.Round(value, 3).ToString(CultureInfo.InvariantCulture) };
    }
}
