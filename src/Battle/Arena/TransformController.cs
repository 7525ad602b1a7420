namespace Quenvar.Lirra.Battle;

/// <summary>
/// Where a fighter stands, in the arena's own measures: z is the line of the fight, x the offset beside it.
/// </summary>
public sealed class TransformController
{
    public static FPQuaternion HalfTurn { get; } = new(0, 1, 0, 0);

    public FPVector LocalPosition { get; set; }
    public FPQuaternion LocalRotation { get; set; } = FPQuaternion.Identity;

    /// <summary>Moves along the fighter's own axes.</summary>
    public void TranslateLocal(FPVector translation)
    {
        if (translation != FPVector.Zero)
            LocalPosition += LocalRotation * translation;
    }
}
