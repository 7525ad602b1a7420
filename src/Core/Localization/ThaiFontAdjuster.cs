using System.Text;

namespace Quenvar.Localization;

/// <summary>Moves Thai marks that would collide to the shifted forms that some fonts keep from U+F700 on.</summary>
public static class ThaiFontAdjuster
{
    const char SaraAm = '\u0E33';
    const char Nikhahit = '\u0E4D';

    public static string Adjust(string s)
    {
        var text = new StringBuilder(s.Length);
        for (var i = 0; i < s.Length; i++)
        {
            var c = s[i];
            var previous = i > 0 ? s[i - 1] : default;
            var next = i + 1 < s.Length ? s[i + 1] : default;
            if (IsTopMark(c) && i > 0)
            {
                var carrier = IsLowerVowel(previous) && i > 1 ? s[i - 2] : previous;
                var upperFollows = next is SaraAm or Nikhahit;
                if (IsAscender(carrier) && upperFollows)
                {
                    text.Append('\uF711').Append(Shift(c, '\uF713'));
                    if (next == SaraAm)
                        text.Append('\u0E32');
                    i++;
                    continue;
                }
                if (IsBase(carrier) && !upperFollows)
                    c = Shift(c, IsAscender(carrier) ? '\uF705' : '\uF70A');
                else if (i > 1 && IsUpperVowel(previous) && IsAscender(s[i - 2]))
                    c = Shift(c, '\uF713');
            }
            else if (IsUpperVowel(c) && IsAscender(previous))
            {
                c = c switch
                {
                    '\u0E31' => '\uF710',
                    '\u0E47' => '\uF712',
                    Nikhahit => '\uF711',
                    _ => (char)(c - '\u0E34' + '\uF701'),
                };
            }
            else if (IsLowerVowel(c) && previous is '\u0E0E' or '\u0E0F')
            {
                c = (char)(c - '\u0E38' + '\uF718');
            }
            else if (c is '\u0E10' or '\u0E0D' && IsLowerVowel(next))
            {
                c = c == '\u0E10' ? '\uF700' : '\uF70F';
            }
            text.Append(c);
        }
        return text.ToString();
    }

    static char Shift(char topMark, char firstForm) => (char)(topMark - '\u0E48' + firstForm);
    static bool IsBase(char c) => c is >= '\u0E01' and <= '\u0E30' or '\u0E40' or '\u0E41';
    static bool IsAscender(char c) => c is '\u0E1B' or '\u0E1D' or '\u0E1F' or '\u0E2C';
    static bool IsTopMark(char c) => c is >= '\u0E48' and <= '\u0E4C';
    static bool IsUpperVowel(char c) => c is '\u0E31' or >= '\u0E34' and <= '\u0E37' or '\u0E47' or Nikhahit;
    static bool IsLowerVowel(char c) => c is >= '\u0E38' and <= '\u0E3A';
}
