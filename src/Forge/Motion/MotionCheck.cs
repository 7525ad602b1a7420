/*
 * Plays clips of the motion book through a FighterAnimator in fixed steps and yields a line of
 * text for each fault it measures. The public query picks set, clip and distance and hands them to
 * the private iterator, which first sets Travel from the rules and then advances the body before
 * measuring. Blows are tested at their exact hit times, while turning, sliding and self-cutting
 * are gathered as worst values over the whole clip and reported after it. The iterators are lazy,
 * so nothing is played until the result is enumerated.
 */
using System.Numerics;

namespace Quenvar.Forge;

/// <summary>Plays every clip at 60 steps per second and reports visible faults.</summary>
public static class MotionCheck
{
    /// <summary>
    /// MaxTurn is in degrees and MaxSlide in metres, both for a single step: 12 mm per step is .72
    /// m/s.
    /// </summary>
    const float Step = 1 / 60f, MaxTurn = 110, MaxSlide = .012f;

    /// <summary>How deep a blade may enter its owner's body, and how far a blow may end from the opponent's.</summary>
    const float BladeDepth = .03f, BlowMiss = .06f, BodyWidth = .24f;

    /// <summary>Attacks with a longer range send something through air or ground, so the weapon only has to point there.</summary>
    const float FarBlow = 2.5f;

    /// <summary>The first letters of the names of clips that are played without a weapon.</summary>
    static readonly string[] emptyHanded = ["Emote", "Idle_", "Select_start", "Select_loop", "Rest", "SkinUI"];

    /// <summary>
    /// Each entry is a line between two joints with a thickness around it. The head names itself
    /// twice, because its end is computed from its rotation instead of a second joint.
    /// </summary>
    static readonly (Bone From, Bone To, float Radius)[] flesh =
    [
        (Bone.Pelvis, Bone.Chest, .12f), (Bone.Chest, Bone.Neck, .13f), (Bone.Head, Bone.Head, .12f),
        (Bone.ThighR, Bone.ShinR, .07f), (Bone.ThighL, Bone.ShinL, .07f), (Bone.ShinR, Bone.FootR, .05f), (Bone.ShinL, Bone.FootL, .05f),
    ];

    public static IEnumerable<string> Findings(MotionBook book, Skeleton skeleton) =>
        from set in book.Sets
        from clip in book.Clips(set.Name)
        from isNear in new[] { false, true }
        from finding in Findings(book, skeleton, set, clip, isNear, book.Times(set.Name, clip.Name))
        select $"{set.Name}/{clip.Name} ({skeleton.Body}{(isNear ? ", near" : "")}) {finding}";

    static IEnumerable<string> Findings(MotionBook book, Skeleton skeleton, WeaponSet set, Clip clip, bool isNear, MoveTimes? move)
    {
        var animator = new FighterAnimator(book, set.Name, skeleton) { IsNear = isNear };
        // Fetched once but read after each Advance, so the animator has to update this object in
        // place.
        var body = animator.Body;
        var turns = new Quaternion[Body.BoneCount];
        var toes = new Vector3[2];
        float worstTurn = 0, worstSlide = 0, deepest = 0;
        string turned = "", slid = "", cut = "";
        // Hits leave the queue from the front, so they must be in ascending order. A move without
        // a range has no blow to measure.
        var hits = new Queue<int>(move?.Range > 0 ? move.Hits : []);
        // A loop runs for two lengths, so that the jump back to its start is tested too.
        var length = clip.Length * (clip.LoopsFrom is null ? 1 : 2);
        animator.Play(clip.Name);
        for (var time = 0f; time <= length; time += Step)
        {
            var since = time - Step;
            // Splits the step at a hit. With a hit at 240 ms between steps at 233 and 250, the
            // animator advances 7 ms, the blow is measured, and the remaining 10 ms follow below.
            while (hits.Count > 0 && hits.Peek() / 1000f is var hit && hit <= time)
            {
                animator.Travel = Travelled(hit, clip, move);
                animator.Advance(hit - Math.Max(0, since));
                since = hit;
                if (Miss(animator, clip, move!, hits.Dequeue()) is { } miss)
                    yield return miss;
            }
            animator.Travel = Travelled(time, clip, move);
            animator.Advance(time - Math.Max(0, since));
            var at = $"at {time * 1000:0} ms";
            // Skipped at time 0, when there are no earlier rotations to compare with.
            for (var bone = 0; bone < Body.BoneCount && time > 0; bone++)
                Worst(ref worstTurn, ref turned, Angle(turns[bone], body.Turns[bone]), $"{(Bone)bone} {at}");
            body.Turns.CopyTo(turns, 0);
            foreach (var (side, toe) in new[] { Bone.ToeR, Bone.ToeL }.Index())
            {
                // Travel is added because the body's joints don't contain it. A fallen fighter
                // gets a place 1 m high, which fails the height test in this step and the next.
                var place = animator.IsDown ? Vector3.One : body[toe] + Vector3.UnitX * animator.Travel;
                if (time > 0 && place.Y < .045f && toes[side].Y < .045f)
                    Worst(ref worstSlide, ref slid, Vector3.Distance(place with { Y = 0 }, toes[side] with { Y = 0 }), $"{toe} {at}");
                toes[side] = place;
            }
            if (!emptyHanded.Any(clip.Name.StartsWith))
                foreach (var (from, to, radius) in flesh)
                {
                    // A blade 8 cm from the spine's line, whose radius is 12 cm, is 4 cm deep and
                    // gets reported.
                    var gap = Gap(body.AlongBlade(set.BladeRoot), body.AlongBlade(set.BladeTip), body[from], End(to));
                    Worst(ref deepest, ref cut, radius - gap, $"{from} {at}");
                }
        }
        if (!(worstTurn <= MaxTurn))
            yield return $"turns {turned} by {worstTurn:0} degrees in one step.";
        if (worstSlide > MaxSlide)
            yield return $"slides {slid} by {worstSlide * 1000:0} mm.";
        if (deepest > BladeDepth)
            yield return $"cuts its own {cut}, {deepest * 1000:0} mm deep.";

        Vector3 End(Bone bone) => bone == Bone.Head ? body[bone] + Vector3.Transform(new(0, .16f, 0), body.Turns[(int)bone]) : body[bone];
    }

