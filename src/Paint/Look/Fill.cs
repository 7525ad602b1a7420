/*
 * Turns gradient text into colours with positions, and those into Skia shaders for a box. Read
 * resolves each stop through Color, which tries the palette before the style. Along and Around
 * then lay the stops out in a line or an ellipse, or return a flat colour for a single stop.
 */
using System.Globalization;
using Quenvar.Engine;
using SkiaSharp;

namespace Quenvar.Paint;

/// <summary>The colours of a gradient and their positions, read from the style's short form.</summary>
sealed record Fill(SKColor[] Colors, float[] Places)
{
    public static Fill Read(StyleSheet style, string text, IReadOnlyDictionary<string, string>? palette = null)
    {
        // The name is looked up once; what it stands for is read as written stops.
        if (style.Gradients.TryGetValue(text, out var named))
            text = named;
        var stops = text.Split(',', StringSplitOptions.TrimEntries);
        var colors = new SKColor[stops.Length];
        var places = new float[stops.Length];
        for (var i = 0; i < stops.Length; i++)
        {
            var words = stops[i].Split(' ');
            colors[i] = Color(style, words[0], palette);
            // Positions run from 0 to 1: "gold 50" gives .5, and three stops without numbers give
            // 0, .5 and 1. A lone stop gets 0, which avoids 0 / 0.
            places[i] = words.Length > 1 ? float.Parse(words[1], CultureInfo.InvariantCulture) / 100
                : stops.Length == 1 ? 0 : i / (stops.Length - 1f);
        }
        return new(colors, places);
    }

    /// <summary>A colour by name or in hex; "$light" looks into the palette, "fire*40" keeps 40 percent of its opacity.</summary>
    public static SKColor Color(StyleSheet style, string name, IReadOnlyDictionary<string, string>? palette = null)
    {
        var star = name.IndexOf('*');
        var plain = star < 0 ? name : name[..star];
        if (plain.StartsWith('$') && palette != null && palette.TryGetValue(plain[1..], out var place))
            plain = place;
        var color = ToSkia(style.ColorOf(plain));
        // The percentage multiplies the alpha that the colour already has: with "*40", 255 becomes
        // 102 and 128 becomes 51.
        return star < 0 ? color
            : color.WithAlpha((byte)(color.Alpha * float.Parse(name.AsSpan(star + 1), CultureInfo.InvariantCulture) / 100));
    }

    public static SKColor ToSkia(Color color) => new(color.R, color.G, color.B, color.A);

    public SKShader Along(SKRect box, float angle, float repeat)
    {
        if (Colors.Length == 1)
            return SKShader.CreateColor(Colors[0]);
        var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
        // Half the extent of the box along the angle, so that the end colours meet its outermost
        // corners: 200 x 100 at 90 degrees gives 50. A repeating gradient starts at the top left
        // corner instead and has its own length.
        var half = repeat > 0 ? repeat / 2 : (MathF.Abs(box.Width * cos) + MathF.Abs(box.Height * sin)) / 2;
        var middle = repeat > 0 ? new SKPoint(box.Left + half * cos, box.Top + half * sin) : new(box.MidX, box.MidY);
        var offset = new SKPoint(cos * half, sin * half);
        return SKShader.CreateLinearGradient(middle - offset, middle + offset, Colors, Places,
            repeat > 0 ? SKShaderTileMode.Repeat : SKShaderTileMode.Clamp);
    }

    /// <summary>A radial gradient; its centre and radius are fractions of the box.</summary>
    public SKShader Around(SKRect box, float[] circle) => Colors.Length == 1 ? SKShader.CreateColor(Colors[0]) :
        SKShader.CreateRadialGradient(default, 1, Colors, Places, SKShaderTileMode.Clamp,
            SKMatrix.CreateScaleTranslation(
                circle[2] * box.Width, circle[^1] * box.Height, box.Left + circle[0] * box.Width, box.Top + circle[1] * box.Height));
}
