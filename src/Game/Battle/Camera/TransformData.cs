namespace Quenvar.Lirra.BattleUI;

/// <summary>A place and the way it looks.</summary>
public readonly record struct TransformData(Vector3 Position, Quaternion Rotation)
{
    public static TransformData Default { get; } = new(default, Quaternion.Identity);
}

/// <summary>Somebody who knows where the camera should be just now.</summary>
public interface ICameraPositionProvider
{
    /// <summary>Null leaves it to the framing of the fight.</summary>
    float? FieldOfView => null;

    TransformData GetTransformData();
}
