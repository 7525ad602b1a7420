using Quenvar.Media;

namespace Quenvar.Engine;

/// <summary>How sounds share the mix: while one that "presses" plays, such as a blow, those that "yield" are lowered.</summary>
public enum MixRole { Plain, Presses, Yields }

/// <summary>
/// A sound for an <see cref="AudioSource"/>, or several variants of it that take turns. They may still be loading when it is played.
/// </summary>
public sealed class SoundClip(int variants, Func<int, Task<ISound>> load)
{
    int last = -1;

    /// <summary>The largest random change of the pitch of each play, as a fraction.</summary>
    public float PitchSpread { get; init; }
    public MixRole Role { get; init; }

    public static implicit operator SoundClip?(SoundData? sound) => sound == null ? null : new(1, _ => Task.FromResult<ISound>(sound));

    /// <summary>Returns a random variant, never the same one twice in a row.</summary>
    public Task<ISound> Next()
    {
        var isRepeat = last >= 0 && variants > 1;
        var next = Random.Shared.Next(isRepeat ? variants - 1 : variants);
        last = isRepeat && next >= last ? next + 1 : next;
        return load(last);
    }

    internal float NextPitch() => 1 + PitchSpread * (2 * Random.Shared.NextSingle() - 1);
}
