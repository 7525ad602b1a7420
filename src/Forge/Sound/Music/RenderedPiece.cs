using System.Runtime.InteropServices;
using Quenvar.Media;

namespace Quenvar.Forge;

/// <summary>
/// The stems of a piece of music. Each takes 40 MB, so they are mixed in a temporary file, one side after the other.
/// </summary>
sealed class RenderedPiece : IDisposable
{
    public delegate void SoundProcess(Span<float> left, Span<float> right);

    const float Ceiling = -1.6f, Silence = .002f;

    readonly float loudness;
    readonly FileStream file;
    readonly float[] part = new float[Loudness.Tenth];
    StereoMix tenth = new(0);

    /// <summary>The samples of a side in the file, and those of them that belong to the piece.</summary>
    int room, length;
    int stems;

    /// <param name="loudness">The loudness of all stems together, in LUFS.</param>
    public RenderedPiece(string path, float loudness)
    {
        this.loudness = loudness;
        // Without a buffer, because it is read and written in large parts.
        file = new(path, FileMode.CreateNew, FileAccess.ReadWrite, FileShare.Delete, bufferSize: 0);
        // It stays readable until it is closed, and a crash leaves nothing behind.
        File.Delete(path);
    }

    /// <summary>Begins the next stem, which is silent. The other methods change this one.</summary>
    /// <param name="length">The number of samples, equal for all stems, with room for the reverb after the end.</param>
    public void AddStem(int length)
    {
        (room, this.length) = (length, length);
        stems++;
        file.SetLength(2L * stems * room * sizeof(float));
    }

    /// <inheritdoc cref="StereoMix.Add(ReadOnlySpan{float}, int, float, ReadOnlySpan{float})"/>
    public void Add(ReadOnlySpan<float> sound, int at, float gain, params ReadOnlySpan<float> pans)
    {
        var (left, right) = StereoMix.Pan(gain, pans);
        Add(2 * stems - 2, sound, at, left);
        Add(2 * stems - 1, sound, at, right);
    }

    /// <summary>Sends the stem through several processes.</summary>
    public void Process(params ReadOnlySpan<SoundProcess> processes)
    {
        for (var at = 0; at < room; at += Loudness.Tenth)
        {
            var mix = ReadStem(at);
            foreach (var process in processes)
                process(mix.Left, mix.Right);
            Write(2 * stems - 2, at, mix.Left);
            Write(2 * stems - 1, at, mix.Right);
        }
    }

    /// <summary>Adds the reverb after the end to the beginning, so that the loop has no audible seam.</summary>
    public void CloseLoop(int length)
    {
        this.length = length;
        for (var at = length; at < room; at += Loudness.Tenth)
        {
            var end = ReadStem(at);
            Add(2 * stems - 2, end.Left, at - length, 1);
            Add(2 * stems - 1, end.Right, at - length, 1);
        }
    }

    /// <summary>Ends the piece where its reverb has faded out.</summary>
    public void CutSilence()
    {
        var peak = 0f;
        for (var at = 0; at < room; at += Loudness.Tenth)
            peak = Math.Max(peak, ReadStem(at).Peak);
        length = 0;
        for (var at = 0; at < room; at += Loudness.Tenth)
            if (ReadStem(at).GetEnd(Silence * peak) is > 0 and var end)
                length = at + end;
    }

    /// <summary>Writes the piece as a WAV file, in which each stem has two channels.</summary>
    public void Write(Stream wave)
    {
        // One gain for all stems, so that they stay in balance.
        var gain = Synth.Gain(loudness - Loudness.Whole(ReadBlocks()));
        WaveFile.WriteHeader(wave, Synth.Rate, 2 * stems, 2 * stems * length);
        var limiter = stems == 1 ? new Limiter(Synth.Rate, Synth.Gain(Ceiling)) : null;
        var late = limiter?.Delay ?? 0;
        var buffer = new short[2 * stems * Loudness.Tenth];
        foreach (var block in ReadBlocks().Append([new StereoMix(late)]))
        {
            foreach (var stem in block)
                stem.Scale(gain);
            limiter?.Process(block[0].Left, block[0].Right);
            var samples = buffer.AsSpan(0, 2 * stems * block[0].Length);
            StereoMix.Interleave([.. block.SelectMany(stem => (float[][])[stem.Left, stem.Right])], samples);
            // The limiter's output starts with silence as long as its delay.
            WaveFile.WriteSamples(wave, samples[(2 * late)..]);
            late = 0;
        }
    }

    public void Dispose() => file.Dispose();

    /// <summary>Reads all stems together, a tenth of a second at a time. A block is valid until the next one.</summary>
    IEnumerable<StereoMix[]> ReadBlocks()
    {
        StereoMix[] block = [];
        for (var at = 0; at < length; at += Loudness.Tenth)
        {
            var size = Math.Min(Loudness.Tenth, length - at);
            if (at == 0 || size < Loudness.Tenth)
                block = [.. Enumerable.Range(0, stems).Select(_ => new StereoMix(size))];
            for (var stem = 0; stem < stems; stem++)
            {
                Read(2 * stem, at, block[stem].Left);
                Read(2 * stem + 1, at, block[stem].Right);
            }
            yield return block;
        }
    }

    /// <summary>Reads a tenth of a second of the last stem. It is valid until the next call.</summary>
    StereoMix ReadStem(int at)
    {
        var size = Math.Min(Loudness.Tenth, room - at);
        if (tenth.Length != size)
            tenth = new(size);
        Read(2 * stems - 2, at, tenth.Left);
        Read(2 * stems - 1, at, tenth.Right);
        return tenth;
    }

    void Add(int side, ReadOnlySpan<float> sound, int at, float gain)
    {
        sound = sound[..Math.Min(sound.Length, room - at)];
        for (var from = 0; from < sound.Length; from += part.Length)
        {
            var place = part.AsSpan(0, Math.Min(part.Length, sound.Length - from));
            Read(side, at + from, place);
            StereoMix.Add(place, sound[from..], gain);
            Write(side, at + from, place);
        }
    }

    void Read(int side, int at, Span<float> samples)
    {
        file.Position = Place(side, at);
        file.ReadExactly(MemoryMarshal.AsBytes(samples));
    }

    void Write(int side, int at, ReadOnlySpan<float> samples)
    {
        file.Position = Place(side, at);
        file.Write(MemoryMarshal.AsBytes(samples));
    }

    long Place(int side, int at) => (side * (long)room + at) * sizeof(float);
}
