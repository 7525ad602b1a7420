using System.Numerics;

namespace Quenvar.Engine;

/// <summary>The camera of a stage.</summary>
public sealed class Camera
{
    public Vector3 Position { get; set; } = new(.15f, 1.25f, 9.2f);
    public Vector3 Target { get; set; } = new(.15f, 1.02f, 0);

    /// <summary>The whole angle from the lower to the upper edge, in degrees.</summary>
    public float FieldOfView { get; set; } = 28.5f;

    /// <summary>Degrees, clockwise as seen in the picture.</summary>
    public float Roll { get; set; }
    public float Near { get; set; } = .1f;
    public float Far { get; set; } = 120;

    public Vector3 Forward => Vector3.Normalize(Target - Position);

    public Matrix4x4 View => Matrix4x4.CreateLookAt(Position, Target, Vector3.UnitY) * Matrix4x4.CreateRotationZ(Roll * MathF.PI / 180);

    public Matrix4x4 Projection(float aspect) =>
        Matrix4x4.CreatePerspectiveFieldOfView(FieldOfView * MathF.PI / 180, aspect, Near, Far);

    /// <summary>Returns where a point shows, 0 to 1 from the lower left corner, and its distance, negative behind the camera.</summary>
    public Vector3 ToPicture(Vector3 point, float aspect)
    {
        var clip = Vector4.Transform(point, View * Projection(aspect));
        return new(clip.X / MathF.Abs(clip.W) / 2 + .5f, clip.Y / MathF.Abs(clip.W) / 2 + .5f, clip.W);
    }
}
