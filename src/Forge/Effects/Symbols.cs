/*
 * Turns outlines given by formulas into small pictures. Paint looks up a function by name and asks
 * it, for each pixel, how far that point lies from the outline; the sign and size of the answer
 * give colour and opacity. The shapes combine Box, Polygon and circles: Math.Min joins two,
 * Math.Max keeps their overlap or, with a negated distance, cuts a hole. SoftPictures falls back
 * to Paint for names it lacks.
 */
using System.Numerics;
using Quenvar.Media;

namespace Quenvar.Forge;

/// <summary>Paints white symbols with a dark edge, by which players can tell status effects apart without their colours.</summary>
static class Symbols
{
    const int Size = 64;
    /// <summary>
    /// In shape units, where the picture is 2 wide, so Softness is one pixel: 2 / 64 = .03125.
    /// </summary>
    const float Edge = .11f, Softness = 2f / Size;

    /// <summary>The distance from the outline of each symbol, negative inside; the picture spans -1 to 1, y up.</summary>
    static readonly Dictionary<string, Func<Vector2, float>> shapes = new()
    {
        ["arrow"] = p => Polygon(p,
            [new(0, .8f), new(.7f, 0), new(.26f, 0), new(.26f, -.8f), new(-.26f, -.8f), new(-.26f, 0), new(-.7f, 0)]),
        ["plus"] = p => Math.Min(Box(p, new(.78f, .25f)), Box(p, new(.25f, .78f))),
        ["shield"] = p => Polygon(p, [new(0, .82f), new(.66f, .62f), new(.58f, -.25f), new(0, -.85f), new(-.58f, -.25f), new(-.66f, .62f)]),
        ["bolt"] = p => Polygon(p,
            [new(.35f, .85f), new(.12f, .18f), new(.55f, .18f), new(-.35f, -.85f), new(-.12f, -.12f), new(-.55f, -.12f)]),
        ["star"] = p => Polygon(p, [.. Enumerable.Range(0, 10).Select(i => OnCircle(i * MathF.Tau / 10) * (i % 2 == 0 ? .85f : .38f))]),
        ["card"] = p => Math.Max(Box(p, new(.52f, .76f)), .26f - MathF.Abs(p.X) - .7f * MathF.Abs(p.Y)),
        ["shard"] = p => Polygon(p, [new(.1f, .85f), new(.55f, -.2f), new(-.1f, -.8f), new(-.5f, .1f)]),
        ["drop"] = p => Math.Min((p + new Vector2(0, .3f)).Length() - .5f, Polygon(p, [new(0, .85f), new(.44f, -.07f), new(-.44f, -.07f)])),
        ["note"] = p => Math.Min((p + new Vector2(.22f, .46f)).Length() - .34f,
            Polygon(p, [new(-.08f, -.45f), new(-.08f, .82f), new(.62f, .5f), new(.62f, .16f), new(.12f, .38f), new(.12f, -.45f)])),
        ["anger"] = p => Math.Max(MathF.Abs((Vector2.Abs(p) - new Vector2(.72f)).Length() - .46f) - .1f, Box(p, new(.78f))),
        ["ghost"] = p => Math.Max(
            Math.Min((p - new Vector2(0, .2f)).Length() - .6f, Polygon(p,
                [new(-.6f, .2f), new(.6f, .2f), new(.66f, -.8f), new(.3f, -.5f), new(0, -.82f), new(-.3f, -.5f), new(-.66f, -.8f)])),
            .15f - new Vector2(MathF.Abs(p.X) - .25f, (p.Y - .22f) * .8f).Length()),
    };

    public static IEnumerable<string> Names => shapes.Keys;

    /// <summary>
    /// An unknown name throws KeyNotFoundException.
    /// </summary>
    public static ImageData Paint(string name)
    {
        var image = new ImageData(Size, Size);
        for (var i = 0; i < Size * Size; i++)
        {
            // Samples pixel centres; the row is subtracted because rows run down while y runs up.
            // The first pixel gives (-.984, .984).
            var distance = shapes[name](new Vector2(i % Size + .5f - Size / 2, Size / 2 - i / Size - .5f) * 2 / Size);
            var solid = Math.Clamp((Edge - distance) / Softness, 0, 1);
            // White inside, .22 grey in the edge, half at the outline itself. Multiplying by solid
            // makes the colour premultiplied by opacity.
            image.Pixels.AsSpan(4 * i, 3).Fill(Pixels.Level(solid * Math.Clamp(-distance / Softness + .5f, .22f, 1)));
            image.Pixels[4 * i + 3] = Pixels.Level(solid);
        }
        return image;
    }

    /// <summary>
    /// Angle 0 points up, so a star's first tip is at the top.
    /// </summary>
    static Vector2 OnCircle(float angle) => new(MathF.Sin(angle), MathF.Cos(angle));

    /// <summary>
    /// Beyond a corner this is less than the true distance, which keeps the edge's corners square.
    /// </summary>
    static float Box(Vector2 p, Vector2 half) => Math.Max(MathF.Abs(p.X) - half.X, MathF.Abs(p.Y) - half.Y);

    static float Polygon(Vector2 p, ReadOnlySpan<Vector2> corners)
    {
        var (nearest, isInside, a) = (float.MaxValue, false, corners[^1]);
        foreach (var b in corners)
        {
            // Neighbouring corners must differ, or 0 / 0 makes the distance NaN.
            var along = Math.Clamp(Vector2.Dot(p - a, b - a) / (b - a).LengthSquared(), 0, 1);
            nearest = Math.Min(nearest, Vector2.Distance(p, Vector2.Lerp(a, b, along)));
            // Each side crossed to the right of p flips the result, so corners may run either way
            // round. Level sides fail the first test, which avoids dividing by zero.
            isInside ^= a.Y > p.Y != b.Y > p.Y && p.X < float.Lerp(a.X, b.X, (p.Y - a.Y) / (b.Y - a.Y));
            a = b;
        }
        return isInside ? -nearest : nearest;
    }
}
