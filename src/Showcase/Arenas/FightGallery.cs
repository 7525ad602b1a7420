/*
 * Plays a fixed list of exchanges between two fighters over and over. Choose builds the stage and
 * the fighters, lets Begin start the first blow and, when the last word is a number, runs Advance
 * in small steps up to that second and then stands still. Otherwise OnFrame drives Advance with
 * the clock. Advance places both fighters, updates their animators, sets off sounds and hits at
 * the times of the current move, then moves effects and camera. Begin sets blow, clip, times,
 * swings and hits together, and the rest reads them.
 */
using System.Globalization;

namespace Quenvar.Lirra.Showcase;

/// <summary>
/// Two armoured fighters of different weapons who go through their moves, as a player sees a fight. Words: the arena, and the
/// second at which to stand still.
/// </summary>
[GalleryEntry("fight")]
sealed class FightGallery : Component, IGalleryChoice
{
    /// <summary>
    /// Seconds to wait after a clip has ended before the next blow, and the length of one simulated
    /// step when standing still.
    /// </summary>
    const float Pause = .3f, Step = 1 / 60f;

    /// <summary>Milliseconds from the sound of a swing to its blow.</summary>
    const int SwingAhead = 140;

    /// <summary>Who strikes, with what, and how the other takes it.</summary>
    static readonly (int Attacker, string Move, string Answer)[] blows =
    [
        (0, "HeavyStrike", "GetHit_Heavy_Right"), (1, "ShieldBash", "GetHit_Medium_Middle"), (0, "Flurry", "GetHit_Block_Left"),
        (1, "Reversal", "GetHit_Light_Left"), (0, "LeapStrike", "GetHit_Heavy_Down"), (1, "LightingStrike", "GetHit_Block_Down"),
        (0, "Stab", "GetHit_Medium_Middle"), (1, "FrontKick", "GetHit_Light_Middle"), (0, "DragonRising", "GetHit_Knockdown"),
    ];

    readonly FighterModel[] fighters = new FighterModel[2];
    MotionBook motion = null!;
    FightStage fight = null!;
    LiveEffect? aura;
    Clip clip = null!;
    MoveTimes times = null!;
    /// <summary>
    /// Starts at -1 so that the first Begin picks entry 0; swings and hits count what the current
    /// move has already set off.
    /// </summary>
    int blow = -1, swings, hits;
    bool isStill;
    float flash;
    Vector3 eye;

    /// <summary>
    /// Attacker and Other follow from blow, so they may name different fighters after Begin.
    /// </summary>
    FighterModel Attacker => fighters[blows[blow].Attacker];
    FighterModel Other => fighters[1 - blows[blow].Attacker];

    public void Choose(IReadOnlyList<string> words)
    {
        var studio = FighterStudio.Instance;
        motion = studio.Motion;
        // With no words the parse fails and moment is 0. "Zarodezer 2.5" gives that arena and the
        // second 2.5.
        isStill = float.TryParse(words.LastOrDefault(), CultureInfo.InvariantCulture, out var moment);
        var arena = string.Join(' ', isStill ? words.SkipLast(1) : words);
        fight = new(studio.Arenas.Build(arena.Length == 0 ? "Zarodezer" : arena, studio.Quality), studio.Effects, World.Quality);
        fighters[0] = studio.Fighter("sword", studio.Quality,
            new Garment("plate", 3) { Colors = new() { Cloth = "A8202C", Cloth2 = "5E1626", Trousers = "54404A", Set = "4A4656" } });
        fighters[1] = studio.Fighter("swordAndShield", studio.Quality);
        foreach (var fighter in fighters)
            fight.Add(fighter);
        aura = fight.Effects.Keep("aura", default, tint: new(1, .34f, .05f));
        World.Stage = fight.Stage;
        SoundLibrary.Instance.Open();
        Begin();
        // Replays the fight from its start instead of jumping, so effects, flash and camera arrive
        // with their history; 2.5 seconds take about 150 steps. A moment of 0 skips the loop.
        for (var time = 0f; time < moment; time += Step)
            Advance(Step);
    }

    void Begin()
    {
        // Must come first, because Attacker and Other below depend on it. After the last entry the
        // remainder leads back to 0.
        blow = (blow + 1) % blows.Length;
        hits = 0;
        var set = Attacker.Animator.Weapon.Name;
        (clip, times) = (motion.Find(set, blows[blow].Move)!, motion.Times(set, blows[blow].Move)!);
        Attacker.Animator.Place(0);
        Attacker.Animator.Play(clip.Name);
        Other.Animator.Play("Idle", .2f);
        swings = 0;
        if (times.Step > .5f)
            fight.Effects.Burst("dash", Vector3.UnitX * (Side(Attacker) * (times.Range / 2 + times.Step)), -Side(Attacker), fight.Dust);
    }

    protected override void OnFrame()
    {
        if (!isStill)
            Advance(Clock.Delta);
    }

