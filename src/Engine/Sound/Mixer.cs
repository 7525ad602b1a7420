using Quenvar.Media;

namespace Quenvar.Engine;

/// <summary>
/// Mixes everything that is heard into one stream, under a limiter. Voices start and change on the game's thread;
/// <see cref="Render"/> runs on that of the sound device, waits for nobody and allocates nothing.
/// </summary>
public sealed class Mixer(int rate = Mixer.DefaultRate) : IAudioDevice
{
    public const int DefaultRate = 48000;
    const int MostVoices = 64, BlockSize = 256;

    /// <summary>-4 dB, reached in 30 ms and left in 400.</summary>
    const float Pressed = 0.631f, PressTime = 0.03f, ReleaseTime = 0.4f, Ceiling = 0.891f;

    readonly MixerVoice?[] voices = new MixerVoice?[MostVoices];
    readonly float[] left = new float[BlockSize], right = new float[BlockSize];
    readonly Limiter limiter = new(rate, Ceiling);
    float music = 1;
    volatile bool isSilent;

    public IVoice? Start(SoundData sound, VoiceState state)
    {
        if (isSilent)
            return null;
        var voice = new MixerVoice(sound, state, rate);
        for (var i = 0; i < voices.Length; i++)
            if (Interlocked.CompareExchange(ref voices[i], voice, null) == null)
                return voice;
        return null;
    }

    /// <summary>Nobody will listen: there is no device.</summary>
    public void Silence()
    {
        isSilent = true;
        Array.Clear(voices);
    }

    /// <summary>Fills the output with left and right in turn.</summary>
    public void Render(Span<float> output)
    {
        while (output.Length > 0)
        {
            var count = Math.Min(BlockSize, output.Length / 2);
            Mix(left.AsSpan(0, count), right.AsSpan(0, count));
            for (var i = 0; i < count; i++)
                (output[2 * i], output[2 * i + 1]) = (left[i], right[i]);
            output = output[(2 * count)..];
        }
    }

    void Mix(Span<float> l, Span<float> r)
    {
        l.Clear();
        r.Clear();
        PressMusic((float)l.Length / rate);
        for (var i = 0; i < voices.Length; i++)
            if (Volatile.Read(ref voices[i]) is { } voice && !voice.Mix(l, r, music))
                Volatile.Write(ref voices[i], null);
        limiter.Process(l, r);
    }

    void PressMusic(float seconds)
    {
        var isPressed = false;
        foreach (var voice in voices)
            isPressed |= voice is { IsPressing: true };
        music = isPressed
            ? Math.Max(Pressed, music - (1 - Pressed) * seconds / PressTime)
            : Math.Min(1, music + (1 - Pressed) * seconds / ReleaseTime);
    }
}
