/*
 * Runs the defence of a card from its start to the handover to the next action. BaseDefendAction
 * plays the animation, times the defence and collects the opponent's blows through OnGetHit and
 * OnAttackMissed; block and parry decide when the defence becomes active and what a defended blow
 * causes. The actions share DefenseState: its counter, repeat and animation flags decide whether a
 * counter attack, DefenseRepeating or WaitForDefendAnimationEnd has anything to do. TryNextAction
 * is the guarded way out, NextAction the unconditional one.
 */
namespace Quenvar.Lirra.Battle;

/// <summary>Plays a defence card, keeps the defence active for its duration, and ends once the opponent's attack is over.</summary>
public abstract class BaseDefendAction : PlayerBattleAction
{
    FP defendingDuration;
    FP defendedTime;
    bool isGetHitPlaying;
    bool isLastHitDone;

    protected CardActionsConfig Config => CurrentCard!.ActionsConfig;
    protected GameDataCardDefenseParams Params => CurrentCard!.DefenseParams!;
    /// <summary>
    /// The block, parry, dodge and step back actions exclude these two types, whatever their
    /// category, so that only their own classes perform them.
    /// </summary>
    protected bool IsCustom => Config.DefenseType == CardDefenseType.SafeApproach || Config.DefenseType == CardDefenseType.SafeRetreat;
    protected AnimationState DefenseAnimation => Config.DefenseType?.AnimationState ?? AnimationState.None;

    /// <summary>The counter attack is part of the defence's own animation.</summary>
    protected bool HasBuiltInCounter { get; private set; }
    /// <summary>
    /// The animation would go on to show a counter, but no blow was defended to earn it and the
    /// card has no counter of its own.
    /// </summary>
    protected bool IsCounterUnearned => HasBuiltInCounter && !DefenseState.IsCounterAttacking && Config.CounterAttackType == null;
    /// <summary>
    /// The card gives milliseconds, the updates count seconds: 1500 becomes 1.5.
    /// </summary>
    protected virtual FP DefenseDuration => Params.DefenseDuration / 1000;
    protected virtual HitDirection DefenseDirection => HitDirection.None;
    protected virtual FP AnimationSpeed => FP.One;
    protected virtual bool IsAutoDeactivate => true;

    /// <summary>A blocked hit plays a reaction, after which the defence animation starts again.</summary>
    protected virtual bool ReactsToHits => false;

    protected override void OnStart()
    {
        defendingDuration = DefenseDuration;
        defendedTime = FP.Zero;
        isGetHitPlaying = isLastHitDone = false;
        // A DefenseHit event in the animation is what marks a built-in counter.
        HasBuiltInCounter = Animation.IsEventExists(DefenseAnimation, AnimationEventType.DefenseHit);
        PlayDefenseAnimation();
    }

    void PlayDefenseAnimation() => PlayAnimation(DefenseAnimation, new() { SpeedRatio = AnimationSpeed, Direction = DefenseDirection });

    protected override void OnUpdate(FP deltaTime)
    {
        // With a secondary state present, the hit reaction is given up at once and the defence
        // animation plays again, without waiting for the end of GetHit.
        if (isGetHitPlaying && BattleState.Controller.SecondaryState != null)
        {
            isGetHitPlaying = false;
            PlayDefenseAnimation();
        }
        // Time counts only while the block is active and no counter attack runs, so the lead-in of
        // the animation does not shorten the defence.
        if (!IsAutoDeactivate || !DefenseState.IsBlockActive || DefenseState.IsCounterAttacking)
            return;
        defendedTime += deltaTime;
        if (defendedTime >= defendingDuration)
            DeactivateDefense();
    }

    protected virtual void DeactivateDefense()
    {
        DefenseState.DeactivateDefense();
        TryNextAction();
    }

    protected void TryNextAction()
    {
        // Several events lead here, in any order, and the last one needed passes the test. A hit
        // reaction holds the action back. An active block also stays after the opponent's last
        // blow, until its time is up, unless a counter attack has been earned.
        if (IsRunning && !isGetHitPlaying && (!DefenseState.IsBlockActive || (isLastHitDone && DefenseState.IsCounterAttacking)))
            NextAction();
    }

    /// <summary>A hit on the active block.</summary>
    public void OnGetHit(BattleHitInfo hit)
    {
        if (ReactsToHits)
        {
            PlayGetHitAnimation(hit, isBlocking: true, defenseBreaking: false);
            // Set before OnDefenseSuccess, which can reach TryNextAction: the action then waits
            // for the reaction to finish.
            isGetHitPlaying = true;
        }
        DefenseState.OnDefenseSuccess();
        OnDefenseSuccess(hit);
        DefenseState.TryRepeatDefense();
    }

    protected virtual void OnDefenseSuccess(BattleHitInfo hit) => OnHitDone(hit);

    /// <summary>A blow of the opponent missed.</summary>
    public virtual void OnAttackMissed(BattleHitInfo hit) => OnHitDone(hit);

    void OnHitDone(BattleHitInfo hit)
    {
        if (hit.IsLastHit)
            OnLastHit();
    }

