/*
 * Cuts a line into runs that HarfBuzz can shape in one call. Shape extends a run while ItemAt
 * returns an equal Item, lets the face shape it, and has Bidi put the runs into visual order.
 * Levels are indexed by position in the whole text, not in the line; an empty span means left to
 * right throughout.
 */
using System.Globalization;
using HarfBuzzSharp;

namespace Quenvar.Paint;

/// <summary>Splits a text into runs of one font, look, script and direction, and shapes them.</summary>
sealed class Shaper(Fonts fonts)
{
    /// <summary>
    /// Its equality decides where a run ends, so a field added here also splits runs.
    /// </summary>
    readonly record struct Item(FontFace Face, int Look, Script Script, byte Level);

    /// <summary>Returns the runs of one line in their visual order from left to right.</summary>
    public List<GlyphRun> Shape(RichText text, int start, int length, TypeStyle type, ReadOnlySpan<byte> levels)
    {
        var weight = type.Weight;
        var runs = new List<(GlyphRun Run, byte Level)>();
        var end = start + length;
        for (var from = start; from < end;)
        {
            var item = ItemAt(text, from, weight, levels, null);
            var to = from + Step(text.Plain, from);
            while (to < end && ItemAt(text, to, weight, levels, item) == item)
                to += Step(text.Plain, to);
            // A surrogate pair at the end may step one past the line.
            to = Math.Min(to, end);
            // Level 2, a number within right-to-left text, is even and so runs from left to right.
            var run = item.Face.Shape(text.Plain, from, to - from, item.Script, item.Level % 2 == 1, item.Look, type.Tracking ?? 0);
            runs.Add((run, item.Level));
            from = to;
        }
        if (!levels.IsEmpty && runs.Count > 1)
            Bidi.Reorder(runs, run => run.Level);
        return runs.ConvertAll(run => run.Run);
    }

    /// <summary>Spaces, punctuation and marks stay in the run before them if its font has them.</summary>
    Item ItemAt(RichText text, int index, int weight, ReadOnlySpan<byte> levels, Item? before)
    {
        var look = text.LookAt(index);
        var level = levels.IsEmpty ? (byte)0 : levels[index];
        var codepoint = CodepointAt(text.Plain, index);
        // Bold raises the weight to at least 700: 400 becomes 700, 800 stays.
        var used = text.Look(look).Bold ? Math.Max(700, weight) : weight;
        var script = codepoint < 0x80 ? char.IsAsciiLetter((char)codepoint) ? Script.Latin : Script.Common
            : UnicodeFunctions.Default.GetScript(codepoint);
        var isShared = script == Script.Common || script == Script.Inherited;
        // The character keeps its own level, so a change of direction still ends the run.
        if (isShared && before is { } last && last.Look == look && (last.Face.Has(codepoint) || IsInvisible(codepoint)))
            return last with { Level = level };
        return new(fonts.For(codepoint, used), look, isShared ? Script.Latin : script, level);
    }

    /// <summary>
    /// These need no glyph, so a font that lacks them doesn't split the run.
    /// </summary>
    static bool IsInvisible(int codepoint) => codepoint is 0x200B or 0x200C or 0x200D or 0x200E or 0x200F or (>= 0xFE00 and <= 0xFE0F) ||
        codepoint <= 0xFFFF && char.GetUnicodeCategory((char)codepoint) == UnicodeCategory.Control;

    static int Step(string text, int index) => char.IsSurrogatePair(text, index) ? 2 : 1;
    static int CodepointAt(string text, int index) => char.IsSurrogatePair(text, index) ? char.ConvertToUtf32(text, index) : text[index];
}
