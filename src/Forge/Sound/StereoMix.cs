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
    public int GetAudibleLength(float ratio)
    {
        var quiet = ratio * Peak;
        var end = Length;
        while (end > 1 && Math.Abs(left[end - 1]) < quiet && Math.Abs(right[end - 1]) < quiet)
            end--;
        return end;
    }

    public void Add(ReadOnlySpan<float> sound, int at, float gain, float pan) => Add(sound, sound, at, gain, pan);

    /// <summary>Adds a stereo sound with a balance between left and right.</summary>
    public void Add(StereoMix sound, int at, float gain, float pan) => Add(sound.Left, sound.Right, at, gain, pan);

    void Add(ReadOnlySpan<float> soundLeft, ReadOnlySpan<float> soundRight, int at, float gain, float pan)
    {
        var (sin, cos) = MathF.SinCos((pan + 1) * MathF.PI / 4);
        AddTo(left, soundLeft, at, gain * MathF.Sqrt(2) * cos);
        AddTo(right, soundRight, at, gain * MathF.Sqrt(2) * sin);
    }

    static void AddTo(float[] side, ReadOnlySpan<float> sound, int at, float gain)
    {
        var place = side.AsSpan(at, Math.Min(sound.Length, side.Length - at));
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

    /// <summary>Removes frequencies that are too low to be heard.</summary>
    public void CutBelow(float frequency)
    {
        foreach (var side in (float[][])[left, right])
        {
            Filter filter = default;
            filter.Tune(frequency, .707f);
            foreach (ref var value in side.AsSpan())
                value = filter.High(value);
        }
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

    /// <summary>Converts stems to 16-bit samples. A single stem with equal sides becomes mono.</summary>
    public static SoundData Pack(params ReadOnlySpan<StereoMix> stems)
    {
        var isMono = stems.Length == 1 && stems[0].Left.AsSpan().SequenceEqual(stems[0].Right);
        var channels = isMono ? 1 : 2 * stems.Length;
        var samples = new short[stems[0].Length * channels];
        for (var channel = 0; channel < channels; channel++)
        {
            var side = channel % 2 == 0 ? stems[channel / 2].Left : stems[channel / 2].Right;
            for (var i = 0; i < side.Length; i++)
                samples[i * channels + channel] = (short)Math.Clamp(MathF.Round(side[i] * 32767), -32768, 32767);
        }
        return new(Synth.Rate, channels, samples);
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
