namespace Quenvar.Lirra.Battle;

/// <summary>
/// Turns the whole fight in its arena by an angle that is drawn once for a battle. It has a random generator of its own, so
/// that a round that is replayed alone draws the same numbers.
/// </summary>
public sealed class PlayersRotationController(IReadOnlyList<(FP Min, FP Max)>? angleConstrains = null)
{
    readonly IReadOnlyList<(FP Min, FP Max)> angles = angleConstrains is { Count: > 0 } ? angleConstrains : [(-20, 20)];
    readonly List<TransformController> transforms = [];

    public FPVector CenterPosition { get; private set; }

    /// <summary>In degrees, about the vertical axis.</summary>
    public FP CenterRotationY { get; private set; }

    public void RandomizeRotation(int seed)
    {
        var random = new Randomize();
        random.SetSeed(seed);
        var (min, max) = angles[random.Next(0, angles.Count)];
        SetCenterRotationYValue(random.Next(min, max));
    }

    public void RegisterTransform(TransformController transform)
    {
        transforms.Add(transform);
        Apply();
    }

    public void SetCenterRotationYValue(FP degrees)
    {
        CenterRotationY = degrees;
        Apply();
    }

    public void SetCenterPosition(FPVector position)
    {
        CenterPosition = position;
        Apply();
    }

    void Apply()
    {
        var rotation = FPQuaternion.AngleAxis(CenterRotationY, FPVector.Up);
        foreach (var transform in transforms)
            transform.SetCenter(CenterPosition, rotation);
    }
}
