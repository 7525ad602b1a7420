using System.Runtime.CompilerServices;

namespace Quenvar.Lirra.Battle;

/// <summary>One move of one weapon, compiled for the fight: its distance over time and its events.</summary>
public sealed record MoveCurveState(AnimationState State, FPCurve Curve)
{
    public AnimationEvent[] Events { get; init; } = [];
    public FP AttackRange { get; init; }

    /// <summary>Replace <see cref="Curve"/> for these directions.</summary>
    public Dictionary<HitDirection, FPCurve> DirectionalCurves { get; init; } = [];

    /// <summary>Multiplies the time step, by the time within the curve; null for an even speed.</summary>
    public FPCurve? SpeedCurve { get; init; }

    /// <summary>Played once before a loop.</summary>
    public FPCurve? PreCurve { get; init; }

    /// <summary>The fighter's reactions to a hit; only for <see cref="AnimationState.GetHit"/>.</summary>
    public Dictionary<HitStrength, MoveCurveState>? Reactions { get; init; }
}

/// <summary>All moves of one weapon type, compiled from their times.</summary>
public sealed class MoveStates
{
    /// <summary>By weapon, as long as the moves themselves are in use.</summary>
    static readonly ConditionalWeakTable<IReadOnlyList<Move>, Dictionary<WeaponType, MoveStates>> compiled = [];

    readonly MoveCurveState?[] states = new MoveCurveState?[Enum.GetValues<AnimationState>().Length];

    public MoveStates(IEnumerable<Move> moves, WeaponType weapon)
    {
        WeaponSet = weapon.WeaponSet;
        // The weapon's own moves come last and replace those that all weapons share.
        foreach (var move in moves.Where(move => move.WeaponClass == "Any").Concat(moves.Where(move => move.WeaponClass == weapon.Value)))
            Add(MoveCompiler.Compile(move), move.Strength);
        if (this[AnimationState.GetHit]?.Reactions is { } reactions)
            foreach (var (strength, like) in MoveCompiler.AlikeReactions)
                if (reactions.TryGetValue(like, out var reaction))
                    reactions.TryAdd(strength, reaction);
    }

    public AnimationWeaponSet WeaponSet { get; }

    public MoveCurveState? this[AnimationState state] => states[(int)state];

    /// <summary>The moves of a weapon; compiled once, since they never change.</summary>
    public static MoveStates Get(IReadOnlyList<Move> moves, WeaponType weapon)
    {
        var weapons = compiled.GetOrCreateValue(moves);
        lock (weapons)
            return weapons.TryGetValue(weapon, out var found) ? found : weapons[weapon] = new(moves, weapon);
    }

    void Add(MoveCurveState state, string? strength)
    {
        if (strength == null)
        {
            states[(int)state.State] = state;
            return;
        }
        var all = states[(int)state.State] ??= state with { Reactions = [] };
        all.Reactions![Enum.Parse<HitStrength>(strength)] = state;
    }
}
