namespace Quenvar.Lirra.Data;

/// <summary>The values between which the server draws a piece's stat and bonus when it reaches a level.</summary>
public readonly record struct EquipmentGrowth(int MinStats, int MaxStats, int MinBonus, int MaxBonus);

/// <summary>Enhancement, overcharge and perk rules. The dialogs preview with them and the server decides with them.</summary>
public static class EquipmentRules
{
    /// <summary>The stats that a piece of this kind can have at a level.</summary>
    public static (int Min, int Max) GetStatRange(this GameDataEquipment piece, GameDataEquipmentLevel level) => piece.IsWeapon
        ? ((int)level.AttackValueMin, (int)level.AttackValueMax)
        : ((int)level.ArmorValueMin, (int)level.ArmorValueMax);

    /// <summary>The highest level that the owner's player level allows. Experience stops there.</summary>
    public static GameDataEquipmentLevel GetLevelCap(this PlayerEquipment equipment, GameData data, int playerLevel) =>
        data.GetEquipmentLevelByPlayerLevelAndRarity(playerLevel, equipment.GetGameData(data)!.Rarity)!;

    public static bool CanEnhance(this PlayerEquipment equipment, GameData data, int playerLevel) =>
        equipment.XP < equipment.GetLevelCap(data, playerLevel).XPRequired;

    /// <summary>
    /// The ranges of neighbouring levels overlap, so both start at the piece's current values: a new level never lowers them.
    /// </summary>
    public static EquipmentGrowth GetGrowth(this PlayerEquipment equipment, GameData data, GameDataEquipmentLevel reached)
    {
        var stats = equipment.Stats;
        var bonus = equipment.BonusStats;
        var gained = (int)reached.Level - equipment.Level;
        if (gained <= 0)
            return new(stats, stats, bonus, bonus);
        var (min, max) = equipment.GetGameData(data)!.GetStatRange(reached);
        var maxBonus = Math.Min(bonus + gained, data.GameConfig.MaxBonusStats);
        return new(Math.Max(stats, min), Math.Max(stats, max), bonus, Math.Max(bonus, maxBonus));
    }

    /// <summary>What the next overcharge requires; null for a rarity without overcharge and at the rarity's limit.</summary>
    public static OverchargeLevelData? GetNextOvercharge(this PlayerEquipment equipment, GameData data) =>
        equipment.OverchargeLevel < data.GetOverchargeSettingByRarity(equipment.GetGameData(data)!.Rarity)?.OverchargeLimit
            ? data.GetOverchargeLevelDataByLevel(equipment.OverchargeLevel + 1)
            : null;

    public static bool CanOvercharge(this PlayerEquipment equipment, GameData data) =>
        equipment.Level >= equipment.GetNextOvercharge(data)?.EquipmentLevelRequired;

    /// <summary>The perks of the piece's pool that it can draw: none is rarer than the piece.</summary>
    public static IEnumerable<(GameDataEquipmentPerk Perk, float Weight)> GetPossiblePerks(this GameDataEquipment piece, GameData data) =>
        from entry in data.GetPerkPoolByID(piece.PerkPoolID)?.PerkPoolDataList ?? []
        let perk = data.GetEquipmentPerkById(entry.PerkID)
        where perk != null && perk.PerkRank.CompareTo(piece.Rarity) <= 0
        select (perk, entry.Weight);
}
