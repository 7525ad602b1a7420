namespace Quenvar.Media;

/// <summary>
/// Keeps a stereo stream under a ceiling. It looks 2 ms ahead, so that it turns loud moments down instead of cutting them
/// off, and lets go within 40 ms. It allocates nothing while it works.
/// </summary>
public sealed class Limiter(int rate, float ceiling)
{
    readonly float[] left = new float[rate / 500], right = new float[rate / 500], recent = Ones(rate / 500);
    readonly float[] needed = Ones(rate / 500 + 1);
    readonly float release = 1 - MathF.Exp(-1 / (0.04f * rate));
    double sum = rate / 500;
    float lowest = 1, held = 1;
    int lowestAge, at, neededAt;

    /// <summary>The output's delay, in samples.</summary>
    public int Delay => left.Length;

    public void Process(Span<float> l, Span<float> r)
    {
        for (var i = 0; i < l.Length; i++)
        {
            UpdateLowestGain(Math.Max(Math.Abs(l[i]), Math.Abs(r[i])));
            held = lowest < held ? lowest : held + (lowest - held) * release;
            sum += held - recent[at];
            recent[at] = held;
            var gain = (float)(sum / recent.Length);
            (l[i], left[at]) = (left[at] * gain, l[i]);
            (r[i], right[at]) = (right[at] * gain, r[i]);
            at = at + 1 == left.Length ? 0 : at + 1;
        }
    }

    /// <summary>Updates the lowest gain that any delayed sample needs.</summary>
    void UpdateLowestGain(float peak)
    {
        var gain = peak > ceiling ? ceiling / peak : 1;
        needed[neededAt] = gain;
        neededAt = neededAt + 1 == needed.Length ? 0 : neededAt + 1;
        if (gain <= lowest)
        {
            lowest = gain;
            lowestAge = 0;
            return;
        }
        if (++lowestAge < needed.Length)
            return;
        lowest = 1;
        for (var i = 0; i < needed.Length; i++)
            if (needed[(neededAt + i) % needed.Length] is var other && other <= lowest)
            {
                lowest = other;
                lowestAge = needed.Length - 1 - i;
            }
    }

    static float[] Ones(int count)
    {
        var ones = new float[count];
        Array.Fill(ones, 1);
        return ones;
    }
}
