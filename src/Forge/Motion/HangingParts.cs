using System.Numerics;

namespace Quenvar.Forge;

/// <summary>Poses cape, skirts and hair: they hang down and trail behind a moving body. Needs no state from earlier frames.</summary>
sealed class HangingParts(Vector3[] bind)
{
    /// <summary>
    /// Lag is how much movement drags the part, Back how far it hangs behind the body, Loose how little it follows its parent, and
    /// Sag how far it sinks to the ground when the fighter lies.
    /// </summary>
    readonly record struct Part(Bone Bone, Bone Parent, float Lag, float Back, float Loose = 1, float Sag = 0);

    static readonly Part[] parts =
    [
        new(Bone.Cape1, Bone.Chest, .12f, .22f), new(Bone.Cape2, Bone.Cape1, .24f, .34f), new(Bone.Cape3, Bone.Cape2, .40f, .55f),
        new(Bone.SkirtFront, Bone.Pelvis, .12f, -.10f), new(Bone.SkirtBack, Bone.Pelvis, .20f, .25f),
        new(Bone.Hair, Bone.Head, .30f, .15f, .65f, .8f),
    ];

    /// <param name="fallen">0 for an upright fighter, 1 on the back, -1 on the face: the cape then lies along the body.</param>
    public void Solve(Body body, float time, Vector3 sway, float fallen)
    {
        var fastest = sway.Length();
        if (fastest > 3)
            sway *= 3 / fastest;
        var back = -Vector3.Transform(Vector3.UnitX, Quaternion.Slerp(body.Turns[(int)Bone.Pelvis], body.Turns[(int)Bone.Chest], .5f));
        back = Vector3.Normalize(back with { Y = 0 });
        var hung = Quaternion.Inverse(Rotation.Frame(-Vector3.UnitY, Vector3.UnitX));
        foreach (var part in parts)
        {
            var parent = body.Turns[(int)part.Parent];
            var joint = body[part.Parent] + Vector3.Transform(bind[(int)part.Bone] - bind[(int)part.Parent], parent);
            var number = (int)part.Bone;
            var wanted = Vector3.Normalize(
                -Vector3.UnitY + back * (part.Back * (1 - MathF.Abs(fallen))) - Vector3.UnitX * (part.Sag * fallen) - sway * part.Lag
                + new Vector3(.035f * MathF.Sin(2.1f * time + number), 0, .03f * MathF.Cos(1.7f * time + number)));
            if (part.Bone == Bone.SkirtFront)
            {
                var knees = (body[Bone.ShinR] + body[Bone.ShinL]) / 2 + new Vector3(.10f, 0, 0);
                wanted = Vector3.Normalize(Vector3.Lerp(wanted, Vector3.Normalize(knees - joint), .45f));
            }
            var turn = Rotation.Frame(wanted, Vector3.Transform(Vector3.UnitX, parent)) * hung;
            body.Joints[number] = joint;
            body.Turns[number] = Quaternion.Slerp(parent, turn, part.Loose);
        }
    }
}
