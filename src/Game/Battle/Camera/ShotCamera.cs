namespace Quenvar.Lirra.BattleUI;

/// <summary>Follows a camera shot, mirrored and enlarged to fit the fighter: shots are written for a person who looks right.</summary>
/// <param name="share">How much of the shot has passed.</param>
public sealed class ShotCamera(BattleFighter fighter, CameraShot shot, Func<float> share) : ICameraPositionProvider
{
    /// <summary>Metres above the floor.</summary>
    const float Lowest = .35f;

    /// <summary>Where on the line of the fight the shot is centred, if not on the fighter.</summary>
    public float? Center { get; init; }

    /// <summary>How much larger than written the shot is; the fighter's size by default.</summary>
    public float Scale { get; init; } = fighter.Size;

    public float? FieldOfView => shot.At(share()).FieldOfView;

    public TransformData GetTransformData()
    {
        var orbit = shot.At(share());
        var fit = new Vector3(fighter.Facing, 1, 1) * Scale;
        var (place, target) = (orbit.Position * fit, orbit.Target * fit);
        place.Y = Math.Max(place.Y, Lowest);
        var roll = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, orbit.Roll * fighter.Facing * MathF.PI / 180);
        return new(place + Vector3.UnitX * (Center ?? fighter.X), Placement.LookRotation(place - target, Vector3.UnitY) * roll);
    }
}
