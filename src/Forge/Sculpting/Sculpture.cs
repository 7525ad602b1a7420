using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Quenvar.Forge;

/// <summary>One step of a sculpture: changes the distance that the steps before it found.</summary>
public abstract record SculptStep
{
    public abstract Vector256<float> Apply(in Points p, Vector256<float> distance);

    /// <summary>The smaller of two distances, melted together over a width.</summary>
    protected static Vector256<float> Melt(Vector256<float> a, Vector256<float> b, float width)
    {
        var h = Vector256.Max(Vector256.Create(width) - Vector256.Abs(a - b), Vector256<float>.Zero);
        return Vector256.Min(a, b) - h * h * (.25f / width);
    }
}

/// <summary>Adds a volume that a bone carries.</summary>
public sealed record AddStep(Volume Volume, float Blend, int Bone = 0) : SculptStep
{
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public override Vector256<float> Apply(in Points p, Vector256<float> distance) => Melt(distance, Volume.Distance(p), Blend);
}

/// <summary>Takes a volume away.</summary>
public sealed record CutStep(Volume Volume, float Blend) : SculptStep
{
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public override Vector256<float> Apply(in Points p, Vector256<float> distance) => -Melt(-distance, Volume.Distance(p), Blend);
}

/// <summary>Keeps only what lies behind a plane, on both sides alike if asked.</summary>
public sealed record ClipStep(HalfSpace Plane, float Blend, bool Both) : SculptStep
{
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public override Vector256<float> Apply(in Points p, Vector256<float> distance) =>
        -Melt(-distance, -Plane.Distance(Both ? p with { Z = Vector256.Abs(p.Z) } : p), Blend);
}

/// <summary>Leaves only a wall.</summary>
public sealed record HollowStep(float Wall) : SculptStep
{
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public override Vector256<float> Apply(in Points p, Vector256<float> distance) =>
        Vector256.Max(distance, -(distance + Vector256.Create(Wall)));
}

/// <summary>Uneven cloth.</summary>
public sealed record WrinkleStep(float Depth) : SculptStep
{
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public override Vector256<float> Apply(in Points p, Vector256<float> distance) =>
        distance + (Noise.At(new Points(p.X * 11, p.Y * 26 + p.X * 14, p.Z * 11)) - Vector256.Create(.5f)) * Depth;
}

/// <summary>Folds that deepen from the upper edge down.</summary>
public sealed record FoldStep(float Count, float Depth, float From, float Length) : SculptStep
{
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public override Vector256<float> Apply(in Points p, Vector256<float> distance)
    {
        var down = (Vector256.Create(From) - p.Y) / Length;
        return distance + Vector256.Sin(p.Z * Count) * Depth * Vector256.Min(Vector256.Max(down, Vector256<float>.Zero), Vector256<float>.One);
    }
}

/// <summary>A surface given by steps that are applied in order.</summary>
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

    /// <summary>The bones that carry a part of it.</summary>
    public IReadOnlyList<int> Bones { get; }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public Vector256<float> Distance(in Points p)
    {
        var distance = Vector256.Create(1000f);
        foreach (var step in steps)
            distance = step.Apply(p, distance);
        return distance;
    }

    /// <summary>The way out of the surface, measured over a width on each side.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public Points Gradient(in Points p, float h)
    {
        var a = Distance(p + new Vector3(h, -h, -h));
        var b = Distance(p + new Vector3(-h, -h, h));
        var c = Distance(p + new Vector3(-h, h, -h));
        var d = Distance(p + new Vector3(h, h, h));
        return new Points(a - b - c + d, c + d - a - b, b + d - a - c).Normalized();
    }

    /// <summary>For each of <see cref="Bones"/> the distance to the nearest volume that it carries.</summary>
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
