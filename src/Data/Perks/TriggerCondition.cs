using static Quenvar.Lirra.Data.BattleTargetType;
using static Quenvar.Lirra.Data.ComparisonType;

namespace Quenvar.Lirra.Data;

/// <summary>Whose values a rule of the fight reads or changes.</summary>
public enum BattleTargetType { Self, Enemy, None }

/// <summary>How a value is compared with its threshold.</summary>
public enum ComparisonType { Equal, LessThanOrEqual, GreaterThanOrEqual, GreaterThan }

/// <summary>What a condition, an effect or an expiry is about; what is not set matches everything.</summary>
public sealed record ConditionParams
{
    public CardType? CardType { get; init; }
    public CardDefenseCategory? DefenseCategory { get; init; }
    public string CardID { get; init; } = "";
    public WeaponType? Weapon { get; init; }
    public ComparisonType ComparisonType { get; init; }
}

/// <summary>How a condition is checked; the fight has one rule for each.</summary>
public enum TriggerLogic
{
    TrueOnStart,
    RemainingRoundTime,
    WeaponType,
    Overtime,
    StatusEffect,
    HealCardUse,
    HealCardSuccess,
    CardUseByStamina,
    CardUseWithinAttackDuration,
    CardUseDefenseSuccess,
    CardUseAttackGetHitType,
    OnGround,
    NotInRange,
    InterruptSuccess,
    CardUseByDefenseType,
    OnHP,
    LastAttackDuration,
    UnstoppableSuccess,
    HasUnstoppable,
}

/// <summary>The conditions that fire perks and the special movesets of computer opponents.</summary>
public sealed class TriggerCondition : QVStringEnum<TriggerCondition>
{
    public static readonly TriggerCondition OnStart = new("on_start", TriggerLogic.TrueOnStart, None);
    public static readonly TriggerCondition RoundTimeLess =
        new("round_time_less", TriggerLogic.RemainingRoundTime, None, new() { ComparisonType = LessThanOrEqual });
    public static readonly TriggerCondition WeaponSword =
        new("weapon_sword", TriggerLogic.WeaponType, Self, new() { Weapon = WeaponType.LongSword });
    public static readonly TriggerCondition WeaponSwordShield =
        new("weapon_swordShield", TriggerLogic.WeaponType, Self, new() { Weapon = WeaponType.SwordAndShield });
    public static readonly TriggerCondition EnemySword =
        new("enemy_sword", TriggerLogic.WeaponType, Enemy, new() { Weapon = WeaponType.LongSword });
    public static readonly TriggerCondition EnemySwordShield =
        new("enemy_swordShield", TriggerLogic.WeaponType, Enemy, new() { Weapon = WeaponType.SwordAndShield });
    public static readonly TriggerCondition EnemyGreatWeapon =
        new("enemy_greatWeapon", TriggerLogic.WeaponType, Enemy, new() { Weapon = WeaponType.GreatWeapon });
    public static readonly TriggerCondition Overtime = new("overtime", TriggerLogic.Overtime, None);
    public static readonly TriggerCondition EnemyStatus = new("enemy_status", TriggerLogic.StatusEffect, Enemy);
    public static readonly TriggerCondition PlayerStatus = new("player_status", TriggerLogic.StatusEffect, Self);
    public static readonly TriggerCondition EnemyHealStart = new("enemy_heal_start", TriggerLogic.HealCardUse, Enemy);
    public static readonly TriggerCondition AfterHealCard = new("use_heal_success", TriggerLogic.HealCardSuccess, Self);
    public static readonly TriggerCondition AttackCardStaminaLess =
        new("attack_card_stamina_less", TriggerLogic.CardUseByStamina, Self,
            new() { CardType = CardType.Attack, ComparisonType = LessThanOrEqual });
    public static readonly TriggerCondition AttackCardStaminaMore =
        new("attack_card_stamina_more", TriggerLogic.CardUseByStamina, Self,
            new() { CardType = CardType.Attack, ComparisonType = GreaterThanOrEqual });
    public static readonly TriggerCondition AttackWithinDuration =
        new("attack_within_duration_less", TriggerLogic.CardUseWithinAttackDuration, Self, new() { CardType = CardType.Attack });
    public static readonly TriggerCondition DodgeSuccess =
        new("use_dodge_success", TriggerLogic.CardUseDefenseSuccess, Self, new() { DefenseCategory = CardDefenseCategory.Dodge });
    public static readonly TriggerCondition AttackWithGetHitType =
        new("attack_get_hit_type", TriggerLogic.CardUseAttackGetHitType, Self, new());
    public static readonly TriggerCondition EnemyOnGround = new("enemy_on_ground", TriggerLogic.OnGround, Enemy);
    public static readonly TriggerCondition NotInRange = new("range_more", TriggerLogic.NotInRange, None);
    public static readonly TriggerCondition InterruptSuccess = new("interrupt_success", TriggerLogic.InterruptSuccess, Self);
    public static readonly TriggerCondition EnemyUseDefense =
        new("enemy_using_defense", TriggerLogic.CardUseByDefenseType, Enemy, new() { CardType = CardType.Defense });
    public static readonly TriggerCondition EnemyHPLess =
        new("enemy_hp_less", TriggerLogic.OnHP, Enemy, new() { ComparisonType = LessThanOrEqual });
    public static readonly TriggerCondition PlayerHPLess =
        new("player_hp_less", TriggerLogic.OnHP, Self, new() { ComparisonType = LessThanOrEqual });
    public static readonly TriggerCondition PlayerHPMore =
        new("player_hp_more", TriggerLogic.OnHP, Self, new() { ComparisonType = GreaterThanOrEqual });
    public static readonly TriggerCondition LastAttackDurationLess =
        new("last_attack_duration_less", TriggerLogic.LastAttackDuration, Self, new() { ComparisonType = LessThanOrEqual });
    public static readonly TriggerCondition UnstoppableSuccess = new("unstoppable_success", TriggerLogic.UnstoppableSuccess, Self);
    public static readonly TriggerCondition HasUnstoppable = new("has_unstoppable", TriggerLogic.HasUnstoppable, Self);

    TriggerCondition(string value, TriggerLogic logic, BattleTargetType target, ConditionParams? parameters = null) : base(value)
    {
        Logic = logic;
        Target = target;
        Parameters = parameters;
    }

    public TriggerLogic Logic { get; }

    /// <summary>The fighter the condition looks at; none when it looks at the fight.</summary>
    public BattleTargetType Target { get; }
    public ConditionParams? Parameters { get; }
}
