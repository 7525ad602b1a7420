using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Quenvar.Forge;

/// <summary>Makes a surface rough.</summary>
sealed record RoughStep(float Grain, float Depth) : SculptStep
{
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public override Vector256<float> Apply(in Points p, Vector256<float> distance) =>
        distance + (Noise.At(p * Grain) - Vector256.Create(.5f)) * Depth;
}

/// <summary>Breaks a shape off along a rough plane.</summary>
sealed record BreakStep(HalfSpace Plane, float Grain, float Depth) : SculptStep
{
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public override Vector256<float> Apply(in Points p, Vector256<float> distance) =>
        -Melt(-distance, -(Plane.Distance(p) + (Noise.At(p * Grain) - Vector256.Create(.5f)) * Depth), .006f);
}

/// <summary>Cuts twice "Count" grooves around the y axis: the flutes of a column, or the joints between the stones of a ring.</summary>
sealed record GrooveStep(int Count, float Depth, float Steepness, float From, float To) : SculptStep
{
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public override Vector256<float> Apply(in Points p, Vector256<float> distance)
    {
        var wave = Vector256.Abs(SineAround(p));
        var depth = Steepness > 0
            ? Vector256.Max(Vector256.Create(Depth) - wave * Steepness, Vector256<float>.Zero)
            : wave * Depth;
        var isWithin = Vector256.GreaterThan(p.Y, Vector256.Create(From)) & Vector256.LessThan(p.Y, Vector256.Create(To));
        return distance + Vector256.ConditionalSelect(isWithin, depth, Vector256<float>.Zero);
    }

    /// <summary>The sine of Count times the angle about the y axis, as a power of the complex number with this angle.</summary>
    Vector256<float> SineAround(in Points p)
    {
        var length = Vector256.Max(Vector256.Sqrt(p.X * p.X + p.Z * p.Z), Vector256.Create(1e-6f));
        var (x, z) = (p.X / length, p.Z / length);
        var (cos, sin) = (Vector256<float>.One, Vector256<float>.Zero);
        for (var i = 0; i < Count; i++)
            (cos, sin) = (cos * x - sin * z, sin * x + cos * z);
        return sin;
    }
}
