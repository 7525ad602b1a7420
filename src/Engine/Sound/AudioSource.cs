using Quenvar.Media;

namespace Quenvar.Engine;

/// <summary>Plays one sound at a time. Every play ends in exactly one <see cref="Ended"/>, heard or not.</summary>
public sealed class AudioSource : Component
{
    /// <summary>A sound that was still in the making may begin so many seconds late, and a quarter of its own length.</summary>
    const float Patience = 1;

    Task<SoundData>? coming;
    SoundData? sound;
    IVoice? voice;
    VoiceState heard;
    MixRole role;
    double position;
    float waited, spread = 1;

    public event Action? Ended;

    /// <summary>Without a sound a play ends in the next frame.</summary>
    public SoundClip? Sound { get; set; }
    public bool Loop { get; set; }
    public float Volume { get; set; } = 1;
    public float Pitch { get; set; } = 1;
    public AudioBus? Bus { get; set; }

    /// <summary>How much is heard of a sound's further channels: music keeps its fierce side there.</summary>
    public float Intensity { get; set; }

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
        // Whoever heard of the end may have started it again, with what it has now.
        if (IsPlaying)
            return;
        if (!Check.That(IsActive, $"{Object.Path} is not active and stays silent"))
        {
            Ended?.Invoke();
            return;
        }
        (IsPlaying, position, waited) = (true, 0, 0);
        (coming, role, spread) = (Sound?.Next(), Sound?.Role ?? default, Sound?.NextPitch() ?? 1);
        Begin();
    }

    public void Stop()
    {
        voice?.Stop();
        End();
    }

    protected internal override void OnLateFrame()
    {
        if (!IsPlaying)
            return;
        if (coming != null)
        {
            waited += Clock.UnscaledDelta;
            Begin();
            return;
        }
        position += Clock.UnscaledDelta * Math.Max(Pitch * spread, 0.01f);
        var length = sound?.Seconds ?? 0;
        // The device is a little behind the clock: it plays the last moment by itself.
        if (position >= length && !(Loop && length > 0))
            End();
        else if (State() is var state && state != heard)
            voice?.Change(heard = state);
    }

    protected internal override void OnDisable() => Stop();

    void Begin()
    {
        if (coming is not { IsCompleted: true } made)
            return;
        coming = null;
        sound = made.IsCompletedSuccessfully ? made.Result : null;
        if (made.Exception != null)
            SafeInvoke.LogException(made.Exception.InnerException!);
        if (sound != null && !Loop && waited > Patience + sound.Seconds / 4)
            sound = null;
        heard = State();
        voice = sound == null ? null : World.AudioDevice?.Start(sound, heard);
    }

    void End()
    {
        if (!IsPlaying)
            return;
        (IsPlaying, coming, sound, voice) = (false, null, null, null);
        Ended?.Invoke();
    }

    VoiceState State()
    {
        var state = new VoiceState(Volume * (Bus?.Loudness ?? 1), Pitch * spread, 0, Loop) { Intensity = Intensity, Role = role };
        if (SpatialBlend <= 0 || World.Listener is not { } listener)
            return state;
        var way = listener.Placement.ToLocal(Placement.Position);
        var distance = way.Length();
        var near = distance > MinDistance ? MinDistance / distance : 1;
        var pan = distance > 0 ? Math.Clamp(way.X / distance, -1, 1) : 0;
        return state with { Volume = state.Volume * float.Lerp(1, near, SpatialBlend), Pan = pan * SpatialBlend };
    }
}
