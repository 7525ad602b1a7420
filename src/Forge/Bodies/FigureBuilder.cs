using System.Numerics;
using Quenvar.Media;

namespace Quenvar.Forge;

/// <summary>
/// Builds fighters from the records in "content/look". Thread-safe; a build uses several threads itself.
/// </summary>
public sealed class FigureBuilder
{
    /// <summary>How far the simplification may move a vertex, for a cell of 11.5 mm.</summary>
    const float FineError = .016f, CoarseError = .040f;

    /// <summary>The longest edge, in cells, on the head, hair and helmet of a fine figure, which are seen from near.</summary>
    const float FineHeadEdge = 3;
    const string PlainEyes = "3E6A8C";

    /// <summary>For each piece of armour that can be shown alone: the slots and bones it covers, and whether it is one of a pair.</summary>
    static readonly Dictionary<string, (string[] Slots, string[] Bones, bool IsPair)> items = new()
    {
        ["helmet"] = (["helmet"], ["head", "neck"], false),
        ["waist"] = (["body", "waist", "arms"], ["pelvis", "spine", "chest", "clavicle", "upperArm"], false),
        ["arms"] = (["body", "arms"], ["forearm", "hand"], true),
        ["hips"] = (["hips"], ["pelvis", "skirt", "thigh"], false),
        ["feet"] = (["feet"], ["shin", "foot", "toe"], true),
    };

    readonly FigureFile figures;
    readonly MaterialTable materials;
    readonly IReadOnlyDictionary<string, Skeleton> skeletons;
    readonly Armoury armoury;
    readonly FaceBook faces;
    readonly Dictionary<string, Creature> creatures;
    readonly FigureCache? cache;

    /// <param name="cacheFolder">The cache for finished figures; null builds each of them again.</param>
    public FigureBuilder(string lookFolder, string? cacheFolder = null)
    {
        Version = FigureCache.VersionOf(lookFolder);
        cache = cacheFolder == null ? null : new(cacheFolder, Version);
        figures = RecipeFile.Read<FigureFile>(lookFolder, "figures.json");
        materials = RecipeFile.Read<MaterialTable>(lookFolder, "materials.json");
        skeletons = Skeleton.ReadAll(lookFolder);
        armoury = new(lookFolder);
        faces = RecipeFile.Read<FaceBook>(lookFolder, "faces.json");
        creatures = RecipeFile.Read<Dictionary<string, Creature>>(lookFolder, "creatures.json");
    }

    /// <summary>Changes with everything that figures are built from, so that data derived from them can be cached.</summary>
    public string Version { get; }

    public Figure Build(Look look, Quality quality)
    {
        var skeleton = skeletons[look.Body];
        if (cache?.Load(look, quality, skeleton) is { } kept)
            return kept;
        var figure = Build(look, skeleton, quality);
        cache?.Save(look, quality, figure);
        return figure;
    }

    /// <summary>Builds the content of <see cref="Figure.Body"/> as separate meshes: one for the body and one for each slot.</summary>
    public MeshData[] BuildSeparately(Look look, Quality quality)
    {
        var pieces = PiecesBySlot(look, skeletons[look.Body]).ToArray();
        var surfaces = Modeller.Build([.. pieces.Select(entry => entry.Piece)], quality == Quality.High ? FineError : CoarseError);
        return [.. surfaces.Zip(pieces).Where(part => !part.Second.Piece.IsHead)
            .GroupBy(part => part.Second.Slot, part => (part.First, part.Second.Piece)).Select(Pack)];
    }

    /// <summary>The set of animations for a weapon: "sword", "swordAndShield" or "greatWeapon".</summary>
    public string HoldOf(WeaponLook weapon) => armoury.HoldOf(weapon);

    /// <summary>One weapon by itself, in the space of the fist.</summary>
    public MeshData BuildItem(WeaponLook weapon) => armoury.Build(weapon, skeletons["male"], FineError).Mesh;

    /// <summary>One piece of armour by itself: a gauntlet and a boot of the right side, the chest with its shoulders.</summary>
    public MeshData BuildItem(string slot, Garment garment)
    {
        var skeleton = skeletons["male"];
        var (slots, bones, isPair) = items[slot];
        Piece[] pieces = [.. PiecesBySlot(new Look().Wearing(garment), skeleton)
            .Where(entry => slots.Contains(entry.Slot) && entry.Piece is { Material.Skin: 0 }
                && entry.Piece.Shape.Bones.All(bone => bones.Any(skeleton.Bones[bone].StartsWith)))
            .Select(entry => entry.Piece)];
        var surfaces = Modeller.Build(pieces, FineError);
        foreach (var surface in isPair ? surfaces : [])
        {
            surface.Triangles = [.. surface.Triangles.Chunk(3).Where(corners => surface.Positions[corners[0]].Z > 0)
                .SelectMany(corners => corners)];
            surface.Compact();
        }
        return Pack(surfaces.Zip(pieces));
    }

