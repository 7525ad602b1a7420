using System.Numerics;

namespace Quenvar.Forge;

/// <summary>
/// Goals for hips, hands and feet at one moment. Because it has no joint angles, every body and every weapon can share it.
/// Metres and degrees; "poses.txt" explains each value.
/// </summary>
public struct Pose
{
    static readonly Vector3 armCentre = new(0, 1.36f, 0);

    public Vector3 Hip, Pelvis, Chest, Head;

    /// <summary>x, z, lift and yaw.</summary>
    public Vector4 LeftFoot, RightFoot;

    /// <summary>How high a step currently lifts each foot, in addition to the pose.</summary>
    public float LeftAir, RightAir;
    public Vector3 Fist, Blade, Free;

    /// <summary>1 when the left hand holds the grip too.</summary>
    public float Two;

    /// <summary>How much higher on the shaft the fist holds, in metres.</summary>
    public float Slide;

    /// <summary>Above 0 the flat of the blade faces the side, whatever the rotation of the fist.</summary>
    public float Flat;

    /// <summary>Degrees back, then the shift in x and y.</summary>
    public Vector3 Tilt;
    public float Turn;

    /// <summary>The rotation of each hand about the grip, in radians. Stored with each pose, so that no fist flips in a blend.</summary>
    public float RightRoll, LeftRoll;

    /// <summary>The effect of a received blow: its direction times its force in x, y and z, and the force in w.</summary>
    public Vector4 Push;

    /// <summary>Blends two poses. Hands move on arcs around the shoulders, and the direction of the blade turns evenly.</summary>
    public static Pose Blend(in Pose from, in Pose to, float part) => new()
    {
        Hip = Vector3.Lerp(from.Hip, to.Hip, part),
        Pelvis = Vector3.Lerp(from.Pelvis, to.Pelvis, part),
        Chest = Vector3.Lerp(from.Chest, to.Chest, part),
        Head = Vector3.Lerp(from.Head, to.Head, part),
        LeftFoot = Vector4.Lerp(from.LeftFoot, to.LeftFoot, part),
        RightFoot = Vector4.Lerp(from.RightFoot, to.RightFoot, part),
        Fist = Swing(from.Fist, to.Fist, part),
        Blade = Rotation.Along(from.Blade, to.Blade, part),
        Free = Swing(from.Free, to.Free, part),
        Two = Math.Clamp(float.Lerp(from.Two, to.Two, part), 0, 1),
        Slide = float.Lerp(from.Slide, to.Slide, part),
        Flat = float.Lerp(from.Flat, to.Flat, part),
        Tilt = Vector3.Lerp(from.Tilt, to.Tilt, part),
        Turn = float.Lerp(from.Turn, to.Turn, part),
        RightRoll = Rotation.Short(from.RightRoll, to.RightRoll, part),
        LeftRoll = Rotation.Short(from.LeftRoll, to.LeftRoll, part),
        Push = Vector4.Lerp(from.Push, to.Push, part),
    };

    static Vector3 Swing(Vector3 from, Vector3 to, float part)
    {
        from -= armCentre;
        to -= armCentre;
        float near = from.Length(), far = to.Length();
        if (near < .02f || far < .02f)
            return armCentre + Vector3.Lerp(from, to, part);
        return armCentre + Rotation.Along(from / near, to / far, part) * float.Lerp(near, far, part);
    }

    /// <summary>The pose for the same movement from the other side.</summary>
    public readonly Pose OtherSide() => this with
    {
        Chest = new(34 - Chest.X, Chest.Y, -Chest.Z),
        Pelvis = new(44 - Pelvis.X, Pelvis.Y, -Pelvis.Z),
        Fist = new(Math.Max(.10f, Fist.X), Fist.Y, .10f - Fist.Z),
        Blade = Blade with { Z = -Blade.Z },
    };

    /// <summary>The same blow aimed higher or lower.</summary>
    public readonly Pose Aimed(float higher) => this with
    {
        Fist = Fist + Vector3.UnitY * higher,
        Free = Free + Vector3.UnitY * higher,
        Hip = Hip + Vector3.UnitY * (higher * (higher > 0 ? .12f : .35f)),
        Chest = Chest - Vector3.UnitY * (34 * higher),
        Head = Head - Vector3.UnitY * (10 * higher),
    };

    /// <summary>The same pose in the air.</summary>
    public readonly Pose Raised(float metres) => this with
    {
        Hip = Hip + Vector3.UnitY * metres,
        Fist = Fist + Vector3.UnitY * metres,
        Free = Free + Vector3.UnitY * metres,
        LeftFoot = LeftFoot with { Z = Math.Max(0, LeftFoot.Z) + .85f * metres },
        RightFoot = RightFoot with { Z = Math.Max(0, RightFoot.Z) + 1.15f * metres },
    };

    /// <summary>The pose after the effect of <see cref="Push"/>: one formula for every side and strength.</summary>
    public readonly Pose Struck()
    {
        var (push, force) = (new Vector3(Push.X, Push.Y, Push.Z), Push.W);
        if (force <= 0)
            return this;
        var (down, up, left) = (Math.Max(0, -push.Y), Math.Max(0, push.Y), Math.Max(0, push.Z));
        var straight = Math.Max(0, force - MathF.Abs(push.Y) - MathF.Abs(push.Z));
        var flung = new Vector3(.30f - .14f * push.X / force, 1.16f - .22f * down / force, -.50f);
        return this with
        {
            Hip = Hip + new Vector3(.17f * push.X, -.05f * force - .13f * down, .13f * push.Z),
            Pelvis = Pelvis + new Vector3(14 * push.Z, 16 * push.X + 12 * down, 13 * push.Z),
            Chest = Chest + new Vector3(26 * push.Z, 36 * push.X + 36 * down, 30 * push.Z),
            Head = Head + new Vector3(34 * push.Z, 46 * push.X + 40 * down, 36 * push.Z),
            // Blows from the sides and from above knock the weapon there and down; those from below and from the front throw it up.
            Fist = Fist + new Vector3(-.02f * force - .1f * push.X, -.16f * force - .1f * down + .3f * up, .16f * force + .14f * push.Z),
            Blade = Vector3.Normalize(Blade + new Vector3(.2f * force - .9f * up - .9f * straight,
                -.5f * force - .7f * down - .6f * left + 1.6f * up + .8f * straight, .15f * force + .75f * push.Z)),
            Free = Vector3.Lerp(Free, flung, Math.Clamp(force / .75f, 0, 1)),
            RightFoot = RightFoot + new Vector4(.16f * Math.Min(0, push.X), .14f * Math.Max(0, push.Z), 0, 0),
            LeftFoot = LeftFoot + new Vector4(.18f * Math.Max(0, push.X), .14f * Math.Min(0, push.Z), push.X < 0 ? .10f * force : 0, 0),
            Push = default,
        };
    }
}
