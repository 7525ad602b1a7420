using Quenvar.Media;

namespace Quenvar.Engine;

/// <summary>Plays sounds. The engine's clock, not the device, decides when a sound has ended.</summary>
public interface IAudioDevice
{
    /// <summary>Starts a sound; returns null if it cannot be played.</summary>
    IVoice? Start(ISound sound, VoiceState state);
}

/// <summary>A sound that is playing. It stops by itself at its end.</summary>
public interface IVoice
{
    void Change(VoiceState state);
    void Stop();
}

/// <summary>Volume from 0 to 1; pan from -1, left, to 1.</summary>
public readonly record struct VoiceState(float Volume, float Pitch, float Pan, bool Loop)
{
    /// <summary>The volume of the channels after the first two.</summary>
    public float Intensity { get; init; }
    public MixRole Role { get; init; }
}

/// <summary>A group of sounds with one volume.</summary>
public sealed class AudioBus
{
    public float Volume { get; set => field = Math.Clamp(value, 0, 1); } = 1;
}
