using System.Numerics;

namespace Quenvar.Engine;

/// <summary>
/// The plane behind the fighters that shows the scenery as one picture, drawn only once. Effects of the scenery, such as flames,
/// are moved onto the plane too, or they would shift against the picture when the camera moves.
/// </summary>
public static class SceneryCard
{
    public const float Distance = 12.6f;
    public static Camera Camera { get; } = new() { Position = new(0, 1, 4.6f), Target = new(0, 1, 0), FieldOfView = 72 };

    /// <summary>Projects a point of the scenery onto the plane.</summary>
    public static Vector3 Find(Vector3 point)
    {
        var direction = point - Camera.Position;
        return Camera.Position + direction * (Distance / -direction.Z);
    }
}
