/*
 * Holds the tables that govern how equipment grows: levels, starting ranks and overcharging, and
 * also the record of a worn piece. They are plain JSON rows that do not call each other. The only
 * logic is in the starting ranks, where a rarity chooses one of four columns.
 */
namespace Quenvar.Lirra.Data;

/// <summary>What a level means for equipment of one rarity.</summary>
public sealed record GameDataEquipmentLevel
{
    /// <summary>
    /// A level alone does not identify a row: the values hold for this level and Rarity together,
    /// so a search must match both.
    /// </summary>
    [JsonPropertyName("level")] public long Level { get; init; }
    [JsonPropertyName("player_level_require")] public long PlayerLevelRequired { get; init; }
    [JsonPropertyName("xp_required")] public long XPRequired { get; init; }
    [JsonPropertyName("sell_value")] public long SellValue { get; init; }
    /// <summary>
    /// A row that names no rarity is read as a common one.
    /// </summary>
    [JsonPropertyName("rarity")] public Rarity Rarity { get; init; } = Rarity.Common;
    [JsonPropertyName("armor_value_min")] public long ArmorValueMin { get; init; }
    [JsonPropertyName("armor_value_max")] public long ArmorValueMax { get; init; }
    [JsonPropertyName("attack_value_min")] public long AttackValueMin { get; init; }
    [JsonPropertyName("attack_value_max")] public long AttackValueMax { get; init; }
    [JsonPropertyName("npc_xp_gain")] public long NpcXpGain { get; init; }
    [JsonPropertyName("overcharge_npc_xp_gain")] public long OverchargeNpcXpGain { get; init; }
    [JsonPropertyName("soft_currency_required_per_item")] public long SoftCurrencyRequiredPerItem { get; init; }
    [JsonPropertyName("overcharge_currency_required_per_item")] public long OverchargeCurrencyRequiredPerItem { get; init; }
    [JsonPropertyName("xp_given")] public long XPGiven { get; init; }
}

/// <summary>The level and the extra stats with which new pieces of a rank begin.</summary>
public sealed record GameDataEquipmentStartingRank
{
    [JsonPropertyName("starting_rank")] public int StartingRank { get; init; }
    [JsonPropertyName("pvp_rank_name"), Text] public string RankName { get; init; } = "";
    /// <summary>
    /// Four columns, one for each rarity, instead of a row for each. A new rarity would need a
    /// column here, one among the bonuses, and a further argument in both methods below.
    /// </summary>
    [JsonPropertyName("common_equipment_level")] public int CommonEquipmentLevel { get; init; }
    [JsonPropertyName("uncommon_equipment_level")] public int UncommonEquipmentLevel { get; init; }
    [JsonPropertyName("rare_equipment_level")] public int RareEquipmentLevel { get; init; }
    [JsonPropertyName("legendary_equipment_level")] public int LegendaryEquipmentLevel { get; init; }
    [JsonPropertyName("max_common_bonus")] public int MaxCommonBonus { get; init; }
    [JsonPropertyName("max_uncommon_bonus")] public int MaxUncommonBonus { get; init; }
    [JsonPropertyName("max_rare_bonus")] public int MaxRareBonus { get; init; }
    /// <summary>
    /// The capital L belongs to the JSON name. System.Text.Json matches names by case unless told
    /// otherwise, so tidying it could leave the bonus at 0.
    /// </summary>
    [JsonPropertyName("max_Legendary_bonus")] public int MaxLegendaryBonus { get; init; }

    /// <summary>
    /// Pick takes its values from common to legendary. All four are ints, so the compiler would not
    /// notice a swapped pair. With levels 1, 3, 5 and 8, a rare piece starts at 5.
    /// </summary>
    public int GetEquipmentLevelByRarity(Rarity rarity) =>
        rarity.Pick(CommonEquipmentLevel, UncommonEquipmentLevel, RareEquipmentLevel, LegendaryEquipmentLevel);

    /// <summary>
    /// Follows the same order from common to legendary, but reads the bonus columns; with 0, 1, 2
    /// and 3, a legendary piece gets 3.
    /// </summary>
    public int GetMaxBonusByRarity(Rarity rarity) => rarity.Pick(MaxCommonBonus, MaxUncommonBonus, MaxRareBonus, MaxLegendaryBonus);
}

/// <summary>How far pieces of one rarity can be overcharged, and what it gives.</summary>
public sealed record OverchargeSetting
{
    /// <summary>
    /// The key of the row: the limit, the stat bounds and the perk percent apply to this rarity
    /// only.
    /// </summary>
    [JsonPropertyName("rarity")] public Rarity Rarity { get; init; } = Rarity.Common;
    [JsonPropertyName("min_stat")] public long MinStat { get; init; }
    [JsonPropertyName("max_stat")] public long MaxStat { get; init; }
    [JsonPropertyName("overcharge_limit")] public int OverchargeLimit { get; init; }
    [JsonPropertyName("perk_percent")] public float PerkPercent { get; init; }
}

/// <summary>What one step of overcharging asks for.</summary>
public sealed record OverchargeLevelData
{
    /// <summary>
    /// The overcharge step, not the level of the piece; the latter is what EquipmentLevelRequired
    /// asks for.
    /// </summary>
    [JsonPropertyName("level")] public int Level { get; init; }
    [JsonPropertyName("equipment_required")] public int EquipmentRequired { get; init; }
    [JsonPropertyName("equipment_level_required")] public long EquipmentLevelRequired { get; init; }
}

/// <summary>A piece of equipment that a player wears.</summary>
public sealed record EquipmentPresetElement
{
    [JsonPropertyName("player_id")] public string PlayerID { get; init; } = "";
    /// <summary>
    /// Points at the player's own piece, while GameDataId points at its definition, so the two ids
    /// are not interchangeable.
    /// </summary>
    [JsonPropertyName("equipment_database_id")] public string EquipmentDbId { get; init; } = "";
    [JsonPropertyName("game_data_id")] public string GameDataId { get; init; } = "";
}
