using System.Runtime.InteropServices;
using Quenvar.Media;

namespace Quenvar.Engine;

/// <summary>
/// Reads a sound from its file while it plays. The mixer repeats a window of a few seconds, in which what was heard is replaced by
/// what follows.
/// </summary>
sealed class SoundStream
{
    const int WindowSeconds = 3;

    /// <summary>Samples around the position that the mixer still needs for interpolation.</summary>
    const int Margin = 4;

    static readonly TimeSpan pause = TimeSpan.FromSeconds(0.25);

    readonly SoundFile sound;
    readonly bool loops;
    readonly FileStream file;
    readonly int length;

    /// <summary>The next sample in the file, and the place in the window for it.</summary>
    int next, place;
    int silence;

    SoundStream(SoundFile sound, bool loops)
    {
        (this.sound, this.loops) = (sound, loops);
        length = WindowSeconds * sound.Rate;
        Window = new(sound.Rate, sound.Channels, new short[length * sound.Channels]);
        file = File.OpenRead(sound.Path);
        Read(length);
    }

    /// <summary>What the mixer plays as a loop.</summary>
    public SoundData Window { get; }

    /// <summary>Null, with a warning, if the file cannot be read.</summary>
    public static SoundStream? TryOpen(SoundFile sound, bool loops)
    {
        try
        {
            return new(sound, loops);
        }
        catch (Exception failure) when (FileWrapper.IsDiskFault(failure))
        {
            EngineLog.Warning($"{sound.Path} cannot be played: {failure.Message}");
            return null;
        }
    }

    /// <summary>Reads on until the voice ends; null ends at once.</summary>
    public async Task Follow(MixerVoice? voice)
    {
        using (file)
            while (voice is { HasEnded: false })
            {
                await Task.Delay(pause).ConfigureAwait(false);
                if (silence >= length || !TryRead(Math.Max(0, (voice.Position - place + length) % length - Margin)))
                    voice.Stop();
            }
    }

    bool TryRead(int count)
    {
        try
        {
            Read(count);
            return true;
        }
        catch (Exception failure) when (FileWrapper.IsDiskFault(failure))
        {
            EngineLog.Warning($"{sound.Path} breaks off: {failure.Message}");
            return false;
        }
    }

    /// <summary>Replaces so many samples of the window. After the end of a sound that does not loop there is silence.</summary>
    void Read(int count)
    {
        while (count > 0)
        {
            if (next == sound.Length && loops)
                next = 0;
            var part = Math.Min(count, length - place);
            var samples = Window.Samples.AsSpan(place * sound.Channels);
            if (next < sound.Length)
            {
                part = Math.Min(part, sound.Length - next);
                file.Position = sound.Start + next * (long)sound.Channels * sizeof(short);
                file.ReadExactly(MemoryMarshal.AsBytes(samples[..(part * sound.Channels)]));
                next += part;
            }
            else
            {
                samples[..(part * sound.Channels)].Clear();
                silence += part;
            }
            place = (place + part) % length;
            count -= part;
        }
    }
}
