/*
 * Measures text without a font, splitting it at newlines and, when wrapping, at a fixed character
 * count.
 */
using Quenvar.Media;

namespace Quenvar.Engine;

/// <summary>The painter of a world that has been given no other: every character has the same width, and all pictures are empty.</summary>
sealed class PlainPainter : IPainter
{
    const float Size = 24;

    public Painting Paint(Picture picture, int width, int height, float scale) => new(new ImageData(1, 1));

    public ImageData? Decode(byte[] file) => new(1, 1);

    public TextLayout Measure(TextPicture text, float width)
    {
        var size = text.Size > 0 ? text.Size : Size;
        var advance = size * 0.55f;
        List<TextLine> lines = [];
        // Reaching the length itself gives empty text, or a trailing newline, its own line, so Max
        // below has an element.
        for (var start = 0; start <= text.Text.Length;)
        {
            var end = text.Text.IndexOf('\n', start) is var found and >= 0 ? found : text.Text.Length;
            // At size 24 a width of 100 holds 7 characters (100 / 13.2); taking at least one keeps
            // the loop advancing.
            if (text.Overflow == TextOverflow.Wrap && (end - start) * advance > width)
                end = start + Math.Max(1, (int)(width / advance));
            var advances = new float[end - start];
            Array.Fill(advances, advance);
            lines.Add(new(start, end - start, (lines.Count + 0.8f) * size * 1.2f, 0, advances.Length * advance, advances));
            // A wrapped line resumes at the cut character; otherwise the newline is skipped.
            start = end < text.Text.Length && text.Text[end] != '\n' ? end : end + 1;
        }
        return new(lines.Max(line => line.Width), lines.Count * size * 1.2f * text.LineSpacing, lines, []);
    }
}
