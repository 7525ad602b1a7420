using Quenvar.Media;

namespace Quenvar.Forge;

/// <summary>A stereo buffer into which sounds are mixed.</summary>
sealed class StereoMix(float[] left, float[] right)
{
    public StereoMix(int length) : this(new float[length], new float[length]) { }

    public float[] Left => left;
    public float[] Right => right;
    public int Length => left.Length;

    public float Peak => Math.Max(PeakOf(left), PeakOf(right));

    public static float PeakOf(ReadOnlySpan<float> sound)
    {
        var peak = 0f;
        foreach (var value in sound)
            peak = Math.Max(peak, Math.Abs(value));
        return peak;
    }

    /// <summary>The number of samples after which the sound stays below a ratio of its peak.</summary>
    public int GetAudibleLength(float ratio) => Math.Max(1, GetEnd(ratio * Peak));

    /// <summary>The number of samples after which both sides are quieter than this level.</summary>
    public int GetEnd(float level)
    {
        var end = Length;
        while (end > 0 && Math.Abs(left[end - 1]) < level && Math.Abs(right[end - 1]) < level)
            end--;
        return end;
    }

    /// <param name="pans">Each moves the sound from the middle, 0, towards the left, -1, or the right, 1.</param>
    public void Add(ReadOnlySpan<float> sound, int at, float gain, params ReadOnlySpan<float> pans)
    {
        var (toLeft, toRight) = Pan(gain, pans);
        Add(left.AsSpan(at, Math.Min(sound.Length, left.Length - at)), sound, toLeft);
        Add(right.AsSpan(at, Math.Min(sound.Length, right.Length - at)), sound, toRight);
    }

    /// <summary>The gains of both sides.</summary>
    public static (float Left, float Right) Pan(float gain, ReadOnlySpan<float> pans)
    {
        var (left, right) = (gain, gain);
        foreach (var pan in pans)
        {
            var (sin, cos) = MathF.SinCos((pan + 1) * MathF.PI / 4);
            (left, right) = (left * MathF.Sqrt(2) * cos, right * MathF.Sqrt(2) * sin);
        }
        return (left, right);
    }

    /// <summary>Adds as much of a sound as the place has room for.</summary>
    public static void Add(Span<float> place, ReadOnlySpan<float> sound, float gain)
    {
        for (var i = 0; i < place.Length; i++)
            place[i] += gain * sound[i];
    }

    public void Apply(Func<float, float> change)
    {
        foreach (var side in (float[][])[left, right])
            for (var i = 0; i < side.Length; i++)
                side[i] = change(side[i]);
    }

    public void Scale(float gain)
    {
        foreach (var side in (float[][])[left, right])
            foreach (ref var value in side.AsSpan())
                value *= gain;
    }

    public void Limit(float decibels)
    {
        var limiter = new Limiter(Synth.Rate, Synth.Gain(decibels));
        var late = new float[limiter.Delay];
        limiter.Process(left, right);
        var (lastLeft, lastRight) = (late, (float[])late.Clone());
        limiter.Process(lastLeft, lastRight);
        foreach (var (side, last) in (ReadOnlySpan<(float[], float[])>)[(left, lastLeft), (right, lastRight)])
        {
            side.AsSpan(late.Length..).CopyTo(side);
            last.CopyTo(side, side.Length - late.Length);
        }
    }

    public StereoMix Part(int start, int length) => new(left[start..(start + length)], right[start..(start + length)]);

    /// <summary>Converts the mix to 16-bit samples; mono if both sides are equal.</summary>
    public SoundData Pack() => left.AsSpan().SequenceEqual(right)
        ? new(Synth.Rate, 1, Interleave(left)) : new(Synth.Rate, 2, Interleave(left, right));

    static short[] Interleave(params ReadOnlySpan<float[]> sides)
    {
        var samples = new short[sides[0].Length * sides.Length];
        Interleave(sides, samples);
        return samples;
    }

    /// <summary>Converts sides of equal length to 16-bit samples that take turns.</summary>
    public static void Interleave(ReadOnlySpan<float[]> sides, Span<short> samples)
    {
        for (var side = 0; side < sides.Length; side++)
            for (var i = 0; i < sides[side].Length; i++)
                samples[i * sides.Length + side] = (short)Math.Clamp(MathF.Round(sides[side][i] * 32767), -32768, 32767);
    }

    /// <summary>Converts a packed sound back, with all stems mixed together.</summary>
    public static StereoMix Unpack(SoundData sound)
    {
        var mix = new StereoMix(sound.Samples.Length / sound.Channels);
        for (var i = 0; i < sound.Samples.Length; i++)
        {
            var value = sound.Samples[i] / 32767f;
            if (sound.Channels == 1 || i % 2 == 0)
                mix.Left[i / sound.Channels] += value;
            if (sound.Channels == 1 || i % 2 == 1)
                mix.Right[i / sound.Channels] += value;
        }
        return mix;
    }
}
