namespace Quenvar.Backend;

/// <summary>Cuts what arrives on a connection into lines. It never holds more than one line and what was read behind it.</summary>
public sealed class LineBuffer(int longestLine)
{
    const int readSize = 16384;

    byte[] bytes = new byte[readSize];
    int start;
    int end;

    /// <summary>Up to where no line ends.</summary>
    int searched;

    /// <summary>Where the next bytes go. Lines taken before are void from here on.</summary>
    public Memory<byte> Free()
    {
        if (start > 0)
        {
            bytes.AsSpan(start, end - start).CopyTo(bytes);
            end -= start;
            searched -= start;
            start = 0;
            if (end == 0 && bytes.Length > readSize)
                bytes = new byte[readSize];
        }
        if (end == bytes.Length)
        {
            if (bytes.Length >= longestLine)
                throw new InvalidDataException($"A line is longer than {longestLine} bytes");
            Array.Resize(ref bytes, Math.Min(bytes.Length * 2, longestLine));
        }
        return bytes.AsMemory(end);
    }

    public void Add(int count) => end += count;

    /// <summary>The next whole line without its end, valid until more is read.</summary>
    public bool TryTake(out ReadOnlyMemory<byte> line)
    {
        var length = bytes.AsSpan(searched, end - searched).IndexOf("\r\n"u8);
        if (length < 0)
        {
            // The second half of an ending may be still to come.
            searched = Math.Max(start, end - 1);
            line = default;
            return false;
        }
        line = bytes.AsMemory(start, searched + length - start);
        start = searched += length + 2;
        return true;
    }
}
