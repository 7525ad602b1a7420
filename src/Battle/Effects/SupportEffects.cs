/*
 * Defines the effects that protect, heal or help a fighter, mostly from support cards. Lasting
 * effects such as AllInDuration do nothing but exist, and others find them through the controller.
 * The immediate ones heal or clear harmful effects as soon as they are applied. HealWhileCasting
 * works at intervals, and ExtraHP lends health in OnInit and settles up in OnRemoved.
 */
using static Quenvar.Lirra.Data.BattleTargetType;

namespace Quenvar.Lirra.Battle;

partial class CardEffectType
{
    public static readonly CardEffectType PlayerAllIn = new("all_in", Self, () => new AllInDuration());
    public static readonly CardEffectType PlayerUnstoppableStartup =
        new("unstoppable_startup", Self, () => new UnstoppableAttackDuration());
    public static readonly CardEffectType PlayerUnstoppableStartupForDuration =
        new("unstoppable_startup_duration", Self, () => new UnstoppableAttackDuration());
    public static readonly CardEffectType PlayerImmuneStatus =
        new("player_immune_effect", Self, () => new ImmuneStatusEffectDuration());
    public static readonly CardEffectType PlayerCurseAttack = new("curse_attack", Self, () => new CurseAttackDuration());
    public static readonly CardEffectType PlayerDodgeRepeatChanceIncrease =
        new("increase_dodge_repeat", Self, () => new DodgeRepeatChanceIncrease());
    public static readonly CardEffectType PlayerDodgeIncreaseForDuration =
        new("increase_dodge_duration", Self, () => new DodgeRepeatChanceIncrease());
    public static readonly CardEffectType PlayerInstantHeal = new("heal", Self, () => new InstantHeal());
    public static readonly CardEffectType PlayerClearNegativeStatus = new("clear_status", Self, () => new ClearNegativeEffects());
    public static readonly CardEffectType PlayerHealWhileCasting = new("heal_while_casting", Self, () => new HealWhileCasting());
    public static readonly CardEffectType PlayerExtraHP = new("extra_hp", Self, () => new ExtraHP());
}

/// <summary>An effect without actions of its own: other rules check whether the fighter has it.</summary>
public abstract class LastingSupportEffect(StatusEffectExpirationTrigger defaultExpirationTriggers = StatusEffectExpirationTrigger.Duration)
    : StatusEffect(defaultExpirationTriggers)
{
    public override bool IsNegative => false;
    /// <summary>
    /// In milliseconds. A subclass overrides this to take its time from another field, and OnInit
    /// still applies the efficiency: 5000 at 1.2 lasts 6 seconds. It needs a support card.
    /// </summary>
    protected virtual FP Duration => Support!.CardEffectDuration;
    protected override void OnInit() => SetMaxAge(Duration * GetEfficiencyMultiplier());
}

/// <summary>Nothing interrupts the fighter, and its attacks cannot be parried.</summary>
public sealed class AllInDuration : LastingSupportEffect
{
    public override StatusEffectType StatusEffectType => StatusEffectType.AllIn;
}

/// <summary>Poise does not stop the fighter's attacks.</summary>
public sealed class UnstoppableAttackDuration : LastingSupportEffect
{
    public override StatusEffectType StatusEffectType => StatusEffectType.Unstoppable;
    protected override FP Duration => Support!.UnstoppableStartupDuration;
}

/// <summary>Blocks every effect that an opponent's card would apply to the fighter.</summary>
public sealed class ImmuneStatusEffectDuration() : LastingSupportEffect(StatusEffectExpirationTrigger.None)
{
    public override StatusEffectType StatusEffectType => StatusEffectType.ImmuneEffect;
    /// <summary>
    /// Goes by the target type of the effect and not by who cast it. Effects without a config or
    /// with the target Self get through.
    /// </summary>
    public bool IsImmune(StatusEffect effect) => effect.Config?.CardEffectType?.Target == BattleTargetType.Enemy;
}

/// <summary>Every attack that lands leaves a curse.</summary>
public sealed class CurseAttackDuration : LastingSupportEffect
{
    public override StatusEffectType StatusEffectType => StatusEffectType.CurseAttack;

    public void ApplyCurse(BattleHitInfo hit)
    {
        // A hit that has already applied a curse does not add a second one. The curse goes to the
        // opponent with the interval, duration and strength of the card that gave this effect.
        if (hit.IsLastHit && hit.BlockResult != BlockResultType.Blocked && !hit.HasEffectApplied<Curse>())
            Curse.ApplyOnHitEffect(Opponent, Support!.HPEffectInterval, Support.HPEffectDuration, Support.HPEffectValue, hit);
    }
}

