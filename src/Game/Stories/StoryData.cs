using System.Text.RegularExpressions;

namespace Quenvar.Lirra.Stories;

public enum TellerSide { Left, Right, Narrator, Player }

/// <summary>One block of a story: the speaker, the two characters on the screen, and the text in pages.</summary>
public sealed partial record StoryData(TellerSide TellerSide, NPC? Left, NPC? Right, string[] Pages)
{
    /// <summary>
    /// Reads a story: blocks that begin with "&lt;speaker,left,right&gt;", their pages parted by "&lt;next&gt;".
    /// A text without a header is spoken by the commander.
    /// </summary>
    public static List<StoryData> ParseBlocks(string input) =>
        [.. BlockStart.Split(input).Where(block => block.Length > 0).Select(ParseBlock)];

    static StoryData ParseBlock(string block)
    {
        if (Header.Match(block) is not { Success: true } match)
            return new(TellerSide.Left, NPC.Commander, null, PagesOf(block));
        var side = match.Groups["teller"].Value.ToLowerInvariant() switch
        {
            "narrator" => TellerSide.Narrator,
            "player" => TellerSide.Player,
            "right" => TellerSide.Right,
            _ => TellerSide.Left,
        };
        return new(side, Find("npcLeft"), Find("npcRight"), PagesOf(match.Groups["story"].Value));

        NPC? Find(string group) => match.Groups[group].Value is { Length: > 0 } name ? NPC.FromString(name) : null;
    }

    static string[] PagesOf(string story) => PageEnd.Split(story);

    [GeneratedRegex("(?=<[^<^>.]*,[^<^>.]*>)", RegexOptions.IgnoreCase)]
    private static partial Regex BlockStart { get; }

    [GeneratedRegex(@"<(?<teller>[^<^>.]*),(?<npcLeft>[^<^>.]*),(?<npcRight>[^<^>.]*)>(?<story>[\s\S]*)")]
    private static partial Regex Header { get; }

    [GeneratedRegex("<next>", RegexOptions.IgnoreCase)]
    private static partial Regex PageEnd { get; }
}
