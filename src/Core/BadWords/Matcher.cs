namespace Quenvar.BadWords;

/// <summary>Which word counts when several begin at the same place.</summary>
public enum MatchStrategy { AnyMatch, LongestMatch, ShortestMatch }

public sealed record Match(string Word, int Index);

/// <summary>Finds the words of a list in a text. It looks them up by as many letters as the shortest one has.</summary>
public sealed class Matcher
{
    readonly MatchStrategy strategy;
    readonly int keyLength;
    readonly Dictionary<string, string[]>.AlternateLookup<ReadOnlySpan<char>> wordsByStart;

    public Matcher(IEnumerable<string> words, MatchStrategy strategy)
    {
        this.strategy = strategy;
        string[] all = [.. words.Where(word => word.Length > 0).Select(word => word.ToLowerInvariant())];
        keyLength = all.Length == 0 ? 0 : all.Min(word => word.Length);
        wordsByStart = all
            .GroupBy(word => word[..keyLength])
            .ToDictionary(group => group.Key, InOrder, StringComparer.OrdinalIgnoreCase)
            .GetAlternateLookup<ReadOnlySpan<char>>();
    }

    /// <summary>The word that begins at the given place, in whichever case it is written there.</summary>
    public Match? MatchAtIndex(string input, int inputIndex)
    {
        var rest = input.AsSpan(inputIndex);
        if (keyLength == 0 || rest.Length < keyLength || !wordsByStart.TryGetValue(rest[..keyLength], out var words))
            return null;
        foreach (var word in words)
            if (rest.StartsWith(word, StringComparison.OrdinalIgnoreCase))
                return new(word, inputIndex);
        return null;
    }

    /// <summary>The words in the order in which they may win.</summary>
    string[] InOrder(IEnumerable<string> words) => strategy switch
    {
        MatchStrategy.LongestMatch => [.. words.OrderByDescending(word => word.Length)],
        MatchStrategy.ShortestMatch => [.. words.OrderBy(word => word.Length)],
        _ => [.. words],
    };
}
