using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;
using SkiaSharp;

namespace Quenvar.Paint;

/// <summary>
/// Reads shapes: SVG paths whose numbers may contain the width w and height h of their box, a radius r, and the depth d of a point.
/// "w-.5d" is the right edge minus half that depth.
/// </summary>
static partial class ShapePath
{
    [GeneratedRegex(@"[MLHVCQAZ]|[^\sMLHVCQAZ,]+")]
    private static partial Regex Tokens();

    public static SKPath Make(string template, SKRect box, float radius, float depth, bool isMirrored)
    {
        if (template == "box")
            return Box(box, radius);
        var data = new StringBuilder();
        foreach (var token in Tokens().EnumerateMatches(template))
        {
            var text = template.AsSpan(token.Index, token.Length);
            if (char.IsAsciiLetterUpper(text[0]))
                data.Append(text);
            else
                data.Append(Length(text, box.Width, box.Height, radius, depth).ToString(CultureInfo.InvariantCulture));
            data.Append(' ');
        }
        var path = SKPath.ParseSvgPathData(data.ToString()) ?? new SKPath();
        path.Transform(isMirrored ? new SKMatrix(-1, 0, box.Right, 0, 1, box.Top, 0, 0, 1) : SKMatrix.CreateTranslation(box.Left, box.Top));
        return path;
    }

    /// <summary>Built as a round rectangle, not as a path, because Skia blurs the shadows of those much faster.</summary>
    static SKPath Box(SKRect box, float radius)
    {
        using var path = new SKPathBuilder();
        path.AddRoundRect(box, radius, radius);
        return path.Detach();
    }

    /// <summary>Reads left, top, width and height.</summary>
    public static SKRect Box(string text, float width, float height)
    {
        var parts = text.Split(' ');
        float At(int i) => Length(parts[i], width, height);
        return SKRect.Create(At(0), At(1), At(2), At(3));
    }

    /// <summary>Evaluates a sum of terms like "w", "-12" and ".5h".</summary>
    public static float Length(ReadOnlySpan<char> text, float width, float height, float radius = 0, float depth = 0)
    {
        var sum = 0f;
        while (!text.IsEmpty)
        {
            var end = 1;
            while (end < text.Length && text[end] is not ('+' or '-'))
                end++;
            var term = text[..end];
            text = text[end..];
            var measure = term[^1] switch { 'w' => width, 'h' => height, 'r' => radius, 'd' => depth, _ => float.NaN };
            var number = float.IsNaN(measure) ? term : term[..^1];
            var factor = number is "" or "+" ? 1 : number is "-" ? -1 : float.Parse(number, CultureInfo.InvariantCulture);
            sum += float.IsNaN(measure) ? factor : factor * measure;
        }
        return sum;
    }
}
