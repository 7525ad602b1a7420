namespace Quenvar.Forge;

/// <summary>When the rules let things happen in a state, in milliseconds; the picture fits its poses to them.</summary>
public sealed record MoveTimes(int Length)
{
    public IReadOnlyList<int> Hits { get; init; } = [];

    /// <summary>From when to when a defence holds.</summary>
    public IReadOnlyList<int> Active { get; init; } = [];

    /// <summary>From when to when both feet are off the ground.</summary>
    public IReadOnlyList<int> Jump { get; init; } = [];
    public int? Midpoint { get; init; }
    public int? CounterHit { get; init; }
    public int? Activate { get; init; }
    public int? Grab { get; init; }

    /// <summary>How far from the fighter the blows land, and how far the move carries it, in metres.</summary>
    public float Range { get; init; }
    public float Step { get; init; }
}
