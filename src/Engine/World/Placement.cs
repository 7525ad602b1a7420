/*
 * Stores position, rotation and scale relative to the parent and derives the world values from
 * them on each read, by walking up the parents. Setters for world values convert back through the
 * parent, so the local values are the only state. Vectors are rows here: in a matrix product the
 * left factor applies first.
 */
using System.Numerics;

namespace Quenvar.Engine;

/// <summary>Where an object is in space, relative to its parent. Metres, y up, right-handed.</summary>
public sealed class Placement
{
    readonly SceneObject owner;

    internal Placement(SceneObject owner) => this.owner = owner;

    public Vector3 LocalPosition { get; set; }
    public Quaternion LocalRotation { get; set; } = Quaternion.Identity;
    public Vector3 LocalScale { get; set; } = Vector3.One;

    /// <summary>Turns about the axes x, y and z in degrees; z turns first, then x, then y.</summary>
    public Vector3 LocalEuler
    {
        get => ToEuler(LocalRotation);
        set => LocalRotation = FromEuler(value);
    }

    public Matrix4x4 Local =>
        Matrix4x4.CreateScale(LocalScale) * Matrix4x4.CreateFromQuaternion(LocalRotation) * Matrix4x4.CreateTranslation(LocalPosition);

    public Matrix4x4 World => Parent is { } parent ? Local * parent.World : Local;

    public Vector3 Position
    {
        get => Parent is { } parent ? Vector3.Transform(LocalPosition, parent.World) : LocalPosition;
        // Under a parent whose matrix has no inverse, such as one with a scale of 0, Inverse gives
        // the identity and the value is stored unconverted.
        set => LocalPosition = Parent is { } parent ? Vector3.Transform(value, Inverse(parent.World)) : value;
    }

    public Quaternion Rotation
    {
        // Quaternion products apply the right factor first, the reverse of the matrix order in
        // World.
        get => Parent is { } parent ? Quaternion.Normalize(parent.Rotation * LocalRotation) : LocalRotation;
        set => LocalRotation = Parent is { } parent ? Quaternion.Normalize(Quaternion.Inverse(parent.Rotation) * value) : value;
    }

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    Placement? Parent => owner.Parent?.Placement;

    public Vector3 ToLocal(Vector3 world) => Vector3.Transform(world, Inverse(World));

    /// <summary>The rotation that points z along a direction and keeps y near <paramref name="up"/>.</summary>
    public static Quaternion LookRotation(Vector3 forward, Vector3 up)
    {
        if (forward.LengthSquared() < 1e-12f)
            return Quaternion.Identity;
        var z = Vector3.Normalize(forward);
        var side = Vector3.Cross(up, z);
        // If forward is parallel to up, their cross product has no direction, so z is crossed with
        // the world's Z axis instead; the tiny X term decides when that vanishes too. Forward and
        // up both (0, 1, 0) give x = (-1, 0, 0) and y = (0, 0, 1).
        var x = Vector3.Normalize(side.LengthSquared() < 1e-12f ? Vector3.Cross(Vector3.UnitZ, z) + Vector3.UnitX * 1e-6f : side);
        var y = Vector3.Cross(z, x);
        return Quaternion.CreateFromRotationMatrix(new(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1));
    }

    public static Quaternion FromEuler(Vector3 degrees) => Quaternion.CreateFromYawPitchRoll(
        float.DegreesToRadians(degrees.Y), float.DegreesToRadians(degrees.X), float.DegreesToRadians(degrees.Z));

    public static Vector3 ToEuler(Quaternion q)
    {
        var m = Matrix4x4.CreateFromQuaternion(q);
        // Rounding can push the element slightly past 1, for which Asin would return NaN.
        var pitch = MathF.Asin(Math.Clamp(-m.M32, -1, 1));
        // Near a pitch of 90 degrees, yaw and roll turn about the same axis and cannot be told
        // apart, so yaw takes the whole turn: (90, 30, 10) comes back as (90, 20, 0), the same
        // rotation.
        var isUpright = MathF.Abs(m.M32) < 0.99999f;
        var yaw = isUpright ? MathF.Atan2(m.M31, m.M33) : MathF.Atan2(-m.M13, m.M11);
        var roll = isUpright ? MathF.Atan2(m.M12, m.M22) : 0;
        return new(float.RadiansToDegrees(pitch), float.RadiansToDegrees(yaw), float.RadiansToDegrees(roll));
    }

    static Matrix4x4 Inverse(Matrix4x4 matrix) => Matrix4x4.Invert(matrix, out var inverse) ? inverse : Matrix4x4.Identity;
}
