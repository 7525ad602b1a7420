/*
 * Stores 16-bit PCM sound behind a fixed 44-byte WAV header, and reads back only files with
 * exactly that layout. Write sends the header and then the samples; a caller that produces sound
 * in pieces can call WriteHeader once and WriteSamples repeatedly, provided it knows the total in
 * advance. Read relies on Find, which accepts a file only if MakeHeader would produce the same
 * header for it.
 */
using System.Buffers.Binary;
using System.Runtime.InteropServices;
using Quenvar.Media;

namespace Quenvar.Forge;

/// <summary>Writes and reads sounds as WAV files.</summary>
public static class WaveFile
{
    const int HeaderSize = 44, SampleSize = sizeof(short);

    public static void Write(Stream file, SoundData sound)
    {
        WriteHeader(file, sound.Rate, sound.Channels, sound.Samples.Length);
        WriteSamples(file, sound.Samples);
    }

    /// <param name="samples">The number of samples that follow, of all channels together.</param>
    public static void WriteHeader(Stream file, int rate, int channels, int samples) =>
        file.Write(MakeHeader(rate, channels, samples * SampleSize));

    /// <summary>
    /// The header already holds the final size, so the pieces must add up to the number given to
    /// WriteHeader; otherwise Find rejects the file.
    /// </summary>
    public static void WriteSamples(Stream file, ReadOnlySpan<short> samples) => file.Write(MemoryMarshal.AsBytes(samples));

    /// <summary>Reads what <see cref="Write"/> wrote; null when the file is damaged.</summary>
    public static SoundData? Read(string path)
    {
        if (Find(path) is not { } sound)
            return null;
        using var file = File.OpenRead(path);
        file.Position = sound.Start;
        // Find counts samples per channel, so the array needs that number times the channels: 100
        // stereo samples take 200 values.
        var samples = new short[sound.Length * sound.Channels];
        file.ReadExactly(MemoryMarshal.AsBytes(samples.AsSpan()));
        return new(sound.Rate, sound.Channels, samples);
    }

    /// <summary>Reads only the header; null when the file is damaged.</summary>
    public static SoundFile? Find(string path)
    {
        using var file = File.OpenRead(path);
        Span<byte> header = stackalloc byte[HeaderSize];
        // The upper limit keeps the cast of the length to int below from overflowing.
        if (file.Length < HeaderSize || file.Length > int.MaxValue)
            return null;
        file.ReadExactly(header);
        var (channels, rate) = (BinaryPrimitives.ReadInt16LittleEndian(header[22..]), BinaryPrimitives.ReadInt32LittleEndian(header[24..]));
        var length = (int)file.Length - HeaderSize;
        // The header is rebuilt from its own rate and channels and the real file length, so a
        // truncated file or one with extra chunks gives null. Testing the channels first also
        // prevents a division by zero below.
        if (channels <= 0 || !header.SequenceEqual(MakeHeader(rate, channels, length)))
            return null;
        return new(path, HeaderSize, rate, channels, length / (SampleSize * channels));
    }

    static byte[] MakeHeader(int rate, int channels, int length)
    {
        var header = new byte[HeaderSize];
        var fields = header.AsSpan();
        "RIFF"u8.CopyTo(fields);
        // RIFF counts everything after its first 8 bytes: 96000 bytes of samples give 96036.
        BinaryPrimitives.WriteInt32LittleEndian(fields[4..], HeaderSize - 8 + length);
        "WAVEfmt "u8.CopyTo(fields[8..]);
        BinaryPrimitives.WriteInt32LittleEndian(fields[16..], 16);
        BinaryPrimitives.WriteInt16LittleEndian(fields[20..], 1);
        BinaryPrimitives.WriteInt16LittleEndian(fields[22..], (short)channels);
        BinaryPrimitives.WriteInt32LittleEndian(fields[24..], rate);
        // Bytes per second: 48000 Hz in stereo gives 192000.
        BinaryPrimitives.WriteInt32LittleEndian(fields[28..], rate * channels * SampleSize);
        BinaryPrimitives.WriteInt16LittleEndian(fields[32..], (short)(channels * SampleSize));
        BinaryPrimitives.WriteInt16LittleEndian(fields[34..], 8 * SampleSize);
        "data"u8.CopyTo(fields[36..]);
        BinaryPrimitives.WriteInt32LittleEndian(fields[40..], length);
        return header;
    }
}
