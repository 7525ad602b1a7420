using static Quenvar.Lirra.Data.BattleTargetType;
using static Quenvar.Lirra.Data.ComparisonType;

namespace Quenvar.Lirra.Data;

/// <summary>What a perk's value counts.</summary>
public sealed class PerkValueType : QVStringEnum<PerkValueType>
{
    public static readonly PerkValueType Percent = new("percent");
    public static readonly PerkValueType CardLevel = new("card_level");
    public static readonly PerkValueType Second = new("second");
    public static readonly PerkValueType Number = new("number");

    PerkValueType(string value) : base(value) { }
}

/// <summary>How a perk changes the fight; the fight has one behaviour for each.</summary>
public enum PerkEffectKind
{
    IncreaseForwardMovementSpeed,
    IncreaseCardLevel,
    IncreaseAttack,
    IncreaseDefense,
    IncreaseMaxHP,
    IncreaseDamage,
    DamageReduction,
    ReduceCurseTime,
    ExtendCurseTimeOnHit,
    IncreaseCurseDamage,
    IncreaseCurseDuration,
    ReflectDamageOnGetHit,
    StealHPOnHit,
    StunOnHit,
    CurseOnHit,
    ReflectCurse,
    ExtraStamina,
    IncreaseStaminaRegen,
    IncreaseBlockBreakChance,
    DecreaseBlockBreakChance,
    IncreaseBlockDuration,
    IncreaseStunChance,
    IncreaseHealEffectiveness,
    Heal,
    StaminaCostReduce,
    MultiHitStaminaCostReduce,
    Unstoppable,
}

/// <summary>What a perk does, to whom, and with which cards.</summary>
public sealed class PerkEffectType : QVStringEnum<PerkEffectType>
{
    public static readonly PerkEffectType IncreaseMovementSpeed =
        new("increase_get_in_range_speed", PerkEffectKind.IncreaseForwardMovementSpeed);
    public static readonly PerkEffectType IncreaseCardLevel = new("increase_card_level", PerkEffectKind.IncreaseCardLevel);
    public static readonly PerkEffectType IncreaseBlockCardLevel =
        new("increase_block_card_level", PerkEffectKind.IncreaseCardLevel, Self,
            new() { CardType = CardType.Defense, DefenseCategory = CardDefenseCategory.Block });
    public static readonly PerkEffectType IncreaseDodgeCardLevel =
        new("increase_dodge_card_level", PerkEffectKind.IncreaseCardLevel, Self,
            new() { CardType = CardType.Defense, DefenseCategory = CardDefenseCategory.Dodge });
    public static readonly PerkEffectType IncreaseAttack = new("increase_attack", PerkEffectKind.IncreaseAttack);
    public static readonly PerkEffectType IncreaseDefense = new("increase_defense", PerkEffectKind.IncreaseDefense);
    public static readonly PerkEffectType IncreaseMaxHP = new("increase_max_hp", PerkEffectKind.IncreaseMaxHP);
    public static readonly PerkEffectType IncreaseDamage = new("increase_damage", PerkEffectKind.IncreaseDamage);
    public static readonly PerkEffectType IncreaseEnemyDamage = new("increase_enemy_damage", PerkEffectKind.IncreaseDamage, Enemy);
    public static readonly PerkEffectType DamageReduction = new("damage_reduction", PerkEffectKind.DamageReduction);
    public static readonly PerkEffectType ReduceCurseDuration = new("reduce_curse_time", PerkEffectKind.ReduceCurseTime);
    public static readonly PerkEffectType ExtendCurseTimeOnHit = new("extend_curse_time", PerkEffectKind.ExtendCurseTimeOnHit);
    public static readonly PerkEffectType IncreaseCurseDamage = new("curse_damage_increase", PerkEffectKind.IncreaseCurseDamage);
    public static readonly PerkEffectType IncreaseCurseDuration = new("curse_duration_increase", PerkEffectKind.IncreaseCurseDuration);
    public static readonly PerkEffectType ReflectDamage = new("reflect_damage", PerkEffectKind.ReflectDamageOnGetHit);
    public static readonly PerkEffectType StealHPOnHit = new("steal_hp_on_hit", PerkEffectKind.StealHPOnHit);
    public static readonly PerkEffectType StunOnHit = new("stun_effect_on_hit", PerkEffectKind.StunOnHit);
    public static readonly PerkEffectType CurseOnHit = new("curse_effect_on_hit", PerkEffectKind.CurseOnHit);
    public static readonly PerkEffectType ReflectCurse = new("reflect_enemy_curse", PerkEffectKind.ReflectCurse);
    public static readonly PerkEffectType ExtraStamina = new("extra_stamina", PerkEffectKind.ExtraStamina);
    public static readonly PerkEffectType IncreaseStaminaRegen = new("increase_stamina_regen", PerkEffectKind.IncreaseStaminaRegen);
    public static readonly PerkEffectType IncreaseBlockBreakChance = new("block_break_chance", PerkEffectKind.IncreaseBlockBreakChance);
    public static readonly PerkEffectType DecreaseBlockBreakChance =
        new("decrease_break_block_chance", PerkEffectKind.DecreaseBlockBreakChance, Enemy);
    public static readonly PerkEffectType IncreaseBlockDuration = new("increase_block_duration", PerkEffectKind.IncreaseBlockDuration);
    public static readonly PerkEffectType IncreaseStunChance = new("increase_stun_chance", PerkEffectKind.IncreaseStunChance);
    public static readonly PerkEffectType IncreaseHealEffectiveness =
        new("increase_healing_power", PerkEffectKind.IncreaseHealEffectiveness);
    public static readonly PerkEffectType Heal = new("heal", PerkEffectKind.Heal);
    public static readonly PerkEffectType StaminaCostReduce = new("stamina_cost_reduce", PerkEffectKind.StaminaCostReduce);
    public static readonly PerkEffectType MultiHitStaminaCostReduce =
        new("multi_hit_stamina_cost_reduce", PerkEffectKind.MultiHitStaminaCostReduce);
    public static readonly PerkEffectType Unstoppable = new("unstoppable", PerkEffectKind.Unstoppable);

