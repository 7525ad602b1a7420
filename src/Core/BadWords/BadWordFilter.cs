namespace Quenvar.BadWords;

/// <summary>Finds offensive words in what players write, but not inside harmless words of a second list. Safe on every thread.</summary>
public sealed class BadWordFilter(IEnumerable<string> blacklist, IEnumerable<string> whitelist,
    MatchStrategy strategy = MatchStrategy.LongestMatch)
{
    static readonly Lazy<BadWordFilter> shipped =
        new(() => new(ContentFiles.ReadLines("text/BadWords/Blacklist.txt"), ContentFiles.ReadLines("text/BadWords/Whitelist.txt")));

    readonly Matcher blacklistSearch = new(blacklist, strategy);
    readonly Matcher whitelistSearch = new(whitelist, strategy);

    /// <summary>The filter with the lists that ship with the game. It belongs to no session, so the server uses it too.</summary>
    public static BadWordFilter Instance => shipped.Value;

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