    /// <summary>Reports a blow that misses the opponent. A cue of the clip names what strikes, if not the blade.</summary>
    static string? Miss(FighterAnimator animator, Clip clip, MoveTimes move, int hit)
    {
        var body = animator.Body;
        // Cue times are float seconds, hence the tolerance of 1 ms.
        var part = clip.Cues.FirstOrDefault(cue => MathF.Abs(cue.Time * 1000 - hit) < 1).Name ?? "blade";
        var tip = animator.Weapon.BladeTip;
        var (from, to) = part switch
        {
            "kick" => (body[Bone.FootR], body[Bone.ToeR] + .08f * Vector3.Normalize(body[Bone.FootR] - body[Bone.ShinR])),
            "shield" => (body[Bone.Shield], body[Bone.Shield] + Vector3.Transform(new(.05f, 0, 0), body.Turns[(int)Bone.Shield])),
            "head" => (body[Bone.Head], body[Bone.Head] + Vector3.Transform(new(.12f, .14f, 0), body.Turns[(int)Bone.Head])),
            "butt" => (body[Bone.Weapon], body.AlongBlade(-.5f)),
            _ => (body.AlongBlade(move.Range > FarBlow ? 0 : animator.Weapon.BladeRoot), body.AlongBlade(tip)),
        };
        var range = move.Range > FarBlow ? 1 : move.Range;
        // The opponent is an upright line at the range, thickened by BodyWidth. A gap of .28
        // leaves .04 and passes; .32 leaves .08 and is reported.
        var miss = Gap(from, to, new(range, .1f, 0), new(range, 1.7f, 0)) - BodyWidth;
        return miss > BlowMiss ? $"misses by {miss * 1000:0} mm with its {part} at {hit} ms." : null;
    }

    /// <summary>How far the rules have moved a fighter. Attacks arrive with their first blow, others after two thirds.</summary>
    public static float Travelled(float time, Clip clip, MoveTimes? move)
    {
        if (move is null || clip.LoopsFrom is not null)
            return (move?.Step ?? 0) * time / clip.Length;
        // A retreat waits for the counter-hit. With one at 300 ms in a 900 ms clip without hits,
        // it lasts from 300 to 700 ms.
        var start = move.Step < 0 ? (move.CounterHit ?? 0) / 1000f : 0;
        var arrival = move.Hits.Count > 0 ? move.Hits[0] / 1000f : start + (clip.Length - start) * 2 / 3;
        return move.Step * Rotation.Smooth((time - start) / (arrival - start));
    }

    static void Worst(ref float worst, ref string where, float value, string here)
    {
        // On a tie the earlier place stays.
        if (!(value <= worst))
            (worst, where) = (value, here);
    }

    /// <summary>
    /// A quaternion and its negative are the same rotation, hence the absolute value. The clamp
    /// keeps rounding errors out of Acos. A dot product of .5 gives 120 degrees.
    /// </summary>
    static float Angle(Quaternion from, Quaternion to) =>
        2 * MathF.Acos(Math.Clamp(MathF.Abs(Quaternion.Dot(from, to)), 0, 1)) * 180 / MathF.PI;

    /// <summary>The shortest distance between two line segments.</summary>
    static float Gap(Vector3 a, Vector3 b, Vector3 c, Vector3 d)
    {
        var (u, v, w) = (b - a, d - c, a - c);
        float uu = u.LengthSquared(), vv = v.LengthSquared(), uv = Vector3.Dot(u, v), uw = Vector3.Dot(u, w), vw = Vector3.Dot(v, w);
        var square = uu * vv - uv * uv;
        // Parallel or point-like segments have no unique solution here, so s starts at 0 and the
        // next two lines find the nearest points.
        var s = square > 1e-6f ? Math.Clamp((uv * vw - vv * uw) / square, 0, 1) : 0;
        var t = vv > 1e-6f ? Math.Clamp((uv * s + vw) / vv, 0, 1) : 0;
        // Clamping t may have moved the nearest point, so s is solved again.
        s = uu > 1e-6f ? Math.Clamp((uv * t - uw) / uu, 0, 1) : 0;
        return Vector3.Distance(a + u * s, c + v * t);
    }
}