    PerkEffectType(string value, PerkEffectKind kind, BattleTargetType target = BattleTargetType.Self, ConditionParams? parameters = null)
        : base(value)
    {
        Kind = kind;
        Target = target;
        Parameters = parameters;
    }

    public PerkEffectKind Kind { get; }
    public BattleTargetType Target { get; }
    public ConditionParams? Parameters { get; }
}

/// <summary>How the end of a perk is detected; the fight has one rule for each.</summary>
public enum PerkExpirationLogic
{
    Never,
    Duration,
    ConditionFalse,
    CardUseEnd,
    NextCardUseEnd,
    StatusEffect,
    OnGetHit,
    NotOnGround,
    LastAttackDuration,
}

/// <summary>When an applied perk ends.</summary>
public sealed class PerkExpirationType : QVStringEnum<PerkExpirationType>
{
    public static readonly PerkExpirationType Never = new("never", PerkExpirationLogic.Never);
    public static readonly PerkExpirationType Duration = new("duration", PerkExpirationLogic.Duration);
    public static readonly PerkExpirationType ConditionFalse = new("condition_false", PerkExpirationLogic.ConditionFalse);
    /// <summary>Deprecated: new perks use <see cref="CardUseEnd"/> or <see cref="EnemyCardUseEnd"/>.</summary>
    public static readonly PerkExpirationType AnyCardUseEnd = new("any_card_use_end", PerkExpirationLogic.CardUseEnd, None, new());
    public static readonly PerkExpirationType CardUseEnd = new("card_use_end", PerkExpirationLogic.CardUseEnd, Self, new());
    public static readonly PerkExpirationType EnemyCardUseEnd = new("enemy_card_use_end", PerkExpirationLogic.CardUseEnd, Enemy, new());
    public static readonly PerkExpirationType NextCardUseEnd = new("next_card_use_end", PerkExpirationLogic.NextCardUseEnd, Self, new());
    public static readonly PerkExpirationType EnemyStatusMissing = new("enemy_status_missing", PerkExpirationLogic.StatusEffect);
    public static readonly PerkExpirationType PlayerStatusMissing = new("player_status_missing", PerkExpirationLogic.StatusEffect);
    public static readonly PerkExpirationType PlayerGetHit = new("player_get_hit", PerkExpirationLogic.OnGetHit);
    public static readonly PerkExpirationType EnemyNotOnGround = new("enemy_not_on_ground", PerkExpirationLogic.NotOnGround);
    public static readonly PerkExpirationType LastAttackDurationMore =
        new("last_attack_duration_more", PerkExpirationLogic.LastAttackDuration, None, new() { ComparisonType = GreaterThan });

    PerkExpirationType(
        string value, PerkExpirationLogic logic, BattleTargetType target = BattleTargetType.None, ConditionParams? parameters = null)
        : base(value)
    {
        Logic = logic;
        Target = target;
        Parameters = parameters;
    }

    public PerkExpirationLogic Logic { get; }
    public BattleTargetType Target { get; }
    public ConditionParams? Parameters { get; }
}
