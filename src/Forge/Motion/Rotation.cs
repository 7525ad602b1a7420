using System.Numerics;

namespace Quenvar.Forge;

/// <summary>Rotations in the fighter's space, where +x is forward, +y up and +z the right side.</summary>
static class Rotation
{
    /// <summary>Yaw to the right, pitch forward and roll, in degrees, each about a fixed axis.</summary>
    public static Quaternion FromDegrees(Vector3 degrees)
    {
        var turn = degrees * (MathF.PI / 180);
        return About(Vector3.UnitZ, -turn.Y) * About(Vector3.UnitX, turn.Z) * About(Vector3.UnitY, -turn.X);
    }

    public static Quaternion About(Vector3 axis, float radians) => Quaternion.CreateFromAxisAngle(axis, radians);

    /// <summary>The rotation that turns x to a direction, and y as near as possible to another.</summary>
    public static Quaternion Frame(Vector3 x, Vector3 towards)
    {
        x = Vector3.Normalize(x);
        var y = towards - x * Vector3.Dot(towards, x);
        y = y.LengthSquared() > 1e-8f ? Vector3.Normalize(y) : AnySquareTo(x);
        var z = Vector3.Cross(x, y);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1));
    }

    /// <summary>The rotation that turns y to a direction, and x as near as possible to another.</summary>
    public static Quaternion Upright(Vector3 y, Vector3 towards) => Frame(towards - y * Vector3.Dot(towards, y), y);

    /// <summary>The shortest rotation from one direction to another, both of length 1.</summary>
    public static Quaternion Arc(Vector3 from, Vector3 to)
    {
        var cosine = Vector3.Dot(from, to);
        if (cosine < -.99999f)
            return About(AnySquareTo(from), MathF.PI);
        var axis = Vector3.Cross(from, to);
        return Quaternion.Normalize(new Quaternion(axis, 1 + cosine));
    }

    /// <summary>Rotates one direction towards another, both of length 1, by a fraction of the angle, which may be above 1.</summary>
    public static Vector3 Along(Vector3 from, Vector3 to, float part)
    {
        var angle = MathF.Acos(Math.Clamp(Vector3.Dot(from, to), -1, 1));
        if (angle < 1e-4f)
            return to;
        var axis = Vector3.Cross(from, to);
        axis = axis.LengthSquared() > 1e-8f ? Vector3.Normalize(axis) : AnySquareTo(from);
        return Vector3.Transform(from, About(axis, angle * part));
    }

    /// <summary>Blends angles the short way round; both in radians.</summary>
    public static float Short(float from, float to, float part) => from + MathF.IEEERemainder(to - from, MathF.Tau) * part;

    public static float Smooth(float part)
    {
        part = Math.Clamp(part, 0, 1);
        return part * part * (3 - 2 * part);
    }

    static Vector3 AnySquareTo(Vector3 direction) =>
        Vector3.Normalize(Vector3.Cross(direction, MathF.Abs(direction.Y) < .9f ? Vector3.UnitY : Vector3.UnitX));
}
