using System.Numerics;

namespace Quenvar.Forge;

/// <summary>
/// Animates a fighter: plays the clip of a state, blends from the last shown pose, raises events for cues and the end, and solves
/// the body. A fight disables it and calls <see cref="Advance"/> itself.
/// </summary>
public sealed class FighterAnimator(MotionBook book, string set, Skeleton skeleton)
{
    /// <summary>Blend times of a struck fighter: the impact shows almost at once, while the movement before it fades out longer.</summary>
    const float BlowBlend = .05f, StruckBlend = .25f;
    const float SoonTime = .11f, SwayTime = .09f;

    /// <summary>Seconds in which the guard changes between the usual one and that for near distances.</summary>
    const float NearBlend = .3f;

    readonly Poser poser = new(skeleton);
    readonly Footing footing = new(skeleton.Measures["long"]);
    readonly Body scratch = new();

    Clip? clip, nearClip, before;
    Pose from, shown;
    Vector3 swayFrom, sway;
    float blend, travelled, speed, clock, nearness;
    bool hasEnded, hasShown;

    /// <summary>The current pose, in the fighter's own space.</summary>
    public Body Body { get; } = new();

    public WeaponSet Weapon { get; private set; } = book.Set(set);
    public bool Enabled { get; set; } = true;
    public float Speed { get; set; } = 1;

    /// <summary>The distance that the fighter has moved along its own forward axis, in metres. Set by whoever moves it.</summary>
    public float Travel { get; set; }

    /// <summary>The opponent is close: the guard holds the weapon back, so that the two do not cross.</summary>
    public bool IsNear { get; set; }

    /// <summary>Clips that replace those of the weapon set, by the name of their state.</summary>
    public Dictionary<string, Clip> Overrides { get; } = [];

    public event Action<Clip>? Ended;
    public event Action<Clip.Cue>? Cued;

    /// <summary>Seconds since the clip began.</summary>
    public float Time { get; private set; }
    public string State => clip?.Name ?? "";
    public bool InTransition => before is not null && Time < blend;

    /// <summary>True while the fighter falls or lies, so that its feet need not stand.</summary>
    public bool IsDown => MathF.Abs(shown.Tilt.X) > Footing.Upright;

    /// <summary>During a transition the length of the new clip, otherwise 0.</summary>
    public float NextLength => InTransition ? clip!.Length : 0;
    public bool IsLooping => clip?.LoopsFrom is not null;
    public bool HasCues => clip?.Cues.Count > 0;
    public float NormalizedTime => clip is null ? 0 : Time / clip.Length;

    /// <summary>Changes the weapon set. The current state continues with the clip of the new set.</summary>
    public void Wield(string name)
    {
        Weapon = book.Set(name);
        if (clip is not null)
            (clip, nearClip) = (Find(clip.Name) ?? clip, FindNear(clip.Name));
    }

    /// <summary>Plays a state from a time of its clip on, with a blend of some seconds from the last shown pose.</summary>
    public bool Play(string state, float blend = .08f, float at = 0)
    {
        if (!Check.That(Find(state) is not null, $"{Weapon.Name} has no clip for the state {state}."))
            return false;
        // A fighter who is struck on the ground gets up from there, or stays there.
        if (IsDown && Find(state + "_Lying") is not null)
            (state, blend) = (state + "_Lying", BlowBlend);
        before = hasShown ? clip : null;
        (clip, nearClip) = (Find(state)!, FindNear(state));
        (from, this.blend, Time, hasEnded) = (shown, blend, at, false);
        clip.Sample(at, out var first);
        from.Turn -= MathF.Round((from.Turn - first.Turn) / 360) * 360;
        return true;
    }

    /// <summary>Resets feet and cloth after the fighter was put somewhere else.</summary>
    public void Place(float travel)
    {
        Travel = travelled = travel;
        footing.Reset();
        hasShown = false;
        (IsNear, nearness) = (false, 0);
    }

    /// <summary>Called in each frame; does nothing while disabled.</summary>
    public void Update(float seconds)
    {
        if (Enabled)
            Advance(seconds * Speed);
    }

    /// <summary>Advances the animation by some seconds and solves the body.</summary>
    public void Advance(float seconds)
    {
        if (clip is null)
            return;
        var last = Time;
        Time += seconds;
        clock += seconds;
        nearness = Math.Clamp(nearness + (IsNear ? seconds : -seconds) / NearBlend, 0, 1);
        var pose = At(Time);
        shown = pose;
        if (seconds > 0)
            speed = float.Lerp(speed, (Travel - travelled) / seconds, Math.Min(1, seconds / .04f));
        travelled = Travel;
        footing.Keep(ref pose, At(Time + SoonTime), Travel, speed, seconds);
        Swing(pose, seconds);
        poser.Solve(pose, Weapon, Body, clock, sway);
        hasShown = true;
        Report(clip, last);
    }

    /// <summary>The position of the blade some seconds ago, relative to the fighter's current position, for its trail.</summary>
    public (Vector3 Root, Vector3 Tip) BladeAgo(float seconds, float rootPart = .3f)
    {
        seconds = Math.Clamp(seconds, 0, Time);
        var root = float.Lerp(Weapon.BladeRoot, Weapon.BladeTip, rootPart);
        var (near, tip) = poser.Blade(At(Time - seconds), Weapon, scratch, clock - seconds, root, Weapon.BladeTip);
        var back = new Vector3(-speed * seconds, 0, 0);
        return (near + back, tip + back);
    }

    Clip? Find(string state) => Overrides.GetValueOrDefault(state) ?? book.Find(Weapon.Name, state);

    Clip? FindNear(string state) => Overrides.ContainsKey(state) ? null : book.FindNear(Weapon.Name, state);

    Pose At(float time)
    {
        clip!.Sample(time, out var pose);
        if (nearness > 0 && nearClip is not null)
        {
            nearClip.Sample(time, out var near);
            pose = Pose.Blend(pose, near, Rotation.Smooth(nearness));
        }
        var isStruck = pose.Push.W > 0;
        var duration = isStruck ? Math.Max(blend, StruckBlend) : blend;
        if (before is null || time >= duration)
            return pose.Struck();
        var mixed = Pose.Blend(from, pose, Rotation.Smooth(time / duration));
        if (isStruck)
            mixed.Push = Vector4.Lerp(from.Push, pose.Push, Rotation.Smooth(time / BlowBlend));
        return mixed.Struck();
    }

    /// <summary>Updates the velocity of hips and chest, which cloth and hair lag behind.</summary>
    void Swing(in Pose pose, float seconds)
    {
        var place = pose.Hip + new Vector3(.006f * pose.Chest.Y + Travel, 0, -.004f * pose.Chest.X);
        if (!hasShown)
            (swayFrom, sway) = (place, default);
        if (seconds > 0)
            sway = Vector3.Lerp(sway, (place - swayFrom) / seconds, Math.Min(1, seconds / SwayTime));
        swayFrom = place;
    }

    void Report(Clip playing, float last)
    {
        foreach (var cue in playing.Cues)
            if (cue.Time > last && cue.Time <= Time)
                Cued?.Invoke(cue);
        if (hasEnded || playing.LoopsFrom is not null || Time < playing.Length)
            return;
        hasEnded = true;
        Ended?.Invoke(playing);
    }
}
