namespace Quenvar.Lirra.Battle;

/// <summary>
/// The angle by which the whole fight is turned in its arena, drawn once for a battle. It has a random generator of its own, so
/// that a round that is replayed alone draws the same numbers.
/// </summary>
public sealed class PlayersRotationController(IReadOnlyList<(FP Min, FP Max)>? angleConstrains = null)
{
    readonly IReadOnlyList<(FP Min, FP Max)> angles = angleConstrains is { Count: > 0 } ? angleConstrains : [(-20, 20)];

    /// <summary>In degrees, about the vertical axis.</summary>
    public FP CenterRotationY { get; set; }

    public void RandomizeRotation(int seed)
    {
        var random = new Randomize();
        random.SetSeed(seed);
        var (min, max) = angles[random.Next(0, angles.Count)];
        CenterRotationY = random.Next(min, max);
    }
}
