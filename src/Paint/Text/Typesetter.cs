/*
 * Turns a text into positioned glyph lines that a painter can draw without measuring again. Set
 * looks in the cache and otherwise calls Fit, which tries font sizes through SetAt. SetAt splits
 * the text at line feeds, lets AddParagraph shape and wrap each paragraph, narrows lines if asked,
 * and ends in Place, which aligns them and reports the layout. Until Report converts them,
 * positions count in the plain text without tags; the layout's positions count in the source text.
 */
using Quenvar.Engine;

namespace Quenvar.Paint;

/// <summary>A text that is ready to be painted: its measures, and its glyphs by line.</summary>
sealed record SetText(TextLayout Layout, TypeStyle Style, float Size, IReadOnlyList<SetLine> Lines, RichText Text);

/// <summary>One line of glyphs. Stretch is below 1 for a line that was narrowed to fit.</summary>
sealed record SetLine(IReadOnlyList<GlyphRun> Runs, float Left, float Baseline, float Stretch);

/// <summary>Breaks a text into lines and fits it into its box. All results are in canvas units.</summary>
sealed class Typesetter(StyleSheet style, Fonts fonts)
{
    const float MinHorizontalScale = 0.8f;
    const char Ellipsis = '\u2026';
    readonly Shaper shaper = new(fonts);
    readonly RecentCache<(TextPicture, float, float), SetText> recent = new(512);

    /// <summary>
    /// Height is part of the key only when the text may shrink, because Fit ignores it otherwise. A
    /// cached result is handed to several callers, so nobody may change it.
    /// </summary>
    public SetText Set(TextPicture text, float width, float height = float.PositiveInfinity) =>
        recent.GetOrAdd((text, width, text.SmallestSize > 0 ? height : 0), _ => Fit(text, width, height));

    /// <summary>"Best fit": the largest size between the smallest and the wanted one at which the text fits its box.</summary>
    SetText Fit(TextPicture text, float width, float height)
    {
        var type = style.Type(text.Style);
        var rich = RichText.Parse(text.Text, type.IsUpper, style.ColorByName, text.IsPlain);
        var wanted = text.Size > 0 ? text.Size : type.Size;
        var result = SetAt(text, type, rich, wanted, width);
        // The wanted size is kept if shrinking is off, has no room, or is not needed.
        if (text.SmallestSize <= 0 || text.SmallestSize >= wanted || Fits(result, width, height))
            return result;
        // Binary search over whole sizes. The lower end is never tested: if nothing fits, it is
        // the result all the same.
        var (low, high) = ((int)text.SmallestSize, (int)wanted);
        while (low < high)
        {
            // Rounds up, so that the range shrinks each time. With low 16 and high 17 it tries 17;
            // rounding down would try 16 forever.
            var middle = (low + high + 1) / 2;
            if (Fits(SetAt(text, type, rich, middle, width), width, height))
                low = middle;
            else
                high = middle - 1;
        }
        return SetAt(text, type, rich, low, width);
    }

    /// <summary>
    /// Half a unit of excess is tolerated. A narrowed line or a word cut in two counts as not
    /// fitting, so Fit prefers a smaller size to both.
    /// </summary>
    static bool Fits(SetText text, float width, float height) =>
        text.Layout.Height <= height + 0.5f && text.Layout.Width <= width + 0.5f && text.Lines.All(line => line.Stretch == 1)
            && !text.Layout.Lines.Any(line => EndsInsideWord(text.Text, line));

    /// <summary>
    /// Works on source positions. Only a next character below U+0E00, where the Thai block begins,
    /// counts, since Thai and many scripts after it may break between letters without a space.
    /// </summary>
    static bool EndsInsideWord(RichText text, TextLine line) =>
        line.Start + line.Length is var end && end > 0 && end < text.Source.Length
            && char.IsLetterOrDigit(text.Source[end - 1]) && char.IsLetterOrDigit(text.Source[end]) && text.Source[end] < 0x0E00;

