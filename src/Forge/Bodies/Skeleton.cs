using System.Numerics;

namespace Quenvar.Forge;

/// <summary>
/// The bones of a body in its bind pose: joints in metres, the fighter facing +x, its right side at +z.
/// Every body has the same bones in the same order; "weapon" and "shield" have no parent and are built in their own space.
/// </summary>
public sealed class Skeleton
{
    readonly BonesFile file;
    readonly BodyRecord record;

    Skeleton(BonesFile file, string body)
    {
        this.file = file;
        record = file.Bodies[body];
        Body = body;
        Joints = [.. file.Order.Select(Joint)];
    }

    /// <summary>"male", "female" or "minion".</summary>
    public string Body { get; }

    public IReadOnlyList<string> Bones => file.Order;

    /// <summary>The joint about which each bone turns, in the order of <see cref="Bones"/>.</summary>
    public Vector3[] Joints { get; }

    /// <summary>Measures by name: "torso", "arm", "leg", "head", "hand", "foot", "tall", "long" ...</summary>
    public IReadOnlyDictionary<string, float> Measures => record.Measures;

    /// <summary>The centre of the head, from which faces and helmets are measured.</summary>
    public Vector3 Face => ToVector(record.Joints["face"]);

    public float UpperArmLength => record.UpperArmLength;
    public float ForearmLength => record.ForearmLength;
    public float ThighLength => record.ThighLength;
    public float ShinLength => record.ShinLength;

    /// <summary>The default colours of skin and hair, in hex.</summary>
    public string Skin => record.Skin;
    public string Hair => record.Hair;

    /// <summary>Reads every body of "bones.json", by name.</summary>
    public static IReadOnlyDictionary<string, Skeleton> ReadAll(string lookFolder)
    {
        var file = RecipeFile.Read<BonesFile>(lookFolder, "bones.json");
        return file.Bodies.Keys.ToDictionary(body => body, body => new Skeleton(file, body));
    }

    /// <summary>The index of a bone, or -1 if it does not exist.</summary>
    public int IndexOf(string bone) => Array.IndexOf(file.Order, bone);

    /// <summary>A joint of the right side or the middle by its own name, such as "elbow" or "face".</summary>
    public Vector3 NamedJoint(string name) => ToVector(record.Joints[name]);

    Vector3 Joint(string bone)
    {
        var (name, side) = Split(bone);
        if (!record.Joints.TryGetValue(file.JointOfBone.GetValueOrDefault(name, name), out var joint))
            return default;
        return ToVector(joint) * new Vector3(1, 1, side == "L" ? -1 : 1);
    }

    /// <summary>Splits "handR" into "hand" and "R".</summary>
    static (string Name, string Side) Split(string bone) => bone[^1] is 'R' or 'L' ? (bone[..^1], bone[^1..]) : (bone, "");

    static Vector3 ToVector(float[] values) => new(values[0], values[1], values[2]);

    sealed record BonesFile(string[] Order, Dictionary<string, string> JointOfBone, Dictionary<string, BodyRecord> Bodies);

    sealed record BodyRecord(string Skin, string Hair, Dictionary<string, float> Measures, Dictionary<string, float[]> Joints,
        float UpperArmLength, float ForearmLength, float ThighLength, float ShinLength);
}
