using Quenvar.Media;

namespace Quenvar.Engine;

/// <summary>How a sound and the music get along: blows and fanfares press it down while they last.</summary>
public enum MixRole { Plain, Presses, Yields }

/// <summary>
/// What a source can play: one sound, or variants of it that take turns. They may still be in the making when it is played.
/// </summary>
public sealed class SoundClip(int variants, Func<int, Task<SoundData>> load)
{
    int last = -1;

    /// <summary>By how much the speed of each play may differ from the sound's own.</summary>
    public float PitchSpread { get; init; }
    public MixRole Role { get; init; }

    public static implicit operator SoundClip?(SoundData? sound) => sound == null ? null : new(1, _ => Task.FromResult(sound));

    /// <summary>Never the same variant twice running.</summary>
    public Task<SoundData> Next()
    {
        var isRepeat = last >= 0 && variants > 1;
        var next = Random.Shared.Next(isRepeat ? variants - 1 : variants);
        last = isRepeat && next >= last ? next + 1 : next;
        return load(last);
    }

    internal float NextPitch() => 1 + PitchSpread * (2 * Random.Shared.NextSingle() - 1);
}
