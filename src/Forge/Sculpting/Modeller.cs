using System.Collections.Concurrent;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Quenvar.Forge;

/// <summary>
/// Builds coloured surfaces with bone weights for pieces that belong together: they shade each other,
/// and triangles hidden inside another piece are removed.
/// </summary>
public static class Modeller
{
    const float Hidden = .014f;
    const float HeadError = .012f, HeadShade = .55f;
    const float MainWeight = .85f;

    /// <summary>The distances at which nearby surfaces darken a vertex, and their weights.</summary>
    static readonly (float Reach, float Weight)[] shades = [(.020f, .5f), (.046f, .375f), (.106f, .281f)];
    static readonly Vector3 darkest = new(.39f, .30f, .375f);

    /// <summary>The tools that no thread uses at the moment. The garbage collector takes them when nothing is being built.</summary>
    static readonly WeakReference<ConcurrentBag<Tools>> idleTools = new([]);

    /// <param name="error">How far the simplification may move a vertex, for a cell of 11.5 mm.</param>
    public static Surface[] Build(IReadOnlyList<Piece> pieces, float error)
    {
        var surfaces = new Surface[pieces.Count];
        // The largest first, so that no thread is left with a big one at the end.
        int[] bySize = [.. Enumerable.Range(0, pieces.Count).OrderByDescending(i => Work(pieces[i]))];
        if (!idleTools.TryGetTarget(out var idle))
            idleTools.SetTarget(idle = []);
        Tools TakeTools() => idle.TryTake(out var tools) ? tools : new(new(), new());
        Parallel.ForEach(bySize, Processors.Half, TakeTools, (i, _, tools) =>
        {
            surfaces[i] = tools.Mesher.Build(pieces[i].Shape, 1.15f * pieces[i].Cell);
            Weigh(surfaces[i], pieces[i]);
            Paint(surfaces[i], pieces[i]);
            return tools;
        }, idle.Add);
        var bounds = Array.ConvertAll(surfaces, surface => surface.Bounds());
        Parallel.ForEach(bySize, Processors.Half, i =>
        {
            Shade(surfaces[i], pieces, bounds, pieces[i].Material.Glow > .3f ? 0 : pieces[i].IsHead ? HeadShade : 1);
            if (!pieces[i].Keep)
                RemoveHidden(surfaces[i], pieces, bounds, i);
        });
        Parallel.ForEach(bySize, Processors.Half, TakeTools, (i, _, tools) =>
        {
            // The painted face lies a millimetre above the head, which must not poke through it.
            var allowed = pieces[i].IsHead ? Math.Min(error, HeadError) : error;
            tools.Simplifier.Simplify(surfaces[i], allowed * pieces[i].Cell / .0115f, pieces[i].LongestEdge * 1.15f * pieces[i].Cell);
            return tools;
        }, idle.Add);
        return surfaces;
    }

    static float Work(Piece piece)
    {
        var size = piece.Shape.High - piece.Shape.Low;
        return size.X * size.Y * size.Z / MathF.Pow(piece.Cell, 3);
    }

