namespace Quenvar.Pooling;

/// <summary>How a pool makes more copies when none is left.</summary>
public enum GrowStrategy { Incremental, Double, None }

/// <summary>How many copies a pool holds, and for how long. Times are seconds of real time.</summary>
public sealed record PoolOptions
{
    public int InitialSize { get; init; } = 4;

    /// <summary>Rented and waiting copies together.</summary>
    public int MaximumSize { get; init; } = 16;

    /// <summary>
    /// After this time a rented copy is taken back, if <see cref="ForceReturn"/> is on.
    /// Lists that show their rows for longer switch that off.
    /// </summary>
    public float RentingExpiration { get; init; } = 5;
    public bool ForceReturn { get; init; } = true;

    /// <summary>After this time a waiting copy is destroyed.</summary>
    public float PooledExpiration { get; init; } = 10;
    public GrowStrategy GrowStrategy { get; init; } = GrowStrategy.Double;

    /// <summary>Renting switches the copy on, returning switches it off.</summary>
    public bool AutoActivate { get; init; } = true;
    public bool WorldPositionStays { get; init; }
}
