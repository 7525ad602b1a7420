/*
 * Pins how bad words are found and masked, first with small lists whose result can be worked out
 * by hand, then with the shipped lists behind BadWordFilter.Instance.
 */
using Quenvar.BadWords;

namespace Quenvar.Tests;

public class BadWordTests
{
    [Theory]
    [InlineData("ass", "class", "classy ass", "classy ***")]
    [InlineData("ass", "", "pASSage", "p***age")]
    [InlineData("ass,classy", "class", "classy", "******")]
    [InlineData("aa", "", "aaaaa", "****a")]
    [InlineData("ab,abc", "", "xABCd", "x***d")]
    [InlineData("bad", "", "ba", "ba")]
    [InlineData("", "class", "bad", "bad")]
    public void Bad_words_are_masked_unless_a_harmless_one_covers_them(string blacklist, string whitelist, string input, string expected)
    {
        // Splitting an empty string yields one empty word, not an empty list, so the filter must
        // not let such a word match.
        var filter = new BadWordFilter(blacklist.Split(','), whitelist.Split(','));
        Assert.Equal(expected, filter.ReplaceAll(input));
        Assert.Equal(expected != input, filter.HasBadWord(input));
    }

    /// <summary>
    /// All three words fit at index 1, whatever their case. AnyMatch takes the one listed first,
    /// and the match carries the spelling of the list.
    /// </summary>
    [Theory]
    [InlineData(MatchStrategy.ShortestMatch, "ab")]
    [InlineData(MatchStrategy.LongestMatch, "abcd")]
    [InlineData(MatchStrategy.AnyMatch, "abc")]
    public void The_strategy_chooses_between_words_at_one_place(MatchStrategy strategy, string expected) =>
        Assert.Equal(new Match(expected, 1), new Matcher(["abc", "ab", "abcd"], strategy).MatchAtIndex("xAbCde", 1));

    [Theory]
    [InlineData("Cassandra Glass", false)]
    [InlineData("Der Therapeut aus der Wassergasse", false)]
    [InlineData("you shithead", true)]
    public void The_shipped_lists_know_names_from_insults(string input, bool isBad) =>
        Assert.Equal(isBad, BadWordFilter.Instance.HasBadWord(input));
}
