namespace Quenvar.Forge;

/// <summary>A reverb of eight delay lines that feed each other. It can process a long sound in parts.</summary>
sealed class Reverb
{
    const int Count = 8;

    static readonly int[] lengths = [1021, 1187, 1361, 1523, 1733, 1949, 2203, 2477];

    readonly float wet, dull;
    readonly float[][] lines = new float[Count][];
    readonly int[] at = new int[Count];
    readonly float[] keeps = new float[Count], smooth = new float[Count];

    /// <summary>The dry sound of the last samples, for the delay before the reverb: the mix itself already contains reverb there.</summary>
    readonly (float Left, float Right)[] delayed;
    int next;

    public Reverb(SoundRoom room)
    {
        wet = room.Wet;
        dull = MathF.Exp(-2 * MathF.PI * room.Damp / Synth.Rate);
        delayed = new (float, float)[(int)(room.Pre * Synth.Rate) + 1];
        for (var i = 0; i < Count; i++)
        {
            lines[i] = new float[(int)(lengths[i] * room.Size) | 1];
            keeps[i] = MathF.Pow(10, -3 * lines[i].Length / (room.T60 * Synth.Rate));
        }
    }

    /// <summary>Adds reverb to both sides of the sound, which must be long enough for the reverb to fade out.</summary>
    public void Process(Span<float> left, Span<float> right)
    {
        Span<float> v = stackalloc float[Count];
        for (var n = 0; n < left.Length; n++)
        {
            delayed[next] = (left[n], right[n]);
            next = next + 1 == delayed.Length ? 0 : next + 1;
            var (dryLeft, dryRight) = delayed[next];
            for (var i = 0; i < Count; i++)
            {
                smooth[i] += (lines[i][at[i]] - smooth[i]) * (1 - dull);
                v[i] = smooth[i] * keeps[i];
            }
            left[n] += wet * (v[0] - v[2] + v[4] - v[6]);
            right[n] += wet * (v[1] - v[3] + v[5] - v[7]);
            Spread(v);
            for (var i = 0; i < Count; i++)
            {
                lines[i][at[i]] = v[i] + (i % 2 == 0 ? dryLeft : dryRight) / 2;
                at[i] = at[i] + 1 == lines[i].Length ? 0 : at[i] + 1;
            }
        }
    }

    /// <summary>Mixes the delay lines with an orthogonal matrix, which keeps the energy.</summary>
    static void Spread(Span<float> v)
    {
        for (var half = 1; half < v.Length; half *= 2)
            for (var i = 0; i < v.Length; i++)
                if ((i & half) == 0)
                    (v[i], v[i + half]) = (v[i] + v[i + half], v[i] - v[i + half]);
        foreach (ref var value in v)
            value *= 0.35355339f;
    }
}
