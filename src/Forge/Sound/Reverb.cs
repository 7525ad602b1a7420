namespace Quenvar.Forge;

/// <summary>A reverb of eight delay lines that feed each other.</summary>
static class Reverb
{
    static readonly int[] lengths = [1021, 1187, 1361, 1523, 1733, 1949, 2203, 2477];

    /// <summary>Adds reverb to a mix, which must already be long enough for the reverb to fade out.</summary>
    public static void Add(StereoMix mix, SoundRoom room)
    {
        const int count = 8;
        var lines = new float[count][];
        Span<int> at = stackalloc int[count];
        Span<float> keeps = stackalloc float[count], smooth = stackalloc float[count], v = stackalloc float[count];
        for (var i = 0; i < count; i++)
        {
            lines[i] = new float[(int)(lengths[i] * room.Size) | 1];
            keeps[i] = MathF.Pow(10, -3 * lines[i].Length / (room.T60 * Synth.Rate));
        }
        var dull = MathF.Exp(-2 * MathF.PI * room.Damp / Synth.Rate);
        var pre = (int)(room.Pre * Synth.Rate);
        var (left, right) = (mix.Left, mix.Right);
        // The dry sound of the last samples, for the delay before the reverb: the mix itself already contains reverb there.
        var delayed = new (float Left, float Right)[pre + 1];

        for (var n = 0; n < left.Length; n++)
        {
            delayed[n % delayed.Length] = (left[n], right[n]);
            var (dryLeft, dryRight) = delayed[(n + 1) % delayed.Length];
            for (var i = 0; i < count; i++)
            {
                smooth[i] += (lines[i][at[i]] - smooth[i]) * (1 - dull);
                v[i] = smooth[i] * keeps[i];
            }
            left[n] += room.Wet * (v[0] - v[2] + v[4] - v[6]);
            right[n] += room.Wet * (v[1] - v[3] + v[5] - v[7]);
            Spread(v);
            for (var i = 0; i < count; i++)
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