    SetText SetAt(TextPicture picture, TypeStyle type, RichText text, float size, float width)
    {
        // Only wrapped text has a limit; with an infinite one, AddParagraph keeps each paragraph
        // on one line.
        var measure = new Measure(type, text, size, type.ScaleX * size,
            picture.Overflow == TextOverflow.Wrap ? width : float.PositiveInfinity);
        var lines = new List<Line>();
        // The "<=" lets an empty text, or the end after a last line feed, make an empty line:
        // "a\n" gives two lines. Place needs at least one.
        for (var start = 0; start <= text.Plain.Length;)
        {
            var end = text.Plain.IndexOf('\n', start) is >= 0 and var found ? found : text.Plain.Length;
            AddParagraph(measure, start, end, lines);
            start = end + 1;
        }
        if (picture.Overflow == TextOverflow.Narrow)
            lines = lines.ConvertAll(line => Narrow(measure, line, width));
        return Place(picture, measure, lines, width);
    }

    void AddParagraph(Measure measure, int start, int end, List<Line> lines)
    {
        var plain = measure.Text.Plain;
        var isRightToLeft = false;
        var levels = Bidi.HasRightToLeft(plain.AsSpan(start, end - start)) ? Spread(plain, start, end, out isRightToLeft) : [];
        // The paragraph is first shaped as a whole. That settles the case where it fits, and
        // otherwise gives NextLine the advances to break by.
        var whole = ShapeLine(measure, start, end, levels, isRightToLeft);
        if (whole.Width <= measure.Limit + 0.01f)
        {
            lines.Add(whole);
            return;
        }
        while (start < end)
        {
            var next = NextLine(plain, whole.Advances, start, end, measure.Limit);
            // Spaces at the break are not shown and do not count in the width, but the next line
            // still starts after them.
            var shown = next;
            while (shown > start && char.IsWhiteSpace(plain[shown - 1]))
                shown--;
            // Each line is shaped anew, because ligatures, kerning and joined letters can differ
            // at its edges.
            lines.Add(ShapeLine(measure, start, shown, levels, isRightToLeft));
            start = next;
        }
    }

    /// <summary>
    /// Bidi counts from the start of the paragraph, the shaper's levels from the start of the text,
    /// so they are moved by start.
    /// </summary>
    static byte[] Spread(string plain, int start, int end, out bool isRightToLeft)
    {
        var levels = new byte[end];
        Bidi.Levels(plain.AsSpan(start, end - start), out isRightToLeft).CopyTo(levels, start);
        return levels;
    }

    /// <summary>Returns where the next line begins. A word that is longer than a line is cut.</summary>
    static int NextLine(string plain, float[] advances, int start, int end, float limit)
    {
        var width = 0f;
        var pause = -1;
        for (var i = start; i < end; i++)
        {
            // With advances of 10 and a limit of 30, "ab cd" passes the limit at "c". If a break
            // is allowed there, the next line begins at "c".
            if (i > start && LineBreaks.IsAllowed(plain, i))
                pause = i;
            width += advances[i];
            // Spaces may run over the limit, as AddParagraph trims them.
            if (width > limit && !char.IsWhiteSpace(plain[i]))
                return pause > start ? pause : Math.Min(end, LineBreaks.Inside(plain, start, i));
        }
        return end;
    }

    Line ShapeLine(Measure measure, int start, int end, byte[] levels, bool isRightToLeft)
    {
        var runs = shaper.Shape(measure.Text, start, end - start, measure.Type, levels);
        // Indexed by position in the whole plain text, so the entries before start stay unused.
        var advances = new float[end];
        foreach (var run in runs)
            run.AddAdvances(measure.Text.Plain, advances);
        var width = 0f;
        // Scales each advance from ems to canvas units in place while summing: 0.5 em at a unit of
        // 40 becomes 20.
        for (var i = start; i < end; i++)
            width += advances[i] *= measure.Unit;
        return new(runs, start, end, width, advances, isRightToLeft, 1);
    }

