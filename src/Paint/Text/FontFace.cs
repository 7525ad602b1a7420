/*
 * Shapes text with one font through HarfBuzz and keeps the result as parallel arrays, one entry
 * per glyph from left to right. Lengths are divided by the font's units per em, so one run serves
 * any type size. Clusters hold the text index each glyph came from; GlyphRun.AddAdvances uses them
 * to turn glyph widths back into widths per character.
 */
using System.Globalization;
using HarfBuzzSharp;
using SkiaSharp;
using SkiaSharp.HarfBuzz;

namespace Quenvar.Paint;

/// <summary>A font file for shaping and painting. Thread-safe.</summary>
sealed class FontFace
{
    readonly Font font;
    readonly SKFont letters;
    readonly float unit;

    public FontFace(SKTypeface typeface, int weight)
    {
        Typeface = typeface;
        letters = new(typeface);
        // A regular font of 400 asked for 700 is thin; asked for 500 it is not.
        IsThin = typeface.FontWeight < 600 && weight >= 600;
        using var blob = typeface.OpenStream(out var index).ToHarfBuzzBlob();
        var face = new Face(blob, index);
        face.MakeImmutable();
        // At least 1, because Shape divides by it.
        unit = Math.Max(1, face.UnitsPerEm);
        font = new(face);
        // With the scale equal to the units per em, positions arrive in font units.
        font.SetScale((int)unit, (int)unit);
        font.SetFunctionsOpenType();
    }

    public SKTypeface Typeface { get; }

    /// <summary>True if the font has no bold weight of its own, so that its strokes are thickened.</summary>
    public bool IsThin { get; }

    public bool Has(int codepoint) => letters.ContainsGlyph(codepoint);

    /// <summary>Shapes one run. All lengths are relative to the type size.</summary>
    public GlyphRun Shape(string text, int start, int length, Script script, bool isRightToLeft, int look, float tracking)
    {
        using var buffer = new HarfBuzzSharp.Buffer();
        // Passing the whole text makes the clusters index into it rather than into the run, as
        // AddAdvances expects.
        buffer.AddUtf16(text, start, length);
        buffer.Direction = isRightToLeft ? Direction.RightToLeft : Direction.LeftToRight;
        buffer.Script = script;
        buffer.Language = Language.Default;
        font.Shape(buffer, tabular);

        var infos = buffer.GetGlyphInfoSpan();
        var positions = buffer.GetGlyphPositionSpan();
        var glyphs = new ushort[infos.Length];
        var points = new SKPoint[infos.Length];
        var clusters = new int[infos.Length];
        var advances = new float[infos.Length];
        var x = 0f;
        for (var i = 0; i < infos.Length; i++)
        {
            // After shaping, this field holds the glyph's index in the font, no longer a
            // character.
            glyphs[i] = (ushort)infos[i].Codepoint;
            clusters[i] = (int)infos[i].Cluster;
            // HarfBuzz counts upwards and Skia downwards, hence the minus.
            points[i] = new(x + positions[i].XOffset / unit, -positions[i].YOffset / unit);
            // Glyphs without an advance, such as most marks, get no tracking, so they stay on
            // their letter.
            advances[i] = positions[i].XAdvance / unit + (positions[i].XAdvance > 0 ? tracking : 0);
            x += advances[i];
        }
        return new(this, look, start, length, isRightToLeft, glyphs, points, clusters, advances, x);
    }

    static readonly Feature[] tabular = [new(Tag.Parse("tnum"), 1)];
}

/// <summary>A shaped run of text with one font, look and direction. Lengths are relative to the type size.</summary>
sealed record GlyphRun(
    FontFace Face, int Look, int Start, int Length, bool IsRightToLeft,
    ushort[] Glyphs, SKPoint[] Points, int[] Clusters, float[] Advances, float Width)
{
    /// <summary>Divides the width of each cluster among its characters; combining marks get none.</summary>
    public void AddAdvances(string text, float[] target)
    {
        var end = Start + Length;
        for (var i = 0; i < Glyphs.Length; i++)
        {
            // Walks from the end of the text to its start, which is from left to right in a
            // right-to-left run.
            var glyph = IsRightToLeft ? i : Glyphs.Length - 1 - i;
            var from = Clusters[glyph];
            var last = IsRightToLeft ? glyph == 0 : glyph == Glyphs.Length - 1;
            var next = last ? Start + Length : Clusters[IsRightToLeft ? glyph - 1 : glyph + 1];
            // Glyphs of one cluster keep the same end. Clusters 0, 1, 1, 3 in four characters give
            // the ranges 3–4, 1–3, 1–3 and 0–1.
            end = next == from ? end : next;
            Share(text, from, end, Advances[glyph], target);
        }
    }

    static void Share(string text, int from, int to, float width, float[] target)
    {
        var letters = 0;
        for (var c = from; c < to; c++)
            letters += HasWidth(text[c]) ? 1 : 0;
        // A ligature of three letters 0.9 wide gives each 0.3. If no character has a width, the
        // first gets it all.
        for (var c = from; c < to; c++)
            if (letters == 0 ? c == from : HasWidth(text[c]))
                target[c] += width / Math.Max(1, letters);
    }

    /// <summary>
    /// A surrogate pair counts once, by its high half.
    /// </summary>
    static bool HasWidth(char c) => !char.IsLowSurrogate(c) && char.GetUnicodeCategory(c) is not
        (UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark or UnicodeCategory.Format);
}
