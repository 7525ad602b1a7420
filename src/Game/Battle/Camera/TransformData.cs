namespace Quenvar.Lirra.BattleUI;

/// <summary>A position and a rotation.</summary>
public readonly record struct TransformData(Vector3 Position, Quaternion Rotation)
{
    public static TransformData Default { get; } = new(default, Quaternion.Identity);
}

/// <summary>Provides the current pose of the battle camera.</summary>
public interface ICameraPositionProvider
{
    /// <summary>Null for that of the normal framing.</summary>
    float? FieldOfView => null;

    TransformData GetTransformData();
}
