namespace Quenvar.Lirra.Battle;

/// <summary>Turns the times of a move into the curve and the events that the fight runs, in whole numbers alone.</summary>
static class MoveCompiler
{
    /// <summary>Events fire this much before the time they carry.</summary>
    const int LookAhead = 100;

    /// <summary>A blow is tested one step after its window opens, so the window opens one step before the blow lands.</summary>
    const int StepTime = 20;
    const int HitWindow = 70;

    /// <summary>Time for the longer parry of cards with a higher level.</summary>
    const int ParryReserve = 140;

    /// <summary>Time from a kick to the victim's reaction.</summary>
    const int KickDelay = 60;

    /// <summary>Reactions that look like another one.</summary>
    public static readonly (HitStrength Strength, HitStrength Like)[] AlikeReactions =
    [
        (HitStrength.MidAirKnockdown, HitStrength.Knockdown),
        (HitStrength.MidAirKnockdownDead, HitStrength.KnockdownDead),
    ];

    public static MoveCurveState Compile(Move move)
    {
        var state = move.State;
        var length = GetCurveLength(move, state);
        var start = move.Loops && move.Active.Length > 0 ? move.Active[0] : 0;
        FPCurve GetCurve(decimal step) => move.Loops ? Loop(length - start, ToFP(step)) : Travel(move, length, ToFP(step));
        return new(state, GetCurve(move.Step))
        {
            DirectionalCurves = move.StepByDirection.ToDictionary(pair => Enum.Parse<HitDirection>(pair.Key), pair => GetCurve(pair.Value)),
            SpeedCurve = move.Speed.Length == 0 ? null
                : new([.. move.Speed.Select(key => new KeyFrameTS(Seconds(key[0]), FP.Ratio(key[1], 100)))]),
            PreCurve = start > 0 ? new([new(FP.Zero, FP.Zero), new(Seconds(start), FP.Zero)]) : null,
            AttackRange = ToFP(move.Range),
            Events = [.. GetEvents(move, state)],
        };
    }

    /// <summary>
    /// The end of a move is announced before the end of its curve, by the time of the cross-fade but never before 80 % of it;
    /// the curve is longer by so much that the announcement comes when the move really ends.
    /// </summary>
    static int GetCurveLength(Move move, AnimationState state)
    {
        if (move.Loops)
            return move.Length;
        var blending = state == AnimationState.CreateDistance ? 100 : IsHitReaction(move.Strength) ? 0 : 200;
        return Math.Min(move.Length + blending, move.Length * 5 / 4);
    }

    /// <summary>A reaction that the hit itself starts is not faded in.</summary>
    static bool IsHitReaction(string? strength) =>
        strength is not (null or nameof(HitStrength.StabEnd) or nameof(HitStrength.KnockdownEnd) or nameof(HitStrength.Shank));

    static FPCurve Loop(int length, FP step)
    {
        var slope = step / Seconds(length);
        return new([new(FP.Zero, FP.Zero, slope, slope), new(Seconds(length), step, slope, slope)], isLooped: true);
    }

    /// <summary>An attack travels until its first blow, a retreat after its blow, any other move in its first two thirds.</summary>
    static FPCurve Travel(Move move, int length, FP step)
    {
        var start = move.Step < 0 ? move.CounterHit ?? 0 : 0;
        var arrival = move.Hits.Length > 0 ? move.Hits[0] : start + (move.Length - start) * 2 / 3;
        List<KeyFrameTS> keys = [new(FP.Zero, FP.Zero)];
        if (start > 0)
            keys.Add(new(Seconds(start), FP.Zero));
        keys.Add(new(Seconds(arrival), step));
        keys.Add(new(Seconds(length), step));
        return new([.. keys]);
    }

    static IEnumerable<AnimationEvent> GetEvents(Move move, AnimationState state)
    {
        var blow = At(AnimationEventType.HitStart, 0) with
        {
            Range = ToFP(move.Range),
            Direction = move.Direction == null ? HitDirection.None : Enum.Parse<HitDirection>(move.Direction),
            AttackType = state == AnimationState.ShieldBash ? HitAttackType.Shield
                : state == AnimationState.FrontKick ? HitAttackType.Kick : HitAttackType.Weapon,
        };
        for (var i = 0; i < move.Hits.Length; i++)
        {
            yield return blow with
            {
                Time = Seconds(move.Hits[i] - StepTime + LookAhead),
                IsLastHit = i == move.Hits.Length - 1,
                AttackType = move.Hits[i] == move.Kick ? HitAttackType.Kick : blow.AttackType,
            };
            yield return At(AnimationEventType.HitEnd, move.Hits[i] + HitWindow);
        }
        if (move.Kick is { } kick)
            yield return At(AnimationEventType.StabKick, kick + KickDelay);
        if (move.Grab is { } grab)
            yield return At(AnimationEventType.GrabPoint, grab);
        if (move.CounterHit is { } counter)
            yield return blow with { EventType = AnimationEventType.DefenseHit, Time = Seconds(counter + LookAhead), IsLastHit = true };
        if (move.Activate is { } activate)
            yield return At(AnimationEventType.SupportActivate, activate);
        if (move.Jump is [var takeOff, var landing])
        {
            yield return At(AnimationEventType.JumpStart, takeOff);
            yield return At(AnimationEventType.JumpEnd, landing);
        }
        if (move.WeaponFreeze is [var released, var retaken])
        {
            yield return At(AnimationEventType.WeaponFreezeStart, released);
            yield return At(AnimationEventType.WeaponFreezeEnd, retaken);
        }
        if (move.Active is not [var from, var to])
            yield break;
        if (move.Midpoint is { } midpoint)
        {
            // The parry reads this one's time itself.
            yield return new(AnimationEventType.ParryMidpoint, Seconds(midpoint));
            yield return At(AnimationEventType.ParryEnd, to + ParryReserve);
        }
        else if (GetCategory(state) == AnimationEventType.DodgeStart)
        {
            yield return At(AnimationEventType.DodgeStart, from);
            yield return At(AnimationEventType.DodgeEnd, to);
        }
        else if (GetCategory(state) == AnimationEventType.BlockStart)
        {
            yield return At(AnimationEventType.BlockStart, from);
        }
    }

    /// <summary>What opens a defence that has no midpoint.</summary>
    static AnimationEventType? GetCategory(AnimationState state) => state switch
    {
        AnimationState.Dodge or AnimationState.FlurryDodge or AnimationState.PivotalStrike => AnimationEventType.DodgeStart,
        AnimationState.Block or AnimationState.Flashblock or AnimationState.SafeApproach or AnimationState.DefensivePosture =>
            AnimationEventType.BlockStart,
        _ => null,
    };

    static AnimationEvent At(AnimationEventType type, int time) => new(type, Seconds(time + LookAhead));

    static FP ToFP(decimal value) => FP.Ratio((int)(value * 1000), 1000);
    static FP Seconds(int milliseconds) => FP.Ratio(milliseconds, 1000);
}
