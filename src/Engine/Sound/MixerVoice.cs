using Quenvar.Media;

namespace Quenvar.Engine;

/// <summary>A sound that the mixer plays.</summary>
sealed class MixerVoice : IVoice
{
    readonly short[] samples;
    readonly int channels, length;
    readonly double speed;
    readonly bool isEndless;
    double position;

    // Written by the game's thread, read by that of the sound device. Members may arrive in different blocks, which is harmless.
    VoiceState state;
    volatile bool isStopping;
    (float Left, float Right, float Further) gain;

    /// <param name="isEndless">Repeats the sound whatever the state says.</param>
    public MixerVoice(SoundData sound, VoiceState state, int rate, bool isEndless = false)
    {
        (samples, channels, length) = (sound.Samples, sound.Channels, sound.Samples.Length / sound.Channels);
        this.isEndless = isEndless;
        speed = (double)sound.Rate / rate;
        Change(state);
        gain = Gain(state, 1);
    }

    /// <summary>The sample that is heard next.</summary>
    public int Position => (int)Volatile.Read(ref position);
    public bool HasEnded { get; set; }
    public bool DucksMusic => state.Role == MixRole.Presses && state.Volume > 0 && !isStopping;

    public void Change(VoiceState changed) => state = changed with { Loop = changed.Loop || isEndless };
    public void Stop() => isStopping = true;

    /// <summary>Adds the next samples; returns false after the last ones.</summary>
    public bool Mix(Span<float> left, Span<float> right, float musicVolume)
    {
        var (now, isLast) = (state, isStopping);
        var step = speed * Math.Max(now.Pitch, 0.01f);
        var goal = isLast ? default : Gain(now, now.Role == MixRole.Yields ? musicVolume : 1);
        // The gain changes gradually within each block: a jump would click.
        var (l, r, further) = gain;
        var (byL, byR, byFurther) = ((goal.Left - l) / left.Length, (goal.Right - r) / left.Length, (goal.Further - further) / left.Length);
        gain = goal;
        for (var i = 0; i < left.Length; i++)
        {
            if (position >= length)
            {
                if (!now.Loop || length == 0)
                    return false;
                position %= length;
            }
            var at = (int)position;
            var part = (float)(position - at);
            var (x, y) = (Read(at, 0, part, now.Loop), channels > 1 ? Read(at, 1, part, now.Loop) : 0);
            if (channels == 1)
                y = x;
            else if (channels == 4 && (further > 0 || byFurther > 0))
                (x, y) = (x + further * Read(at, 2, part, now.Loop), y + further * Read(at, 3, part, now.Loop));
            left[i] += x * l;
            right[i] += y * r;
            (l, r, further) = (l + byL, r + byR, further + byFurther);
            position += step;
        }
        return !isLast;
    }

    static (float Left, float Right, float Further) Gain(in VoiceState state, float musicVolume)
    {
        var (right, left) = MathF.SinCos((state.Pan + 1) * MathF.PI / 4);
        var volume = state.Volume * musicVolume * MathF.Sqrt(2) / short.MaxValue;
        return (volume * left, volume * right, state.Intensity);
    }

    /// <summary>Interpolates between the four samples around a position with a cubic curve.</summary>
    float Read(int at, int channel, float part, bool isLoop)
    {
        float b = samples[at * channels + channel];
        if (part == 0)
            return b;
        var (a, c, d) = (At(at - 1), At(at + 1), At(at + 2));
        return b + part * (c - a + part * (2 * a - 5 * b + 4 * c - d + part * (3 * (b - c) + d - a))) / 2;

        float At(int index)
        {
            if (index >= 0 && index < length)
                return samples[index * channels + channel];
            return isLoop ? samples[(index + length) % length * channels + channel] : 0;
        }
    }
}
