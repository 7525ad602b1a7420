using System.Numerics;

namespace Quenvar.Forge;

/// <summary>What one way of holding a weapon changes in every pose, just before it is solved.</summary>
public sealed record WeaponSet(string Name)
{
    /// <summary>How deep a point may stick in the ground.</summary>
    internal const float Planted = .1f;

    /// <summary>Where the blade begins and ends, above the fist.</summary>
    public float BladeRoot { get; init; }
    public float BladeTip { get; init; }

    /// <summary>The second hand below the first.</summary>
    public float HandGap { get; init; } = .155f;

    /// <summary>Where the second hand goes when the grip has no room for it; nothing for weapons of two hands.</summary>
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

    /// <summary>A long weapon swings round the body where a short one passes below the hands.</summary>
    static Vector3 OffTheGround(Vector3 blade, float lowest)
    {
        var level = new Vector2(blade.X, blade.Z);
        if (blade.Y >= lowest || level.LengthSquared() < 1e-4f)
            return blade;
        level = Vector2.Normalize(level) * MathF.Sqrt(1 - lowest * lowest);
        return new(level.X, lowest, level.Y);
    }
}
