using System.Numerics;

namespace Quenvar.Engine;

/// <summary>
/// Where scenery hangs that is drawn only once, as a picture behind the fighters. Flames and whatever else belongs to it go
/// onto the card too, or they would leave their place as soon as the eye moves.
/// </summary>
public static class SceneryCard
{
    public const float Distance = 12.6f;
    public static Camera Camera { get; } = new() { Position = new(0, 1, 4.6f), Target = new(0, 1, 0), FieldOfView = 72 };

    /// <summary>The place on the card that shows a point.</summary>
    public static Vector3 Find(Vector3 point)
    {
        var way = point - Camera.Position;
        return Camera.Position + way * (Distance / -way.Z);
    }
}
