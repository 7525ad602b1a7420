namespace Quenvar.Lirra.Battle;

/// <summary>
/// The animation states of a fighter in simulated time: moves the fighter by the curves of its moves and raises their events. The picture
/// follows <see cref="StateEntered"/> and <see cref="TimeAdvanced"/>.
/// </summary>
public sealed class AnimationController
{
    readonly MoveStates states;
    readonly MoveCurveStateController moves;
    AnimationState lastBlockStance;
    AnimStateParams nextAnimationParams = AnimStateParams.Default;

    public AnimationController(MoveStates states)
    {
        this.states = states;
        moves = new(states);
        moves.AnimationEventTriggered += OnCurveAnimationEvent;
    }

    /// <summary>An event of the current state, with the request that started the state.</summary>
    public event Action<AnimationEvent, AnimationInfo?>? AnimationEventTriggered;
    public event Action<AnimationState, AnimStateParams>? StateEntered;

    /// <summary>The current state has advanced by this many seconds.</summary>
    public event Action<FP>? TimeAdvanced;

    public TransformController Transform { get; } = new();
    public AnimationWeaponSet WeaponSet => states.WeaponSet;
    public AnimationState CurrentState { get; private set; }
    public AnimStateParams CurrentStateParams { get; private set; } = AnimStateParams.Default;

    /// <summary>The state that starts with the next step; none when the present one goes on.</summary>
    public AnimationState NextState { get; private set; } = AnimationState.None;
    public bool IsAttackingState => AnimationModifiers.IsAttacking(CurrentState);
    public FP GetStateTime() => moves.CurrentStateTime;

    public void InitializeForBattle()
    {
        NextState = AnimationState.None;
        lastBlockStance = AnimationState.Idle;
        GoToState(AnimationState.Idle, AnimStateParams.Default);
    }

    public void SetNextAnimation(AnimationState state, AnimStateParams? stateParams = null)
    {
        NextState = state;
        nextAnimationParams = stateParams ?? AnimStateParams.Default;
    }

    /// <summary>Replaces the parameters of the current state without restarting it.</summary>
    public void ApplayCurrentStateParams(AnimStateParams stateParams) => CurrentStateParams = stateParams;

    public void UpdateNetworkTime(FP timeDelta)
    {
        if (NextState != AnimationState.None)
        {
            var next = NextState;
            NextState = AnimationState.None;
            GoToState(next, nextAnimationParams);
        }
        var scaled = timeDelta * CurrentStateParams.SpeedRatio * moves.GetSpeedMultiplier();
        var distance = moves.UpdateState(scaled);
        Transform.TranslateLocal(new(FP.Zero, FP.Zero, distance * CurrentStateParams.DistanceRatio));
        TimeAdvanced?.Invoke(scaled);
    }

    public void GoToState(AnimationState state, AnimStateParams stateParams)
    {
        stateParams = ApplyModifiers(state, stateParams) with
        {
            BlendingTime = AnimationModifiers.GetCustomBlendingTime(state) ?? AnimationModifiers.GetCustomBlendingTime(CurrentState)
                ?? stateParams.BlendingTime,
        };
        if (AnimationModifiers.IsDirectional(state) && stateParams.Direction is HitDirection.None or HitDirection.Middle)
            stateParams = stateParams with { Direction = HitDirection.Down };
        CurrentState = state;
        CurrentStateParams = stateParams;
        StateEntered?.Invoke(state, stateParams);
        moves.SetAnimationState(state, stateParams);
    }

    /// <summary>Adapts the reaction to a hit that kills, that hits a fighter on the floor, or that is blocked.</summary>
    AnimStateParams ApplyModifiers(AnimationState state, AnimStateParams stateParams)
    {
        if (state != AnimationState.GetHit)
            return stateParams;
        if (stateParams.IsKillingBlow)
            return stateParams with { Strength = AnimationModifiers.ToDead.GetValueOrDefault(stateParams.Strength, stateParams.Strength) };
        if (AnimationModifiers.KnockdownStates.Contains(CurrentStateParams.Strength) &&
            AnimationModifiers.KnockdownStates.Contains(stateParams.Strength))
            return stateParams with { Strength = HitStrength.DoubleKnockdown };
        if (!stateParams.IsBlocking)
            return stateParams;
        lastBlockStance = CurrentState == AnimationState.DefensivePosture ? AnimationState.DefensivePosture : AnimationState.Block;
        if (!stateParams.IsDefenseBreaking)
            return stateParams with { Strength = HitStrength.Block };
        // A blocked knockdown stays a knockdown: the fighter has to fall before getting up.
        return AnimationModifiers.KnockdownStates.Contains(stateParams.Strength)
            ? stateParams : stateParams with { Strength = HitStrength.BlockBreak };
    }

    void OnCurveAnimationEvent(AnimationEvent item)
    {
        if (item is { EventType: AnimationEventType.LoopStarted, State: AnimationState.Block })
            item = item with { EventType = AnimationEventType.BlockStart };
        if (item.EventType == AnimationEventType.AnimationEnd && CurrentStateParams.AutoNextState)
        {
            // Queued before the end is reported, so that a listener can choose another state.
            var (next, parameters) = AnimationModifiers.GetNextState(lastBlockStance, CurrentState, CurrentStateParams);
            SetNextAnimation(next, parameters);
        }
        AnimationEventTriggered?.Invoke(item, CurrentStateParams.Payload);
    }

    /// <summary>The first event of a kind in a state, or the last; of equal ones the first in the list.</summary>
    public AnimationEvent? GetEvent(AnimationState state, AnimationEventType eventType, bool isLast = false)
    {
        AnimationEvent? found = null;
        foreach (ref readonly var item in (states[state]?.Events ?? []).AsSpan())
            if (item.EventType == eventType && (found == null || (isLast ? item.Time > found.Value.Time : item.Time < found.Value.Time)))
                found = item;
        return found;
    }

    public bool IsEventExists(AnimationState state, AnimationEventType eventType) => GetEvent(state, eventType) != null;

    public FP GetEventTime(AnimationState state, AnimationEventType eventType)
    {
        var found = GetEvent(state, eventType);
        Check.That(found != null, $"{eventType} event not found: {state}!");
        return found?.Time ?? FP.Zero;
    }

    public FP GetAttackRange(AnimationState state) => states[state]?.AttackRange ?? FP.Zero;

    /// <summary>The distance that a whole move travels forward.</summary>
    public FP GetTravel(AnimationState state) => states[state] is { } move ? move.Curve.Evaluate(move.Curve.Length) : FP.Zero;
    public FP GetAnimationLength(AnimationState state) => states[state]?.Curve.Length ?? FP.Zero;

    internal void Describe(StateTrail trail)
    {
        trail.Add("State", (int)CurrentState);
        trail.Add("StateTime", moves.CurrentStateTime);
        trail.Add("CurveTime", moves.CurrentCurveTime);
        trail.Add("Strength", (int)CurrentStateParams.Strength);
        trail.Add("SpeedRatio", CurrentStateParams.SpeedRatio);
        trail.Add("NextState", (int)NextState);
        trail.Add("Position", Transform.LocalPosition.Z);
    }
}
