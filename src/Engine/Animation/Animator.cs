namespace Quenvar.Engine;

/// <summary>
/// Plays the states of an <see cref="AnimationMachine"/> on its object, in unscaled time. Without a machine every state ends at once.
/// </summary>
public sealed class Animator : Component
{
    static readonly AnimationClip emptyClip = new();
    AnimationClip clip = emptyClip;
    float time;
    bool hasEnded;

    /// <summary>Raised with the state whose clip has ended.</summary>
    public event Action<string>? ClipEnded;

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
        get;
        set
        {
            field = value;
            if (value is { Start.Length: > 0 })
                Play(value.Start);
        }
    }

    public string State { get; private set; } = "";

    /// <summary>The progress of the clip: 0 at its start, 1 or more at its end.</summary>
    public float NormalizedTime => clip.Seconds > 0 ? time / clip.Seconds : 1;

    public void Play(string state)
    {
        clip = Machine?.States.GetValueOrDefault(state) ?? emptyClip;
        (State, time, hasEnded) = (state, 0, false);
        Apply(Object, clip);
    }

    internal override void OnAnimate()
    {
        if (hasEnded && Machine?.Transitions.Find(transition => transition.From == State) is { } next)
            Play(next.To);
        if (hasEnded)
            return;
        time += Clock.UnscaledDelta;
        Apply(Object, clip);
        if (time < clip.Seconds)
            return;
        hasEnded = true;
        ClipEnded?.Invoke(State);
    }

    /// <summary>Puts an object where the tracks have it at the current time.</summary>
    void Apply(SceneObject target, AnimationClip tracks)
    {
        var length = clip.Seconds;
        var progress = length <= 0 ? 1 : Math.Clamp(time / length, 0, 1);
        var at = (tracks.Ease ?? clip.Ease ?? Ease.Linear).At(progress) * length;
        var rect = target.Rect;
        if (tracks.Position != null)
            rect.Shift = new(Sample(tracks.Position, at, 1), Sample(tracks.Position, at, 2));
        if (tracks.Scale != null)
            rect.Scale = new(Sample(tracks.Scale, at, 1), Sample(tracks.Scale, at, 2));
        if (tracks.Rotation != null)
            rect.Rotation = Sample(tracks.Rotation, at, 1);
        if (tracks.Alpha != null)
            target.GetOrAdd<CanvasGroup>().Alpha = Sample(tracks.Alpha, at, 1);
        foreach (var (path, child) in tracks.Children)
            if (target.Find(path) is { } found)
                Apply(found, child);
    }

    /// <summary>Interpolates one column of the keys; a missing last column repeats the one before.</summary>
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
