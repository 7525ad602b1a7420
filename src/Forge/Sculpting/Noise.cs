/*
 * Blends values hashed from the whole-number corners of the cell around a point, so equal
 * coordinates give equal noise without stored state. The eight-lane At hashes the lowest corner;
 * Face, Edge and Value reach the other seven by adding one multiplier per axis. Layered and
 * Repeating combine several calls of At.
 */
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Quenvar.Forge;

/// <summary>Smooth random values in 0..1 that are the same on every machine, for eight points at once.</summary>
public static class Noise
{
    public static float At(float x, float y, float z) => At(new System.Numerics.Vector3(x, y, z))[0];

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static Vector256<float> At(in Points p)
    {
        var (x, y, z) = (Vector256.Floor(p.X), Vector256.Floor(p.Y), Vector256.Floor(p.Z));
        var (u, v, w) = (Ease(p.X - x), Ease(p.Y - y), Ease(p.Z - z));
        // Overflow wraps, so adding an axis's multiplier to h gives the hash of the next corner on
        // that axis, even from -1 to 0.
        var h = Whole(x) * 374761393u + Whole(y) * 668265263u + Whole(z) * 1274126177u;
        var low = Face(h, u, v);
        return low + (Face(h + Vector256.Create(1274126177u), u, v) - low) * w;
    }

    /// <summary>Noise on a repeating tile from 0 to 1: towards its far edges it fades into the noise before its near edges.</summary>
    public static float Repeating(float u, float v, float across, float down, float layer)
    {
        const float Seam = .25f;
        // At u = .875 right is .5; at u = 1 it is 1, which leaves just the sample at u - 1 = 0,
        // the same as at the near edge.
        var (right, low) = (Math.Max(0, (u - 1 + Seam) / Seam), Math.Max(0, (v - 1 + Seam) / Seam));
        var upper = Row(v);
        return low == 0 ? upper : float.Lerp(upper, Row(v - 1), low);

        float Row(float y)
        {
            var here = At(across * u, down * y, layer);
            return right == 0 ? here : float.Lerp(here, At(across * (u - 1), down * y, layer), right);
        }
    }

    /// <summary>The sum of several octaves of noise.</summary>
    public static Vector256<float> Layered(Points p, int octaves = 5)
    {
        var sum = Vector256<float>.Zero;
        // Halves with each octave, so five of them add up to at most .96875.
        var part = .5f;
        for (var i = 0; i < octaves; i++, part /= 2)
        {
            sum += At(p) * part;
            p = p * 2.03f + new System.Numerics.Vector3(7.1f);
        }
        return sum;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector256<float> Face(Vector256<uint> h, Vector256<float> u, Vector256<float> v)
    {
        var low = Edge(h, u);
        return low + (Edge(h + Vector256.Create(668265263u), u) - low) * v;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector256<float> Edge(Vector256<uint> h, Vector256<float> u)
    {
        var low = Value(h);
        return low + (Value(h + Vector256.Create(374761393u)) - low) * u;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector256<float> Value(Vector256<uint> h)
    {
        h = (h ^ (h >>> 13)) * 1274126177u;
        // The mask leaves 0..65535, so the signed conversion cannot turn negative, and both 0 and
        // 1 can occur.
        return Vector256.ConvertToSingle(((h ^ (h >>> 16)) & Vector256.Create(65535u)).AsInt32()) / 65535f;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector256<uint> Whole(Vector256<float> x) => Vector256.ConvertToInt32(x).AsUInt32();

    /// <summary>
    /// The slope is 0 at both ends, so neighbouring cells join without a crease.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector256<float> Ease(Vector256<float> t) => t * t * (Vector256.Create(3f) - t * 2f);
}
