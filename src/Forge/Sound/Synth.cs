namespace Quenvar.Forge;

/// <summary>Constants and functions that all sound blocks use.</summary>
static class Synth
{
    public const int Rate = 48000;

    /// <summary>Filters and pitches are updated once in so many samples.</summary>
    public const int Step = 16;

    public static float Gain(float decibels) => MathF.Pow(10, decibels / 20);
    public static float Decibels(float gain) => 20 * MathF.Log10(Math.Max(gain, 1e-9f));
    public static float Cents(float cents) => MathF.Pow(2, cents / 1200);

    /// <summary>A sawtooth wave with a smoothed step, which avoids aliasing.</summary>
    public static float Saw(float phase, float step) => 2 * phase - 1 - Blep(phase, step);

    static float Blep(float phase, float step)
    {
        if (phase < step)
            return phase / step is var u ? u + u - u * u - 1 : 0;
        return phase > 1 - step && (phase - 1) / step is var v ? v * v + v + v + 1 : 0;
    }

    /// <summary>Renders a layer. The result replaces what the buffer holds.</summary>
    public static void Render(LayerFields layer, SoundDice dice, SampleBuffer result)
    {
        Action<LayerFields, SoundDice, SampleBuffer> render = layer.Text("block", "") switch
        {
            "strike" => StrikeBlock.Render,
            "air" => AirBlock.Render,
            "pluck" => PluckBlock.Render,
            "tone" => ToneBlock.Render,
            "voice" => VoiceBlock.Render,
            var other => throw new FormatException($"There is no block \"{other}\"."),
        };
        render(layer, dice, result);
    }
}

/// <summary>A buffer for one sound after the other: a piece of music has thousands, each up to a megabyte.</summary>
sealed class SampleBuffer
{
    float[] samples = [];
    int length;

    public ReadOnlySpan<float> Samples => samples.AsSpan(0, length);

    /// <summary>Begins a sound of so many samples, all of them 0.</summary>
    public Span<float> Begin(int length)
    {
        if (samples.Length < length)
            samples = new float[length];
        else
            Array.Clear(samples, 0, length);
        this.length = length;
        return samples.AsSpan(0, length);
    }
}

/// <summary>A state variable filter with low-pass, band-pass and high-pass output. Its frequency can change while it runs.</summary>
struct Filter
{
    float k, a1, a2, a3, s1, s2;

    public void Tune(float frequency, float q)
    {
        var g = MathF.Tan(MathF.PI * Math.Min(frequency, 0.45f * Synth.Rate) / Synth.Rate);
        k = 1 / q;
        a1 = 1 / (1 + g * (g + k));
        a2 = g * a1;
        a3 = g * a2;
    }

    public float Low(float x) => Next(x).Low;
    public float Band(float x) => k * Next(x).Band;
    public float High(float x) => Next(x) is var (band, low) ? x - k * band - low : 0;

    (float Band, float Low) Next(float x)
    {
        var v3 = x - s2;
        var v1 = a1 * s1 + a2 * v3;
        var v2 = s2 + a2 * s1 + a3 * v3;
        s1 = 2 * v1 - s1;
        s2 = 2 * v2 - s2;
        return (v1, v2);
    }
}

/// <summary>Removes frequencies that are too low to be heard. It can process a long sound in parts.</summary>
sealed class LowCut
{
    Filter left, right;

    public LowCut(float frequency)
    {
        left.Tune(frequency, .707f);
        right.Tune(frequency, .707f);
    }

    public void Process(Span<float> left, Span<float> right)
    {
        foreach (ref var value in left)
            value = this.left.High(value);
        foreach (ref var value in right)
            value = this.right.High(value);
    }
}
