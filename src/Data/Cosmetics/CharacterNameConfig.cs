using System.Globalization;
using System.Text;
using Quenvar.BadWords;

namespace Quenvar.Lirra.Data;

/// <summary>The rule for the names of characters, the same for game and server. Names need not be unique.</summary>
public static class CharacterNameConfig
{
    /// <summary>In characters as people count them: a letter with its accents is one.</summary>
    public const int MinimumNameLength = 3, MaximumNameLength = 15;

    /// <summary>The most accents on one letter. More would be drawn over the lines above and below.</summary>
    const int MaxMarks = 3;

    /// <summary>Letters and digits of any script, single spaces between them, and no bad word.</summary>
    public static bool IsValid(string? name) => name != null && IsWellFormed(name) && !BadWordFilter.Instance.HasBadWord(name);

    /// <summary>The same without the check for bad words.</summary>
    public static bool IsWellFormed(string name) =>
        new StringInfo(name).LengthInTextElements is >= MinimumNameLength and <= MaximumNameLength && name.Split(' ').All(IsWord);

    static bool IsWord(string word)
    {
        var marks = MaxMarks;
        foreach (var rune in word.EnumerateRunes())
        {
            if (Rune.IsLetterOrDigit(rune))
                marks = 0;
            else if (!IsMark(rune) || ++marks > MaxMarks)
                return false;
        }
        return word.Length > 0;
    }

    static bool IsMark(Rune rune) =>
        Rune.GetUnicodeCategory(rune) is UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark;
}
