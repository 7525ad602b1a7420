using System.Collections.Concurrent;
using System.Numerics;
using Quenvar.Media;

namespace Quenvar.Forge;

/// <summary>A loot box that faces +x.</summary>
public sealed record BoxMeshes(MeshData Body, MeshData Lid, MeshData Symbol, BoxHinge Hinge);

/// <summary>How a lid opens: by some degrees about an axis through a point.</summary>
/// <param name="HasSymbol">The symbol is on the lid, not on the body.</param>
public sealed record BoxHinge(Vector3 At, Vector3 Axis, float Degrees, bool HasSymbol = false)
{
    /// <param name="part">0 closed, 1 open.</param>
    public Matrix4x4 Open(float part) => Matrix4x4.CreateTranslation(-At)
        * Matrix4x4.CreateFromAxisAngle(Axis, float.DegreesToRadians(part * Degrees)) * Matrix4x4.CreateTranslation(At);
}

/// <summary>Builds loot boxes from "boxes.json": chests, crates, parcels and folders in a colouring, with a symbol in front.</summary>
public sealed class BoxBuilder(string lookFolder)
{
    const float Error = .01f, SymbolCell = .007f;

    readonly BoxFile file = RecipeFile.Read<BoxFile>(lookFolder, "boxes.json");
    readonly Lazy<Skeleton> skeleton = new(() => Skeleton.ReadAll(lookFolder)["male"]);
    readonly ConcurrentDictionary<string, Lazy<MeshData>> built = [];

    /// <summary>The colour of a box's light, in hex.</summary>
    public string GetLightColor(string colouring) => file.Colourings[colouring].Colours["light"];

    /// <summary>Builds a box on another thread; each mesh is built only once. The symbol decides the model.</summary>
    public Task<BoxMeshes> Build(string colouring, string symbol) => Task.Run(() =>
    {
        var name = file.ModelOf[symbol];
        var model = file.Models[name];
        return new BoxMeshes(
            Mesh($"{colouring} {name} body", () => Read(model.Body, colouring)),
            Mesh($"{colouring} {name} lid", () => Read(model.Lid, colouring)),
            Mesh($"{colouring} {symbol}", () =>
                [new(new(file.Symbols[symbol].SelectMany(line => Stroke(line, model.SymbolAt))), Find("symbol", colouring), SymbolCell)]),
            model.Hinge);
    });

    MeshData Mesh(string key, Func<Piece[]> read) => built.GetOrAdd(key, _ => new(() =>
    {
        var pieces = read();
        return MeshPacker.Pack([.. Modeller.Build(pieces, Error).Zip(pieces, (surface, piece) => (surface, piece.Material.Surface))]);
    })).Value;

    Piece[] Read(PieceRecord[] records, string colouring) =>
        [.. records.SelectMany(new PieceReader(file.Shapes, skeleton.Value, [], name => Find(name, colouring)).Read)];

    Material Find(string name, string colouring)
    {
        var (colours, metal) = file.Colourings[colouring];
        var record = file.Materials[name];
        return (name == "wall" ? record with { Metal = metal } : record).Make(colours.GetValueOrDefault);
    }

    /// <summary>
    /// A line through points of x, y and radius, in a square from -1 to 1. A single point with a fourth number is a ring of that width.
    /// </summary>
    IEnumerable<SculptStep> Stroke(float[][] points, Vector3 centre)
    {
        var (size, flat) = (file.SymbolSize, new Vector3(.7f, 1, 1));
        IEnumerable<Volume> volumes = points switch
        {
            [[_, _, var radius, var width] ring] => [new Ring(At(ring), Vector3.UnitX, radius * size, width * size, Vector3.One)],
            [var dot] => [Line(dot, dot)],
            _ => points.Zip(points.Skip(1), Line),
        };
        return volumes.Select(volume => new AddStep(volume, .004f));

        Vector3 At(float[] point) => centre + new Vector3(0, point[1], -point[0]) * size;
        Volume Line(float[] from, float[] to) => new Cone(At(from), At(to), from[2] * size, to[2] * size, flat);
    }

    /// <param name="ModelOf">The name of a model for each symbol.</param>
    sealed record BoxFile(float SymbolSize, Dictionary<string, MaterialRecord> Materials, Dictionary<string, Colouring> Colourings,
        Dictionary<string, VolumeRecord[]> Shapes, Dictionary<string, BoxModel> Models, Dictionary<string, string> ModelOf,
        Dictionary<string, float[][][]> Symbols);

    sealed record BoxModel(BoxHinge Hinge, Vector3 SymbolAt, PieceRecord[] Body, PieceRecord[] Lid);

    /// <param name="Metal">How metallic the walls are.</param>
    sealed record Colouring(Dictionary<string, string> Colours, float Metal);
}
