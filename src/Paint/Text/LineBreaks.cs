using System.Globalization;

namespace Quenvar.Paint;

/// <summary>Decides where a line may be broken.</summary>
static class LineBreaks
{
    /// <summary>Whether a new line may begin at this character.</summary>
    public static bool IsAllowed(string text, int index)
    {
        var before = text[index - 1];
        var after = text[index];
        if (char.IsWhiteSpace(after) || IsJoined(before) || IsJoined(after))
            return false;
        if (char.IsWhiteSpace(before) || before == '\u200B' || before == '-' && char.IsLetter(after))
            return true;
        if (IsIdeograph(before) || IsIdeograph(after))
            return !IsClosing(after) && !IsOpening(before);
        // Thai writes no spaces. A vowel that stands before its consonant always begins a syllable.
        return after is >= '\u0E40' and <= '\u0E44' && before is >= '\u0E01' and <= '\u0E4E' and not (>= '\u0E40' and <= '\u0E44');
    }

    /// <summary>The last position at which a word that is too long for its line may be cut: never between a letter and its marks.</summary>
    public static int Inside(string text, int start, int limit)
    {
        var last = start;
        for (var i = start; i < text.Length;)
        {
            var next = i + StringInfo.GetNextTextElementLength(text, i);
            if (next > limit && last > start)
                break;
            last = i = next;
            if (next >= limit)
                break;
        }
        return last;
    }

    static bool IsJoined(char c) => c is '\u00A0' or '\u202F' or '\u2060' or '\u200D';
    static bool IsIdeograph(char c) =>
        c is >= '\u2E80' and <= '\uA4CF' or >= '\uAC00' and <= '\uD7AF' or >= '\uF900' and <= '\uFAFF' or >= '\uFF00' and <= '\uFFEF';
    static bool IsClosing(char c) => c is '\u3001' or '\u3002' or '\u30FC' || char.GetUnicodeCategory(c) is
        UnicodeCategory.ClosePunctuation or UnicodeCategory.FinalQuotePunctuation or UnicodeCategory.OtherPunctuation;
    static bool IsOpening(char c) =>
        char.GetUnicodeCategory(c) is UnicodeCategory.OpenPunctuation or UnicodeCategory.InitialQuotePunctuation;
}
