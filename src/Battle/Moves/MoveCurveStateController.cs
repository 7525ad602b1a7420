/*
 * Plays one move at a time by adding time to its curves, and reports the events and the distance
 * that fall into each step. SetAnimationState comes first, since UpdateState needs the curve it
 * selects. Each UpdateState then advances both clocks, raises the events passed and lets
 * UpdateCurve switch from PreCurve to the main curve. A window of event times leaves out its start
 * and includes its end, so adjoining steps share no event.
 */
namespace Quenvar.Lirra.Battle;

/// <summary>Runs the move of a fighter's current state: sums up the distance and raises the events.</summary>
public sealed class MoveCurveStateController(MoveStates states)
{
    static readonly FP maxBlendCutOff = FP.Ratio(8, 10);

    AnimStateParams parameters = AnimStateParams.Default;
    MoveCurveState move = states[AnimationState.Idle]!;
    FPCurve? curve;
    FP previousCurveTime;

    public event Action<AnimationEvent>? AnimationEventTriggered;

    /// <summary>Seconds since the state began.</summary>
    public FP CurrentStateTime { get; private set; }

    /// <summary>Seconds since its present curve began.</summary>
    public FP CurrentCurveTime { get; private set; }

    public void SetAnimationState(AnimationState state, AnimStateParams stateParams)
    {
        parameters = stateParams;
        move = Find(state, stateParams.Strength);
        CurrentStateTime = FP.Zero;
        CurrentCurveTime = FP.Zero;
        UpdateCurve(true);
    }

    /// <summary>The move of a state; get-hits have one for each strength.</summary>
    public MoveCurveState Find(AnimationState state, HitStrength strength)
    {
        var found = states[state];
        if (!Check.That(found != null, $"States does not contain state: {state}"))
            return states[AnimationState.Idle]!;
        if (found!.Reactions == null)
            return found;
        var reaction = found.Reactions.GetValueOrDefault(strength);
        Check.That(reaction != null, $"Invalid hit state! {strength}");
        // The parent stands in for a missing strength: MoveStates.Add makes it as a copy of the
        // first reaction added.
        return reaction ?? found;
    }

    public FP GetSpeedMultiplier()
    {
        var time = move.Curve.IsLooped ? CurrentCurveTime % move.Curve.Length : CurrentCurveTime;
        return move.SpeedCurve is { } speed && time <= speed.Length ? speed.Evaluate(time, FP.One) : FP.One;
    }

    /// <summary>Advances the state and returns the distance travelled in that time.</summary>
    public FP UpdateState(FP delta)
    {
        previousCurveTime = CurrentCurveTime;
        CurrentCurveTime += delta;
        CurrentStateTime += delta;
        // Events come before UpdateCurve, while curve is still the PreCurve that may just have
        // ended; after the switch, LoopStarted would not be raised.
        EvaluateEvents(delta);
        UpdateCurve(false);
        return curve!.GetChange(CurrentCurveTime, delta);
    }

    void UpdateCurve(bool isForced)
    {
        var isBeforeLoop = move.PreCurve != null && !parameters.LoopOnly && CurrentStateTime < move.PreCurve.Length;
        var next = isBeforeLoop ? move.PreCurve! : move.DirectionalCurves.GetValueOrDefault(parameters.Direction, move.Curve);
        if (next == curve && !isForced)
            return;
        curve = next;
        // A loop continues the time of what came before it.
        if (next.IsLooped && move.PreCurve != null)
            return;
        CurrentCurveTime = FP.Zero;
        // As the window leaves out its start, the start must lie below zero for an event at time 0
        // to fire. With a delta of zero IsPassed is false, so the call below cannot raise
        // LoopStarted or KnockdownEnd.
        previousCurveTime = FP.MinValue;
        EvaluateEvents(FP.Zero);
    }

    void EvaluateEvents(FP delta)
    {
        var (from, to) = GetWindow();
        foreach (ref readonly var item in move.Events.AsSpan())
        {
            if (from < item.FireTime && item.FireTime <= to)
                Raise(item);
        }
        if (curve == move.PreCurve && IsPassed(move.PreCurve!.Length, delta))
            Raise(new(AnimationEventType.LoopStarted, FP.Zero));
        if (AnimationModifiers.KnockdownStates.Contains(parameters.Strength) && move.State == AnimationState.GetHit)
        {
            if (CurrentCurveTime.Raw == 0)
                Raise(new(AnimationEventType.KnockdownStart, curve!.Length));
            else if (IsPassed(curve!.Length, delta))
                Raise(new(AnimationEventType.KnockdownEnd, curve.Length));
        }
        // The second test keeps the PreCurve of a looped move from raising AnimationEnd.
        if (curve!.IsLooped || move.Curve.IsLooped)
            return;
        // The end comes early by the blending time, but not before 80% of the curve: at length 1,
        // blending 0.1 gives 0.9 and blending 0.3 gives 0.8.
        var end = FPMath.Max(curve.Length - parameters.BlendingTime, curve.Length * maxBlendCutOff);
        if (previousCurveTime < end && end <= CurrentCurveTime)
            Raise(new(AnimationEventType.AnimationEnd, end));
    }

    bool IsPassed(FP time, FP delta) => CurrentCurveTime - delta < time && time <= CurrentCurveTime;

    /// <summary>The times whose events are due; in a loop they come round again.</summary>
    (FP From, FP To) GetWindow()
    {
        var before = move.PreCurve?.Length ?? FP.Zero;
        if (!move.Curve.IsLooped || CurrentStateTime <= before)
            return (previousCurveTime, CurrentCurveTime);
        // Fire times run on from the PreCurve into the loop. With a PreCurve of 0.5, a loop of 1
        // and a state time of 1.75, this is 0.5 + 1.25 % 1 = 0.75.
        var to = before + (CurrentStateTime - before) % move.Curve.Length;
        return (to - (CurrentCurveTime - previousCurveTime), to);
    }

    void Raise(in AnimationEvent item) => AnimationEventTriggered?.Invoke(item with { State = move.State });
}