    Figure Build(Look look, Skeleton skeleton, Quality quality)
    {
        var error = quality == Quality.High ? FineError : CoarseError;
        Piece[] pieces = [.. PiecesBySlot(look, skeleton).Select(entry => entry.Piece)
            .Select(piece => quality == Quality.High && piece.Shape.Bones[0] == skeleton.IndexOf("head")
                ? piece with { LongestEdge = FineHeadEdge } : piece)];
        var parts = Modeller.Build(pieces, error).Zip(pieces).ToLookup(part => part.Second.IsHead);
        var (skin, head) = parts[true].Single();
        var figure = new Figure(skeleton, Pack(parts[false]), PaintFace(look, skeleton, quality, skin, head));
        if (look.Weapon is not { } weapon)
            return figure;
        var (mesh, mounts) = armoury.Build(weapon, skeleton, error);
        return figure with { Weapon = mesh, Mounts = mounts };
    }

    static MeshData Pack(IEnumerable<(Surface Surface, Piece Piece)> parts) =>
        MeshPacker.Pack([.. parts.Select(part => (part.Surface, part.Piece.Material.Surface))]);

    /// <summary>Paints the face at rest and with each expression, and keeps how far each vertex moves.</summary>
    Face PaintFace(Look look, Skeleton skeleton, Quality quality, Surface skin, Piece head)
    {
        var preset = faces.Find(look);
        var rest = Paint(null);
        FacePainter.Flatten(skin, skeleton);
        return new(MeshPacker.Pack([(skin, head.Material.Surface), (rest, FacePainter.Material)]), [.. Face.Expressions.Select(Offsets)]);

        Vector3[] Offsets(string expression) =>
            [.. new Vector3[skin.Positions.Length], .. Paint(expression).Positions.Zip(rest.Positions, Vector3.Subtract)];

        Surface Paint(string? expression) => new FacePainter(faces.Measure(preset, expression), quality).Paint(
            preset, head.Shape, skeleton, head.Material.Color,
            Material.Hex(look.Hair ?? skeleton.Hair), Material.Hex(look.Eyes ?? PlainEyes));
    }

    IEnumerable<(string Slot, Piece Piece)> PiecesBySlot(Look look, Skeleton skeleton)
    {
        var hasHelmet = look.Helmet.Set != "none";
        var creature = look.Creature == null ? null : creatures[look.Creature];
        var hasGloves = look.Arms.Set != "none";
        (string Slot, Garment Garment)[] slots =
            [("helmet", look.Helmet), ("arms", look.Arms), ("waist", look.Waist), ("hips", look.Hips), ("feet", look.Feet)];
        return Read(figures.Body, look.Waist).Select(piece => ("body", piece))
            .Concat(slots.SelectMany(slot => Armour(slot.Slot, slot.Garment).Select(piece => (slot.Slot, piece))))
            .Concat(Read(figures.Cape, look.Cape).Select(piece => ("cape", piece)))
            .Concat(creature == null ? [] : Read(creature.Pieces, look.Waist).Select(piece => ("creature", piece)));

        IEnumerable<Piece> Armour(string slot, Garment garment) =>
            figures.Of(slot).TryGetValue(garment.Set, out var records) ? Read(records, garment) : [];

        IEnumerable<Piece> Read(PieceRecord[] records, Garment garment)
        {
            var measures = new Dictionary<string, float>(creature?.Measures ?? []) { ["rarity"] = garment.Rarity };
            var reader = new PieceReader(figures.Shapes, skeleton, measures,
                name => materials.Find(name, garment.Rarity, Color));
            return records.Where(Applies).SelectMany(reader.Read);

            bool Applies(PieceRecord record) =>
                record.For?.Contains(look.Body) != false
                && (record.Rarity is not [var lowest, var highest] || garment.Rarity >= lowest && garment.Rarity <= highest)
                && record.Faces?.Contains(look.Face) != false
                && (record.Helmet ?? hasHelmet) == hasHelmet && (record.Gloves ?? hasGloves) == hasGloves;

            string? Color(string name) => name switch
            {
                "cloth" => garment.Colors.Cloth,
                "cloth2" => garment.Colors.Cloth2,
                "trousers" => garment.Colors.Trousers,
                "accent" => garment.Colors.Accent,
                "set" => garment.Colors.Set,
                "skin" => look.Skin ?? skeleton.Skin,
                "hair" => look.Hair ?? skeleton.Hair,
                "eyes" => look.Eyes ?? PlainEyes,
                _ => null,
            };
        }
    }

    sealed record Creature(Dictionary<string, float> Measures, PieceRecord[] Pieces);

    /// <summary>The pieces of the body, and those of each slot by the set of the garment.</summary>
    sealed record FigureFile(Dictionary<string, VolumeRecord[]> Shapes, PieceRecord[] Body, PieceRecord[] Cape,
        Dictionary<string, PieceRecord[]> Helmet, Dictionary<string, PieceRecord[]> Arms, Dictionary<string, PieceRecord[]> Waist,
        Dictionary<string, PieceRecord[]> Hips, Dictionary<string, PieceRecord[]> Feet)
    {
        public Dictionary<string, PieceRecord[]> Of(string slot) => slot switch
        {
            "helmet" => Helmet,
            "arms" => Arms,
            "waist" => Waist,
            "hips" => Hips,
            _ => Feet,
        };
    }
}
