/*
 * Holds the defences that avoid a blow instead of absorbing it. For a dodge and a step back, a
 * miss reported by the opponent's attack is the success: OnAttackMissed records it, lets the base
 * class look for the last blow and then tries to repeat the defence. DefendSafeRetreat builds on
 * the step back and runs through its own states, walking in, hitting and retreating. IsDodgeActive
 * and IsSteppingBack in DefenseState carry the result to the rest of the battle.
 */
namespace Quenvar.Lirra.Battle;

/// <summary>Dodges: blows that can be dodged miss the fighter for a part of the move.</summary>
public sealed class DefendDodge : BaseDefendAction
{
    public override bool ShouldPerformAction => Config.DefenseCategory == CardDefenseCategory.Dodge && !IsCustom;

    protected override void OnStart()
    {
        base.OnStart();
        // An animation without a DodgeStart event dodges from its first moment.
        DefenseState.IsDodgeActive = !Animation.IsEventExists(DefenseAnimation, AnimationEventType.DodgeStart);
    }

    public override void OnAnimationEvent(in AnimationEvent item)
    {
        base.OnAnimationEvent(item);
        if (item.EventType == AnimationEventType.DodgeStart)
            DefenseState.IsDodgeActive = true;
        if (item.EventType is not (AnimationEventType.DodgeEnd or AnimationEventType.AnimationEnd))
            return;
        DefenseState.IsDodgeActive = false;
        // After a dodge that avoided no blow, the built-in counter is not shown.
        if (item.EventType == AnimationEventType.DodgeEnd && IsCounterUnearned)
        {
            PlayAnimation(AnimationState.Idle);
            // The next update sees this flag and ends the action.
            DefenseState.IsDefenseAnimationEnded = true;
        }
    }

    public override void OnAttackMissed(BattleHitInfo hit)
    {
        DefenseState.OnDefenseSuccess();
        // Set before the base call, because TryNextAction there reads it when the blow was the
        // last.
        DefenseState.SetCounterAttacking(HasBuiltInCounter);
        base.OnAttackMissed(hit);
        DefenseState.TryRepeatDefense();
    }

    protected override void OnUpdate(FP deltaTime)
    {
        // The base update is not called, so the card's duration does not limit a dodge. An earned
        // built-in counter hands over at once, while its DefenseHit event may still be ahead; a
        // card with its own counter type does not leave by that condition.
        if ((DefenseState.IsCounterAttacking && Config.CounterAttackType == null) || DefenseState.IsDefenseAnimationEnded)
            NextAction();
    }

    protected override void OnEnd()
    {
        base.OnEnd();
        // A dodge that is cut short gets no DodgeEnd, so the flag is cleared here too.
        DefenseState.IsDodgeActive = false;
    }
}

/// <summary>Steps out of reach.</summary>
public class DefendStepBack : BaseDefendAction
{
    public override bool ShouldPerformAction => Config.DefenseCategory == CardDefenseCategory.StepBack && !IsCustom;

    /// <summary>Fits the move into the time that the card gives for the step, if it gives one.</summary>
    protected override FP AnimationSpeed => Params.TimeToCompleteAction.Raw > 0
        ? Animation.GetAnimationLength(DefenseAnimation) * 1000 / Params.TimeToCompleteAction : FP.One;

    protected override void OnStart()
    {
        // Starts the animation at AnimationSpeed: a move of 0.8 s with a TimeToCompleteAction of
        // 400 plays at 0.8 * 1000 / 400 = 2 times its speed.
        base.OnStart();
        DefenseState.SetIsNextCardConsumptionAllowed(Config.CancelAllowed);
        DefenseState.IsSteppingBack = true;
    }

    public override void OnAnimationEvent(in AnimationEvent item)
    {
        base.OnAnimationEvent(item);
        // The step ends with its animation, even if the opponent's attack is still running.
        if (item.EventType == AnimationEventType.AnimationEnd)
            NextAction();
    }

    public override void OnAttackMissed(BattleHitInfo hit)
    {
        DefenseState.OnDefenseSuccess();
        base.OnAttackMissed(hit);
        DefenseState.TryRepeatDefense();
    }
}

/// <summary>Near the opponent the fighter steps in, hits without damage and retreats; otherwise it only retreats.</summary>
public sealed class DefendSafeRetreat : DefendStepBack
{
    enum State { Forward, Hitting, Retreat }

    State state;

    public override bool ShouldPerformAction => Config.DefenseType == CardDefenseType.SafeRetreat;
    protected override FP AnimationSpeed => FP.One;

    protected override void OnStart()
    {
        // Has to run first: it plays the defence animation and sets IsSteppingBack, and Enter then
        // replaces both to suit the first state.
        base.OnStart();
        // Param1 is a factor of the block range and must parse as a number. Param2 names the
        // retreat's animation, with CreateDistance as the fallback.
        if (IsInRange(FP.Parse(Config.Param1) * BattleRange.BlockRange))
            Enter(State.Forward, AnimationState.WalkForward);
        else
            Enter(State.Retreat, CardDefenseType.FromString(Config.Param2)?.AnimationState ?? AnimationState.CreateDistance);
    }

    void Enter(State next, AnimationState animation)
    {
        state = next;
        DefenseState.IsSteppingBack = next == State.Retreat;
        PlayAnimation(animation);
    }

    protected override void OnUpdate(FP deltaTime)
    {
        base.OnUpdate(deltaTime);
        // The walk stops at a share of the attack range, where the defence animation takes over.
        if (state == State.Forward && IsInRange(Animation.GetAttackRange(DefenseAnimation) * Range.StopRangePercent))
            Enter(State.Hitting, DefenseAnimation);
    }

    public override void OnAnimationEvent(in AnimationEvent item)
    {
        // The base class ends the action at any AnimationEnd, whichever state it comes in.
        base.OnAnimationEvent(item);
        if (item.EventType != AnimationEventType.DefenseHit || state != State.Hitting)
            return;
        // The opponent may have moved since the hit began. Out of range no blow is passed on, but
        // the retreat follows all the same.
        if (IsInRange(Animation.GetAttackRange(DefenseAnimation)))
        {
            // A fresh hit info without damage must be in place before Attack; the blow counts as
            // the last one.
            Player.BattleController.PrepareAttackHitInfo(zeroDamage: true);
            Player.BattleController.Attack(item.Direction, true, item.AttackType);
        }
        // Set without Enter, which would start another animation: the running one continues
        // through the retreat.
        state = State.Retreat;
        DefenseState.IsSteppingBack = true;
    }
}
