using System.Text;
using System.Text.RegularExpressions;

namespace Quenvar.Localization;

/// <summary>
/// Made-up languages for trying layouts: "long" needs a third more room than English, except for abbreviations; "rtl" runs from right
/// to left.
/// </summary>
public static partial class TrialLanguages
{
    const string Latin = "abcdefghijklmnopqrstuvwxyz", Strange = "אבגדהוזחטיכלמנסעפצקרשתךםןף", Accented = "áƀćđéƒǵħíĵķĺḿńóṕɋŕśŧúṽŵẋýź";

    const int MaxAbbreviationLength = 3;

    /// <summary>The text in a made-up language, with placeholders and tags unchanged. Null for any other language.</summary>
    public static string? Write(string language, string english) => language switch
    {
        "long" when CountLetters(english) > MaxAbbreviationLength =>
            Replace(english, Accented) + string.Concat(Enumerable.Repeat(" ółŵé", (Tags.Replace(english, "").Length + 11) / 12)),
        "long" => Replace(english, Accented),
        "rtl" => Replace(english, Strange),
        _ => null,
    };

    static int CountLetters(string text) => Words.Matches(text).Where(match => char.IsLetter(match.Value[0])).Sum(match => match.Length);

    static string Replace(string text, string letters) => Words.Replace(text, match =>
    {
        if (match.Value[0] is '{' or '<' or '\\')
            return match.Value;
        var word = new StringBuilder(match.Value);
        for (var i = 0; i < word.Length; i++)
            if (Latin.IndexOf(char.ToLowerInvariant(word[i])) is >= 0 and var letter)
                word[i] = char.IsUpper(word[i]) ? char.ToUpperInvariant(letters[letter]) : letters[letter];
        return word.ToString();
    });

    [GeneratedRegex(@"\{[^}]*\}|<[^>]*>|\\n|\w+")]
    private static partial Regex Words { get; }

    [GeneratedRegex("<[^>]*>")]
    private static partial Regex Tags { get; }
}
