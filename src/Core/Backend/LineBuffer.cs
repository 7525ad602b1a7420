namespace Quenvar.Backend;

/// <summary>Messages that are lines.</summary>
public sealed class LineBuffer(int longestLine) : MessageBuffer(longestLine)
{
    /// <summary>Up to where no line ends.</summary>
    int searched;

    public override bool TryTake(out ReadOnlyMemory<byte> line)
    {
        var length = Unread.Span[searched..].IndexOf("\r\n"u8);
        if (length < 0)
        {
            // The second half of an ending may be still to come.
            searched = Math.Max(0, Unread.Length - 1);
            line = default;
            return false;
        }
        line = Unread[..(searched + length)];
        Skip(line.Length + 2);
        searched = 0;
        return true;
    }

    /// <summary>Moves what was read behind the last line, as much as there is room for, and returns how much.</summary>
    public int TakeRest(Span<byte> target)
    {
        var rest = Unread[..Math.Min(Unread.Length, target.Length)];
        rest.Span.CopyTo(target);
        Skip(rest.Length);
        searched = 0;
        return rest.Length;
    }
}
