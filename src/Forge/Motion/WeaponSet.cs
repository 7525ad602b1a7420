using System.Numerics;

namespace Quenvar.Forge;

/// <summary>The adjustments to every pose for one way of holding a weapon, applied just before the pose is solved.</summary>
public sealed record WeaponSet(string Name)
{
    /// <summary>How deep the tip of a weapon may stick in the ground, in metres.</summary>
    internal const float Planted = .1f;

    /// <summary>The height of the lower end of the blade above the fist; <see cref="BladeTip"/> is the upper end.</summary>
    public float BladeRoot { get; init; }
    public float BladeTip { get; init; }

    /// <summary>The distance of the second hand below the first.</summary>
    public float HandGap { get; init; } = .155f;

    /// <summary>The place of the second hand for one-handed weapons; null for two-handed ones.</summary>
    public Vector3? Free { get; init; }
    public float FreeX { get; init; }
    public float Follow { get; init; }

    public float Chest { get; init; } = 1;
    public float GripX { get; init; } = 1;
    public float GripY { get; init; }
    public float HipY { get; init; }

    public bool HasShield => Free is not null;

    internal Pose Fit(in Pose pose)
    {
        var fitted = pose with
        {
            Chest = pose.Chest with { X = pose.Chest.X * Chest },
            Fist = new(pose.Fist.X * GripX, pose.Fist.Y + GripY, pose.Fist.Z),
            Hip = pose.Hip + Vector3.UnitY * HipY,
        };
        if (pose.Tilt.X == 0)
            fitted.Blade = OffTheGround(pose.Blade, -(fitted.Fist.Y + Planted) / BladeTip);
        if (Free is not { } free)
            return fitted;
        free.X += FreeX * Rotation.Smooth((18 - pose.Chest.X) / 16);
        free.Y += Follow * Math.Clamp(pose.Fist.Y - 1.3f, -.2f, .3f);
        return fitted with { Free = Vector3.Lerp(pose.Free, free, pose.Two), Two = 0 };
    }

    /// <summary>Raises the blade so that its tip stays out of the ground: a long weapon then swings around the body.</summary>
    static Vector3 OffTheGround(Vector3 blade, float lowest)
    {
        var level = new Vector2(blade.X, blade.Z);
        if (blade.Y >= lowest || level.LengthSquared() < 1e-4f)
            return blade;
        level = Vector2.Normalize(level) * MathF.Sqrt(1 - lowest * lowest);
        return new(level.X, lowest, level.Y);
    }
}
