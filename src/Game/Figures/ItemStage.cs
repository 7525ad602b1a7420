using Quenvar.Forge;
using Quenvar.Media;

namespace Quenvar.Lirra.Figures;

/// <summary>Builds the 3D scene for the icon of a piece of equipment: the real model in its own colours, alone and from far away.</summary>
static class ItemStage
{
    const float Filled = .86f;

    /// <summary>Yaw, pitch and roll in degrees.</summary>
    static readonly Dictionary<string, Vector3> turns = new()
    {
        ["helmet"] = new(-40, 6, 0), ["waist"] = new(-62, 8, 0), ["arms"] = new(-30, 0, 152), ["hips"] = new(-52, 6, 0),
        ["feet"] = new(-32, 10, 0),
        ["sword"] = new(16, 0, -45), ["swordAndShield"] = new(-68, 10, 0), ["greatWeapon"] = new(14, 0, -34),
    };

    /// <summary>At the size of an icon a real blade would be a line, and a real shaft would leave no room for its head.</summary>
    static Vector3 Stout(Vector3 p, string kind) => kind switch
    {
        "sword" when p.Y > .1f => p with { X = 1.7f * p.X },
        "greatWeapon" when p.Y < .74f => p with { Y = .74f + .42f * (p.Y - .74f) },
        _ => p,
    };

    /// <summary>Crosses the sword behind its shield, seen from the front.</summary>
    public static Matrix4x4 SwordBehindShield { get; } = Matrix4x4.CreateTranslation(0, -.42f, 0)
        * Matrix4x4.CreateRotationY(MathF.PI / 2) * Matrix4x4.CreateRotationX(-.78f) * Matrix4x4.CreateTranslation(-.16f, 0, 0);

    /// <param name="kind">An armour slot or a weapon set.</param>
    public static Stage Build(MeshData mesh, string kind)
    {
        var turn = turns[kind] * (MathF.PI / 180);
        var place = Matrix4x4.CreateRotationY(turn.X) * Matrix4x4.CreateRotationX(turn.Y) * Matrix4x4.CreateRotationZ(turn.Z);
        Matrix4x4[] bones = [.. Enumerable.Repeat(Matrix4x4.Identity, Body.BoneCount)];
        if (kind == "swordAndShield")
            bones[(int)Bone.Weapon] = SwordBehindShield;
        mesh = mesh.With([.. mesh.Positions.Select(position => Stout(position, kind))]);
        Vector3[] shown =
            [.. mesh.Positions.Select((position, i) => Vector3.Transform(Vector3.Transform(position, bones[mesh.Bones[4 * i]]), place))];
        var low = shown.Aggregate(Vector3.Min);
        var high = shown.Aggregate(Vector3.Max);
        var middle = (low + high) / 2;
        var size = Math.Max(high.X - low.X, high.Y - low.Y);
        var stage = new Stage
        {
            Light = new() { KeyDir = new(-.50f, .66f, .60f), RimDir = new(.7f, .35f, -.6f), Rim = new(2.4f, 1.5f, .8f), FogDensity = 0 },
            Models = { new(ModelRole.Fighter, new ModelPart(mesh, TwoSided: true)) { Place = place, Bones = bones } },
        };
        stage.Camera.Target = middle;
        stage.Camera.Position = middle + new Vector3(0, 0, 4 * size);
        stage.Camera.FieldOfView = 2 * MathF.Atan(size / Filled / 2 / (4 * size - (high.Z - low.Z) / 2)) * 180 / MathF.PI;
        return stage;
    }
}
