namespace Quenvar.Lirra.Data;

/// <summary>A lasting advantage in a fight: what it does, when, and to which cards.</summary>
public abstract record GameDataPerk : TextRecord
{
    [JsonPropertyName("id")] public string ID { get; init; } = "";
    [JsonPropertyName("localization_name"), Text] public string LocalizationName { get; init; } = "";
    [JsonPropertyName("localization_desc"), Text] public string LocalizationDesc { get; init; } = "";
    [JsonPropertyName("perk_group")] public string PerkGroup { get; init; } = "";
    [JsonPropertyName("perk_group_priority")] public int PerkGroupPriority { get; init; }
    [JsonPropertyName("perk_condition")] public TriggerCondition? PerkCondition { get; init; }
    [JsonPropertyName("perk_condition_value")] public string PerkConditionValue { get; init; } = "";
    [JsonPropertyName("perk_expiration")] public PerkExpirationType? PerkExpiration { get; init; }
    [JsonPropertyName("perk_expiration_value")] public string PerkExpirationValue { get; init; } = "";
    [JsonPropertyName("perk_type")] public PerkValueType? PerkValueType { get; init; }
    [JsonPropertyName("perk_effect")] public PerkEffectType? PerkEffect { get; init; }
    [JsonPropertyName("minor_effect_1")] public string MinorEffect1 { get; init; } = "";
    [JsonPropertyName("minor_effect_2")] public string MinorEffect2 { get; init; } = "";
    [JsonPropertyName("card_type")] public CardType? CardType { get; init; }
    [JsonPropertyName("defense_category")] public CardDefenseCategory? DefenseCategory { get; init; }
    [JsonPropertyName("card_id"), RowOf("cards")] public string CardID { get; init; } = "";

    /// <summary>The chance of the effect each time it is triggered; 1 if the text is empty.</summary>
    [JsonIgnore] public FP EffectChance { get; init; } = FP.One;
    [JsonPropertyName("effect_chance")] public string EffectChanceText { init => EffectChance = value == "" ? FP.One : FP.Parse(value); }

    /// <summary>Whether the second of two perks of one group takes the first one's place; a tie leaves the first.</summary>
    public static bool IsBetterPerk(GameDataPerk first, FP firstValue, GameDataPerk second, FP secondValue) =>
        second.PerkGroupPriority < first.PerkGroupPriority
        || second.PerkGroupPriority == first.PerkGroupPriority && secondValue > firstValue;
}

/// <summary>A perk that equipment can carry, with the range of its value.</summary>
public sealed record GameDataEquipmentPerk : GameDataPerk
{
    [JsonPropertyName("name")] public string Name { get; init; } = "";
    [JsonPropertyName("perk_rank")] public Rarity PerkRank { get; init; } = Rarity.Common;
    [JsonPropertyName("min_value")] public double MinValue { get; init; }
    [JsonPropertyName("max_value")] public double MaxValue { get; init; }
    [JsonPropertyName("perk_effect_value_min")] public double MinEffectValue { get; init; }
    [JsonPropertyName("perk_effect_value_max")] public double MaxEffectValue { get; init; }
}

/// <summary>A perk that a computer opponent has by itself.</summary>
public sealed record GameDataAIPerk : GameDataPerk
{
    [JsonPropertyName("perk_value"), DecimalText] public FP PerkValue { get; init; }
}

/// <summary>What a fighter shows for the perks of an effect; where many have the same effect, for those of one group.</summary>
public sealed record PerkStatus
{
    [JsonPropertyName("perk_effect")] public PerkEffectType? Effect { get; init; }
    [JsonPropertyName("perk_group")] public string Group { get; init; } = "";
    [JsonPropertyName("status")] public StatusEffectType? Status { get; init; }
}

/// <summary>The perks that a piece of equipment can carry.</summary>
public sealed record PerkPool
{
    [JsonPropertyName("pool_id")] public string PoolID { get; init; } = "";
    [JsonPropertyName("perk_pool"), PackedJson, RowOf("equipment_perks")] public PerkPoolData[] PerkPoolDataList { get; init; } = [];
}

public sealed record PerkPoolData
{
    [JsonPropertyName("id")] public string PerkID { get; init; } = "";
    [JsonPropertyName("weight")] public float Weight { get; init; }
}
