namespace Quenvar.Lirra.Battle;

/// <summary>
/// The line on which two fighters stand: the master on the low side, the slave on the high side. Keeps them inside the
/// arena and out of each other.
/// </summary>
public sealed class BattleRange(FP stopRangePercent, FP sidewaysOffset)
{
    /// <summary>The radius of a body.</summary>
    public static FP DefaultRange => FP.Half;
    public static FP BlockRange { get; } = FP.Ratio(18, 10);
    public static FP ArenaRadius => 9;

    static readonly FP borderMargin = FP.Ratio(1, 10);
    static readonly FP ownBorder = ArenaRadius - DefaultRange;
    static readonly FP farBorder = ArenaRadius - DefaultRange * 3;

    AnimationController? master;
    AnimationController? slave;

    /// <summary>The fighter that reached a border, and whether the border is behind it.</summary>
    public event Action<AnimationController, bool>? ArenaBorderReached;

    public FP StopRangePercent => stopRangePercent;
    public bool IsMasterReachedOwnBorder { get; private set; }
    public bool IsSlaveReachedOwnBorder { get; private set; }

    public void Init(AnimationController masterController, AnimationController slaveController)
    {
        master = masterController;
        slave = slaveController;
    }

    public FP GetPlayersDistance() => FPMath.Abs(Position(master) - Position(slave));

    /// <summary>The gap between two reaches; negative when they overlap.</summary>
    public FP GetDistance(FP masterRadius, FP slaveRadius) =>
        master == null || slave == null ? FP.Zero : Position(slave) - slaveRadius - (Position(master) + masterRadius);

    public bool IsInRange(FP masterRadius, FP slaveRadius) => GetDistance(masterRadius, slaveRadius).Raw <= 0;
    public bool IsTouching() => IsInRange(DefaultRange, DefaultRange);
    public bool IsBorderReached(PlayerController player) => player.IsMasterClient ? IsMasterReachedOwnBorder : IsSlaveReachedOwnBorder;

    public void Update()
    {
        if (master == null || slave == null)
            return;
        var m = Position(master);
        var s = Position(slave);
        if (m < -ownBorder)
            Stop(master, ref m, -ownBorder, true);
        if (s < -farBorder)
            Stop(slave, ref s, -farBorder, false);
        if (s > ownBorder)
            Stop(slave, ref s, ownBorder, true);
        if (m > farBorder)
            Stop(master, ref m, farBorder, false);
        IsMasterReachedOwnBorder = m <= -ownBorder + borderMargin;
        IsSlaveReachedOwnBorder = s >= ownBorder - borderMargin;
        if (m + DefaultRange > s - DefaultRange)
            Separate(ref m, ref s);
        master.Transform.LocalPosition = new(sidewaysOffset, FP.Zero, m);
        slave.Transform.LocalPosition = new(-sidewaysOffset, FP.Zero, s);
    }

    void Stop(AnimationController fighter, ref FP position, FP border, bool isOwnBorder)
    {
        position = border;
        ArenaBorderReached?.Invoke(fighter, isOwnBorder);
    }

    /// <summary>Moves an attacker back, or else both fighters.</summary>
    void Separate(ref FP m, ref FP s)
    {
        if (master!.IsAttackingState)
        {
            m = s - DefaultRange * 2;
        }
        else if (slave!.IsAttackingState)
        {
            s = m + DefaultRange * 2;
        }
        else
        {
            var center = (s + m) * FP.Half;
            m = center - DefaultRange;
            s = center + DefaultRange;
        }
    }

    static FP Position(AnimationController? fighter) => fighter?.Transform.LocalPosition.Z ?? FP.Zero;
}
