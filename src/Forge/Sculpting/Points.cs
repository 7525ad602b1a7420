/*
 * Keeps X, Y and Z in separate vectors, so that one operation treats the same coordinate of eight
 * points. Callers walk a list in strides of Count: Load gathers a batch, the operators work lane
 * by lane, and Store writes it back. The last batch may be partly filler, so code that reads lanes
 * itself has to stop at the list's length.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Quenvar.Forge;

/// <summary>Eight points in space, so that distances are computed for all eight at once.</summary>
public readonly record struct Points(Vector256<float> X, Vector256<float> Y, Vector256<float> Z)
{
    /// <summary>
    /// Must equal the number of floats in a Vector256, since Load and Store index lanes by it.
    /// </summary>
    public const int Count = 8;

    /// <summary>The same point eight times.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static implicit operator Points(Vector3 point) =>
        new(Vector256.Create(point.X), Vector256.Create(point.Y), Vector256.Create(point.Z));

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Points operator +(in Points a, in Points b) => new(a.X + b.X, a.Y + b.Y, a.Z + b.Z);
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Points operator -(in Points a, in Points b) => new(a.X - b.X, a.Y - b.Y, a.Z - b.Z);
    /// <summary>
    /// Multiplies coordinate by coordinate; the scalar product is Dot.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Points operator *(in Points a, in Points b) => new(a.X * b.X, a.Y * b.Y, a.Z * b.Z);
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Points operator *(in Points a, Vector256<float> b) => new(a.X * b, a.Y * b, a.Z * b);
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Points operator *(in Points a, float b) => a * Vector256.Create(b);

    public Vector256<float> LengthSquared => Dot(this);
    public Vector256<float> Length => Vector256.Sqrt(LengthSquared);

    public Vector3 this[int lane] => new(X[lane], Y[lane], Z[lane]);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public Vector256<float> Dot(in Points other) => X * other.X + Y * other.Y + Z * other.Z;

    /// <summary>
    /// The lower limit on the length avoids 0 / 0, so a zero vector stays zero instead of becoming
    /// NaN.
    /// </summary>
    public Points Normalized() => this * (Vector256<float>.One / Vector256.Max(Length, Vector256.Create(1e-9f)));

    /// <summary>Loads eight points of a list from a start on; the last one is repeated if there are fewer.</summary>
    public static Points Load(ReadOnlySpan<Vector3> points, int start)
    {
        Span<float> values = stackalloc float[3 * Count];
        for (var lane = 0; lane < Count; lane++)
        {
            // With ten points and start 8, lanes 0 and 1 get points 8 and 9, and lanes 2 to 7
            // repeat point 9. An empty list throws here, at index -1.
            var point = points[Math.Min(start + lane, points.Length - 1)];
            values[lane] = point.X;
            values[Count + lane] = point.Y;
            values[2 * Count + lane] = point.Z;
        }
        return new(Vector256.Create<float>(values), Vector256.Create<float>(values[Count..]),
            Vector256.Create<float>(values[(2 * Count)..]));
    }

    /// <summary>Writes back what <see cref="Load"/> read.</summary>
    public void Store(Span<Vector3> points, int start)
    {
        // Stops at the end of the list, so lanes that Load filled by repetition are dropped.
        for (var lane = 0; lane < Count && start + lane < points.Length; lane++)
            points[start + lane] = this[lane];
    }
}
