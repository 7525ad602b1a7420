/*
 * Checks two text parsers: stories split into blocks of pages by their tags, and subtitles looked
 * up by time.
 */
namespace Quenvar.Tests;

public class StoryTests
{
    [Fact]
    public void Stories_are_read_block_by_block()
    {
        var blocks = StoryData.ParseBlocks(
            "Before.<NEXT>Still before.<LEFT,commander,>One.<next><Narrator,commander,blacksmith>Two <b.c,d>.");

        // The text ahead of the first tag forms a block of its own, expected with the same side
        // and figures as that tag's block.
        Assert.Equal(
            [
                (TellerSide.Left, NPC.Commander, null), (TellerSide.Left, NPC.Commander, null),
                (TellerSide.Narrator, NPC.Commander, NPC.Blacksmith),
            ],
            blocks.Select(block => (block.TellerSide, block.Left, block.Right)));
        // The page tag works in either case, one with nothing after it leaves an empty page, and
        // an unknown tag stays as text.
        Assert.Equal(["Before.", "Still before.", "One.", "", "Two <b.c,d>."], blocks.SelectMany(block => block.Pages));
    }

    [Fact]
    public void Subtitles_show_from_just_after_their_start_to_their_end()
    {
        var blocks = SubtitleBlock.ParseBlocks("1\r\n00:00:01,5 --> 00:00:03\r\nOne\r\nline\r\n\r\n2\n\n00:00:04 --> 00:00:05.25\nTwo");

        // The start is exclusive and the end inclusive: 1.5 shows nothing, 3 still shows the first
        // text.
        Assert.Equal(["", "One\nline", "One\nline", "", "Two", ""],
            new[] { 1.5, 1.6, 3, 4, 5.25, 6 }.Select(time => SubtitleBlock.TextAt(blocks, time)));
    }
}
