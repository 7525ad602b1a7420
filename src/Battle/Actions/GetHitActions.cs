/*
 * Plays the fighter's side of a hit as actions of the get-hit state. Each one reads what happened
 * from GetHitState when it starts and calls NextAction when it is done. The reaction and the
 * knockdown wait for an AnimationEnd event, while the stun watches the state until its flag drops.
 * A reaction that needs a kick also waits for OnStabKick, or for the attack to lose its kick. The
 * knockdown and the stun are skipped when ShouldPerformAction is false.
 */
namespace Quenvar.Lirra.Battle;

/// <summary>Shows what the hit, the grab or the parry did to the fighter.</summary>
public sealed class GetHit : PlayerBattleAction
{
    /// <summary>
    /// While this is set, the end of the animation is only noted in isReactionEnded; OnStabKick
    /// clears it and lets the action finish.
    /// </summary>
    bool isWaitingForKick;
    bool isReactionEnded;

    protected override void OnStart()
    {
        isWaitingForKick = GetHitState.RequireKick;
        isReactionEnded = false;
        // The first case that fits wins, so a deflected attacker that also has a HitInfo shows its
        // loss of balance and not the hit.
        if (GetHitState.IsRoundEnding)
            PlayRoundEnding();
        else if (GetHitState.NonInterruptibleGetHit != null)
            PlayGetHitAnimation(GetHitState.NonInterruptibleGetHit.Strength);
        else if (GetHitState.IsAttackDeflected)
            PlayAnimation(AnimationState.OffBalance, new() { Direction = GetHitState.OffBalanceDirection });
        else if (GetHitState.HitInfo != null)
            PlayGetHitAnimation(GetHitState.HitInfo, GetHitState.IsDefenseBreaking, GetHitState.IsDefenseBreaking);
        // A stun that came with an earlier hit; it has its own action.
        if (Animation.NextState == AnimationState.Stun ||
            (!GetHitState.IsRoundEnding && GetHitState is { HitInfo: null, NonInterruptibleGetHit: null, IsAttackDeflected: false }))
            NextAction();
    }

    /// <summary>
    /// Shows the real hit only if the killing source is Battle and a HitInfo exists; otherwise the
    /// fighter falls with a plain knockdown.
    /// </summary>
    void PlayRoundEnding()
    {
        var source = Player.BattleController.KillingSource;
        if (source == BattleTransactionSource.Battle && GetHitState.HitInfo != null)
            PlayGetHitAnimation(GetHitState.HitInfo, GetHitState.IsDefenseBreaking, GetHitState.IsDefenseBreaking);
        else
            PlayGetHitAnimation(HitStrength.Knockdown, IsKillingBlow);
    }

    public override void OnAnimationEvent(in AnimationEvent item)
    {
        if (item.EventType != AnimationEventType.AnimationEnd)
            return;
        if (isWaitingForKick)
            isReactionEnded = true;
        else
            NextAction();
    }

    /// <summary>An attacker that was interrupted does not kick any more.</summary>
    protected override void OnUpdate(FP deltaTime)
    {
        // Without this check a victim whose attacker lost its kick would wait here for a call that
        // does not come.
        if (isReactionEnded && isWaitingForKick && !Player.Other.PlayerBattleState.AttackState.IsAttackHasKick)
            OnStabKick();
    }

    public void OnStabKick()
    {
        if (!isWaitingForKick)
            return;
        // Cleared before the new animation plays, so that its AnimationEnd leads to NextAction and
        // a second kick does nothing.
        isWaitingForKick = false;
        PlayGetHitAnimation(HitStrength.StabEnd, IsKillingBlow);
    }
}

/// <summary>Lies on the floor for a while, then gets up.</summary>
public sealed class WaitForKnockdownDuration : PlayerBattleAction
{
    /// <summary>
    /// In milliseconds; used when the configured duration is zero or negative.
    /// </summary>
    const int DefaultDuration = 1500;

    FP elapsedDuration;
    bool isGettingUp;

    public override bool ShouldPerformAction => GetHitState.IsKnockedDownGetHit;
    public bool IsKnockdownEnded => IsRunning && isGettingUp;

    protected override void OnStart()
    {
        elapsedDuration = FP.Zero;
        isGettingUp = false;
        // A fighter that was hit on the floor gets up at once.
        if (GetHitState.HitInfo!.PreviousGetHitType?.Strength == HitStrength.Knockdown)
            GetUp();
        else
            Player.RoundStatistic.KnockdownsTaken++;
    }

    protected override void OnUpdate(FP deltaTime)
    {
        var duration = Player.Gameplay.Setup.Data.GameConfigLive.KnockdownDuration;
        // Turns seconds into milliseconds: a step of 0.02 s adds 20, so the default of 1500 is
        // reached after 1.5 s.
        elapsedDuration += deltaTime * 1000;
        if (!isGettingUp && elapsedDuration >= (duration.Raw > 0 ? duration : DefaultDuration))
            GetUp();
    }

    void GetUp()
    {
        // Set for a dead fighter too, which gets no animation and stays down. It also keeps
        // OnUpdate from calling GetUp again.
        isGettingUp = true;
        if (!Player.BattleController.IsDead)
            PlayGetHitAnimation(HitStrength.KnockdownEnd);
    }

    public override void OnAnimationEvent(in AnimationEvent item)
    {
        // The fall may end while the fighter still has to lie there, so an AnimationEnd counts
        // only once it is getting up.
        if (item.EventType == AnimationEventType.AnimationEnd && isGettingUp)
            NextAction();
    }
}

/// <summary>Stands dazed until the stun is over.</summary>
public sealed class WaitForStunEffectEnd : PlayerBattleAction
{
    public override bool ShouldPerformAction => GetHitState.IsGetHitStun;

    protected override void OnStart()
    {
        // A stun animation that already plays or comes next is left alone, so that the daze does
        // not start over.
        if (Animation.NextState != AnimationState.Stun && Animation.CurrentState != AnimationState.Stun && !IsKillingBlow)
            PlayAnimation(AnimationState.Stun, new() { Strength = HitStrength.StunLoop, LoopOnly = true });
    }

    protected override void OnUpdate(FP deltaTime)
    {
        if (!GetHitState.IsGetHitStun)
            NextAction();
    }
}
