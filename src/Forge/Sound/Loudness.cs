namespace Quenvar.Forge;

/// <summary>The perceived loudness of sounds (ITU-R BS.1770), and their true peak.</summary>
static class Loudness
{
    const int Taps = 12;
    static readonly float[][] between = [.. Enumerable.Range(1, 3).Select(MakePhase)];

    /// <summary>The loudness of the loudest 200 ms, for short sounds.</summary>
    public static float Loudest(StereoMix mix)
    {
        const int window = Synth.Rate / 5;
        var energy = Energy(mix);
        double sum = 0, most = 0;
        for (var i = 0; i < energy.Length; i++)
        {
            sum += energy[i] - (i >= window ? energy[i - window] : 0);
            most = Math.Max(most, sum);
        }
        return Level(most / window);
    }

    /// <summary>The loudness of a whole piece with all its stems; quiet passages do not count.</summary>
    public static float Whole(StereoMix[] stems)
    {
        const int step = Synth.Rate / 10;
        var tenths = Energy(stems).Chunk(step).Where(chunk => chunk.Length == step)
            .Select(chunk => chunk.Sum(value => (double)value) / step).ToArray();
        var blocks = Enumerable.Range(0, Math.Max(0, tenths.Length - 3)).Select(i => tenths.AsSpan(i, 4).ToArray().Average())
            .Where(power => Level(power) > -70).ToArray();
        if (blocks.Length == 0)
            return -70;
        var gate = Level(blocks.Average()) - 10;
        return Level(blocks.Where(power => Level(power) > gate).Average());
    }

    /// <summary>The highest level in dB, including the peaks between the samples.</summary>
    public static float TruePeak(StereoMix mix)
    {
        var peak = mix.Peak;
        // No peak is that much higher than the samples around it.
        var near = peak * .6f;
        var highest = peak;
        foreach (var side in (float[][])[mix.Left, mix.Right])
            for (var i = Taps / 2; i + Taps / 2 < side.Length; i++)
            {
                if (Math.Abs(side[i]) < near)
                    continue;
                foreach (var phase in between)
                {
                    var value = 0f;
                    for (var j = 0; j < Taps; j++)
                        value += phase[j] * side[i + j - Taps / 2 + 1];
                    highest = Math.Max(highest, Math.Abs(value));
                }
            }
        return Synth.Decibels(highest);
    }

    static float Level(double power) => (float)(-.691 + 10 * Math.Log10(Math.Max(power, 1e-12)));

    static float[] Energy(params ReadOnlySpan<StereoMix> stems)
    {
        var energy = new float[stems[0].Length];
        for (var side = 0; side < 2; side++)
        {
            var head = new Biquad(1.53512485958697, -2.69169618940638, 1.19839281085285, -1.69065929318241, .73248077421585);
            var low = new Biquad(1, -2, 1, -1.99004745483398, .99007225036621);
            for (var i = 0; i < energy.Length; i++)
            {
                var value = 0f;
                foreach (var stem in stems)
                    value += (side == 0 ? stem.Left : stem.Right)[i];
                energy[i] += low.Next(head.Next(value)) is var heard ? (float)(heard * heard) : 0;
            }
        }
        return energy;
    }

    /// <summary>A windowed sinc filter for the value at one, two or three quarters between two samples.</summary>
    static float[] MakePhase(int quarter) => [.. Enumerable.Range(0, Taps).Select(i =>
    {
        var x = i - Taps / 2 + 1 - quarter / 4.0;
        return (float)(Math.Sin(Math.PI * x) / (Math.PI * x) * Math.Pow(Math.Cos(Math.PI * x / (Taps + 1)), 2));
    })];

    struct Biquad(double b0, double b1, double b2, double a1, double a2)
    {
        double s1, s2;

        public double Next(double x)
        {
            var y = b0 * x + s1;
            s1 = b1 * x - a1 * y + s2;
            s2 = b2 * x - a2 * y;
            return y;
        }
    }
}
