using System.Numerics;
using Quenvar.Media;

namespace Quenvar.Forge;

/// <summary>Paints the digits of damage numbers: lines on a grid one wide and two high, each drawn with several strokes.</summary>
/// <param name="Digit">Width and height of the lines in pixels.</param>
/// <param name="Skew">How far the digits lean for each pixel of height.</param>
public sealed record DigitPainter(Vector2 Digit, Vector2 Margin, float Skew, DigitStroke[] Strokes, Vector2[][] Digits)
{
    public int Width => (int)(Digit.X + 2 * Margin.X);
    public int Height => (int)(Digit.Y + 2 * Margin.Y);

    public ImageData Paint(int digit)
    {
        var image = new ImageData(Width, Height);
        for (var y = 0; y < Height; y++)
            for (var x = 0; x < Width; x++)
            {
                var at = new Vector2(x + .5f, y + .5f) - Margin;
                at.X -= Skew * (at.Y - Digit.Y / 2);
                var distance = Distance(at, Digits[digit]);
                var color = Vector4.Zero;
                foreach (var stroke in Strokes)
                {
                    var cover = Math.Clamp(stroke.Width / 2 - distance + .5f, 0, 1);
                    color = color * (1 - cover) + new Vector4(stroke.ColorAt(at.Y / Digit.Y), 1) * cover;
                }
                for (var channel = 0; channel < 4; channel++)
                    image.Pixels[4 * (y * Width + x) + channel] = Pixels.Level(color[channel]);
            }
        return image;
    }

    /// <summary>The distance to the nearest line. Lines have square ends.</summary>
    float Distance(Vector2 at, Vector2[] points)
    {
        var nearest = float.MaxValue;
        for (var i = 1; i < points.Length; i++)
        {
            var (from, to) = (Place(points[i - 1]), Place(points[i]));
            var middle = at - (from + to) / 2;
            var along = Vector2.Normalize(to - from);
            var beyond = MathF.Abs(Vector2.Dot(middle, along)) - Vector2.Distance(from, to) / 2;
            nearest = Math.Min(nearest, Math.Max(beyond, MathF.Abs(along.X * middle.Y - along.Y * middle.X)));
        }
        return nearest;
    }

    Vector2 Place(Vector2 point) => point * Digit with { Y = Digit.Y / 2 };
}

/// <summary>A stroke with one colour, or a gradient from top to bottom, in hex.</summary>
public sealed record DigitStroke(float Width, string Top, string? Bottom = null)
{
    readonly Vector3 top = Material.Hex(Top), bottom = Material.Hex(Bottom ?? Top);

    public Vector3 ColorAt(float height) => Vector3.Lerp(top, bottom, Math.Clamp(height, 0, 1));
}
