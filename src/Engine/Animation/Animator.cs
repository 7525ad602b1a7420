using System.Numerics;

namespace Quenvar.Engine;

/// <summary>Plays the states of an <see cref="AnimationMachine"/> on its object. Without a machine every state ends at once.</summary>
public sealed class Animator : Component
{
    static readonly AnimationClip nothing = new();

    readonly HashSet<string> bools = [], triggers = [];
    AnimationMachine? machine;
    AnimationClip clip = nothing;
    float time, blend, blendTime;
    int rounds;
    bool hasEnded;

    /// <summary>Raised with the state whose clip came to its end; looping clips raise it each time.</summary>
    public event Action<string>? ClipEnded;

    /// <summary>Raised with the names that stand in the clip, when their time comes.</summary>
    public event Action<string>? ClipEvent;

    /// <summary>The path of the machine in the content.</summary>
    public string Source
    {
        get;
        set
        {
            field = value;
            Machine = value.Length > 0 ? World.Assets.Load<AnimationMachine>(value) : null;
        }
    } = "";

    public AnimationMachine? Machine
    {
        get => machine;
        set
        {
            machine = value;
            if (value is { Start.Length: > 0 })
                Play(value.Start);
        }
    }

    public float Speed { get; set; } = 1;

    /// <summary>Interfaces move on while the game stands still, unless this is set.</summary>
    public bool InGameTime { get; set; }

    /// <summary>Clips that replace those of the machine, by state.</summary>
    public Dictionary<string, AnimationClip> Overrides { get; } = [];

    public string State { get; private set; } = "";
    public bool InTransition => blendTime < blend;
    public float Length => clip.Seconds;

    /// <summary>1 at the end of the clip; grows on in looping ones.</summary>
    public float NormalizedTime => clip.Seconds > 0 ? rounds + time / clip.Seconds : 1;

    public void SetTrigger(string name) => triggers.Add(name);

    public void SetBool(string name, bool value)
    {
        if (value)
            bools.Add(name);
        else
            bools.Remove(name);
    }

    /// <summary>Shows a state from a time on, at once or out of what is on the screen.</summary>
    public void Play(string state, float normalizedTime = 0, float blendSeconds = 0)
    {
        if (Find(state) is not { } found)
            found = nothing;
        (State, clip, time, hasEnded) = (state, found, normalizedTime * found.Seconds, false);
        (blend, blendTime, rounds) = (blendSeconds, 0, 0);
        Apply(Object, clip, 1);
    }

    /// <summary>Ends when the state that plays has come to its end, or another one has begun.</summary>
    public Wait WaitForEnd()
    {
        var waited = State;
        return Wait.Until(() => !IsAlive || State != waited || !InTransition && NormalizedTime >= 1);
    }

    AnimationClip? Find(string state) => Overrides.GetValueOrDefault(state) ?? machine?.States.GetValueOrDefault(state);

    internal override void OnAnimate() => Advance(InGameTime ? Clock.Delta : Clock.UnscaledDelta);

    /// <summary>Moves on by hand; the frames do it while the component is enabled.</summary>
    public void Advance(float seconds)
    {
        Follow();
        if (hasEnded && !InTransition)
            return;
        var before = time;
        time += seconds * Speed;
        blendTime += seconds;
        var played = clip;
        while (clip == played && clip.Loop && clip.Seconds > 0 && time >= clip.Seconds)
        {
            Report(played, before, played.Seconds);
            if (clip != played)
                break;
            (before, time) = (0, time - played.Seconds);
            rounds++;
            ClipEnded?.Invoke(State);
        }
        if (clip == played)
            Report(played, before, time);
        Apply(Object, clip, InTransition ? seconds / Math.Max(seconds, blend - blendTime + seconds) : 1);
        if (clip != played || clip.Loop && clip.Seconds > 0 || time < clip.Seconds || hasEnded)
            return;
        hasEnded = true;
        ClipEnded?.Invoke(State);
    }

    void Report(AnimationClip played, float from, float to)
    {
        foreach (var (name, at) in played.Events)
        {
            if (at >= from && (at < to || to >= played.Seconds))
                ClipEvent?.Invoke(name);
            // A listener may have started another state.
            if (clip != played)
                return;
        }
    }

    void Follow()
    {
        if (machine == null)
            return;
        foreach (var way in machine.Transitions)
        {
            if (way.To == State || way.From.Length > 0 && way.From != State)
                continue;
            var isOpen = way.Trigger.Length > 0 ? triggers.Contains(way.Trigger)
                : way.Bool.Length > 0 ? bools.Contains(way.Bool) == way.Is : hasEnded;
            if (!isOpen)
                continue;
            triggers.Remove(way.Trigger);
            Play(way.To, 0, way.Blend);
            return;
        }
        // A trigger that leads back into the state that plays starts it again.
        foreach (var way in machine.Transitions)
            if (way.To == State && way.Trigger.Length > 0 && triggers.Remove(way.Trigger))
                Play(State);
    }

    /// <summary>Puts an object where the clip has it now; a weight below 1 goes only part of the way there.</summary>
    void Apply(SceneObject target, AnimationClip tracks, float weight)
    {
        if (InTransition && weight >= 1)
            return;
        var length = clip.Seconds;
        var at = length <= 0 ? 1 : Math.Clamp(time / length, 0, 1);
        at = (tracks.EaseName.Length > 0 ? tracks : clip).Ease.At(at) * length;
        var rect = target.Rect;
        if (tracks.Position != null)
            rect.Shift = Vector2.Lerp(rect.Shift, new(Sample(tracks.Position, at, 1), Sample(tracks.Position, at, 2)), weight);
        if (tracks.Scale != null)
            rect.Scale = Vector2.Lerp(rect.Scale, new(Sample(tracks.Scale, at, 1), Sample(tracks.Scale, at, 2)), weight);
        if (tracks.Rotation != null)
            rect.Rotation = float.Lerp(rect.Rotation, Sample(tracks.Rotation, at, 1), weight);
        if (tracks.Alpha != null && target.GetOrAdd<CanvasGroup>() is var group)
            group.Alpha = float.Lerp(group.Alpha, Sample(tracks.Alpha, at, 1), weight);
        if (tracks.Colour != null && target.Get<Graphic>() is { } graphic)
            graphic.Tint = new(Part(tracks.Colour, at, 1), Part(tracks.Colour, at, 2), Part(tracks.Colour, at, 3), Part(tracks.Colour, at, 4));
        foreach (var (path, child) in tracks.Children)
            if (target.Find(path) is { } found)
                Apply(found, child, weight);
    }

    static byte Part(float[][] keys, float at, int column) => (byte)(Math.Clamp(Sample(keys, at, column), 0, 1) * 255 + 0.5f);

    /// <summary>One column of the keys; a missing last column repeats the one before.</summary>
    static float Sample(float[][] keys, float at, int column)
    {
        var next = 0;
        while (next < keys.Length && keys[next][0] <= at)
            next++;
        var (a, b) = (keys[Math.Max(0, next - 1)], keys[Math.Min(next, keys.Length - 1)]);
        var (from, to) = (a[Math.Min(column, a.Length - 1)], b[Math.Min(column, b.Length - 1)]);
        return b[0] > a[0] ? from + (to - from) * Math.Clamp((at - a[0]) / (b[0] - a[0]), 0, 1) : from;
    }
}
