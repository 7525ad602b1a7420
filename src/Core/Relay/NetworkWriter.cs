using System.Text;

namespace Quenvar.Relay;

/// <summary>Writes bytes and packed numbers; small numbers take one byte. Reused for every packet.</summary>
public sealed class NetworkWriter
{
    byte[] buffer = new byte[256];
    int length;

    public ReadOnlySpan<byte> Written => buffer.AsSpan(0, length);

    public void Reset() => length = 0;
    public byte[] ToArray() => Written.ToArray();
    public void WriteByte(byte value) => Write([value]);

    public void Write(ReadOnlySpan<byte> bytes)
    {
        if (length + bytes.Length > buffer.Length)
            Array.Resize(ref buffer, Math.Max(buffer.Length * 2, length + bytes.Length));
        bytes.CopyTo(buffer.AsSpan(length));
        length += bytes.Length;
    }

    /// <summary>Bytes with their count before them.</summary>
    public void WriteBlock(ReadOnlySpan<byte> bytes)
    {
        WritePackedInt32(bytes.Length);
        Write(bytes);
    }

    public void WriteString(string text) => WriteBlock(Encoding.UTF8.GetBytes(text));

    public void WritePackedInt32(int value)
    {
        // Zigzag encoding: small negative numbers give small results too.
        var packed = (uint)((value << 1) ^ (value >> 31));
        if (packed <= 240)
            Write([(byte)packed]);
        else if (packed <= 2287)
            Write([(byte)((packed - 240) / 256 + 241), (byte)(packed - 240)]);
        else if (packed <= 67823)
            Write([249, (byte)((packed - 2288) / 256), (byte)(packed - 2288)]);
        else if (packed <= 0xFFFFFF)
            Write([250, (byte)packed, (byte)(packed >> 8), (byte)(packed >> 16)]);
        else
            Write([251, (byte)packed, (byte)(packed >> 8), (byte)(packed >> 16), (byte)(packed >> 24)]);
    }
}

/// <summary>Reads what <see cref="NetworkWriter"/> wrote. Malformed data throws exceptions that <see cref="IsFault"/> recognises.</summary>
public sealed class NetworkReader
{
    ReadOnlyMemory<byte> data;
    int position;

    public int Left => data.Length - position;

    /// <summary>Whether an exception was caused by malformed data.</summary>
    public static bool IsFault(Exception exception) => exception is EndOfStreamException or OverflowException;

    public void SetData(ReadOnlyMemory<byte> bytes)
    {
        data = bytes;
        position = 0;
    }

    public byte ReadByte() => Read(1)[0];

    public ReadOnlySpan<byte> Read(int count)
    {
        if ((uint)count > (uint)Left)
            throw new EndOfStreamException();
        position += count;
        return data.Span.Slice(position - count, count);
    }

    public ReadOnlySpan<byte> ReadBlock() => Read(ReadPackedInt32());
    public string ReadString() => Encoding.UTF8.GetString(ReadBlock());

    public int ReadPackedInt32()
    {
        var first = ReadByte();
        var packed = first switch
        {
            <= 240 => first,
            <= 248 => 240 + 256 * (uint)(first - 241) + ReadByte(),
            249 => 2288 + 256 * (uint)ReadByte() + ReadByte(),
            _ => ReadLowestFirst(first - 247),
        };
        return (int)(packed >> 1) ^ -(int)(packed & 1);
    }

    uint ReadLowestFirst(int count)
    {
        ulong value = 0;
        var bytes = Read(count);
        for (var i = 0; i < count; i++)
            value |= (ulong)bytes[i] << (8 * i);
        return checked((uint)value);
    }
}
