namespace Quenvar.Backend;

/// <summary>Cuts what arrives on a connection into messages. It never holds more than one of them and what was read behind it.</summary>
public abstract class MessageBuffer(int longestMessage)
{
    const int ReadSize = 16384;

    byte[] bytes = new byte[ReadSize];
    int start;
    int end;

    protected ReadOnlyMemory<byte> Unread => bytes.AsMemory(start, end - start);

    /// <summary>Returns the memory for the next bytes. Messages taken before become invalid.</summary>
    public Memory<byte> Free()
    {
        if (start > 0)
        {
            Unread.CopyTo(bytes);
            end -= start;
            start = 0;
            if (end == 0 && bytes.Length > ReadSize)
                bytes = new byte[ReadSize];
        }
        if (end == bytes.Length)
        {
            if (bytes.Length >= longestMessage)
                throw new InvalidDataException($"A message is longer than {longestMessage} bytes");
            Array.Resize(ref bytes, Math.Min(bytes.Length * 2, longestMessage));
        }
        return bytes.AsMemory(end);
    }

    public void Add(int count) => end += count;

    /// <summary>The next whole message, valid until more is read; an empty one is a keep-alive.</summary>
    public abstract bool TryTake(out ReadOnlyMemory<byte> message);

    protected void Skip(int count) => start += count;
}
