using System.Globalization;
using SkiaSharp;

namespace Quenvar.Paint;

/// <summary>
/// Paints the strokes around the figure on a card: "arc a b c" is a crescent bent towards b, "lance a b width" a thrust, "star p r"
/// a burst, "spark p r" a glint, "plus p r" a healing sign, "wave p r" a shout and "floor p r" a shadow on the ground.
/// Points are "x,y". "white" and "madder" replace the fire colours; "front" paints a stroke in front of the figure.
/// </summary>
static class StrokePainter
{
    sealed record Ink(string Core, string Body, string Deep, string Edge);

    static readonly Ink fire = new("#FFFBE6", "#FFC04A", "#FF6A1E", "#6A1206");
    static readonly Ink white = new("#FFFFFF", "#FFFFFF", "#E6EEF8", "#1B2A4A");
    static readonly Ink madder = new("#FFE4E4", "#F0566A", "#D23248", "#4A0A18");

    public static void Paint(SKCanvas canvas, string strokes, bool inFront)
    {
        foreach (var stroke in strokes.Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            var words = stroke.Split(' ').ToList();
            if (words.Remove("front") != inFront)
                continue;
            var ink = words.Remove("white") ? white : words.Remove("madder") ? madder : fire;
            PaintOne(canvas, words, ink);
        }
    }

    static void PaintOne(SKCanvas canvas, List<string> words, Ink ink)
    {
        SKPoint Point(int i) => words[i].Split(',') is var xy ? new(Number(xy[0]), Number(xy[1])) : default;
        float Size(int i, float otherwise) => words.Count > i ? Number(words[i]) : otherwise;
        switch (words[0])
        {
            case "arc":
                PaintBurning(canvas, Crescent(Point(1), Point(2), Point(3), 0.5f), Crescent(Point(1), Point(2), Point(3), 0.84f), ink);
                break;
            case "lance":
                PaintBurning(canvas, Lens(Point(1), Point(2), Size(3, 16)), Lens(Point(1), Point(2), Size(3, 16) * 0.4f), ink);
                break;
            case "star":
                PaintBurning(canvas, Star(Point(1), Size(2, 40), 9, 0.42f), Star(Point(1), Size(2, 40) * 0.6f, 9, 0.42f), ink);
                break;
            case "spark":
                PaintSign(canvas, Star(Point(1), Size(2, 24), 4, 0.24f));
                break;
            case "plus":
                PaintSign(canvas, Plus(Point(1), Size(2, 16)));
                break;
            case "wave":
                PaintWave(canvas, Point(1), Size(2, 40));
                break;
            case "floor":
                using (var shade = new SKPaint { IsAntialias = true, Color = new SKColor(0, 0, 0, 110) })
                    canvas.DrawOval(Point(1).X, Point(1).Y, Size(2, 70), Size(2, 70) * 0.17f, shade);
                break;
            default:
                EngineLog.Error($"A card has no stroke \"{words[0]}\"");
                break;
        }
    }

