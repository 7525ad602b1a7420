namespace Quenvar.Forge;

/// <summary>The perceived loudness of sounds (ITU-R BS.1770), and their true peak.</summary>
static class Loudness
{
    /// <summary>The number of samples in a tenth of a second.</summary>
    public const int Tenth = Synth.Rate / 10;

    const int Taps = 12;
    static readonly float[][] between = [.. Enumerable.Range(1, 3).Select(MakePhase)];

    /// <summary>The loudness of the loudest 200 ms, for short sounds.</summary>
    public static float Loudest(StereoMix mix)
    {
        const int Window = Synth.Rate / 5;
        Ear left = new(), right = new();
        var energy = new float[Window];
        double sum = 0, most = 0;
        for (var i = 0; i < mix.Length; i++)
        {
            var now = (float)(left.Hear(mix.Left[i]) + right.Hear(mix.Right[i]));
            sum += now - energy[i % Window];
            energy[i % Window] = now;
            most = Math.Max(most, sum);
        }
        return Level(most / Window);
    }

    /// <summary>The loudness of a whole piece with all its stems; quiet passages do not count.</summary>
    /// <param name="tenths">The stems in blocks of <see cref="Tenth"/>.</param>
    public static float Whole(IEnumerable<StereoMix[]> tenths)
    {
        Ear left = new(), right = new();
        var powers = tenths.Where(stems => stems[0].Length == Tenth).Select(stems =>
        {
            var power = 0.0;
            for (var i = 0; i < Tenth; i++)
            {
                var (l, r) = (0f, 0f);
                foreach (var stem in stems)
                    (l, r) = (l + stem.Left[i], r + stem.Right[i]);
                power += left.Hear(l) + right.Hear(r);
            }
            return power / Tenth;
        }).ToArray();
        var blocks = Enumerable.Range(0, Math.Max(0, powers.Length - 3)).Select(i => powers.AsSpan(i, 4).ToArray().Average())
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

    /// <summary>A windowed sinc filter for the value at one, two or three quarters between two samples.</summary>
    static float[] MakePhase(int quarter) => [.. Enumerable.Range(0, Taps).Select(i =>
    {
        var x = i - Taps / 2 + 1 - quarter / 4.0;
        return (float)(Math.Sin(Math.PI * x) / (Math.PI * x) * Math.Pow(Math.Cos(Math.PI * x / (Taps + 1)), 2));
    })];

    /// <summary>The power of one side as an ear perceives it.</summary>
    sealed class Ear
    {
        Biquad head = new(1.53512485958697, -2.69169618940638, 1.19839281085285, -1.69065929318241, .73248077421585);
        Biquad low = new(1, -2, 1, -1.99004745483398, .99007225036621);

        public double Hear(float sample)
        {
            var heard = low.Next(head.Next(sample));
            return heard * heard;
        }
    }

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