    /// <summary>Fits a line that is too long: with narrower letters, and if that is not enough, an ellipsis.</summary>
    Line Narrow(Measure measure, Line line, float width)
    {
        if (line.Width <= width)
            return line;
        // A line of 240 in a width of 200 gets a stretch of 0.83; one of 260 would need less than
        // 0.8 and is cut.
        if (line.Width * MinHorizontalScale <= width)
            return line with { Stretch = width / line.Width };
        var dots = ShapeLine(measure with { Text = RichText.Parse(Ellipsis.ToString(), false, _ => null) }, 0, 1, [], false);
        // The room is counted before narrowing: for a width of 200 and dots of 20 it is 250 - 20 =
        // 230.
        var room = width / MinHorizontalScale - dots.Width;
        var end = line.Start;
        for (var used = 0f; end < line.End && (used += line.Advances[end]) <= room;)
            end++;
        end = end > line.Start ? Math.Max(line.Start, LineBreaks.Inside(measure.Text.Plain, line.Start, end)) : end;
        while (end > line.Start && char.IsWhiteSpace(measure.Text.Plain[end - 1]))
            end--;
        // The levels come from the full line, so that cutting its end does not change its
        // direction.
        var levels = line.IsRightToLeft ? Spread(measure.Text.Plain, line.Start, line.End, out _) : [];
        var cut = ShapeLine(measure, line.Start, end, levels, line.IsRightToLeft);
        // The dots were parsed as a text of their own, so their look is replaced by that of the
        // last character kept.
        var last = end > line.Start ? measure.Text.LookAt(end - 1) : 0;
        var dotted = dots.Runs.Select(run => run with { Look = last });
        // Runs stand from left to right, which puts the dots first in a right-to-left line. Width
        // stays the unstretched width; Stretch is applied when placing.
        return cut with
        {
            Runs = [.. line.IsRightToLeft ? dotted.Concat(cut.Runs) : cut.Runs.Concat(dotted)],
            Width = cut.Width + dots.Width,
            IsShortened = true,
            Stretch = Math.Min(1, width / (cut.Width + dots.Width)),
        };
    }

    static SetText Place(TextPicture picture, Measure measure, List<Line> lines, float width)
    {
        var widest = lines.Max(line => line.Width * line.Stretch);
        // Without a finite width, lines are aligned within the widest one.
        var box = float.IsFinite(width) ? width : widest;
        var height = measure.Size * measure.Type.Line * picture.LineSpacing;
        var set = new List<SetLine>();
        var measured = new List<TextLine>();
        foreach (var line in lines)
        {
            var free = box - line.Width * line.Stretch;
            var left = picture.Align switch
            {
                TextAlign.Middle => free / 2,
                TextAlign.End => free,
                _ => 0,
            };
            // The set.Count lines already placed lie above this one. The baseline is offset from
            // the middle of the line's height.
            var baseline = set.Count * height + height / 2 + measure.Size * TypeStyle.CapMiddle;
            set.Add(new(line.Runs, left, baseline, line.Stretch));
            measured.Add(Report(measure.Text, line, left, baseline));
        }
        var layout = new TextLayout(widest, lines.Count * height, measured, Links(measure, lines, set, height))
        {
            IsShortened = lines.Exists(line => line.IsShortened),
        };
        return new(layout, measure.Type, measure.Size, set, measure.Text);
    }

    /// <summary>Converts a line to positions in the source text, where tags have no width.</summary>
    static TextLine Report(RichText text, Line line, float left, float baseline)
    {
        // An empty last line starts just behind the plain text, so SourceOf has to accept that
        // position too.
        var start = text.SourceOf(line.Start);
        var end = line.End > line.Start ? text.SourceOf(line.End - 1) + 1 : start;
        // Characters of tags inside the line keep an advance of zero.
        var advances = new float[end - start];
        for (var i = line.Start; i < line.End; i++)
            advances[text.SourceOf(i) - start] = line.Advances[i] * line.Stretch;
        return new(start, end - start, baseline, left, line.Width * line.Stretch, advances);
    }

    /// <summary>
    /// Makes one rectangle per run, so a link that spans several runs or lines gets several. The
    /// step along x must match the one in TextPainter, or the rectangles drift off the letters.
    /// </summary>
    static List<TextLink> Links(Measure measure, List<Line> lines, List<SetLine> set, float height)
    {
        var links = new List<TextLink>();
        if (!measure.Text.HasLinks)
            return links;
        for (var i = 0; i < lines.Count; i++)
        {
            var x = set[i].Left;
            foreach (var run in lines[i].Runs)
            {
                var width = run.Width * measure.Unit * lines[i].Stretch;
                if (measure.Text.Look(run.Look).Link is { } link)
                    links.Add(new(link, x, i * height, width, height));
                x += width;
            }
        }
        return links;
    }

    /// <summary>
    /// Unit is the canvas width of one em, before a line's stretch.
    /// </summary>
    sealed record Measure(TypeStyle Type, RichText Text, float Size, float Unit, float Limit);

    /// <summary>
    /// End is exclusive. Width and Advances are before Stretch.
    /// </summary>
    sealed record Line(IReadOnlyList<GlyphRun> Runs, int Start, int End, float Width, float[] Advances,
        bool IsRightToLeft, float Stretch, bool IsShortened = false);
}
