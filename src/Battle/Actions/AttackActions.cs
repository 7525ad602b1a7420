/*
 * Turns the events of an attack's animation into blows. HitStart opens a window, each update then
 * tests range and dodge until the blow lands, and HitEnd closes the window and tells the
 * opponent's defence about a miss. Attack adds the attack phases and the fail animations,
 * AttackShank starts the attack only once its grab succeeds, and CounterAttack lands its one blow
 * without a range test. The hit info of the BattleController must exist before a window opens.
 */
namespace Quenvar.Lirra.Battle;

/// <summary>
/// An attack. Events of its animation open and close the windows in which a blow can land; each window lands one blow at
/// most.
/// </summary>
public abstract class BaseAttackAction : PlayerBattleAction
{
    AnimationEvent window;
    bool isWindowOpen;
    bool didHit;
    bool isDodgeShown;

    /// <summary>The first blow has landed, so the following ones land at any distance.</summary>
    bool isGuaranteedHit;

    protected abstract AnimationState AttackAnimation { get; }
    protected virtual void OnLastHitEnded() { }
    protected virtual void OnLastHitHit() { }

    protected override void OnStart()
    {
        BattleState.SetIsHitting(true);
        // The other two flags are read only while a window is open, and OnHitStart resets them for
        // each window.
        isGuaranteedHit = isWindowOpen = false;
        if (AttackAnimation != AnimationState.None)
            PlayAnimation(AttackAnimation);
    }

    public override void OnAnimationEvent(in AnimationEvent item)
    {
        switch (item.EventType)
        {
            case AnimationEventType.HitStart:
                OnHitStart(item);
                break;
            case AnimationEventType.HitEnd:
                OnHitEnd();
                break;
            case AnimationEventType.AnimationEnd:
                NextAction();
                break;
            case AnimationEventType.StabKick:
                Player.Other.PlayerBattleState.GetHitState.OnStabKick();
                break;
        }
    }

    protected override void OnUpdate(FP deltaTime)
    {
        if (!isWindowOpen || didHit || !(isGuaranteedHit || IsInRange(window.Range)))
            return;
        // A dodge does not close the window: if it ends before HitEnd, a later update can still
        // land the blow. The dodge is announced once per window.
        if (!IsEnemyDodging)
        {
            OnHit();
        }
        else if (!isDodgeShown)
        {
            isDodgeShown = true;
            Player.Other.RaiseDodged();
        }
    }

    bool IsEnemyDodging => Player.Other.PlayerBattleState.DefenseState.IsDodgeActive && CurrentCard!.ActionsConfig.Dodgeable;

    void OnHitStart(in AnimationEvent item)
    {
        window = item;
        isWindowOpen = true;
        didHit = isDodgeShown = false;
        // The index counts windows, so a blow that misses advances it too.
        Player.BattleController.AttackHitInfo!.IncreaseHitIndex();
    }

    void OnHit()
    {
        didHit = isGuaranteedHit = true;
        Player.BattleController.Attack(window.Direction, window.IsLastHit, window.AttackType);
        if (window.IsLastHit)
            OnLastHitHit();
        BattleState.OnAttackHit();
    }

    protected void OnHitEnd()
    {
        // CancelAttackAnimation may have closed the window already. Without this test, a HitEnd
        // after that would report the same miss twice.
        if (!isWindowOpen)
            return;
        isWindowOpen = false;
        if (window.IsLastHit)
        {
            BattleState.SetLastHitDone();
            OnLastHitEnded();
        }
        if (!didHit)
            Player.Other.PlayerBattleState.DefenseState.OnAttackMissed(Player.BattleController.AttackHitInfo!);
    }

    /// <summary>Lands a blow at any distance.</summary>
    protected void HitAtOnce(in AnimationEvent item)
    {
        // Marking the blow as the last makes OnHitEnd report the last hit as done. OnHit has set
        // didHit by then, so no miss is reported.
        OnHitStart(item with { IsLastHit = true });
        OnHit();
        OnHitEnd();
    }

    protected override void OnEnd() => BattleState.SetIsHitting(false);
}

/// <summary>Every attack but the shank.</summary>
public class Attack : BaseAttackAction
{
    bool isLastHitHit;
    bool isFailureHandled;

    /// <summary>
    /// Also true without a card or without an attack type, since null differs from Shank.
    /// </summary>
    public override bool ShouldPerformAction => CurrentCard?.ActionsConfig.AttackType != CardAttackType.Shank;
    protected override AnimationState AttackAnimation => CurrentCard?.ActionsConfig.AttackType?.AnimationState ?? AnimationState.None;

    protected override void OnStart()
    {
        base.OnStart();
        isLastHitHit = isFailureHandled = false;
        // A shank reports its start later, from AttackShank, and only if the grab succeeds.
        if (AttackAnimation != AnimationState.Shank)
            AttackState.OnAttackStarted();
    }

    protected override void OnLastHitHit() => isLastHitHit = true;