    protected void OnLastHit()
    {
        // A deflected blow counts as the last one, so the real last blow may still follow; only
        // the first call has an effect.
        if (isLastHitDone)
            return;
        isLastHitDone = true;
        TryNextAction();
    }

    public override void OnAnimationEvent(in AnimationEvent item)
    {
        if (item.EventType == AnimationEventType.DefenseHit)
        {
            // Kept for CounterAttack, which may start only after this event has passed.
            DefenseState.CounterAttackEvent = item;
        }
        else if (item.EventType == AnimationEventType.AnimationEnd)
        {
            // Only the defence's own animation sets the flag. The end of a hit reaction instead
            // retries the handover that it held back.
            if (item.State != AnimationState.GetHit)
            {
                DefenseState.IsDefenseAnimationEnded = true;
                return;
            }
            isGetHitPlaying = false;
            TryNextAction();
        }
    }

    protected override void OnEnd() => DefenseState.DeactivateDefense();
}

/// <summary>Reduces damage for a time. The next card may end it.</summary>
public class DefendBlock : BaseDefendAction
{
    bool isActivated;
    FP durationBeforeMove;

    public override bool ShouldPerformAction => Config.DefenseCategory == CardDefenseCategory.Block && !IsCustom;
    protected override bool ReactsToHits => true;
    /// <summary>
    /// The perk's value is added after the division by 1000, so it counts in seconds.
    /// </summary>
    protected override FP DefenseDuration => base.DefenseDuration + Player.PerkController.EffectValues[PerkEffectValueKeys.BlockDuration];

    protected override void OnStart()
    {
        base.OnStart();
        isActivated = false;
        // An animation without a BlockStart event blocks from its first moment.
        if (!Animation.IsEventExists(DefenseAnimation, AnimationEventType.BlockStart))
            ActivateBlock();
    }

    public override void OnAnimationEvent(in AnimationEvent item)
    {
        base.OnAnimationEvent(item);
        // The animation can be played again after a hit. Without the flag, its second BlockStart
        // would reset the movement delay and activate the defence anew.
        if (item.EventType == AnimationEventType.BlockStart && !isActivated)
            ActivateBlock();
    }

    void ActivateBlock()
    {
        isActivated = true;
        durationBeforeMove = FP.Zero;
        DefenseState.ActivateDefense(Params.DamageReduction);
        // Without a delay the next card may be used at once; otherwise OnUpdate allows it when the
        // delay has passed.
        DefenseState.SetIsNextCardConsumptionAllowed(Config.MovementDelay.Raw == 0);
    }

    protected override void OnUpdate(FP deltaTime)
    {
        base.OnUpdate(deltaTime);
        // The base update may have ended the action when the defence ran out.
        if (!IsRunning || !isActivated)
            return;
        durationBeforeMove += deltaTime;
        if (!DefenseState.IsNextCardConsumptionAllowed && durationBeforeMove >= Config.MovementDelay)
            DefenseState.SetIsNextCardConsumptionAllowed(true);
        // A waiting card ends the block, unless it attacks beside it.
        if (DefenseState is { IsBlockActive: true, IsCounterAttacking: false } && BattleState.Controller.NextCard is { } next
            && PlayerBattleStateController.GetCardStateType(next) != PlayerBattleStateTypes.AttackWhileBlock)
            DeactivateDefense();
    }

    protected override void OnDefenseSuccess(BattleHitInfo hit)
    {
        var hasCounter = Config.CounterAttackType != null;
        // Must be set before OnLastHit, whose way to the next action depends on it while the block
        // is active.
        DefenseState.SetCounterAttacking(hasCounter);
        if (!hasCounter)
        {
            base.OnDefenseSuccess(hit);
            return;
        }
        Player.Other.BattleController.OnAttackDeflected(Config.OffBalanceDirection ?? HitDirection.Down);
        // The blow counts as the last even if more were to come: blocking the first of three blows
        // already leads to the counter.
        OnLastHit();
    }

    protected override void OnEnd()
    {
        base.OnEnd();
        // Leaves WaitForDefendAnimationEnd nothing to wait for, so a block does not play its
        // animation to the end.
        DefenseState.IsDefenseAnimationEnded = true;
    }
}

/// <summary>A block that walks forward until the opponent is in range or a hit was blocked. It never ends during an attack.</summary>
public sealed class DefendSafeApproach : DefendBlock
{
    FP stopDistance;

    public override bool ShouldPerformAction => Config.DefenseType == CardDefenseType.SafeApproach;
    protected override bool IsAutoDeactivate => false;

    protected override void OnStart()
    {
        // Param1 is a factor of the block range and must parse as a number; the result is never
        // below the default range.
        stopDistance = FPMath.Max(FP.Parse(Config.Param1) * BattleRange.BlockRange, BattleRange.DefaultRange);
        base.OnStart();
    }

