namespace Quenvar.Lirra.Data;

/// <summary>What earns points in a tournament.</summary>
public sealed class ScoringRuleType : QVStringEnum<ScoringRuleType>
{
    public static readonly ScoringRuleType UseKnockdownAttack = new("use_knockdown_attack");
    public static readonly ScoringRuleType UseSupportCard = new("successful_support");
    public static readonly ScoringRuleType SuccessfulParry = new("successful_parry");
    public static readonly ScoringRuleType UseMultipleHitAttack = new("use_multiple_hit_attack");
    public static readonly ScoringRuleType WinFlawlessRound = new("win_flawless_round");
    public static readonly ScoringRuleType AttackHit = new("attack_hit");
    public static readonly ScoringRuleType AttackHitWeaponType = new("attack_hit_weapon");

    ScoringRuleType(string value) : base(value) { }
}

/// <summary>How a tournament changes the rules of the fight.</summary>
public sealed class SpecialModeType : QVStringEnum<SpecialModeType>
{
    public static readonly SpecialModeType StaminaRegenMultiplier = new("stamina_regen_multiplier");
    public static readonly SpecialModeType AttackDamageMultiplier = new("attack_type_damage_multiplier");
    public static readonly SpecialModeType WeaponDamageMultiplier = new("weapon_type_damage_multiplier");
    public static readonly SpecialModeType ReduceHPAtInterval = new("reduce_hp_at_interval");
    public static readonly SpecialModeType SupportCardEfficiencyMultiplier = new("support_card_efficiency_multiplier");
    public static readonly SpecialModeType ExtraStaminaCost = new("extra_stamina_cost");
    public static readonly SpecialModeType ReduceStaminaCost = new("reduce_stamina_cost");
    public static readonly SpecialModeType UnusableCardType = new("unusable_card_type");
    public static readonly SpecialModeType ExtraStaminaCostAllCard = new("extra_stamina_cost_all_card");
    public static readonly SpecialModeType ExtraCardStaminaAttackCard = new("extra_stamina_cost_attack_card");
    public static readonly SpecialModeType ReduceCardStaminaAttackCard = new("reduce_card_stamina_attack_card");

    SpecialModeType(string value) : base(value) { }
}

/// <summary>A kind of scoring rule.</summary>
public sealed record TournamentRuleData
{
    [JsonPropertyName("rule_id")] public string RuleID { get; init; } = "";
    [JsonPropertyName("localization_desc"), Text] public string LocalizationDesc { get; init; } = "";
    [JsonPropertyName("rule_setting")] public ScoringRuleType? RuleType { get; init; }
}

/// <summary>A kind of special mode.</summary>
public sealed record TournamentSpecialModeData
{
    [JsonPropertyName("special_mode_id")] public string SpecialModeID { get; init; } = "";
    [JsonPropertyName("localization_desc"), Text] public string LocalizationDesc { get; init; } = "";
    [JsonPropertyName("special_setting")] public SpecialModeType? SpecialModeType { get; init; }
}

/// <summary>A scoring rule of one tournament, with its points.</summary>
public sealed record TournamentRuleLiveops
{
    [JsonPropertyName("liveops_id")] public string LiveOpsID { get; init; } = "";
    [JsonPropertyName("rule_id"), RowOf("tournament_rule")] public string RuleID { get; init; } = "";
    [JsonPropertyName("score_given")] public int ScoreGiven { get; init; }
    [JsonPropertyName("param1")] public string Param1 { get; init; } = "";
    [JsonPropertyName("sort_order")] public int SortOrder { get; init; }
}

/// <summary>A special mode of one tournament, with its values.</summary>
public sealed record TournamentSpecialModeLiveops
{
    [JsonPropertyName("liveops_id")] public string LiveOpsID { get; init; } = "";
    [JsonPropertyName("special_mode_id"), RowOf("tournament_special_mode")] public string SpecialModeID { get; init; } = "";
    [JsonPropertyName("special_value1")] public string SpecialValue1 { get; init; } = "";
    [JsonPropertyName("special_value2")] public string SpecialValue2 { get; init; } = "";
}
