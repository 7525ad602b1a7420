using System.Numerics;
using System.Runtime.Intrinsics;
using Quenvar.Media;

namespace Quenvar.Forge;

/// <summary>Paints a sky with its sun, clouds, stars and the ridges on the horizon. Positions are 0 to 1 from the lower left.</summary>
sealed class SkyPainter(ArenaLook arena, int width, int height)
{
    /// <summary>The height of the horizon in the picture, and the picture's width divided by its height.</summary>
    const float Foot = .22f, Aspect = 3.12f;

    /// <summary>The ridges are measured in pixels of a picture this high.</summary>
    const float FullHeight = 1024;

    readonly Vector3[] colors = [.. arena.Sky.Select(Material.Hex)];
    readonly Vector3 sun = Material.Hex(arena.Sun.Colour);
    readonly Vector3 cloud = Material.Hex(arena.Clouds.Colour);
    readonly float pixel = FullHeight / height;

    /// <summary>The lowest height of the picture that can be seen.</summary>
    public const float Lowest = .206f;

    /// <summary>The height in metres of a position in the picture.</summary>
    public static float Metres(float v) => 50 * v - 11;

    public ImageData Paint()
    {
        var image = new ImageData(width, height);
        Ridge[] ridges = [Land(0), Land(1), Towers(), Land(2)];
        Parallel.For(0, height, Processors.Half, () => (Colors: new Vector3[width], Cover: new float[width]), (row, _, line) =>
        {
            for (var x = 0; x < width; x += Points.Count)
                PaintAir(line.Colors, x, row);
            foreach (var ridge in ridges)
                Lay(ridge, line.Colors, line.Cover, row);
            for (var x = 0; x < width; x++)
                image.Set(row * width + x, line.Colors[x]);
            return line;
        }, _ => { });
        return image;
    }

    Ridge Land(int layer) => arena.Ridges.Kind == RidgeKind.Pines ? Pines(layer) : Peaks(layer);

    Vector3 RidgeColor(int layer) => Material.Hex(arena.Ridges.Colours[layer]);

    void PaintAir(Vector3[] line, int x, int row)
    {
        var v = 1 - (row + .5f) / height;
        var u = (Vector256.Create(0f, 1, 2, 3, 4, 5, 6, 7) + Vector256.Create(x + .5f)) / width;
        var q = new Points(u * 7, Vector256.Create(15 * v) + u * 1.2f, Vector256.Create(3f));
        var n = Noise.Layered(q with { X = q.X + Noise.Layered(q * 1.3f) * 1.6f });
        var towardsSun = new Points(Vector256.Create(.9f * arena.Sun.U) - u * .9f, Vector256.Create(1.2f * (arena.Sun.V - v)),
            Vector256<float>.Zero);
        var shade = n - Noise.Layered(q + towardsSun);
        for (var lane = 0; lane < Points.Count && x + lane < width; lane++)
            line[x + lane] = Air(u[lane], v, n[lane], shade[lane]) + Star(x + lane, row, v);
    }

    Vector3 Air(float u, float v, float n, float shade)
    {
        var (amount, radius) = (arena.Clouds.Amount, arena.Sun.Radius);
        var r = new Vector2((u - arena.Sun.U) * Aspect, v - arena.Sun.V).Length();
        var color = Along(MathF.Pow(Clamp((v - Foot) / .78f), .75f))
            + sun * (.42f * MathF.Exp(-3.6f * r) + .45f * MathF.Exp(-16 * Math.Max(r - radius, 0)));
        var cover = Clamp(6 * (n - .56f + .1f * amount)) * amount * Clamp(5 * (v - .25f)) * Clamp(2 * (1.15f - v));
        var lit = Clamp(5 * shade + .45f) * Math.Clamp(1.5f - 1.2f * r, .15f, 1);
        color = Vector3.Lerp(color, Vector3.Lerp(cloud, 1.08f * Vector3.Lerp(colors[0], sun, .6f), lit), .85f * cover);
        // In a bright sky the disc would be darker than its own halo.
        return Vector3.Lerp(color, Vector3.Max(color, Vector3.Lerp(sun, Vector3.One, .65f)), Clamp(160 * (radius - r)) * (1 - .5f * cover));
    }

    Vector3 Along(float part)
    {
        var place = part * (colors.Length - 1);
        var first = Math.Min((int)place, colors.Length - 2);
        return Vector3.Lerp(colors[first], colors[first + 1], place - first);
    }

    Vector3 Star(int x, int row, float v) =>
        arena.Stars && v > .5f && Noise.At(x / 2, row / 2, 77) > 1 - 1 / 1400f ? new(v - .5f) : default;

