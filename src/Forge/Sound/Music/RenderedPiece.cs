using System.Runtime.InteropServices;
using Quenvar.Media;

namespace Quenvar.Forge;

/// <summary>
/// The stems of a rendered piece of music. Each takes 35 MB, so they are kept in a temporary file, one side after the other.
/// </summary>
sealed class RenderedPiece : IDisposable
{
    const float Ceiling = -1.6f;

    readonly float loudness;
    readonly FileStream file;
    int stems, length;

    /// <param name="loudness">The loudness of all stems together, in LUFS.</param>
    public RenderedPiece(string path, float loudness)
    {
        this.loudness = loudness;
        file = new(path, FileMode.CreateNew, FileAccess.ReadWrite, FileShare.Delete);
        // It stays readable until it is closed, and a crash leaves nothing behind.
        File.Delete(path);
    }

    /// <param name="length">The number of samples that belong to the piece, equal for all stems.</param>
    public void Add(StereoMix stem, int length)
    {
        this.length = length;
        stems++;
        file.Write(MemoryMarshal.AsBytes(stem.Left.AsSpan(0, length)));
        file.Write(MemoryMarshal.AsBytes(stem.Right.AsSpan(0, length)));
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

    void Read(int side, int at, float[] samples)
    {
        file.Position = (side * (long)length + at) * sizeof(float);
        file.ReadExactly(MemoryMarshal.AsBytes(samples.AsSpan()));
    }
}