    protected override void OnUpdate(FP deltaTime)
    {
        base.OnUpdate(deltaTime);
        // The base update can already have ended the action, for instance for a waiting card. The
        // opponent's IsHitting stays set from the start to the end of its attack action, which
        // keeps the block up between blows.
        if (IsRunning && !Player.Other.PlayerBattleState.IsHitting && (DefenseState.IsDefenseSuccess || IsInRange(stopDistance)))
            DeactivateDefense();
    }
}

/// <summary>Deflects a blow in a short window around the middle of the move, and puts the attacker off balance.</summary>
public sealed class DefendParry : BaseDefendAction
{
    FP effectiveStartTime;
    FP currentTime;
    bool isActivated;

    public override bool ShouldPerformAction => Config.DefenseCategory == CardDefenseCategory.Parry && !IsCustom;

    /// <summary>The side the opponent strikes from.</summary>
    protected override HitDirection DefenseDirection
    {
        get
        {
            var enemy = Player.Other;
            var attack = enemy.PlayerBattleState.IsAttacking ? enemy.BattleController.AttackHitInfo?.AttackType : null;
            var blow = attack == null ? null : enemy.AnimationController.GetEvent(attack.AnimationState, AnimationEventType.HitStart);
            // Without an attack, or for a blow from the middle or without a direction, the parry
            // goes to the right.
            return blow?.Direction is { } direction and not (HitDirection.Middle or HitDirection.None) ? direction : HitDirection.Right;
        }
    }

    /// <summary>Seconds from the start of the move to the opening of its window.</summary>
    public static FP GetEffectiveStartTime(AnimationController animation, PlayerBattleCard card) =>
        animation.GetEventTime(card.ActionsConfig.DefenseType!.AnimationState, AnimationEventType.ParryMidpoint)
            - card.DefenseParams!.DefenseDuration * FP.Half / 1000;

    /// <summary>
    /// With the midpoint at 0.5 s and a duration of 400, the window opens at 0.5 - 0.2 = 0.3 s and
    /// closes at 0.3 + 0.4 = 0.7 s.
    /// </summary>
    public static FP GetEffectiveEndTime(AnimationController animation, PlayerBattleCard card) =>
        GetEffectiveStartTime(animation, card) + card.DefenseParams!.DefenseDuration / 1000;

    protected override void OnStart()
    {
        base.OnStart();
        effectiveStartTime = GetEffectiveStartTime(Animation, CurrentCard!);
        currentTime = FP.Zero;
        isActivated = false;
    }

    protected override void OnUpdate(FP deltaTime)
    {
        base.OnUpdate(deltaTime);
        currentTime += deltaTime;
        // The start can be negative when half the duration exceeds the midpoint; the parry is then
        // active from the first update.
        if (isActivated || currentTime < effectiveStartTime)
            return;
        isActivated = true;
        DefenseState.ActivateDefense(FP.One);
    }

    public override void OnAnimationEvent(in AnimationEvent item)
    {
        base.OnAnimationEvent(item);
        if (item.EventType is not (AnimationEventType.ParryEnd or AnimationEventType.AnimationEnd))
            return;
        DeactivateDefense();
        // Called directly, because this class's DeactivateDefense does not move on by itself. When
        // the window's time runs out, the move therefore plays on until ParryEnd or AnimationEnd.
        NextAction();
    }

    /// <summary>After a parry that met no blow, the move ends before its built-in counter.</summary>
    protected override void DeactivateDefense()
    {
        if (!DefenseState.IsParryActive)
            return;
        // Setting the flag spares WaitForDefendAnimationEnd the rest of the animation, which holds
        // the counter.
        if (IsCounterUnearned)
            DefenseState.IsDefenseAnimationEnded = true;
        DefenseState.DeactivateDefense();
    }

    protected override void OnDefenseSuccess(BattleHitInfo hit)
    {
        var side = Animation.CurrentStateParams.Direction;
        // The card's direction goes first, then the side that the parry was played to. A parry
        // played downward pushes the attacker to the left.
        var offBalance = Config.OffBalanceDirection ?? (side == HitDirection.Down ? HitDirection.Left : side);
        Player.Other.BattleController.OnAttackDeflected(offBalance);
        // Comes before OnLastHit, so that TryNextAction already sees the counter attack.
        DefenseState.SetCounterAttacking(HasBuiltInCounter);
        OnLastHit();
    }
}

/// <summary>Ends the state, which starts again with the same card.</summary>
public sealed class DefenseRepeating : PlayerBattleAction
{
    public override bool ShouldPerformAction => DefenseState.IsDefenseRepeating;
    protected override void OnStart() => DefenseState.EndState(true);
}

/// <summary>Waits for the end of the defence animation.</summary>
public sealed class WaitForDefendAnimationEnd : PlayerBattleAction
{
    public override bool ShouldPerformAction => !DefenseState.IsDefenseAnimationEnded;
    protected override void OnStart() { }

    /// <summary>
    /// Starts no animation of its own and only listens for the end of the running one.
    /// </summary>
    public override void OnAnimationEvent(in AnimationEvent item)
    {
        if (item.EventType == AnimationEventType.AnimationEnd)
            NextAction();
    }
}