    /// <summary>Paints a glowing shape with a bright core, and disposes both paths.</summary>
    static void PaintBurning(SKCanvas canvas, SKPath body, SKPath core, Ink ink)
    {
        using var glow = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 7);
        using var paint = new SKPaint { IsAntialias = true, Color = SKColor.Parse(ink.Deep).WithAlpha(190), MaskFilter = glow };
        canvas.DrawPath(body, paint);
        paint.MaskFilter = null;
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeJoin = SKStrokeJoin.Round;
        paint.StrokeWidth = 4;
        paint.Color = SKColor.Parse(ink.Edge).WithAlpha(190);
        canvas.DrawPath(body, paint);
        paint.Style = SKPaintStyle.Fill;
        paint.Color = SKColors.White;
        using var heat = SKShader.CreateLinearGradient(new(0, body.Bounds.Top), new(0, body.Bounds.Bottom),
            [SKColor.Parse(ink.Body), SKColor.Parse(ink.Deep)], SKShaderTileMode.Clamp);
        paint.Shader = heat;
        canvas.DrawPath(body, paint);
        paint.Shader = null;
        paint.Color = SKColor.Parse(ink.Core);
        canvas.DrawPath(core, paint);
        body.Dispose();
        core.Dispose();
    }

    /// <summary>Paints a white shape with a dark outline, and disposes its path.</summary>
    static void PaintSign(SKCanvas canvas, SKPath path)
    {
        using var paint = new SKPaint
        {
            IsAntialias = true, Color = new SKColor(0x10, 0x1C, 0x2C),
            Style = SKPaintStyle.Stroke, StrokeWidth = 5, StrokeJoin = SKStrokeJoin.Round,
        };
        canvas.DrawPath(path, paint);
        paint.Style = SKPaintStyle.Fill;
        paint.Color = SKColors.White;
        canvas.DrawPath(path, paint);
        path.Dispose();
    }

    static void PaintWave(SKCanvas canvas, SKPoint from, float size)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White, IsStroke = true, StrokeCap = SKStrokeCap.Round };
        for (var i = 1; i <= 3; i++)
        {
            var radius = size * i / 3;
            paint.StrokeWidth = 3 + i;
            canvas.DrawArc(new(from.X - radius, from.Y - radius, from.X + radius, from.Y + radius), -70, 80, false, paint);
        }
    }

    /// <summary>The area between two curves from a to c: one bent fully towards b, the other by a fraction of that.</summary>
    static SKPath Crescent(SKPoint a, SKPoint b, SKPoint c, float inner)
    {
        var middle = new SKPoint((a.X + c.X) / 2, (a.Y + c.Y) / 2);
        using var path = new SKPathBuilder();
        path.MoveTo(a);
        path.QuadTo(b, c);
        path.QuadTo(new SKPoint(middle.X + (b.X - middle.X) * inner, middle.Y + (b.Y - middle.Y) * inner), a);
        path.Close();
        return path.Detach();
    }

    /// <summary>A lens that is widest shortly before its tip.</summary>
    static SKPath Lens(SKPoint a, SKPoint b, float width)
    {
        var direction = b - a;
        var across = new SKPoint(-direction.Y, direction.X);
        var half = width / Math.Max(1, direction.Length);
        var widest = new SKPoint(a.X + direction.X * 0.72f, a.Y + direction.Y * 0.72f);
        using var path = new SKPathBuilder();
        path.MoveTo(a);
        path.QuadTo(new SKPoint(widest.X + across.X * half, widest.Y + across.Y * half), b);
        path.QuadTo(new SKPoint(widest.X - across.X * half, widest.Y - across.Y * half), a);
        path.Close();
        return path.Detach();
    }

    static SKPath Star(SKPoint middle, float radius, int points, float inner)
    {
        using var path = new SKPathBuilder();
        for (var i = 0; i < points * 2; i++)
        {
            // Every other point of a large burst is shorter, which makes it jagged.
            var reach = i % 2 == 1 ? inner : points > 4 && i % 4 == 2 ? 0.74f : 1;
            var (sin, cos) = MathF.SinCos(i * MathF.PI / points - MathF.PI / 2);
            var point = new SKPoint(middle.X + cos * radius * reach, middle.Y + sin * radius * reach);
            if (i == 0)
                path.MoveTo(point);
            else
                path.LineTo(point);
        }
        path.Close();
        return path.Detach();
    }

    static SKPath Plus(SKPoint middle, float size)
    {
        var bar = size * 0.34f;
        using var path = new SKPathBuilder();
        SKPoint[] corners =
        [
            new(-bar, -size), new(bar, -size), new(bar, -bar), new(size, -bar), new(size, bar), new(bar, bar),
            new(bar, size), new(-bar, size), new(-bar, bar), new(-size, bar), new(-size, -bar), new(-bar, -bar),
        ];
        path.AddPoly(corners, close: true);
        var plus = path.Detach();
        plus.Transform(SKMatrix.CreateTranslation(middle.X, middle.Y));
        return plus;
    }

    static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
}
