using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Quenvar.Forge;

/// <summary>One step of a sculpture: changes the signed distance that results from the steps before.</summary>
public abstract record SculptStep
{
    public abstract Vector256<float> Apply(in Points p, Vector256<float> distance);

    /// <summary>The smooth minimum of two distances, which joins two shapes with a blend of some width.</summary>
    protected static Vector256<float> Melt(Vector256<float> a, Vector256<float> b, float width)
    {
        var h = Vector256.Max(Vector256.Create(width) - Vector256.Abs(a - b), Vector256<float>.Zero);
        return Vector256.Min(a, b) - h * h * (.25f / width);
    }
}

/// <summary>Adds a volume that belongs to a bone.</summary>
public sealed record AddStep(Volume Volume, float Blend, int Bone = 0) : SculptStep
{
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public override Vector256<float> Apply(in Points p, Vector256<float> distance) => Melt(distance, Volume.Distance(p), Blend);
}

/// <summary>Removes a volume.</summary>
public sealed record CutStep(Volume Volume, float Blend) : SculptStep
{
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public override Vector256<float> Apply(in Points p, Vector256<float> distance) => -Melt(-distance, Volume.Distance(p), Blend);
}

/// <summary>Keeps only what lies behind a plane, optionally also behind its mirror image.</summary>
public sealed record ClipStep(HalfSpace Plane, float Blend, bool Both) : SculptStep
{
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public override Vector256<float> Apply(in Points p, Vector256<float> distance) =>
        -Melt(-distance, -Plane.Distance(Both ? p with { Z = Vector256.Abs(p.Z) } : p), Blend);
}

/// <summary>Hollows the shape out to a wall of this thickness.</summary>
public sealed record HollowStep(float Wall) : SculptStep
{
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public override Vector256<float> Apply(in Points p, Vector256<float> distance) =>
        Vector256.Max(distance, -(distance + Vector256.Create(Wall)));
}

/// <summary>Adds wrinkles, as in cloth.</summary>
public sealed record WrinkleStep(float Depth) : SculptStep
{
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public override Vector256<float> Apply(in Points p, Vector256<float> distance) =>
        distance + (Noise.At(new Points(p.X * 11, p.Y * 26 + p.X * 14, p.Z * 11)) - Vector256.Create(.5f)) * Depth;
}

/// <summary>Adds folds that get deeper from the upper edge down.</summary>
public sealed record FoldStep(float Count, float Depth, float From, float Length) : SculptStep
{
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public override Vector256<float> Apply(in Points p, Vector256<float> distance)
    {
        var down = (Vector256.Create(From) - p.Y) / Length;
        return distance + Vector256.Sin(p.Z * Count) * Depth
            * Vector256.Min(Vector256.Max(down, Vector256<float>.Zero), Vector256<float>.One);
    }
}

/// <summary>A surface defined by a signed distance, to which each step is applied in order.</summary>
public sealed class Sculpture
{
    readonly SculptStep[] steps;
    readonly AddStep[] added;

    public Sculpture(IEnumerable<SculptStep> steps)
    {
        this.steps = [.. steps];
        added = [.. this.steps.OfType<AddStep>()];
        Bones = [.. added.Select(add => add.Bone).Distinct()];
        var margin = new Vector3(.03f);
        Low = added.Select(add => add.Volume.Bounds.Low).Aggregate(Vector3.Min) - margin;
        High = added.Select(add => add.Volume.Bounds.High).Aggregate(Vector3.Max) + margin;
    }

    public Vector3 Low { get; }
    public Vector3 High { get; }

    /// <summary>The bones of all added volumes.</summary>
    public IReadOnlyList<int> Bones { get; }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public Vector256<float> Distance(in Points p)
    {
        var distance = Vector256.Create(1000f);
        foreach (var step in steps)
            distance = step.Apply(p, distance);
        return distance;
    }

    /// <summary>The direction in which the distance grows, measured with samples at a distance h.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public Points Gradient(in Points p, float h)
    {
        var a = Distance(p + new Vector3(h, -h, -h));
        var b = Distance(p + new Vector3(-h, -h, h));
        var c = Distance(p + new Vector3(-h, h, -h));
        var d = Distance(p + new Vector3(h, h, h));
        return new Points(a - b - c + d, c + d - a - b, b + d - a - c).Normalized();
    }

    /// <summary>For each of <see cref="Bones"/> the distance to its nearest volume.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void BoneDistances(in Points p, Span<Vector256<float>> distances)
    {
        distances[..Bones.Count].Fill(Vector256.Create(1000f));
        foreach (var add in added)
        {
            var slot = 0;
            while (Bones[slot] != add.Bone)
                slot++;
            distances[slot] = Vector256.Min(distances[slot], add.Volume.Distance(p));
        }
    }
}
