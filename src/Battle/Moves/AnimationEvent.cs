namespace Quenvar.Lirra.Battle;

/// <summary>The kinds of events in a move.</summary>
public enum AnimationEventType
{
    HitStart, HitEnd, AnimationEnd, LoopStarted, BlockStart, JumpStart, JumpEnd, DodgeStart, DodgeEnd, ParryMidpoint,
    DefenseHit, KnockdownStart, KnockdownEnd, GrabPoint, ParryEnd, StabKick, SupportActivate, WeaponFreezeStart, WeaponFreezeEnd,
}

/// <summary>What hits the opponent.</summary>
public enum HitAttackType { Weapon, Kick, Shield }

/// <summary>An event of a move. <see cref="Time"/> is seconds from the start of the state, a little later than it fires.</summary>
public readonly record struct AnimationEvent(AnimationEventType EventType, FP Time)
{
    static readonly FP lookAhead = FP.Ratio(1, 10);

    /// <summary>When it fires.</summary>
    public FP FireTime => Time - lookAhead;

    /// <summary>The state in which it fired.</summary>
    public AnimationState State { get; init; } = AnimationState.None;
    public FP Range { get; init; } = BattleRange.DefaultRange;
    public HitDirection Direction { get; init; } = HitDirection.None;
    public bool IsLastHit { get; init; }
    public HitAttackType AttackType { get; init; }
}

/// <summary>The parameters with which a state is entered.</summary>
public sealed record AnimStateParams
{
    public static AnimStateParams Default { get; } = new();
    public static AnimStateParams UIState { get; } = new() { IsUIAnimation = true };

    public HitDirection Direction { get; init; } = HitDirection.None;
    public HitStrength Strength { get; init; } = HitStrength.None;
    public bool IsKillingBlow { get; init; }
    public bool IsDefenseBreaking { get; init; }
    public bool IsBlocking { get; init; }
    public bool IsUIAnimation { get; init; }
    public bool LoopOnly { get; init; }

    /// <summary>Multiplies the distance that the move travels.</summary>
    public FP DistanceRatio { get; init; } = FP.One;

    /// <summary>Multiplies the time of the state.</summary>
    public FP SpeedRatio { get; init; } = FP.One;

    /// <summary>The cross-fade, which also decides how long before the end of the move its end is announced.</summary>
    public FP BlendingTime { get; init; } = FP.Ratio(1, 5);

    /// <summary>Whether the default next state starts when the move ends.</summary>
    public bool AutoNextState { get; init; } = true;

    /// <summary>The request that started the state, passed on with its events.</summary>
    public AnimationInfo? Payload { get; init; }
}
