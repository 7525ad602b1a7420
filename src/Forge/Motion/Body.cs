using System.Numerics;

namespace Quenvar.Forge;

/// <summary>The bones of every skeleton, in the order of <see cref="Skeleton.Bones"/>.</summary>
public enum Bone
{
    Pelvis, Spine, Chest, Neck, Head,
    ClavicleR, UpperArmR, ForearmR, HandR, ClavicleL, UpperArmL, ForearmL, HandL,
    ThighR, ShinR, FootR, ThighL, ShinL, FootL,
    Weapon, Shield, Cape1, Cape2, Cape3, SkirtFront, SkirtBack, Hair, ToeR, ToeL,
}

/// <summary>A solved pose: the matrices for skinning, and the position and rotation of each bone in the fighter's own space.</summary>
public sealed class Body
{
    public static readonly int BoneCount = Enum.GetValues<Bone>().Length;

    /// <summary>For each bone the matrix from its bind pose to its current pose, for row vectors.</summary>
    public Matrix4x4[] Skin { get; } = new Matrix4x4[BoneCount];
    public Vector3[] Joints { get; } = new Vector3[BoneCount];
    public Quaternion[] Turns { get; } = new Quaternion[BoneCount];

    public Vector3 this[Bone bone] => Joints[(int)bone];

    /// <summary>A point of the weapon at a height above the fist.</summary>
    public Vector3 AlongBlade(float height) => this[Bone.Weapon] + Vector3.Transform(new(0, height, 0), Turns[(int)Bone.Weapon]);
}
