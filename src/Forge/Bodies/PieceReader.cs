using System.Numerics;
using System.Text.Json;

namespace Quenvar.Forge;

/// <summary>Converts the records of a figure's pieces into sculptures for one body.</summary>
/// <param name="shapes">The shapes that records insert with "use".</param>
/// <param name="own">Numbers for formulas, in addition to the body's measures or replacing them.</param>
public sealed class PieceReader(JsonElement shapes, Skeleton skeleton, Dictionary<string, float> own, Func<string, Material?> material)
{
    const float CutBlend = .006f;
    const float ShellBlend = .02f;
    const float ShellCell = .0118f;
    const float RimCell = .0092f;

    readonly Dictionary<string, float> measures = new(own.UnionBy(skeleton.Measures, measure => measure.Key));

    /// <summary>Reads a record: up to three pieces for a shell, otherwise one, or none if the material does not exist.</summary>
    public IEnumerable<Piece> Read(JsonElement record)
    {
        if (record.TryGetProperty("shell", out var shell))
            return Shell(record, shell.GetString()!);
        if (material(record.GetProperty("material").GetString()!) is not { } found)
            return [];
        return [new(new(Steps(record.GetProperty("volumes"), Number(record, "blend", .02f))), found, Cell(record))
        {
            Keep = IsSet(record, "keep") || found.Glow > .5f,
            Unevenness = Number(record, "noise", .05f),
            IsHead = IsSet(record, "head"),
        }];
    }

    /// <summary>A plate is a hollow wall around the body. A rim and, on the rarest sets, a glowing line follow its first edge.</summary>
    IEnumerable<Piece> Shell(JsonElement record, string plate)
    {
        HalfSpace[] cuts = [.. record.GetProperty("cuts").EnumerateArray().Select(cut => Plane(cut.GetProperty("at"), cut))];
        yield return Wall(plate, 0, .030f, ShellCell, cuts[0]);
        if (!record.TryGetProperty("rim", out _))
            yield break;
        var rim = Number(record, "rim", 0);
        yield return Wall("trim", .009f, .038f, RimCell, cuts[0].Moved(.005f), cuts[0].Moved(-rim).Flipped());
        if (material("glow") != null)
        {
            var line = Wall("glow", .006f, .030f, RimCell, cuts[0].Moved(-rim - .016f), cuts[0].Moved(-rim - .030f).Flipped());
            yield return line with { Keep = true };
        }

        Piece Wall(string name, float grow, float wall, float cell, params HalfSpace[] first)
        {
            IEnumerable<SculptStep> steps =
            [
                .. Steps(record.GetProperty("volumes"), ShellBlend, grow), new HollowStep(wall),
                .. first.Concat(cuts.Skip(1)).Select(cut => new ClipStep(cut, CutBlend, true)),
            ];
            return new(new(steps), material(name)!, cell);
        }
    }

    /// <summary>Reads the sculpting steps of a list of volumes. Volumes without a bone belong to the first one.</summary>
    public IEnumerable<SculptStep> Steps(JsonElement volumes, float blend, float grow = 0) =>
        volumes.EnumerateArray().SelectMany(volume => Step(volume, blend, grow));

    IEnumerable<SculptStep> Step(JsonElement record, float blend, float grow)
    {
        if (record.TryGetProperty("use", out var shape))
            return Steps(shapes.GetProperty(shape.GetString()!), blend, grow + Number(record, "grow", 0));
        if (record.TryGetProperty("clip", out var at))
            return [new ClipStep(Plane(at, record), Number(record, "blend", CutBlend), IsSet(record, "both"))];
        if (record.TryGetProperty("wrinkle", out _))
            return [new WrinkleStep(Number(record, "wrinkle", 0))];
        if (record.TryGetProperty("fold", out var fold))
        {
            var top = Point(record.GetProperty("from")).Y;
            return [new FoldStep(fold[0].GetSingle(), fold[1].GetSingle(), top, Number(record, "length", 1))];
        }
        return Applies(record) ? Solid(record, blend, grow) : [];
    }

