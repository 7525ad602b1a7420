/*
 * Draws text that is already set into lines, back to front: shadow, outline, letters. Paint builds
 * the glyph blobs of the whole text once, lets each pass draw the same blobs, and frees them in
 * the last one. Bounds computes the area from the same outline and shadow values, so a change to
 * either effect in Paint has to be matched there.
 */
using Quenvar.Engine;
using SkiaSharp;

namespace Quenvar.Paint;

/// <summary>Paints a set text in canvas units: shadow, outline, letters.</summary>
sealed class TextPainter(StyleSheet style)
{
    const float ItalicSkew = -0.2f;

    /// <summary>The area that letters, outline and shadow can cover.</summary>
    public SKRect Bounds(SetText text, float width, float height)
    {
        var bounds = new SKRect(0, 0, width, height);
        var layout = text.Layout;
        foreach (var line in layout.Lines)
            bounds.Union(new SKRect(line.Left, line.Baseline - text.Size, line.Left + line.Width, line.Baseline + text.Size * 0.3f));
        // Half of the outline's stroke lies outside the letters. With size 50 and an outline of 4,
        // the reach is 6 + 2 = 8.
        var reach = text.Size * 0.12f + Outline(text) / 2;
        bounds.Inflate(reach, reach);
        if (text.Style.Shadow is { } name && style.Elevation(name) is var shadow)
            bounds.Inflate(shadow.Blur, shadow.Blur + Math.Abs(shadow.Y));
        return bounds;
    }

    public void Paint(SKCanvas canvas, SetText text, Color? color, string? colorOnGround)
    {
        // The list matters: Blobs is lazy, and enumerating it once per pass would build new native
        // blobs each time.
        var blobs = text.Lines.SelectMany(line => Blobs(text, line)).ToList();
        using var paint = new SKPaint { IsAntialias = true };
        if (text.Style.Shadow is { } shadow)
            PaintShadow(canvas, blobs, style.Elevation(shadow), Outline(text));
        // All outlines are drawn before the first letter; otherwise the stroke of one run could
        // cover the letters of the run beside it.
        if (Outline(text) is > 0 and var width)
        {
            paint.Style = SKPaintStyle.StrokeAndFill;
            paint.StrokeWidth = width;
            paint.StrokeJoin = SKStrokeJoin.Round;
            paint.Color = Fill.Color(style, text.Style.OutlineColour ?? "soot900");
            foreach (var blob in blobs)
                canvas.DrawText(blob.Glyphs, 0, 0, paint);
            paint.Style = SKPaintStyle.Fill;
        }
        foreach (var blob in blobs)
        {
            // A gradient is used only if neither the run nor the caller sets a colour, and it then
            // wins over colorOnGround. It spans one line, from 0.75 of the size above the baseline
            // down to it.
            using var shader = blob.Color == null && color == null && text.Style.Fill is { } fill
                ? Fill.Read(style, fill).Along(new SKRect(0, blob.Baseline - text.Size * 0.75f, 1, blob.Baseline), 90, 0) : null;
            paint.Shader = shader;
            // With a shader only the paint's alpha counts, so opaque white leaves the gradient as
            // it is.
            paint.Color = shader != null ? SKColors.White
                : (blob.Color ?? color) is { } own ? Fill.ToSkia(own)
                : Fill.Color(style, colorOnGround ?? text.Style.Colour ?? "textPrimary");
            canvas.DrawText(blob.Glyphs, 0, 0, paint);
            blob.Glyphs.Dispose();
        }
    }

    static void PaintShadow(SKCanvas canvas, List<Blob> blobs, Elevation shadow, float outline)
    {
        if (!Color.TryParse(shadow.Colour, out var color))
            return;
        // The sigma is half the blur, and is kept above zero because Skia makes no blur filter for
        // zero.
        using var blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, Math.Max(0.1f, shadow.Blur / 2));
        using var paint = new SKPaint
        {
            IsAntialias = true, Color = Fill.ToSkia(color), MaskFilter = blur, Style = SKPaintStyle.StrokeAndFill, StrokeWidth = outline,
        };
        foreach (var blob in blobs)
            canvas.DrawText(blob.Glyphs, 0, shadow.Y, paint);
    }

    /// <summary>The outline is authored for the style's own size and grows with the text.</summary>
    static float Outline(SetText text) => (text.Style.Outline ?? 0) * text.Size / text.Style.Size;

    static IEnumerable<Blob> Blobs(SetText text, SetLine line)
    {
        var x = line.Left;
        // Runs measure in ems. Stretch and ScaleX act on x alone, and the font below gets the same
        // factor, so letters and their distances narrow together.
        var unit = text.Size * text.Style.ScaleX * line.Stretch;
        foreach (var run in line.Runs)
        {
            var look = text.Text.Look(run.Look);
            using var font = new SKFont(run.Face.Typeface, text.Size, text.Style.ScaleX * line.Stretch)
            {
                Subpixel = true,
                Hinting = SKFontHinting.None,
                Edging = SKFontEdging.Antialias,
                Embolden = run.Face.IsThin,
                SkewX = MathF.Tan((text.Style.Skew ?? 0) * MathF.PI / 180) + (look.Italic ? ItalicSkew : 0),
            };
            using var builder = new SKTextBlobBuilder();
            var points = Array.ConvertAll(run.Points, point => new SKPoint(x + point.X * unit, line.Baseline + point.Y * text.Size));
            builder.AddPositionedRun(run.Glyphs, font, points);
            x += run.Width * unit;
            // A run without glyphs builds no blob, but x has already moved past it.
            if (builder.Build() is { } glyphs)
                yield return new(glyphs, look.Color, line.Baseline);
        }
    }

    readonly record struct Blob(SKTextBlob Glyphs, Color? Color, float Baseline);
}
