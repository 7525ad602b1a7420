namespace Quenvar.Forge;

/// <summary>The times of a state in the battle rules, in milliseconds. Animations are fitted to them.</summary>
public sealed record MoveTimes(int Length)
{
    public IReadOnlyList<int> Hits { get; init; } = [];

    /// <summary>Start and end of the time in which a defence is active.</summary>
    public IReadOnlyList<int> Active { get; init; } = [];

    /// <summary>Start and end of the time in which both feet are off the ground.</summary>
    public IReadOnlyList<int> Jump { get; init; } = [];
    public int? Midpoint { get; init; }
    public int? CounterHit { get; init; }
    public int? Activate { get; init; }
    public int? Grab { get; init; }

    /// <summary>The distance at which the blows land, in metres. <see cref="Step"/> is how far the move carries the fighter.</summary>
    public float Range { get; init; }
    public float Step { get; init; }
}