    IEnumerable<SculptStep> Solid(JsonElement record, float blend, float grow)
    {
        var volume = Volume(record, grow);
        if (record.TryGetProperty("turn", out var turn))
            volume = volume with { Turn = Forge.Volume.Turned(Vector(turn)) };
        Volume[] sides = IsSet(record, "both") ? [volume, new Mirrored(volume)] : [volume];
        if (IsSet(record, "cut"))
            return sides.Select(side => new CutStep(side, Number(record, "blend", CutBlend)));
        var bone = record.TryGetProperty("bone", out var name) ? name.GetString()! : skeleton.Bones[0];
        return sides.Select(side => new AddStep(side, Number(record, "blend", blend), Bone(bone, side is Mirrored ? "L" : "R")));
    }

    Volume Volume(JsonElement record, float grow)
    {
        var stretch = record.TryGetProperty("stretch", out var factors) ? Vector(factors) : Vector3.One;
        var more = new Vector3(grow);
        if (record.TryGetProperty("ball", out var centre))
            return Cone.Ball(Point(centre), Vector(record.GetProperty("r")) + more);
        if (record.TryGetProperty("box", out centre))
            return new RoundBox(Point(centre), Vector(record.GetProperty("half")) + more, Number(record, "corner", 0) + grow);
        var radii = record.GetProperty("r");
        var (first, second) = (Formula.Read(radii[0], measures) + grow, Formula.Read(radii[1], measures) + grow);
        if (record.TryGetProperty("ring", out centre))
            return new Ring(Point(centre), Vector(record.GetProperty("axis")), first - grow, second, stretch);
        var ends = record.GetProperty("cone");
        return new Cone(Point(ends[0]), Point(ends[1]), first, second, stretch);
    }

    /// <summary>True unless the volume is limited to other bodies.</summary>
    bool Applies(JsonElement record) =>
        !record.TryGetProperty("for", out var bodies) || bodies.EnumerateArray().Any(body => body.ValueEquals(skeleton.Body));

    int Bone(string name, string side) => Math.Max(skeleton.IndexOf(name), skeleton.IndexOf(name + side));

    HalfSpace Plane(JsonElement at, JsonElement record) => new(Point(at), Vector(record.GetProperty("normal")));

    /// <summary>Reads a joint, a point between two joints, either with an offset, or plain coordinates.</summary>
    Vector3 Point(JsonElement value)
    {
        if (value.ValueKind == JsonValueKind.String)
            return Named(value.GetString()!);
        if (value[0].ValueKind == JsonValueKind.String && value.GetArrayLength() == 4)
            return Named(value[0].GetString()!)
                + new Vector3(Formula.Read(value[1], measures), Formula.Read(value[2], measures), Formula.Read(value[3], measures));
        return Vector(value);
    }

    Vector3 Named(string text)
    {
        if (text.Split('>', ' ') is not [var from, var to, var part])
            return skeleton.NamedJoint(text);
        return Vector3.Lerp(skeleton.NamedJoint(from), skeleton.NamedJoint(to), Formula.Evaluate(part, measures));
    }

    Vector3 Vector(JsonElement value) =>
        new(Formula.Read(value[0], measures), Formula.Read(value[1], measures), Formula.Read(value[2], measures));

    /// <summary>The cell size. For large heads it grows only up to a limit, so that they stay detailed.</summary>
    float Cell(JsonElement record) =>
        Formula.Read(record.GetProperty("cell"), new Dictionary<string, float>(measures) { ["head"] = Math.Min(measures["head"], 1.3f) });

    float Number(JsonElement record, string name, float otherwise) =>
        record.TryGetProperty(name, out var value) ? Formula.Read(value, measures) : otherwise;

    static bool IsSet(JsonElement record, string name) => record.TryGetProperty(name, out var value) && value.GetBoolean();
}
