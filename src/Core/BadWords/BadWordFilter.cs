namespace Quenvar.BadWords;

/// <summary>Finds offensive words in what players write, but not inside harmless words of a second list.</summary>
public sealed class BadWordFilter : Singleton<BadWordFilter>
{
    Matcher blacklistSearch = new([], MatchStrategy.LongestMatch);
    Matcher whitelistSearch = new([], MatchStrategy.LongestMatch);

    /// <summary>Reads both lists that ship with the game.</summary>
    public void Init() => Init(ContentFiles.ReadLines("text/BadWords/Blacklist.txt"), ContentFiles.ReadLines("text/BadWords/Whitelist.txt"));

    public void Init(IEnumerable<string> blacklist, IEnumerable<string> whitelist, MatchStrategy strategy = MatchStrategy.LongestMatch)
    {
        blacklistSearch = new(blacklist, strategy);
        whitelistSearch = new(whitelist, strategy);
    }

    public bool HasBadWord(string input) => MatchAll(input).Any();

    /// <summary>Puts the replacement in the place of every letter of every bad word.</summary>
    public string ReplaceAll(string input, char replacement = '*')
    {
        var text = input.ToCharArray();
        foreach (var match in MatchAll(input))
            text.AsSpan(match.Index, match.Word.Length).Fill(replacement);
        return new(text);
    }

    /// <summary>The bad words from left to right, none over another. One that ends inside a harmless word is harmless.</summary>
    public IEnumerable<Match> MatchAll(string input)
    {
        var harmlessEnd = 0;
        for (var i = 0; i < input.Length; i++)
        {
            if (i >= harmlessEnd && whitelistSearch.MatchAtIndex(input, i) is { } harmless)
                harmlessEnd = i + harmless.Word.Length;
            if (blacklistSearch.MatchAtIndex(input, i) is not { } match || i + match.Word.Length <= harmlessEnd)
                continue;
            yield return match;
            i += match.Word.Length - 1;
        }
    }
}
