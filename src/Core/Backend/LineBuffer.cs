namespace Quenvar.Backend;

/// <summary>Splits what arrives into lines that end with CR LF.</summary>
public sealed class LineBuffer(int longestLine) : MessageBuffer(longestLine)
{
    /// <summary>How many unread bytes were searched without finding a line end.</summary>
    int searched;

    public override bool TryTake(out ReadOnlyMemory<byte> line)
    {
        var length = Unread.Span[searched..].IndexOf("\r\n"u8);
        if (length < 0)
        {
            // The last byte may be the first half of a line end.
            searched = Math.Max(0, Unread.Length - 1);
            line = default;
            return false;
        }
        line = Unread[..(searched + length)];
        Skip(line.Length + 2);
        searched = 0;
        return true;
    }

    /// <summary>Moves the bytes after the last line into the target, as far as they fit, and returns their count.</summary>
    public int TakeRest(Span<byte> target)
    {
        var rest = Unread[..Math.Min(Unread.Length, target.Length)];
        rest.Span.CopyTo(target);
        Skip(rest.Length);
        searched = 0;
        return rest.Length;
    }
}
