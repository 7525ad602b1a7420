using System.Numerics;
using Quenvar.Media;

namespace Quenvar.Forge;

/// <summary>Builds weapons from the blades, guards, pommels, shields and heads of "weapons.json".</summary>
public sealed class Armoury(string lookFolder)
{
    readonly MaterialTable materials = RecipeFile.Read<MaterialTable>(lookFolder, "materials.json");
    readonly ArmouryFile file = RecipeFile.Read<ArmouryFile>(lookFolder, "weapons.json");

    /// <summary>The names of all weapon models.</summary>
    public IEnumerable<string> Models => file.Models.Keys;

    /// <summary>The set of animations for a weapon: "sword", "swordAndShield" or "greatWeapon".</summary>
    public string HoldOf(WeaponLook look) =>
        ModelOf(look) is var model && model.Head != null ? "greatWeapon" : model.Shield != null ? "swordAndShield" : "sword";

    public (MeshData Mesh, WeaponMounts Mounts) Build(WeaponLook look, Skeleton skeleton, float error)
    {
        var model = ModelOf(look);
        var hold = Hold.Of(model);
        var length = model.Length ?? hold.Length;
        var measures = new Dictionary<string, float> { ["rarity"] = look.Rarity, ["guard"] = hold.Guard, ["end"] = hold.End };
        var reader = new PieceReader(new Dictionary<string, VolumeRecord[]>(), skeleton, measures, Find);

        var grip = new Cone(new(0, hold.End, 0), new(0, model.Haft ?? hold.Top, 0), hold.Radius, hold.Radius + .002f, Vector3.One);
        List<Piece> weapon = [new(new([new AddStep(grip, .01f, skeleton.IndexOf("weapon"))]), Find("grip")!, hold.Cell)];
        List<(Surface, Vector4)> parts = [];
        if (model.Blade is { } blade)
            AddBlade(file.Blades[blade], hold.Guard, length, model.Width, .012f, .4f);
        PartRecord[] records =
            [.. Records(file.Guards, model.Guard), .. Records(file.Pommels, model.Pommel ?? "ball"), .. Records(file.Heads, model.Head)];
        foreach (var record in records)
            if (record.Blade is { } sections)
                AddBlade(sections, record.From, record.To, 1, record.Thick, record.Core);
            else
                weapon.AddRange(reader.Read(record));
        AddPieces(weapon);
        AddPieces([.. Records(file.Shields, model.Shield).SelectMany(reader.Read)]);
        return (MeshPacker.Pack(parts), new() { Root = new(0, hold.Guard, 0), Tip = new(0, length, 0), HasShield = model.Shield != null });

        void AddPieces(List<Piece> pieces) =>
            parts.AddRange(Modeller.Build(pieces, error).Zip(pieces, (surface, piece) => (surface, piece.Material.Surface)));

        void AddBlade(float[][] sections, float from, float to, float width, float thickness, float core)
        {
            var (inside, outside) = (Find("steel")!, Find("edge")!);
            Vector3[] scaled =
                [.. sections.Select(section => new Vector3(float.Lerp(from, to, section[0]), section[1] * width, section[2]))];
            var (flat, sharp) = new Blade(scaled, thickness, core, .82f * inside.Color, 1.05f * outside.Color)
                .Build(skeleton.IndexOf("weapon"));
            parts.Add((flat, inside.Surface));
            parts.Add((sharp, outside.Surface));
        }

        Material? Find(string name) => materials.Find(name, look.Rarity, color => color switch
        {
            "accent" => look.Accent ?? model.Accent,
            "grip" => model.Grip,
            "cloth" or "cloth2" or "set" => model.Accent,
            _ => null,
        });
    }

    /// <summary>Returns a plain sword for an unknown model.</summary>
    WeaponModel ModelOf(WeaponLook look) =>
        Check.That(file.Models.ContainsKey(look.Model), $"There is no weapon model \"{look.Model}\"")
            ? file.Models[look.Model] : new() { Blade = "straight" };

    static IEnumerable<PartRecord> Records(Dictionary<string, PartRecord[]> table, string? name) => name == null ? [] : table[name];

    /// <summary>The measures of a grip: for one hand with a shield, for both hands, or the haft of a great weapon.</summary>
    readonly record struct Hold(float End, float Guard, float Top, float Length, float Radius, float Cell)
    {
        public static Hold Of(WeaponModel model) =>
            model.Head != null ? new(-.48f, .74f, 1.3f, 1.42f, .020f, .0115f)
            : model.Shield != null ? new(-.07f, .07f, .06f, .86f, .018f, .010f)
            : new(-.2f, .085f, .07f, 1.12f, .017f, .010f);
    }

    sealed record ArmouryFile(Dictionary<string, float[][]> Blades, Dictionary<string, PartRecord[]> Guards,
        Dictionary<string, PartRecord[]> Pommels, Dictionary<string, PartRecord[]> Shields,
        Dictionary<string, PartRecord[]> Heads, Dictionary<string, WeaponModel> Models);

    /// <summary>A piece, or the blade on the haft of a great weapon.</summary>
    sealed record PartRecord : PieceRecord
    {
        public float[][]? Blade { get; init; }
        public float From { get; init; }
        public float To { get; init; }
        public float Thick { get; init; }
        public float Core { get; init; }
    }

    /// <summary>One weapon: the names of its parts, its size and its colours.</summary>
    sealed record WeaponModel
    {
        public string? Blade { get; init; }
        public string? Guard { get; init; }
        public string? Pommel { get; init; }
        public string? Shield { get; init; }
        public string? Head { get; init; }

        /// <summary>The distance from the fist to the tip.</summary>
        public float? Length { get; init; }

        /// <summary>Multiplies the width of the blade.</summary>
        public float Width { get; init; } = 1;

        /// <summary>The upper end of the shaft of a great weapon.</summary>
        public float? Haft { get; init; }
        public string Grip { get; init; } = "4A2420";
        public string Accent { get; init; } = "FF7A30";
    }
}