    /// <summary>Paints a row of a ridge over the picture. The ridge fades towards its foot and ends in the haze over the land.</summary>
    void Lay(Ridge ridge, Vector3[] line, float[] cover, int row)
    {
        FindCover(ridge, cover, row);
        var fade = arena.Ridges.Kind == RidgeKind.Pines ? .42f : .75f;
        var up = 1 - (row + .5f) / height - Foot;
        var own = Vector3.Lerp(ridge.Color, colors[0], fade * (1 - Clamp(up / (.22f - .065f * ridge.Layer))));
        own = Vector3.Lerp(own, Material.Hex(arena.Light.Fog), .9f * MathF.Exp(-Math.Max(0, up) / .018f));
        for (var x = 0; x < width; x++)
            line[x] = Vector3.Lerp(line[x], own, cover[x]);
    }

    /// <summary>How much a ridge covers each pixel of a row.</summary>
    void FindCover(Ridge ridge, float[] cover, int row)
    {
        for (var x = 0; x < width; x++)
            cover[x] = Soft((Foot + ridge.Skyline(x) - 1) * FullHeight + (row + .5f) * pixel, ridge.Layer);
        foreach (var shape in ridge.Shapes)
        {
            if (row < Row(shape.Top) || row >= Row(shape.Bottom))
                continue;
            var part = Clamp((FullHeight - (row + .5f) * pixel - Foot * FullHeight - shape.Bottom) / (shape.Top - shape.Bottom));
            for (var x = Math.Max(0, (int)(shape.Left / pixel)); x < Math.Min(width, shape.Right / pixel); x++)
                cover[x] = Math.Max(cover[x], Soft(shape.Inside((x + .5f) * pixel, part), ridge.Layer));
        }

        int Row(float above) => (int)((FullHeight * (1 - Foot) - above) / pixel);
    }

    Ridge Peaks(int layer)
    {
        var far = layer / 2f;
        var line = Enumerable.Range(0, width).Select(x =>
        {
            var u = (x + .5f) / width;
            var n = Noise.Layered(new Vector3(u * (3 + 2.4f * layer) + 9 * layer, 3.7f * layer, .5f))[0];
            var ridge = 1 - MathF.Abs(2 * Noise.Layered(new Vector3(u * (4 + 2 * layer) + 5 * layer, 1, 2))[0] - 1);
            return (.24f - .17f * far) * (.2f + 1.1f * n * ridge) + .012f;
        }).ToArray();
        return new(layer, RidgeColor(layer), x => line[x], []);
    }

    /// <summary>A forest: trees of six tiers, each narrower towards its top, side by side on a low band.</summary>
    Ridge Pines(int layer)
    {
        const int Tiers = 6;
        var far = layer / 2f;
        var trees = new List<Shape>();
        for (var at = 0f; at < width * pixel;)
        {
            float Random(int kind) => Noise.At(trees.Count, layer, 40 + kind);
            var (middle, tree) = (at, float.Lerp(26, 60, Random(0)) + 22 * layer);
            var n = Noise.Layered(new Vector3(at / 2048 * 9, layer * 5, .5f))[0];
            var tall = (.20f - .03f * far) * (.35f + 1.1f * n) * float.Lerp(.55f, 1.3f, Random(1)) * FullHeight;
            trees.Add(new(at - tree, at + tree, .05f * FullHeight, tall + .05f * FullHeight, (x, part) =>
            {
                var tier = (int)(part * Tiers);
                return tree / 2 * (1 - tier / (float)Tiers) * (1 - (part * Tiers - tier) * (tier == Tiers - 1 ? 1 : .45f))
                    - MathF.Abs(x - middle);
            }));
            at += .55f * tree;
        }
        return new(layer, RidgeColor(layer), _ => .085f - .03f * far, trees);
    }

    Ridge Towers()
    {
        var shapes = new List<Shape>();
        foreach (var tower in arena.Ridges.Towers)
        {
            var (middle, half, tall) = (tower[0] * 2 * FullHeight, tower[1] / 2, tower[2]);
            var eaves = half * 1.56f;
            shapes.Add(new(middle - half, middle + half, 0, tall, (x, _) => half - MathF.Abs(x - middle)));
            shapes.Add(new(middle - eaves, middle + eaves, tall, tall + 2.5f * half,
                (x, part) => eaves * (1 - part) - MathF.Abs(x - middle)));
        }
        return new(2, Vector3.Lerp(RidgeColor(1), RidgeColor(2), .35f), _ => -1, shapes);
    }

    /// <summary>The coverage at an edge; nearer layers have softer edges.</summary>
    static float Soft(float inside, int layer) => Clamp(inside / (2.4f + layer) + .5f);

    static float Clamp(float value) => Math.Clamp(value, 0, 1);

    /// <summary>A ridge or a row of towers.</summary>
    /// <param name="Layer">0 is the farthest, 2 the nearest.</param>
    /// <param name="Skyline">The height of each column above the horizon, as a part of the picture's.</param>
    sealed record Ridge(int Layer, Vector3 Color, Func<int, float> Skyline, IReadOnlyList<Shape> Shapes);

    /// <summary>A tree or a part of a tower, in pixels of the full size above the horizon.</summary>
    /// <param name="Inside">How deep a point lies in the shape; it gets the column, and the part of the height below the point.</param>
    sealed record Shape(float Left, float Right, float Bottom, float Top, Func<float, float, float> Inside);
}
