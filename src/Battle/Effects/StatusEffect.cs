/*
 * Holds the base classes of the status effects and the rules for their lifetime. An effect is
 * created, set up once by Init and then handed to the controller, which calls Update with the
 * passed time and OnAttack after attacks. The effect only reports whether its time is up or a
 * trigger matches, and the controller does the removing. Immediate effects act once instead, and
 * interval effects do their work from UpdateLogic.
 */
namespace Quenvar.Lirra.Battle;

/// <summary>The events that end a status effect.</summary>
[Flags]
public enum StatusEffectExpirationTrigger { None = 0, GetHit = 1, Attack = 2, Duration = 4, CardEnd = 8, UseCard = 16 }

/// <summary>Something that changes a fighter for a while.</summary>
public abstract class StatusEffect(StatusEffectExpirationTrigger defaultExpirationTriggers = StatusEffectExpirationTrigger.Duration)
{
    /// <summary>The fighter who carries it.</summary>
    public PlayerController Player { get; private set; } = null!;

    /// <summary>The card that caused it; null for effects of perks.</summary>
    public PlayerBattleCard? Card { get; private set; }
    public ConfiguredCardEffect? Config { get; private set; }
    public FP Age { get; private set; }
    public FP MaxAge { get; private set; }
    public int RemainingAttackCount { get; protected set; }
    public bool IsActive { get; private set; }

    /// <summary>
    /// Triggers in the config replace the defaults and are not added to them. If the config names
    /// only CardEnd, an effect that normally ends by Duration no longer ends by age. None in the
    /// config means the defaults apply.
    /// </summary>
    public virtual StatusEffectExpirationTrigger ExpirationTriggers =>
        Config is { ExpirationTriggers: not StatusEffectExpirationTrigger.None } ? Config.ExpirationTriggers : defaultExpirationTriggers;
    public abstract bool IsNegative { get; }

    /// <summary>How it is shown.</summary>
    public virtual StatusEffectType? StatusEffectType => null;

    protected GameDataCardSupportParams? Support => Card?.SupportParams;
    protected PlayerController Opponent => Player.Other;

    public void Init(PlayerController player, PlayerBattleCard? card, ConfiguredCardEffect? config)
    {
        // These three come first because ShouldApply, ExpirationTriggers and OnInit may read them.
        Player = player;
        Card = card;
        Config = config;
        IsActive = ShouldApply();
        // Set before OnInit so that a subclass can raise the count there. Without the Attack
        // trigger it starts at 0.
        RemainingAttackCount = ExpirationTriggers.HasFlag(StatusEffectExpirationTrigger.Attack) ? Math.Max(1, RemainingAttackCount) : 0;
        OnInit();
    }

    /// <summary>Sets how long and how strong it is.</summary>
    protected virtual void OnInit() { }

    public virtual bool ShouldApply() => true;

    /// <summary>When a round is cleaned up, the effect ends without consequences.</summary>
    public virtual void OnRemoved(bool isCleanUp) => IsActive = false;

    protected virtual void UpdateLogic() { }

    public void Update(FP deltaTime)
    {
        Age += deltaTime;
        // An effect that expires in this step does no more work in it.
        if (!IsDurationExpired())
            UpdateLogic();
    }

    public bool IsDurationExpired() => ExpirationTriggers.HasFlag(StatusEffectExpirationTrigger.Duration) && Age >= MaxAge;
    /// <summary>
    /// HasFlag is true for None whatever the triggers are, so pass a real trigger.
    /// </summary>
    public bool IsTriggerMatched(StatusEffectExpirationTrigger trigger) => ExpirationTriggers.HasFlag(trigger);
    public void OnAttack() => RemainingAttackCount = Math.Max(0, RemainingAttackCount - 1);
    /// <summary>
    /// Card data is in milliseconds while Age counts seconds: 2500 becomes 2.5.
    /// </summary>
    public void SetMaxAge(FP milliseconds) => MaxAge = milliseconds / 1000;

    /// <summary>
    /// Returns the result of the health change, or zero for a dead fighter, who is not healed.
    /// </summary>
    protected FP HealPlayer(FP percentOfMaxHP, bool checkMaxHP) => Player.BattleController.IsDead ? FP.Zero
        : Player.BattleController.AddHPPercentage(percentOfMaxHP, BattleTransactionSource.StatusEffect, checkMaxHP);

    protected void DamagePlayer(FP damage) => Player.BattleController.ReduceHP(damage, BattleTransactionSource.StatusEffect);

    /// <summary>A tournament may make support cards stronger.</summary>
    protected FP GetEfficiencyMultiplier() => Support == null ? FP.One : Player.Gameplay.TourSpecialMode.SupportEfficiencyMultiplier;

    internal void Describe(StateTrail trail)
    {
        trail.Add(GetType().Name, Age);
        trail.Add("MaxAge", MaxAge);
        trail.Add("Attacks", RemainingAttackCount);
    }
}

/// <summary>Acts once, when it is applied, and is never kept.</summary>
public abstract class ImmediateStatusEffect() : StatusEffect(StatusEffectExpirationTrigger.None)
{
    /// <summary>
    /// Sealed and without regard to the config, as an effect that is never stored has nothing to
    /// expire.
    /// </summary>
    public sealed override StatusEffectExpirationTrigger ExpirationTriggers => StatusEffectExpirationTrigger.None;
    public override bool IsNegative => false;
    public abstract void ApplyImmediateEffect();
}

/// <summary>Acts repeatedly, first after one interval.</summary>
public abstract class IntervalStatusEffect : StatusEffect
{
    FP interval;
    FP nextExecutionTime;

    protected void SetInterval(FP milliseconds)
    {
        interval = nextExecutionTime = milliseconds / 1000;
        Check.That(interval.Raw > 0, "Interval need to be greater than 0, zero interval won't execute logic");
    }

    protected override void UpdateLogic()
    {
        // Catches up after a long step: with an interval of 0.5, an age of 1.2 runs the work for
        // 0.5 and 1.0. The comparison is strict, so a run due exactly at the end of the duration
        // is dropped. The interval check prevents an endless loop at zero.
        for (; nextExecutionTime < Age && interval.Raw > 0; nextExecutionTime += interval)
            PerformLogic();
    }

    protected abstract void PerformLogic();
}