    void Advance(float seconds)
    {
        var animator = Attacker.Animator;
        if (animator.Time > clip.Length + Pause)
            Begin();
        // Read again, because Begin may have changed who attacks.
        animator = Attacker.Animator;
        // Time is capped at the clip's length, so the attacker stays where the move ended during
        // the pause.
        animator.Travel = MotionCheck.Travelled(Math.Min(animator.Time, clip.Length), clip, times);
        // With a range of 2 and a step of 1, the left fighter starts at x = -2 and is at -1 after
        // travelling 1, a full range from the other at 1.
        Attacker.Place(Side(Attacker) * (times.Range / 2 + times.Step - animator.Travel), Side(Attacker) > 0);
        Other.Place(Side(Other) * times.Range / 2, Side(Other) > 0);
        foreach (var fighter in fighters)
            fighter.Animator.Update(seconds);
        // The increment is part of the condition, so a swing sounds once, and at most one per
        // call. A blow at 500 ms is heard from 360 ms on.
        if (swings < times.Hits.Count && animator.Time * 1000 >= times.Hits[swings] - SwingAhead && ++swings > 0)
            Sound(clip.Name.Contains("Kick") ? "swing-kick" : animator.Weapon.HasShield ? "swing-short-heavy" : "swing-sword-heavy");
        if (hits < times.Hits.Count && animator.Time * 1000 >= times.Hits[hits])
            Hit(hits++);
        // A flash of .55 is gone after about .07 seconds. The attacker's is cleared below, since
        // it may have been the one struck a blow earlier.
        flash = Math.Max(0, flash - seconds * 8);
        Other.Model.Flash = flash;
        Attacker.Model.Flash = 0;
        aura?.At = fighters[0].Model.Place.Translation;
        fight.Advance(seconds);
        UpdateCamera(seconds);
    }

    void Hit(int number)
    {
        var answer = blows[blow].Answer;
        // "GetHit_Heavy_Right" gives "heavy" and "GetHit_Knockdown" gives "knockdown", so an
        // answer needs a part after its first underscore.
        var kind = answer.Split('_')[1].ToLowerInvariant();
        var isBlocked = kind == "block";
        Other.Animator.Play(answer);
        var at = Contact();
        fight.Effects.Burst(isBlocked ? "block" : kind == "knockdown" ? "hit deadly" : $"hit {kind}", at, -Side(Attacker));
        Sound(!isBlocked ? $"hit-plate-{(kind == "knockdown" ? "heavy" : kind)}"
            : Other.Animator.Weapon.HasShield ? "block-shield" : "block-blade");
        // A blocked blow causes neither flash nor number.
        if (isBlocked)
            return;
        flash = .55f;
        // The remainder is taken before the sums: blow 4 shows 17 + 148 % 90 = 75, and its second
        // hit would show 83.
        fight.Effects.Number(17 + 37 * blow % 90 + 8 * number, Other.Model.Place.Translation + new Vector3(0, 1.97f, 0));
    }

    void Sound(string name)
    {
        // Silent when standing still, as all steps then run at once within Choose.
        if (!isStill)
            SoundManager.Instance.Play(
                new SoundReference { Clip = SoundLibrary.Instance.GetClip(name), SoundTypeID = SoundTypeID.UIEffect });
    }

    /// <summary>Where the blade is nearest to the other's body, a little towards the camera.</summary>
    Vector3 Contact()
    {
        var body = Vector3.Transform(Other.Animator.Body[Bone.Chest], Other.Model.Place) + new Vector3(Side(Attacker) * .18f, .08f, 0);
        var (root, tip) = Attacker.Animator.BladeAgo(0, 0);
        (root, tip) = (Vector3.Transform(root, Attacker.Model.Place), Vector3.Transform(tip, Attacker.Model.Place));
        // Projects the body onto the line of the blade: 0 is the root, 1 the tip, and the clamp
        // keeps the point on the blade.
        var along = Math.Clamp(Vector3.Dot(body - root, tip - root) / (tip - root).LengthSquared(), 0, 1);
        return (Vector3.Lerp(root, tip, along) + body) / 2 + .08f * Vector3.UnitZ;
    }

    /// <summary>Moves the camera so that both fighters fill the picture.</summary>
    void UpdateCamera(float seconds)
    {
        var (left, right) = (fighters[0].Model.Place.Translation.X, fighters[1].Model.Place.Translation.X);
        // Distance grows with the gap: fighters at -1 and 1 give (1 + 1.45) / .53, about 4.6. This
        // needs the first fighter on the left, as Side places him.
        var goal = new Vector3((left + right) / 2 - .25f, .8f, ((right - left) / 2 + 1.45f) / .53f);
        // The first call jumps to the goal. Later ones close a share that depends on elapsed time
        // and not on the frame rate, about 45% in .1 seconds.
        eye = eye == default ? goal : Vector3.Lerp(eye, goal, 1 - MathF.Exp(-6 * seconds));
        var camera = fight.Stage.Camera;
        (camera.Position, camera.Target, camera.FieldOfView, camera.Roll) = (eye, new(eye.X + .25f, 1.05f, 0), 34, 0);
        // Comes after the position is set, which would otherwise overwrite the shake.
        fight.Effects.Shake.Apply(camera);
    }

    float Side(FighterModel fighter) => fighter == fighters[0] ? -1 : 1;
}
