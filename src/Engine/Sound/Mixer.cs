using Quenvar.Media;

namespace Quenvar.Engine;

/// <summary>
/// Mixes all playing sounds into one stream with a limiter. Voices start and change on the game's thread;
/// <see cref="Render"/> runs on that of the sound device, takes no lock and allocates nothing.
/// </summary>
public sealed class Mixer(int rate = Mixer.DefaultRate) : IAudioDevice
{
    public const int DefaultRate = 48000;
    const int MaxVoices = 64, BlockSize = 256;

    /// <summary>Music is lowered by 4 dB within 30 ms while a loud effect plays, and raised again within 400 ms.</summary>
    const float DuckedVolume = 0.631f, DuckTime = 0.03f, ReleaseTime = 0.4f;
    const float Ceiling = 0.891f;

    readonly MixerVoice?[] voices = new MixerVoice?[MaxVoices];
    readonly float[] left = new float[BlockSize], right = new float[BlockSize];
    readonly Limiter limiter = new(rate, Ceiling);
    float musicVolume = 1;
    volatile bool isSilent;

    public IVoice? Start(ISound sound, VoiceState state)
    {
        if (isSilent)
            return null;
        if (sound is not SoundFile file)
            return Add(new((SoundData)sound, state, rate));
        if (SoundStream.TryOpen(file, state.Loop) is not { } stream)
            return null;
        var voice = Add(new(stream.Window, state, rate, isEndless: true));
        _ = stream.Follow(voice);
        return voice;
    }

    /// <summary>Called when there is no sound device: from now on no voice is started.</summary>
    public void Silence()
    {
        isSilent = true;
        for (var i = 0; i < voices.Length; i++)
            End(i);
    }

    /// <summary>Fills the output with samples of the left and right channel in turn.</summary>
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
        DuckMusic((float)l.Length / rate);
        for (var i = 0; i < voices.Length; i++)
            if (Volatile.Read(ref voices[i]) is { } voice && !voice.Mix(l, r, musicVolume))
                End(i);
        limiter.Process(l, r);
    }

    /// <summary>Null if too many voices play.</summary>
    MixerVoice? Add(MixerVoice voice)
    {
        for (var i = 0; i < voices.Length; i++)
            if (Interlocked.CompareExchange(ref voices[i], voice, null) == null)
                return voice;
        return null;
    }

    void End(int index)
    {
        if (Interlocked.Exchange(ref voices[index], null) is { } voice)
            voice.HasEnded = true;
    }

    void DuckMusic(float seconds)
    {
        var isDucked = false;
        foreach (var voice in voices)
            isDucked |= voice is { DucksMusic: true };
        musicVolume = isDucked
            ? Math.Max(DuckedVolume, musicVolume - (1 - DuckedVolume) * seconds / DuckTime)
            : Math.Min(1, musicVolume + (1 - DuckedVolume) * seconds / ReleaseTime);
    }
}
