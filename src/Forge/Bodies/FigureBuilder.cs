using System.Numerics;
using System.Text.Json;
using Quenvar.Media;

namespace Quenvar.Forge;

/// <summary>
/// Builds fighters from the records in "content/look". Safe on every thread; a build uses several threads itself.
/// </summary>
public sealed class FigureBuilder
{
    /// <summary>How far a vertex may move, for a cell of 11.5 mm.</summary>
    const float FineError = .008f, CoarseError = .040f;

    readonly JsonElement figures;
    readonly MaterialTable materials;
    readonly IReadOnlyDictionary<string, Skeleton> skeletons;
    readonly Armoury armoury;
    readonly Dictionary<string, JsonElement[]> expressions;

    readonly FigureCache? cache;

    /// <param name="cacheFolder">Where finished figures are kept; without one each is built anew.</param>
    public FigureBuilder(string lookFolder, string? cacheFolder = null)
    {
        cache = cacheFolder == null ? null : new(cacheFolder, lookFolder);
        figures = RecipeFile.Read<JsonElement>(lookFolder, "figures.json");
        materials = RecipeFile.Read<MaterialTable>(lookFolder, "materials.json");
        skeletons = Skeleton.ReadAll(lookFolder);
        armoury = new(lookFolder);
        expressions = RecipeFile.Read<Dictionary<string, JsonElement[]>>(lookFolder, "faces.json");
    }

    public Figure Build(Look look, Quality quality)
    {
        var skeleton = skeletons[look.Body];
        if (cache?.Load(look, quality, skeleton) is { } kept)
            return kept;
        var figure = Build(look, skeleton, quality == Quality.High ? FineError : CoarseError);
        cache?.Save(look, quality, figure);
        return figure;
    }

    Figure Build(Look look, Skeleton skeleton, float error)
    {
        var pieces = BodyPieces(look, skeleton).ToArray();
        var surfaces = Modeller.Build(pieces, error);
        var parts = surfaces.Zip(pieces).ToLookup(part => part.Second.Face != null);
        var figure = new Figure(skeleton, Pack(parts[false]), new(Pack(parts[true]), Expressions(parts[true], skeleton)));
        if (look.Weapon is not { } weapon)
            return figure;
        var (mesh, mounts) = armoury.Build(weapon, skeleton, error);
        return figure with { Weapon = mesh, Mounts = mounts };
    }

    static MeshData Pack(IEnumerable<(Surface Surface, Piece Piece)> parts) =>
        MeshPacker.Pack([.. parts.Select(part => (part.Surface, part.Piece.Material.Surface))]);

    /// <summary>How far each expression moves each vertex of the face.</summary>
    Vector3[][] Expressions(IEnumerable<(Surface Surface, Piece Piece)> parts, Skeleton skeleton)
    {
        var reader = new PieceReader(default, skeleton, [], _ => null);
        return [.. Face.Expressions.Select(name =>
        {
            FacePush[] pushes = [.. expressions[name].Select(reader.Push)];
            return parts.SelectMany(part => part.Surface.Positions.Select(position => pushes
                .Where(push => push.Parts.Contains(part.Piece.Face))
                .Aggregate(Vector3.Zero, (sum, push) => sum + push.Offset(position)))).ToArray();
        })];
    }

    IEnumerable<Piece> BodyPieces(Look look, Skeleton skeleton)
    {
        var hasHelmet = look.Helmet.Set != "none";
        var hasGloves = look.Arms.Set != "none";
        return Read(figures.GetProperty("body"), look.Waist)
            .Concat(Slot("helmet", look.Helmet))
            .Concat(Slot("arms", look.Arms))
            .Concat(Slot("waist", look.Waist))
            .Concat(Slot("hips", look.Hips))
            .Concat(Slot("feet", look.Feet))
            .Concat(Read(figures.GetProperty("cape"), look.Cape));

        IEnumerable<Piece> Slot(string name, Garment garment) =>
            figures.GetProperty(name).TryGetProperty(garment.Set, out var records) ? Read(records, garment) : [];

        IEnumerable<Piece> Read(JsonElement records, Garment garment)
        {
            var reader = new PieceReader(figures.GetProperty("shapes"), skeleton, new() { ["rarity"] = garment.Rarity }, name => materials.Find(name, garment.Rarity, Color));
            return records.EnumerateArray().Where(Applies).SelectMany(reader.Read);

            bool Applies(JsonElement record) =>
                (!record.TryGetProperty("for", out var bodies) || bodies.EnumerateArray().Any(body => body.ValueEquals(look.Body)))
                && (!record.TryGetProperty("rarity", out var range) || garment.Rarity >= range[0].GetInt32() && garment.Rarity <= range[1].GetInt32())
                && (!record.TryGetProperty("helmet", out var helmet) || helmet.GetBoolean() == hasHelmet)
                && (!record.TryGetProperty("gloves", out var gloves) || gloves.GetBoolean() == hasGloves);

            string? Color(string name) => name switch
            {
                "cloth" => garment.Colors.Cloth,
                "cloth2" => garment.Colors.Cloth2,
                "trousers" => garment.Colors.Trousers,
                "accent" => garment.Colors.Accent,
                "set" => garment.Colors.Set,
                "skin" => look.Skin ?? skeleton.Skin,
                "hair" => look.Hair ?? skeleton.Hair,
                _ => null,
            };
        }
    }
}
