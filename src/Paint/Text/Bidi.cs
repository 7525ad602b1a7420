namespace Quenvar.Paint;

/// <summary>
/// A simplified bidirectional algorithm. Even levels run from left to right, odd ones from right to left.
/// Numbers and punctuation take their direction from the text around them.
/// </summary>
static class Bidi
{
    enum Kind : byte { Neutral, Left, Right, Number }

    public static bool HasRightToLeft(ReadOnlySpan<char> text) =>
        text.IndexOfAnyInRange('\u0590', '\u08FF') >= 0 || text.IndexOfAnyInRange('\uFB1D', '\uFEFC') >= 0;

    /// <summary>Returns the level of each character. The first letter with a direction decides that of the paragraph.</summary>
    public static byte[] Levels(ReadOnlySpan<char> text, out bool isRightToLeft)
    {
        var kinds = new Kind[text.Length];
        for (var i = 0; i < text.Length; i++)
            kinds[i] = KindOf(text[i]);
        isRightToLeft = Array.Find(kinds, kind => kind is Kind.Left or Kind.Right) == Kind.Right;

        var around = isRightToLeft ? Kind.Right : Kind.Left;
        var levels = new byte[text.Length];
        var before = around;
        for (var i = 0; i < text.Length; i++)
        {
            var kind = kinds[i];
            if (kind == Kind.Neutral)
            {
                var end = i;
                while (end < text.Length && kinds[end] == Kind.Neutral)
                    end++;
                var after = end == text.Length ? around : Strong(kinds[end], before);
                var joined = IsNumberSign(text, kinds, i, end) ? Kind.Number : before == after ? before : around;
                for (; i < end; i++)
                    levels[i] = Level(joined, isRightToLeft, before);
                i--;
                continue;
            }
            levels[i] = Level(kind, isRightToLeft, before);
            if (kind != Kind.Number)
                before = kind;
        }
        return levels;
    }

    /// <summary>Puts the runs of a line into their visual order from left to right.</summary>
    public static void Reorder<T>(List<T> runs, Func<T, byte> levelOf)
    {
        var highest = runs.Max(levelOf);
        for (var level = highest; level > 0; level--)
            for (var i = 0; i < runs.Count; i++)
            {
                var start = i;
                while (i < runs.Count && levelOf(runs[i]) >= level)
                    i++;
                runs.Reverse(start, i - start);
            }
    }

    static Kind Strong(Kind kind, Kind before) => kind == Kind.Number ? before : kind;

    static byte Level(Kind kind, bool isRightToLeft, Kind before) => kind switch
    {
        Kind.Right => 1,
        Kind.Number when before == Kind.Right => 2,
        _ => (byte)(isRightToLeft ? 2 : 0),
    };

    /// <summary>One point, comma, colon or slash between two digits belongs to the number.</summary>
    static bool IsNumberSign(ReadOnlySpan<char> text, Kind[] kinds, int start, int end) =>
        end == start + 1 && start > 0 && end < text.Length && kinds[start - 1] == Kind.Number && kinds[end] == Kind.Number
            && ".,:/".Contains(text[start]);

    static Kind KindOf(char c) => c switch
    {
        >= '0' and <= '9' or >= '\u0660' and <= '\u0669' or >= '\u06F0' and <= '\u06F9' => Kind.Number,
        >= '\u0590' and <= '\u08FF' or >= '\uFB1D' and <= '\uFDFF' or >= '\uFE70' and <= '\uFEFC' or '\u200F' => Kind.Right,
        _ when char.IsLetter(c) || char.IsSurrogate(c) => Kind.Left,
        _ => Kind.Neutral,
    };
}
