/*
 * Checks line breaking, markup parsing, writing direction and fitting with a painter that does
 * real measuring. The tests mostly go through Measure or LinesOf and compare positions in the
 * source string, or widths relative to another measured width, so they depend little on the fonts
 * in use. The painter is static and shared by the tests, while the last test makes its own over a
 * folder without content.
 */
using Quenvar.Engine;
using Quenvar.Paint;

/// <summary>Text is broken, fitted and turned around as its readers expect.</summary>
public class PaintedTextTests
{
    static readonly Painter painter = new(Path.Combine(AppContext.BaseDirectory, "content"));

    static TextLayout Measure(string text, float width = float.PositiveInfinity, TextOverflow overflow = TextOverflow.Wrap) =>
        painter.Measure(new(text, "body") { Overflow = overflow }, width);

    /// <summary>
    /// Cuts the source by the Start and Length of each line, so a wrong index shows up as a wrong
    /// string. The space or newline at a break belongs to neither line.
    /// </summary>
    static string[] LinesOf(string text, float width) =>
        [.. Measure(text, width).Lines.Select(line => text.Substring(line.Start, line.Length))];

    [Fact]
    public void Lines_end_between_words_and_cut_only_what_is_longer_than_a_line()
    {
        Assert.Equal(["two", "words"], LinesOf("two words", 70));
        // Two newlines in a row leave a line of length zero between them; it must not be dropped.
        Assert.Equal(["a", "", "b"], LinesOf("a\n\nb", 70));
        var pieces = LinesOf("incomprehensibilities", 100);
        Assert.True(pieces.Length > 1);
        Assert.Equal("incomprehensibilities", string.Concat(pieces));
        // A letter keeps its combining marks, however narrow the line is.
        Assert.All(LinesOf("e\u0301e\u0301e\u0301", 1), piece => Assert.Equal("e\u0301", piece));
        // Thai has no spaces, and its width depends on the fonts of this machine.
        const string Thai = "ยินดีต้อนรับสู่สนามประลองแห่งผ้าและเหล็ก";
        Assert.Equal(2, LinesOf(Thai, Measure(Thai).Width * .7f).Length);
    }

    [Theory]
    [InlineData("<color=#FF0000>red</color>", "red")]
    [InlineData("<color=#FF000080>red</color>", "red")]
    [InlineData("<color=\"#FF0000\">red</color>", "red")]
    [InlineData("<color=magenta>red</color>", "red")]
    [InlineData("<b><i>red</b>", "red", true)]
    [InlineData("<color=nonsense>red", "<color=nonsense>red")]
    [InlineData("1 < 2 > 0 </b>", "1 < 2 > 0 </b>")]
    [InlineData("one<br />two", "one\ntwo")]
    public void Tags_are_read_in_all_their_forms_and_others_stay_text(string source, string plain, bool isBold = false)
    {
        // Only "magenta" has a colour here. Null for another name means the tag is not understood,
        // so "<color=nonsense>" stays in the plain text.
        var text = RichText.Parse(source, false, name => name == "magenta" ? new Color(255, 0, 255) : null);
        Assert.Equal(plain, text.Plain);
        Assert.Equal(isBold, text.Look(text.LookAt(0)).Bold);
    }

    [Fact]
    public void Advances_belong_to_the_characters_of_the_source()
    {
        // The letters stand at 0, 4 and 9. Tag characters keep their slots with an advance of
        // zero, so a source index can be used in Advances directly.
        const string Text = "a<b>b</b>c";
        var line = Assert.Single(Measure(Text).Lines);
        Assert.Equal(Text.Length, line.Advances.Length);
        Assert.Equal([0, 4, 9], Enumerable.Range(0, Text.Length).Where(i => line.Advances[i] > 0));
        Assert.Equal(line.Width, line.Advances.Sum(), 0.01f);
    }

    [Fact]
    public void Right_to_left_text_keeps_its_alignment_and_its_numbers()
    {
        var levels = Bidi.Levels("אב 1,250 ab", out var isRightToLeft);
        Assert.True(isRightToLeft);
        // The first strong letter makes the paragraph right-to-left (level 1). The comma between
        // digits joins the number at level 2, while the space before "ab" falls back to 1.
        Assert.Equal([1, 1, 1, 2, 2, 2, 2, 2, 1, 2, 2], levels);
        Assert.Equal(0, Measure("שלום", 500).Lines[0].Left);
        var runs = new List<(string Text, byte Level)> { ("A", 1), ("12", 2), ("B", 1) };
        // Reversing the whole level 1 stretch gives B, 12, A. The level 2 run moves as one piece,
        // so its digits keep their order.
        Bidi.Reorder(runs, run => run.Level);
        Assert.Equal("B12A", string.Concat(runs.Select(run => run.Text)));
    }

    [Fact]
    public void Long_text_gets_narrower_then_loses_its_end_and_best_fit_shrinks_it()
    {
        var full = Measure("A title of some length").Width;
        Assert.Equal(full * 0.85f, Measure("A title of some length", full * 0.85f, TextOverflow.Narrow).Width, 0.5f);
        var cut = Measure("A title of some length", full / 2, TextOverflow.Narrow);
        // Half the width is more than narrowing alone can reach, so the end is cut: fewer than 20
        // of the 22 characters remain.
        Assert.True(cut.IsShortened && cut.Width <= full / 2 + 0.5f && cut.Lines[0].Length < 20);

        var fitted = painter.Measure(new("Marvellous", "body") { SmallestSize = 8 }, 60);
        Assert.Single(fitted.Lines);
        Assert.True(fitted.Width <= 60.5f);
    }

    [Fact]
    public void A_missing_style_still_shows_the_text()
    {
        var plain = new Painter(Path.Combine(Path.GetTempPath(), "nowhere"));
        var image = plain.Paint(new TextPicture("still here", "unheard of"), 200, 40, 1).Image;
        Assert.Contains(image.Pixels, value => value > 200);
    }
}
