using System.Buffers.Binary;
using System.Runtime.InteropServices;
using Quenvar.Media;

namespace Quenvar.Forge;

/// <summary>Writes and reads sounds as WAV files.</summary>
public static class WaveFile
{
    const int HeaderSize = 44, SampleSize = sizeof(short);

    public static byte[] Write(SoundData sound)
    {
        var file = new byte[HeaderSize + sound.Samples.Length * SampleSize];
        WriteHeader(file, sound.Rate, sound.Channels, file.Length - HeaderSize);
        MemoryMarshal.AsBytes<short>(sound.Samples).CopyTo(file.AsSpan(HeaderSize));
        return file;
    }

    /// <summary>Reads what <see cref="Write"/> wrote; null when the file is damaged.</summary>
    public static SoundData? Read(string path)
    {
        using var file = File.OpenRead(path);
        Span<byte> header = stackalloc byte[HeaderSize], expected = stackalloc byte[HeaderSize];
        if (file.Length < HeaderSize || file.Length > int.MaxValue)
            return null;
        file.ReadExactly(header);
        var (channels, rate) = (BinaryPrimitives.ReadInt16LittleEndian(header[22..]), BinaryPrimitives.ReadInt32LittleEndian(header[24..]));
        WriteHeader(expected, rate, channels, (int)file.Length - HeaderSize);
        if (channels <= 0 || !header.SequenceEqual(expected))
            return null;
        var samples = new short[(file.Length - HeaderSize) / SampleSize];
        file.ReadExactly(MemoryMarshal.AsBytes(samples.AsSpan()));
        return new(rate, channels, samples);
    }

    static void WriteHeader(Span<byte> header, int rate, int channels, int length)
    {
        "RIFF"u8.CopyTo(header);
        BinaryPrimitives.WriteInt32LittleEndian(header[4..], HeaderSize - 8 + length);
        "WAVEfmt "u8.CopyTo(header[8..]);
        BinaryPrimitives.WriteInt32LittleEndian(header[16..], 16);
        BinaryPrimitives.WriteInt16LittleEndian(header[20..], 1);
        BinaryPrimitives.WriteInt16LittleEndian(header[22..], (short)channels);
        BinaryPrimitives.WriteInt32LittleEndian(header[24..], rate);
        BinaryPrimitives.WriteInt32LittleEndian(header[28..], rate * channels * SampleSize);
        BinaryPrimitives.WriteInt16LittleEndian(header[32..], (short)(channels * SampleSize));
        BinaryPrimitives.WriteInt16LittleEndian(header[34..], 8 * SampleSize);
        "data"u8.CopyTo(header[36..]);
        BinaryPrimitives.WriteInt32LittleEndian(header[40..], length);
    }
}