    /// <summary>Sets the three nearest bones of each vertex: the nearer a bone's volume, the higher its weight.</summary>
    static void Weigh(Surface surface, Piece piece)
    {
        var bones = piece.Shape.Bones;
        surface.Bones = new (byte, byte, byte)[surface.Positions.Length];
        surface.Weights = new Vector3[surface.Positions.Length];
        Span<Vector256<float>> distances = stackalloc Vector256<float>[bones.Count];
        for (var start = 0; start < surface.Positions.Length; start += Points.Count)
        {
            piece.Shape.BoneDistances(Points.Load(surface.Positions, start), distances);
            for (var lane = 0; lane < Points.Count && start + lane < surface.Positions.Length; lane++)
            {
                int a = -1, b = -1, c = -1;
                for (var bone = 0; bone < bones.Count; bone++)
                    if (a < 0 || distances[bone][lane] < distances[a][lane])
                        (a, b, c) = (bone, a, b);
                    else if (b < 0 || distances[bone][lane] < distances[b][lane])
                        (b, c) = (bone, b);
                    else if (c < 0 || distances[bone][lane] < distances[c][lane])
                        c = bone;
                var weights = new Vector3(1, Weight(distances, a, b, lane), Weight(distances, a, c, lane));
                surface.Bones[start + lane] = ((byte)bones[a], (byte)bones[Math.Max(b, 0)], (byte)bones[Math.Max(c, 0)]);
                surface.Weights[start + lane] = weights / (weights.X + weights.Y + weights.Z);
            }
        }

        static float Weight(Span<Vector256<float>> distances, int nearest, int bone, int lane) =>
            bone < 0 ? 0 : MathF.Exp((distances[nearest][lane] - distances[bone][lane]) / .018f);
    }

    /// <summary>Colours a surface: a gradient from bottom to top with noise, bright worn edges and dark hollows.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static void Paint(Surface surface, Piece piece)
    {
        var (low, high) = surface.Bounds();
        var material = piece.Material;
        var width = Math.Max(1.1f * 1.15f * piece.Cell, .012f);
        var strength = (.35f + .5f * material.Gloss) * (piece.IsHead ? 0 : material.Skin > 0 ? .3f : 1);
        surface.Colors = new Vector3[surface.Positions.Length];
        for (var start = 0; start < surface.Positions.Length; start += Points.Count)
        {
            var p = Points.Load(surface.Positions, start);
            var noise = (Noise.At(p * 22) + Noise.At(p * 55) * .5f) / 1.5f;
            var bend = Bend(piece.Shape, p, Points.Load(surface.Normals, start), width);
            for (var lane = 0; lane < Points.Count && start + lane < surface.Positions.Length; lane++)
            {
                var height = (p.Y[lane] - low.Y) / Math.Max(high.Y - low.Y, 1e-4f);
                var color = Vector3.Lerp(material.Low, material.Color, height) * (1 + 2 * piece.Unevenness * (noise[lane] - .5f));
                var edge = Math.Clamp((bend[lane] - .16f) * 2.6f, -.5f, 1) * strength;
                surface.Colors[start + lane] = edge > 0
                    ? Vector3.Lerp(color, Vector3.Min(1.5f * color + new Vector3(.1f), Vector3.One), edge)
                    : color * (1 + .6f * edge);
            }
        }
    }

    /// <summary>The curvature of the surface: positive at edges, negative in hollows.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static Vector256<float> Bend(Sculpture shape, in Points p, in Points normal, float width)
    {
        // Any two directions at right angles to the normal will do.
        var steep = Vector256.GreaterThan(Vector256.Abs(normal.Y), Vector256.Create(.9f));
        var zero = Vector256<float>.Zero;
        var first = new Points(
            Vector256.ConditionalSelect(steep, zero, normal.Z),
            Vector256.ConditionalSelect(steep, normal.Z, zero),
            Vector256.ConditionalSelect(steep, -normal.Y, -normal.X)).Normalized() * width;
        var second = new Points(
            normal.Y * first.Z - normal.Z * first.Y,
            normal.Z * first.X - normal.X * first.Z,
            normal.X * first.Y - normal.Y * first.X);
        var sum = shape.Distance(p + first) + shape.Distance(p - first) + shape.Distance(p + second) + shape.Distance(p - second);
        return sum / (4 * width);
    }