/// <summary>Raises the chance that a dodge is repeated.</summary>
public sealed class DodgeRepeatChanceIncrease : StatusEffect
{
    public override StatusEffectType StatusEffectType => StatusEffectType.DodgeIncrease;
    public CardDefenseCategory DefenseCategory => CardDefenseCategory.Dodge;
    public override bool IsNegative => GetChanceMultiplier() < 1;
    /// <summary>
    /// Calculated on request and not stored: an increase of 0.5 at efficiency 1.2 gives 1.6. As
    /// efficiency is used here, the duration below is not scaled.
    /// </summary>
    public FP GetChanceMultiplier() => FP.One + Support!.DefenseRepeatingChanceIncrease * GetEfficiencyMultiplier();
    protected override void OnInit() => SetMaxAge(Support!.CardEffectDuration);
}

/// <summary>Heals once.</summary>
public sealed class InstantHeal : ImmediateStatusEffect
{
    public override void ApplyImmediateEffect()
    {
        // The perk value is a bonus on top of 1. A heal of 0.2 with a perk value of 0.5 and
        // efficiency 1.2 restores 0.2 * 1.5 * 1.2 = 0.36 of maximum health, and the flag true
        // keeps it within the maximum.
        var effectiveness = FP.One + Player.PerkController.EffectValues[PerkEffectValueKeys.HealEffectiveness];
        HealPlayer(Support!.HPEffectValue * effectiveness * GetEfficiencyMultiplier(), true);
    }
}

/// <summary>Ends whatever harms the fighter.</summary>
public sealed class ClearNegativeEffects : ImmediateStatusEffect
{
    /// <summary>
    /// Matches by IsNegative, so an effect that lowers one stat and raises another goes completely.
    /// </summary>
    public override void ApplyImmediateEffect() => Player.StatusEffectController.RemoveEffects(effect => effect.IsNegative);
}

/// <summary>Heals in small steps while the card is cast, and sets the duration of the cast.</summary>
public sealed class HealWhileCasting : IntervalStatusEffect
{
    FP healPercent;

    /// <summary>
    /// Ignores the config, so neither age nor a trigger ends it. It stays until it is removed
    /// explicitly, replaced by another of its class or cleaned up.
    /// </summary>
    public override StatusEffectExpirationTrigger ExpirationTriggers => StatusEffectExpirationTrigger.None;
    public override StatusEffectType StatusEffectType => StatusEffectType.Heal;
    public override bool IsNegative => false;
    /// <summary>
    /// In seconds. It comes straight from the card because MaxAge is not set for this effect.
    /// </summary>
    public FP CastingDuration => Support!.HPEffectDuration / 1000;

    protected override void OnInit()
    {
        SetInterval(Support!.HPEffectInterval);
        var effectiveness = Player.PerkController.EffectValues[PerkEffectValueKeys.HealEffectiveness];
        healPercent = Support.HPEffectValue * (FP.One + effectiveness * GetEfficiencyMultiplier());
    }

    protected override void PerformLogic() => HealPlayer(healPercent, true);
}

/// <summary>Adds health for a time. What damage has not used up is taken back at the end.</summary>
public sealed class ExtraHP : StatusEffect
{
    public override StatusEffectType StatusEffectType => StatusEffectType.IncreaseMaxHP;
    public override bool IsNegative => false;
    /// <summary>
    /// The part of the lent health that damage has not yet used up.
    /// </summary>
    public FP RemainingExtraHP { get; private set; }

    protected override void OnInit()
    {
        // The values of a defence card take precedence, and support values are read only without
        // them.
        var (share, duration) = Card?.DefenseParams is { } defense
            ? (defense.ExtraHP, defense.ExtraHPDuration) : (Support!.ExtraHP, Support.CardEffectDuration);
        SetMaxAge(duration);
        // The flag false lets health rise above its maximum. What HealPlayer returns is remembered
        // as the loan, so a dead fighter owes nothing.
        RemainingExtraHP = HealPlayer(share * GetEfficiencyMultiplier(), false);
    }

    /// <summary>
    /// Can fall below zero when a blow is larger than the loan, which is why OnRemoved checks the
    /// sign.
    /// </summary>
    public void DeductHP(FP damage) => RemainingExtraHP -= damage;

    public override void OnRemoved(bool isCleanUp)
    {
        base.OnRemoved(isCleanUp);
        // With 100 lent and 40 lost, 60 are taken back. With 130 lost, the rest is -30 and nothing
        // is taken.
        if (!isCleanUp && RemainingExtraHP.Raw > 0)
            Player.BattleController.TakeBackHP(RemainingExtraHP);
    }
}
