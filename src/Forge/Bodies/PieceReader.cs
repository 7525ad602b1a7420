using System.Numerics;

namespace Quenvar.Forge;

/// <summary>Converts the records of a figure's pieces into sculptures for one body.</summary>
/// <param name="shapes">The shapes that records insert with "use".</param>
/// <param name="own">Numbers for formulas, in addition to the body's measures or replacing them.</param>
public sealed class PieceReader(
    IReadOnlyDictionary<string, VolumeRecord[]> shapes, Skeleton skeleton, Dictionary<string, float> own, Func<string, Material?> material)
{
    const float CutBlend = .006f;
    const float ShellBlend = .02f;
    const float ShellCell = .0118f;
    const float RimCell = .0092f;

    readonly Dictionary<string, float> measures = new(own.UnionBy(skeleton.Measures, measure => measure.Key));

    /// <summary>Reads a record: up to three pieces for a shell, otherwise one, or none if the material does not exist.</summary>
    public IEnumerable<Piece> Read(PieceRecord record)
    {
        if (record.Shell != null)
            return Shell(record, record.Shell);
        if (material(record.Material) is not { } found)
            return [];
        return [new(new(Steps(record.Volumes, Number(record.Blend, .02f))), found, Cell(record))
        {
            Keep = record.Keep || found.Glow > .5f,
            Unevenness = Number(record.Noise, .05f),
            IsHead = record.Head,
        }];
    }

    /// <summary>A plate is a hollow wall around the body. A rim and, on the rarest sets, a glowing line follow its first edge.</summary>
    IEnumerable<Piece> Shell(PieceRecord record, string plate)
    {
        HalfSpace[] cuts = [.. record.Cuts.Select(cut => Plane(cut.At, cut.Normal))];
        yield return Wall(plate, 0, .030f, ShellCell, cuts[0]);
        if (record.Rim == null)
            yield break;
        var rim = Number(record.Rim, 0);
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
                .. Steps(record.Volumes, ShellBlend, grow), new HollowStep(wall),
                .. first.Concat(cuts.Skip(1)).Select(cut => new ClipStep(cut, CutBlend, true)),
            ];
            return new(new(steps), material(name)!, cell);
        }
    }

    /// <summary>Reads the sculpting steps of a list of volumes. Volumes without a bone belong to the first one.</summary>
    public IEnumerable<SculptStep> Steps(VolumeRecord[] volumes, float blend, float grow = 0) =>
        volumes.SelectMany(volume => Step(volume, blend, grow));

    IEnumerable<SculptStep> Step(VolumeRecord record, float blend, float grow)
    {
        if (record.Use != null)
            return Steps(shapes[record.Use], blend, grow + Number(record.Grow, 0));
        if (record.Clip != null)
            return [new ClipStep(Plane(record.Clip, record.Normal), Number(record.Blend, CutBlend), record.Both)];
        if (record.Wrinkle != null)
            return [new WrinkleStep(Number(record.Wrinkle, 0))];
        if (record.Fold is [var count, var depth])
            return [new FoldStep(count, depth, Point(record.From!).Y, Number(record.Length, 1))];
        return record.For?.Contains(skeleton.Body) != false ? Solid(record, blend, grow) : [];
    }

    IEnumerable<SculptStep> Solid(VolumeRecord record, float blend, float grow)
    {
        var volume = Volume(record, grow);
        if (record.Turn != null)
            volume = volume with { Turn = Forge.Volume.Turned(Vector(record.Turn)) };
        Volume[] sides = record.Both ? [volume, new Mirrored(volume)] : [volume];
        if (record.Cut)
            return sides.Select(side => new CutStep(side, Number(record.Blend, CutBlend)));
        var bone = record.Bone ?? skeleton.Bones[0];
        return sides.Select(side => new AddStep(side, Number(record.Blend, blend), Bone(bone, side is Mirrored ? "L" : "R")));
    }

    Volume Volume(VolumeRecord record, float grow)
    {
        var stretch = record.Stretch == null ? Vector3.One : Vector(record.Stretch);
        var more = new Vector3(grow);
        if (record.Ball != null)
            return Cone.Ball(Point(record.Ball), Vector(record.R) + more);
        if (record.Box != null)
            return new RoundBox(Point(record.Box), Vector(record.Half) + more, Number(record.Corner, 0) + grow);
        var (first, second) = (record.R[0].Read(measures) + grow, record.R[1].Read(measures) + grow);
        return record.Ring != null
            ? new Ring(Point(record.Ring), Vector(record.Axis), first - grow, second, stretch)
            : new Cone(Point(record.Cone[0]), Point(record.Cone[1]), first, second, stretch);
    }

    int Bone(string name, string side) => Math.Max(skeleton.IndexOf(name), skeleton.IndexOf(name + side));

    HalfSpace Plane(PlaceRecord at, Formula[] normal) => new(Point(at), Vector(normal));

    Vector3 Point(PlaceRecord place) =>
        (place.Joint == null ? default : Named(place.Joint)) + (place.Offset == null ? default : Vector(place.Offset));

    Vector3 Named(string text)
    {
        if (text.Split('>', ' ') is not [var from, var to, var part])
            return skeleton.NamedJoint(text);
        return Vector3.Lerp(skeleton.NamedJoint(from), skeleton.NamedJoint(to), Formula.Evaluate(part, measures));
    }

    Vector3 Vector(Formula[] values) => new(values[0].Read(measures), values[1].Read(measures), values[2].Read(measures));

    /// <summary>The cell size. For large heads it grows only up to a limit, so that they stay detailed.</summary>
    float Cell(PieceRecord record) =>
        record.Cell.Read(new Dictionary<string, float>(measures) { ["head"] = Math.Min(measures["head"], 1.3f) });

    float Number(Formula? value, float otherwise) => value?.Read(measures) ?? otherwise;
}
