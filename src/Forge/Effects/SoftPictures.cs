using System.Numerics;
using Quenvar.Media;

namespace Quenvar.Forge;

/// <summary>Paints the white pictures for the sprites of effects, which are tinted when they are drawn.</summary>
public static class SoftPictures
{
    /// <summary>The opacity of each picture: u and v are the position from 0 to 1, r the distance from the middle, 1 at the edge.</summary>
    static readonly Dictionary<string, (int Width, int Height, Func<float, float, float, float> Alpha)> recipes = new()
    {
        ["glow"] = (96, 96, (_, _, r) => MathF.Pow(Clamp(1 - r), 2.4f)),
        ["streak"] = (96, 32,
            (u, v, _) => MathF.Pow(1 - 2 * MathF.Abs(v - .5f), 2) * MathF.Pow(MathF.Sin(MathF.PI * u), .8f) * (.3f + .7f * u)),
        ["ring"] = (256, 256, (_, _, r) => Bell((r - .84f) / .045f) + .35f * Bell((r - .74f) / .1f)),
        ["puff"] = (96, 96, (u, v, r) => Clamp(2.2f * (1 - r)) * Clamp(4 * (Noise.Layered(new Vector3(5 * u, 5 * v, 2), 4)[0] - .26f))),
        ["slash"] = (128, 128, (u, v, _) => Slash(u, v)),
        ["slashBody"] = (128, 128, (u, v, _) => 1 - MathF.Pow(1 - Clamp(Slash(u, v)), 2)),
        ["shaft"] = (64, 128,
            (u, v, _) => MathF.Pow(MathF.Sin(MathF.PI * u), 1.6f)
                * MathF.Sin(Math.Min(1.6f * v, 1) * MathF.PI / 2) * MathF.Pow(1 - v, .8f)),
        ["bokeh"] = (64, 64, (_, _, r) => Clamp(9 * (1 - r)) * (.55f + .45f * r * r)),
        ["flame"] = (48, 64, (u, v, _) => Flame(u, v)),
        ["beam"] = (4, 32, (_, v, _) => MathF.Pow(1 - 2 * MathF.Abs(v - .5f), 1.5f)),
        ["arc"] = (128, 128, (u, _, r) => Bell((r - .84f) / .08f) * Clamp(5 * (u - .6f))),
        ["barrier"] = (128, 128, (u, v, r) => Clamp(30 * (1 - r)) * (.16f + .8f * MathF.Pow(Clamp(r), 7) + .5f * Honeycomb(6 * u, 11 * v))),
        ["crack"] = (192, 192, Crack),
        ["rays"] = (512, 512, Rays),
    };

    public static IEnumerable<string> Names => recipes.Keys.Concat(Symbols.Names);

    public static ImageData Paint(string name)
    {
        if (!recipes.TryGetValue(name, out var recipe))
            return Symbols.Paint(name);
        var (width, height, alpha) = recipe;
        var image = new ImageData(width, height);
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
            {
                float u = (x + .5f) / width, v = (y + .5f) / height;
                var solid = alpha(u, v, 2 * new Vector2(u - .5f, v - .5f).Length());
                image.Pixels.AsSpan(4 * (y * width + x), 4).Fill(Pixels.Level(solid));
            }
        return image;
    }

    /// <summary>Returns a copy of the picture with random holes.</summary>
    /// <param name="gone">The share that is gone: 0 for no holes, 1 for an empty picture.</param>
    public static ImageData Dissolve(ImageData whole, float gone)
    {
        var image = new ImageData(whole.Width, whole.Height);
        for (var i = 0; i < whole.Width * whole.Height; i++)
        {
            var toughness = Noise.At(7f * (i % whole.Width) / whole.Width, 13f * (i / whole.Width) / whole.Height, 3);
            var left = Clamp(14 * (toughness - gone) + 1 - gone);
            for (var channel = 4 * i; channel < 4 * i + 4; channel++)
                image.Pixels[channel] = (byte)(whole.Pixels[channel] * left);
        }
        return image;
    }

    /// <summary>A flame that bends towards its tip and fades at its foot.</summary>
    static float Flame(float u, float v) =>
        Clamp(2.4f * (MathF.Pow(v, .9f) - 2.1f * MathF.Abs(u - .5f - .16f * (1 - v) * MathF.Sin(8 * v)))) * Clamp(3.5f * (1 - v))
        * Clamp(7 * Math.Min(u, 1 - u));

    /// <summary>1 on the walls between six-sided cells, 0 inside them.</summary>
    static float Honeycomb(float x, float y)
    {
        const float Row = 1.732f;
        return Clamp(16 * (Math.Min(FromMiddle(x, y), FromMiddle(x + .5f, y + Row / 2)) - .43f));

        static float FromMiddle(float x, float y)
        {
            var (across, up) = (MathF.Abs(x % 1 - .5f), MathF.Abs(y % Row - Row / 2));
            return Math.Max(across, across / 2 + up * Row / 2);
        }
    }

    /// <summary>Crooked lines from the middle that thin out towards the edge.</summary>
    static float Crack(float u, float v, float r)
    {
        const int Lines = 7;
        var turns = (MathF.Atan2(v - .5f, u - .5f) / MathF.Tau + 1) * Lines + 1.1f * Noise.At(9 * u, 9 * v, 5);
        return Clamp((.07f * (1 - r) - MathF.Abs(turns % 1 - .5f) * r) * 70);
    }

    /// <summary>A sunburst of unequal rays that fades towards the edge and, sooner, towards the ground.</summary>
    static float Rays(float u, float v, float r)
    {
        const int Count = 13;
        var angle = MathF.Atan2(v - .5f, u - .5f);
        var turns = (angle / MathF.Tau + 1) * Count + .35f * MathF.Sin(3 * angle + 1);
        return Clamp((.25f - MathF.Abs(turns % 1 - .5f)) * r * 45) * MathF.Pow(Clamp(1 - r), .8f) * Clamp(6 * (.68f - v));
    }

    static float Slash(float u, float v) =>
        MathF.Pow(u, 1.2f) * (Bell((v - .94f) / .045f) + .62f * v * v * (.25f + 1.2f * Noise.At(3 * u, 16 * v, 1))) * Clamp(40 * (1 - v));

    static float Bell(float x) => MathF.Exp(-x * x);
    static float Clamp(float value) => Math.Clamp(value, 0, 1);
}
