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
        var gain = Synth.Gain(loudness - Loudness.Whole(ReadBlocks(Loudness.Tenth)));
        WaveFile.WriteHeader(wave, Synth.Rate, 2 * stems, 2 * stems * length);
        var limiter = stems == 1 ? new Limiter(Synth.Rate, Synth.Gain(Ceiling)) : null;
        var late = limiter?.Delay ?? 0;
        foreach (var block in ReadBlocks(Synth.Rate).Append([new StereoMix(late)]))
        {
            foreach (var stem in block)
                stem.Scale(gain);
            limiter?.Process(block[0].Left, block[0].Right);
            var samples = StereoMix.Interleave([.. block.SelectMany(stem => (float[][])[stem.Left, stem.Right])]);
            // The limiter's output starts with silence as long as its delay.
            WaveFile.WriteSamples(wave, samples.AsSpan(2 * late));
            late = 0;
        }
    }

    public void Dispose() => file.Dispose();

    /// <summary>Reads all stems together, so many samples at a time.</summary>
    IEnumerable<StereoMix[]> ReadBlocks(int size)
    {
        for (var at = 0; at < length; at += size)
            yield return [.. from stem in Enumerable.Range(0, stems)
                             select new StereoMix(Read(2 * stem, at, size), Read(2 * stem + 1, at, size))];
    }

    float[] Read(int side, int at, int size)
    {
        var samples = new float[Math.Min(size, length - at)];
        file.Position = (side * (long)length + at) * sizeof(float);
        file.ReadExactly(MemoryMarshal.AsBytes(samples.AsSpan()));
        return samples;
    }
}