    /// <summary>Darkens narrow places towards a warm violet.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static void Shade(Surface surface, IReadOnlyList<Piece> pieces, (Vector3 Low, Vector3 High)[] bounds, float strength)
    {
        surface.Openness = new float[surface.Positions.Length];
        var near = new List<int>();
        for (var start = 0; start < surface.Positions.Length; start += Points.Count)
        {
            var p = Points.Load(surface.Positions, start);
            var normal = Points.Load(surface.Normals, start);
            FindNear(surface, start, bounds, shades[^1].Reach * 2, near);
            var dark = Vector256<float>.Zero;
            foreach (var (reach, weight) in shades)
            {
                var least = Vector256.Create(reach);
                foreach (var other in near)
                    least = Vector256.Min(least, pieces[other].Shape.Distance(p + normal * reach));
                var closed = (Vector256.Create(reach) - least) / reach;
                dark += Vector256.Min(Vector256.Max(closed, Vector256<float>.Zero), Vector256.Create(1.3f)) * weight;
            }
            for (var lane = 0; lane < Points.Count && start + lane < surface.Positions.Length; lane++)
            {
                var open = Math.Clamp(1 - .62f * dark[lane], .18f, 1);
                surface.Openness[start + lane] = open;
                surface.Colors[start + lane] *= Vector3.Lerp(Vector3.One, darkest, strength * (1 - open));
            }
        }
    }

    /// <summary>
    /// Removes the triangles that are completely inside other pieces. Only pieces that move with the same bone hide them,
    /// or holes would open when the limbs move.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static void RemoveHidden(Surface surface, IReadOnlyList<Piece> pieces, (Vector3 Low, Vector3 High)[] bounds, int own)
    {
        var hidden = new bool[surface.Positions.Length];
        var near = new List<int>();
        for (var start = 0; start < hidden.Length; start += Points.Count)
        {
            var p = Points.Load(surface.Positions, start);
            FindNear(surface, start, bounds, 0, near);
            foreach (var other in near)
            {
                if (other == own || pieces[other].Keep)
                    continue;
                var shape = pieces[other].Shape;
                var distance = shape.Distance(p);
                if (!Vector256.LessThanAny(distance, Vector256.Create(-Hidden)))
                    continue;
                for (var lane = 0; lane < Points.Count && start + lane < hidden.Length; lane++)
                    hidden[start + lane] |= distance[lane] < -Hidden && surface.Weights[start + lane].X > MainWeight
                        && surface.Bones[start + lane].A == NearestBone(shape, p, lane);
            }
        }
        var triangles = surface.Triangles.AsSpan();
        var kept = 0;
        for (var i = 0; i < triangles.Length; i += 3)
            if (!hidden[triangles[i]] || !hidden[triangles[i + 1]] || !hidden[triangles[i + 2]])
            {
                triangles.Slice(i, 3).CopyTo(triangles[kept..]);
                kept += 3;
            }
        surface.Triangles = surface.Triangles[..kept];
    }

    static int NearestBone(Sculpture shape, in Points p, int lane)
    {
        Span<Vector256<float>> distances = stackalloc Vector256<float>[shape.Bones.Count];
        shape.BoneDistances(p, distances);
        var nearest = 0;
        for (var bone = 1; bone < distances.Length; bone++)
            if (distances[bone][lane] < distances[nearest][lane])
                nearest = bone;
        return shape.Bones[nearest];
    }

    /// <summary>Lists the pieces whose bounds are near the eight vertices from a start on.</summary>
    static void FindNear(Surface surface, int start, (Vector3 Low, Vector3 High)[] bounds, float reach, List<int> near)
    {
        var (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var position in surface.Positions.AsSpan(start, Math.Min(Points.Count, surface.Positions.Length - start)))
            (low, high) = (Vector3.Min(low, position), Vector3.Max(high, position));
        (low, high) = (low - new Vector3(reach), high + new Vector3(reach));
        near.Clear();
        for (var i = 0; i < bounds.Length; i++)
        {
            var size = Vector3.Min(bounds[i].High, high) - Vector3.Max(bounds[i].Low, low);
            if (size.X >= 0 && size.Y >= 0 && size.Z >= 0)
                near.Add(i);
        }
    }

    /// <summary>What one thread builds with. The tools keep their buffers for the next piece.</summary>
    sealed record Tools(Mesher Mesher, Simplifier Simplifier);
}
