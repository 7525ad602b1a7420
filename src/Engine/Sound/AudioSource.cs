using Quenvar.Media;

namespace Quenvar.Engine;

/// <summary>Plays one sound at a time. Every play ends in exactly one <see cref="Ended"/>, also when nothing could be heard.</summary>
public sealed class AudioSource : Component
{
    /// <summary>A sound that loads too long is skipped: after so many seconds plus a quarter of its length.</summary>
    const float MaxDelay = 1;

    Task<ISound>? loading;
    ISound? sound;
    IVoice? voice;
    VoiceState sentState;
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

    /// <summary>The volume of a sound's third and fourth channel, which hold the intense part of a piece of music.</summary>
    public float Intensity { get; set; }

    /// <summary>0 sounds the same everywhere, 1 comes from the object's position.</summary>
    public float SpatialBlend { get; set; }

    /// <summary>The distance up to which a sound keeps its full volume.</summary>
    public float MinDistance { get; set; } = 1;
    public bool IsPlaying { get; private set; }

    /// <summary>Starts the sound from its beginning; what played before ends.</summary>
    public void Play()
    {
        Stop();
        // A listener of Ended may have started the source again.
        if (IsPlaying)
            return;
        if (!Check.That(IsActive, $"{Object.Path} is not active and stays silent"))
        {
            Ended?.Invoke();
            return;
        }
        (IsPlaying, position, waited) = (true, 0, 0);
        (loading, role, spread) = (Sound?.Next(), Sound?.Role ?? default, Sound?.NextPitch() ?? 1);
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
        if (loading != null)
        {
            waited += Clock.UnscaledDelta;
            Begin();
            return;
        }
        position += Clock.UnscaledDelta * Math.Max(Pitch * spread, 0.01f);
        var length = sound?.Seconds ?? 0;
        // The device is a little behind the clock, and plays the end of the sound by itself.
        if (position >= length && !(Loop && length > 0))
            End();
        else if (State() is var state && state != sentState)
            voice?.Change(sentState = state);
    }

    protected internal override void OnDisable() => Stop();

    void Begin()
    {
        if (loading is not { IsCompleted: true } made)
            return;
        loading = null;
        sound = made.IsCompletedSuccessfully ? made.Result : null;
        if (made.Exception != null)
            SafeInvoke.LogException(made.Exception.InnerException!);
        if (sound != null && !Loop && waited > MaxDelay + sound.Seconds / 4)
            sound = null;
        sentState = State();
        voice = sound == null ? null : World.AudioDevice?.Start(sound, sentState);
    }

    void End()
    {
        if (!IsPlaying)
            return;
        (IsPlaying, loading, sound, voice) = (false, null, null, null);
        Ended?.Invoke();
    }

    VoiceState State()
    {
        var state = new VoiceState(Volume * (Bus?.Volume ?? 1), Pitch * spread, 0, Loop) { Intensity = Intensity, Role = role };
        if (SpatialBlend <= 0 || World.Listener is not { } listener)
            return state;
        var offset = listener.Placement.ToLocal(Placement.Position);
        var distance = offset.Length();
        var near = distance > MinDistance ? MinDistance / distance : 1;
        var pan = distance > 0 ? Math.Clamp(offset.X / distance, -1, 1) : 0;
        return state with { Volume = state.Volume * float.Lerp(1, near, SpatialBlend), Pan = pan * SpatialBlend };
    }
}
