using System.Numerics;
using Quenvar.Media;

namespace Quenvar.Forge;

/// <summary>The white pictures that effects are made of; their colour comes when they are drawn.</summary>
public static class SoftPictures
{
    /// <summary>How solid each picture is: u along and v across, 0 to 1, r from the middle to the edge.</summary>
    static readonly Dictionary<string, (int Width, int Height, Func<float, float, float, float> Alpha)> recipes = new()
    {
        ["glow"] = (96, 96, (_, _, r) => MathF.Pow(Clamp(1 - r), 2.4f)),
        ["streak"] = (96, 32, (u, v, _) => MathF.Pow(1 - 2 * MathF.Abs(v - .5f), 2) * MathF.Pow(MathF.Sin(MathF.PI * u), .8f) * (.3f + .7f * u)),
        ["ring"] = (256, 256, (_, _, r) => Bell((r - .84f) / .045f) + .35f * Bell((r - .74f) / .1f)),
        ["puff"] = (96, 96, (u, v, r) => Clamp(2.2f * (1 - r)) * Clamp(4 * (Noise.Layered(new Vector3(5 * u, 5 * v, 2), 4)[0] - .26f))),
        ["slash"] = (128, 128, (u, v, _) => Slash(u, v)),
        ["slashBody"] = (128, 128, (u, v, _) => 1 - MathF.Pow(1 - Clamp(Slash(u, v)), 2)),
        ["shaft"] = (64, 128, (u, v, _) => MathF.Pow(MathF.Sin(MathF.PI * u), 1.6f) * MathF.Sin(Math.Min(1.6f * v, 1) * MathF.PI / 2) * MathF.Pow(1 - v, .8f)),
        ["bokeh"] = (64, 64, (_, _, r) => Clamp(9 * (1 - r)) * (.55f + .45f * r * r)),
    };

    public static IEnumerable<string> Names => recipes.Keys;

    public static ImageData Paint(string name)
    {
        var (width, height, alpha) = recipes[name];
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

    static float Slash(float u, float v) =>
        MathF.Pow(u, 1.2f) * (Bell((v - .94f) / .045f) + .62f * v * v * (.25f + 1.2f * Noise.At(3 * u, 16 * v, 1))) * Clamp(40 * (1 - v));

    static float Bell(float x) => MathF.Exp(-x * x);
    static float Clamp(float value) => Math.Clamp(value, 0, 1);
}
