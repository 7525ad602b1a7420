namespace Quenvar.Forge;

/// <summary>An animation of key poses. Times are in seconds.</summary>
public sealed class Clip(string name, Clip.Key[] keys, Clip.Cue[] cues, float? loopsFrom = null)
{
    /// <summary>Seconds by which hips and feet, and then the chest, move ahead of arms and head.</summary>
    const float HipsAhead = .04f, ChestAhead = .02f;

    public readonly record struct Key(float Time, Pose Pose, char Easing);

    /// <summary>A named event at a time of a clip.</summary>
    public readonly record struct Cue(float Time, string Name);

    public string Name => name;

    /// <summary>The start of the part that repeats for ever; null for a clip that ends.</summary>
    public float? LoopsFrom => loopsFrom;
    public float Length => keys[^1].Time;
    public IReadOnlyList<Cue> Cues => cues;

    public void Sample(float time, out Pose pose)
    {
        pose = At(time, ahead: false);
        if (keys.Length < 2)
            return;
        var hips = At(time + HipsAhead, ahead: true);
        pose.Hip = hips.Hip;
        pose.Pelvis = hips.Pelvis;
        pose.LeftFoot = hips.LeftFoot;
        pose.RightFoot = hips.RightFoot;
        var chest = At(time + ChestAhead, ahead: true);
        pose.Chest = chest.Chest;
        pose.Tilt = chest.Tilt;
    }

    Pose At(float time, bool ahead)
    {
        if (loopsFrom is { } start && time >= Length)
            time = start + (time - start) % (Length - start);
        var next = 1;
        while (next < keys.Length && keys[next].Time <= time)
            next++;
        if (next >= keys.Length)
            return keys[^1].Pose;
        ref readonly var from = ref keys[next - 1];
        ref readonly var to = ref keys[next];
        var part = Math.Clamp((time - from.Time) / (to.Time - from.Time), 0, 1);
        return Pose.Blend(from.Pose, to.Pose, Ease(to.Easing == 'i' && ahead ? 's' : to.Easing, part));
    }

    static float Ease(char easing, float part) => easing switch
    {
        'l' => part,
        'i' => part * part * part,
        'o' => 1 - MathF.Pow(1 - part, 3),
        'b' => 1 + 2.2f * MathF.Pow(part - 1, 3) + 1.2f * MathF.Pow(part - 1, 2),
        _ => Rotation.Smooth(part),
    };
}
