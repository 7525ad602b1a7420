/*
 * Holds what struck the fighter and plays the reaction to it. The controller first stores the
 * cause with OnGetHit, OnAttackDeflected or OnNonInterruptibleGetHit, and only then calls
 * GoToState. If the state is already running, that call ends it first, so isResetSkipping saves
 * the new cause from the Reset of the old run.
 */
namespace Quenvar.Lirra.Battle;

/// <summary>Reacts to a hit, a grab, a parry or a stun, which is stored before the state starts.</summary>
public sealed class PlayerStateGetHit : PlayerBattleState
{
    readonly WaitForKnockdownDuration waitForKnockdown;

    /// <summary>Keeps the stored hit when the running state is restarted for it.</summary>
    bool isResetSkipping;
    /// <summary>
    /// Concerns the blow stored last, unlike the private field of the same name in the base class,
    /// which concerns the fighter's own attack.
    /// </summary>
    bool isLastHitDone;

    public PlayerStateGetHit(PlayerBattleStateController controller) : this(controller, new()) { }

    /// <summary>
    /// Takes the wait action as a parameter so that the action list and the field share one
    /// instance, which IsKnockedDown asks.
    /// </summary>
    PlayerStateGetHit(PlayerBattleStateController controller, WaitForKnockdownDuration wait)
        : base(controller, PlayerBattleStateTypes.GetHit, new GetHit(), wait, new WaitForStunEffectEnd()) => waitForKnockdown = wait;

    public BattleHitInfo? HitInfo { get; private set; }
    public bool IsDefenseBreaking { get; private set; }
    public bool IsAttackDeflected { get; private set; }
    public HitDirection OffBalanceDirection { get; private set; } = HitDirection.None;
    public bool IsRoundEnding { get; private set; }
    public Stun? StunEffect { get; private set; }

    /// <summary>Skips the start of the stun animation.</summary>
    public bool ShouldSkipStunStart { get; set; }

    /// <summary>A grab; no other hit interrupts it.</summary>
    public CardGetHitType? NonInterruptibleGetHit { get; private set; }

    public bool RequireKick => HitInfo?.GetHitType == CardGetHitType.Stab;
    public bool IsKnockedDownGetHit => HitInfo?.GetHitType?.Strength == HitStrength.Knockdown;
    public bool IsKnockedDown => IsRunning && IsKnockedDownGetHit && !waitForKnockdown.IsKnockdownEnded;
    public bool IsGetHitStun => StunEffect?.IsActive == true;

    public void OnGetHit(BattleHitInfo hit, bool defenseBreaking)
    {
        // Read before Clear wipes both fields. A grab outlives its hits up to and including the
        // one marked as last; the hit after that drops it and can interrupt again.
        var grab = isLastHitDone ? null : NonInterruptibleGetHit;
        Clear();
        IsDefenseBreaking = defenseBreaking;
        HitInfo = hit;
        StunEffect = Player.StatusEffectController.GetEffect<Stun>();
        NonInterruptibleGetHit = grab;
        isLastHitDone = hit.IsLastHit;
        isResetSkipping = IsRunning;
    }

    public void OnAttackDeflected(HitDirection direction)
    {
        Clear();
        OffBalanceDirection = direction;
        IsAttackDeflected = true;
        isResetSkipping = IsRunning;
    }

    public void OnNonInterruptibleGetHit(CardGetHitType type)
    {
        Clear();
        NonInterruptibleGetHit = type;
        isResetSkipping = IsRunning;
    }

    protected override void OnStarting()
    {
        if (!Player.BattleController.IsDead)
            return;
        // Death overrides a grab, so the guard in GoToState no longer protects this reaction.
        NonInterruptibleGetHit = null;
        IsRoundEnding = true;
    }

    /// <summary>The attacker kicks the fighter to free the weapon.</summary>
    public void OnStabKick() => (CurrentAction as GetHit)?.OnStabKick();

    protected override void Reset()
    {
        base.Reset();
        // Skips one Reset only, so the next normal end clears the cause.
        if (!isResetSkipping)
            Clear();
        isResetSkipping = false;
    }

    internal void Clear()
    {
        HitInfo = null;
        IsDefenseBreaking = IsAttackDeflected = IsRoundEnding = ShouldSkipStunStart = isLastHitDone = false;
        OffBalanceDirection = HitDirection.None;
        StunEffect = null;
        NonInterruptibleGetHit = null;
    }
}
