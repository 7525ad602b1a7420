using System.Numerics;
using Quenvar.Media;

namespace Quenvar.Engine;

/// <summary>Plays one sound at a time. Every play ends in exactly one <see cref="Ended"/>, heard or not.</summary>
public sealed class AudioSource : Component
{
    IVoice? voice;
    VoiceState heard;
    double position;

    public event Action? Ended;

    /// <summary>Without a sound a play ends in the next frame.</summary>
    public SoundData? Sound { get; set; }
    public bool Loop { get; set; }
    public float Volume { get; set; } = 1;
    public float Pitch { get; set; } = 1;
    public AudioBus? Bus { get; set; }

    /// <summary>0 sounds the same everywhere, 1 comes from where the object is.</summary>
    public float SpatialBlend { get; set; }

    /// <summary>Up to here a sound in space keeps its volume.</summary>
    public float MinDistance { get; set; } = 1;
    public bool IsPlaying { get; private set; }

    /// <summary>Seconds into the sound.</summary>
    public float Time => (float)position;

    /// <summary>Starts the sound from its beginning; what played before ends.</summary>
    public void Play()
    {
        Stop();
        if (!Check.That(IsActive, $"{Object.Path} is not active and stays silent"))
        {
            Ended?.Invoke();
            return;
        }
        (IsPlaying, position, heard) = (true, 0, State());
        voice = Sound == null ? null : World.AudioDevice?.Start(Sound, heard);
    }

    public void Stop()
    {
        if (!IsPlaying)
            return;
        IsPlaying = false;
        voice?.Stop();
        voice = null;
        Ended?.Invoke();
    }

    protected internal override void OnLateFrame()
    {
        if (!IsPlaying)
            return;
        position += Clock.UnscaledDelta * Math.Max(Pitch, 0.01f);
        var length = Sound?.Seconds ?? 0;
        if (position >= length && !(Loop && length > 0))
        {
            Stop();
            return;
        }
        if (State() is var state && state != heard)
            voice?.Change(heard = state);
    }

    protected internal override void OnDisable() => Stop();

    VoiceState State()
    {
        var volume = Volume * (Bus?.Loudness ?? 1);
        if (SpatialBlend <= 0 || World.Find<AudioListener>() is not { } listener)
            return new(volume, Pitch, 0, Loop);
        var way = listener.Placement.ToLocal(Placement.Position);
        var distance = way.Length();
        var near = distance > MinDistance ? MinDistance / distance : 1;
        var pan = distance > 0 ? Math.Clamp(way.X / distance, -1, 1) : 0;
        return new(volume * float.Lerp(1, near, SpatialBlend), Pitch, pan * SpatialBlend, Loop);
    }
}