    protected override void OnLastHitEnded()
    {
        // Reached both when the window closes and from OnUpdate; outside the Hitting phase the
        // call is dropped.
        if (AttackState.CurrentPhase == AttackPhase.Hitting)
            AttackState.OnLastHitEnded();
    }

    protected override void OnUpdate(FP deltaTime)
    {
        // Must run first, so that a last blow landing in this update ends the Hitting phase in the
        // same update, without waiting for HitEnd.
        base.OnUpdate(deltaTime);
        if (AttackState.CurrentPhase == AttackPhase.Hitting && isLastHitHit)
        {
            OnLastHitEnded();
        }
        else if (AttackState.CurrentPhase == AttackPhase.Ending && !isFailureHandled)
        {
            // The attack is judged once, at the first update that finds the Ending phase.
            isFailureHandled = true;
            if (IsFailure)
                CancelAttackAnimation();
        }
    }

    /// <summary>Whether the fail animation ends the attack: a kick that was avoided, or a downward strike that was not special.</summary>
    bool IsFailure
    {
        get
        {
            // Avoided means that the last blow never landed, or that it landed on a successful
            // defence. A blocked attack that has no kick and is no downward strike therefore does
            // not fail, while a downward strike that lands undefended still fails unless it is
            // special.
            var isAvoided = !isLastHitHit || Player.Other.PlayerBattleState.DefenseState.IsDefenseSuccess;
            return (isAvoided && AttackState.IsAttackHasKick) ||
                (CurrentCard!.ActionsConfig.AttackType == CardAttackType.DownwardStrike &&
                    (isAvoided || !Player.BattleController.AttackHitInfo!.IsSpecialAttack));
        }
    }

    protected void CancelAttackAnimation()
    {
        // Closes an open window first, so that the opponent's defence hears of the miss before the
        // fail animation takes over.
        OnHitEnd();
        var fail = AnimationModifiers.GetFailState(AttackAnimation);
        PlayAnimation(fail);
        // Idle as the fail state leaves no fail animation to wait for, so the action ends here;
        // otherwise AnimationEnd ends it.
        if (fail == AnimationState.Idle)
            NextAction();
    }
}

/// <summary>Grabs the opponent before it strikes. A dodge or a parry prevents the grab, a block does not.</summary>
public sealed class AttackShank : Attack
{
    /// <summary>
    /// The exact opposite of Attack's test, so a card suits one of the two and never both.
    /// </summary>
    public override bool ShouldPerformAction => !base.ShouldPerformAction;

    public override void OnAnimationEvent(in AnimationEvent item)
    {
        base.OnAnimationEvent(item);
        if (item.EventType != AnimationEventType.GrabPoint)
            return;
        if (CanGrab)
        {
            AttackState.OnAttackStarted();
            Player.Other.BattleController.OnGrabbed(Player.BattleController.AttackHitInfo!.GetHitType);
        }
        else
        {
            // A missed grab never called OnAttackStarted; it only closes the window and plays the
            // fail animation.
            CancelAttackAnimation();
        }
    }

    bool CanGrab => IsInRange(Animation.GetAttackRange(AnimationState.Shank)) &&
        Player.Other.PlayerBattleState.DefenseState is { IsDodgeActive: false, IsParryActive: false };
}

/// <summary>The counter attack after a successful defence: one blow that always lands.</summary>
public sealed class CounterAttack : BaseAttackAction
{
    CardAttackType? CounterType => CurrentCard?.ActionsConfig.CounterAttackType;

    /// <summary>
    /// Without a counter type the blow has to come from the defence's own animation, so that
    /// animation must still be running.
    /// </summary>
    public override bool ShouldPerformAction => DefenseState.IsCounterAttacking &&
        (CounterType != null || !DefenseState.IsDefenseAnimationEnded);
    protected override AnimationState AttackAnimation => CounterType?.AnimationState ?? AnimationState.None;

    protected override void OnStart()
    {
        base.OnStart();
        DefenseState.IsNextCardSelectionAllowed = false;
        // A counter with its own animation waits for that animation's events. Otherwise the
        // DefenseHit event may have passed before this action began; BaseDefendAction stored it,
        // and it is struck now because it will not come again.
        if (CounterType != null)
            DefenseState.IsDefenseAnimationEnded = false;
        else if (DefenseState.CounterAttackEvent is { } missed)
            Strike(missed);
    }

    public override void OnAnimationEvent(in AnimationEvent item)
    {
        if (item.EventType is AnimationEventType.HitStart or AnimationEventType.DefenseHit)
            Strike(item);
        else if (item.EventType == AnimationEventType.AnimationEnd && item.State != AnimationState.GetHit)
            NextAction();
    }

    void Strike(in AnimationEvent item)
    {
        // Needs to come before HitAtOnce, which advances the hit index of this info.
        Player.BattleController.PrepareAttackHitInfo();
        HitAtOnce(item);
        NextAction();
    }
}
