namespace Quenvar.Lirra.BattleUI;

/// <summary>Follows a camera shot around one fighter.</summary>
/// <param name="share">How much of the shot has passed.</param>
public sealed class ShotCamera(BattleFighter fighter, CameraShot shot, Func<float> share) : ICameraPositionProvider
{
    public float? FieldOfView => shot.At(share()).FieldOfView;

    public TransformData GetTransformData()
    {
        var orbit = shot.At(share());
        return new(orbit.Position + Vector3.UnitX * fighter.X, Placement.LookRotation(orbit.Position - orbit.Target, Vector3.UnitY));
    }
}
