using System.Numerics;

namespace Quenvar.Forge;

/// <summary>Solves poses for one body by inverse kinematics: first hips and trunk, then arms and legs towards their goals.</summary>
public sealed class Poser
{
    const float BreathSpeed = 2.4f;

    static readonly (Bone Bone, float Girth)[] thickness =
    [
        (Bone.Pelvis, .11f), (Bone.Chest, .13f), (Bone.Head, .12f), (Bone.ForearmR, .05f), (Bone.ForearmL, .05f), (Bone.HandR, .05f),
        (Bone.HandL, .05f), (Bone.ShinR, .07f), (Bone.ShinL, .07f), (Bone.FootR, .06f), (Bone.FootL, .06f),
        (Bone.ToeR, .035f), (Bone.ToeL, .035f),
    ];

    readonly Vector3[] bind;
    readonly Limb rightArm, leftArm, rightLeg, leftLeg;
    readonly float size, legs, hand;
    readonly HangingParts hanging;

    public Poser(Skeleton skeleton)
    {
        for (var bone = 0; bone < Body.BoneCount; bone++)
            if (!skeleton.Bones[bone].Equals(((Bone)bone).ToString(), StringComparison.OrdinalIgnoreCase))
                throw new InvalidDataException($"Bone {bone} is \"{skeleton.Bones[bone]}\", not {(Bone)bone}.");
        bind = skeleton.Joints;
        size = bind[(int)Bone.UpperArmR].Y / 1.455f;
        legs = skeleton.Measures["long"];
        hand = skeleton.Measures["hand"];
        rightArm = new(Bone.UpperArmR, 1, skeleton.UpperArmLength, skeleton.ForearmLength);
        leftArm = new(Bone.UpperArmL, -1, skeleton.UpperArmLength, skeleton.ForearmLength);
        rightLeg = new(Bone.ThighR, 1, skeleton.ThighLength, skeleton.ShinLength);
        leftLeg = new(Bone.ThighL, -1, skeleton.ThighLength, skeleton.ShinLength);
        hanging = new(bind);
    }

    /// <summary>
    /// Solves a pose. Time drives breath and cloth; sway is the velocity of the body in metres per second, which drags on
    /// everything that hangs.
    /// </summary>
    public void Solve(in Pose pose, WeaponSet set, Body body, float time = 0, Vector3 sway = default)
    {
        var goal = set.Fit(pose.Struck());
        SolveBlade(goal, set, body, time);
        var (_, second) = Hands(goal, set, body, time);
        Reach(leftArm, second, goal.Blade, goal.LeftRoll, Rotation.Smooth(goal.Two), body);
        Step(rightLeg, goal.RightFoot, goal.RightAir, body);
        Step(leftLeg, goal.LeftFoot, goal.LeftAir, body);
        PlaceShield(body);
        hanging.Solve(body, time, sway, Math.Clamp(goal.Tilt.X / 80, -1, 1));
        Finish(goal, set, body);
    }

    /// <summary>Solves only the two ends of the blade, for trails: a fifth of the work of a whole body.</summary>
    public (Vector3 Root, Vector3 Tip) Blade(in Pose pose, WeaponSet set, Body scratch, float time, float root, float tip)
    {
        var goal = set.Fit(pose.Struck());
        SolveBlade(goal, set, scratch, time);
        var move = Whole(goal, scratch, out var turn);
        scratch.Joints[(int)Bone.Weapon] = Vector3.Transform(scratch[Bone.Weapon], move);
        scratch.Turns[(int)Bone.Weapon] = turn * scratch.Turns[(int)Bone.Weapon];
        return (scratch.AlongBlade(root), scratch.AlongBlade(tip));
    }

    /// <summary>Returns the pose with the rotation of its hands about the grip, measured with straight wrists.</summary>
    public Pose WithHandRolls(Pose pose, WeaponSet set)
    {
        var body = new Body();
        var free = pose with { Two = 1, Turn = 0, Tilt = default };
        SolveTrunk(free, body, 0);
        var (fist, second) = Hands(free, set, body, 0);
        pose.RightRoll = Reach(rightArm, fist, free.Blade, null, 1, body);
        pose.LeftRoll = Reach(leftArm, second, free.Blade, null, 1, body);
        return pose;
    }

    void SolveBlade(in Pose goal, WeaponSet set, Body body, float time)
    {
        SolveTrunk(goal, body, time);
        Reach(rightArm, Hands(goal, set, body, time).Fist, goal.Blade, goal.RightRoll, 1, body);
        var fist = Fist(rightArm, body, out var knuckles);
        Put(body, Bone.Weapon, fist - goal.Blade * goal.Slide, Rotation.Upright(goal.Blade, Edge(goal, knuckles)));
    }

    /// <summary>
    /// The direction of the blade's edge. It follows the knuckles, but turns the flat towards the camera as far as they allow. While the
    /// blade points at the camera only the knuckles count, or it would spin.
    /// </summary>
    static Vector3 Edge(in Pose goal, Vector3 knuckles)
    {
        var flat = Vector3.Cross(goal.Blade, Vector3.UnitZ);
        return flat * (MathF.Tanh(Vector3.Dot(flat, knuckles)) + goal.Flat) + .5f * knuckles;
    }

    void SolveTrunk(in Pose goal, Body body, float time)
    {
        var breath = MathF.Sin(BreathSpeed * time);
        var pelvis = Rotation.FromDegrees(goal.Pelvis);
        var chest = Rotation.FromDegrees(goal.Chest + new Vector3(0, 1.2f * breath, 0));
        var head = Rotation.FromDegrees(goal.Head);
        Put(body, Bone.Pelvis, bind[(int)Bone.Pelvis] + goal.Hip * new Vector3(1, legs, size) + Vector3.UnitY * (.004f * breath), pelvis);
        Carry(body, Bone.Spine, Bone.Pelvis, Quaternion.Slerp(pelvis, chest, .5f));
        Carry(body, Bone.Chest, Bone.Spine, chest);
        Carry(body, Bone.Neck, Bone.Chest, Quaternion.Slerp(chest, head, .5f));
        Carry(body, Bone.Head, Bone.Neck, head);
    }

    (Vector3 Fist, Vector3 Second) Hands(in Pose goal, WeaponSet set, Body body, float time)
    {
        var ride = body[Bone.Chest] - bind[(int)Bone.Chest];
        ride.Y = 0;
        var fist = goal.Fist * new Vector3(size, size, 1) + ride + Vector3.UnitY * (.006f * MathF.Sin(BreathSpeed * time));
        var gap = set.HandGap * (set.HandGap > .3f ? 1 : hand);
        return (fist, Vector3.Lerp(goal.Free * size + ride, fist - goal.Blade * gap, goal.Two));
    }

    /// <summary>
    /// Bends an arm so that its fist reaches a goal and, weighted by "grips", holds the blade. Without a roll the wrist stays as
    /// straight as possible. Returns the roll.
    /// </summary>
    float Reach(in Limb arm, Vector3 goal, Vector3 blade, float? roll, float grips, Body body)
    {
        var chest = body.Turns[(int)Bone.Chest];
        var bound = new Vector3(0, -.722f, .692f * arm.Side);
        var palm = .066f * hand;
        var shoulder = body[Bone.Chest] + Vector3.Transform(bind[(int)arm.Root] - bind[(int)Bone.Chest], chest);
        var to = goal - shoulder;
        var far = Math.Max(.001f, to.Length());
        shoulder += to / far * (.055f * size * Math.Clamp(far / (arm.Upper + arm.Lower) - .55f, 0, 1));
        shoulder.Y += .12f * Math.Clamp(to.Y, 0, .4f);

        var half = Quaternion.Slerp(Quaternion.Identity, chest, .75f);
        var forward = Vector3.Normalize(Vector3.Transform(new(1, -.15f, .10f * arm.Side), half));
        var elbowDown = Vector3.Transform(new(0, -.8f, .6f * arm.Side), half);
        var toBlade = Rotation.Arc(Vector3.UnitX, blade);
        var grip = toBlade * Rotation.About(Vector3.UnitX, roll ?? 0);
        var wrist = goal - (grips < .99f || roll is null ? to / far : Vector3.Transform(bound, grip)) * palm;
        var unbound = Quaternion.Inverse(Rotation.Frame(bound, -Vector3.UnitX));
        Quaternion upperTurn = default, lowerTurn = default, handTurn = default;
        Vector3 elbow = default, end = default;
        for (var round = 0; round < 3; round++)
        {
            var line = Vector3.Normalize(wrist - shoulder);
            (elbow, end, var hinge) = arm.Bend(shoulder, wrist, Vector3.Transform(elbowDown, Rotation.Arc(forward, line)));
            upperTurn = Rotation.Frame(elbow - shoulder, Vector3.Cross(hinge, elbow - shoulder)) * unbound;
            lowerTurn = Rotation.Frame(end - elbow, Vector3.Cross(hinge, end - elbow)) * unbound;
            if (roll is null)
                grip = Rotation.Arc(Vector3.Transform(Vector3.UnitX, lowerTurn), blade) * lowerTurn;
            handTurn = grips > .999f ? grip : lowerTurn * PartOf(Quaternion.Inverse(lowerTurn) * grip, grips);
            wrist = goal - Vector3.Transform(bound, handTurn) * palm;
        }
        var clavicle = Quaternion.Slerp(chest, upperTurn, .3f);
        Put(body, arm.Root - 1, shoulder - Vector3.Transform(bind[(int)arm.Root] - bind[(int)arm.Root - 1], clavicle), clavicle);
        Put(body, arm.Root, shoulder, upperTurn);
        Put(body, arm.Root + 1, elbow, lowerTurn);
        Put(body, arm.Root + 2, end, handTurn);
        var around = Quaternion.Inverse(toBlade) * grip;
        return 2 * MathF.Atan2(around.X, around.W);
    }

    /// <summary>
    /// A fraction of a hand's rotation relative to its forearm. Direction and roll are scaled separately, and the roll avoids the side
    /// that no wrist reaches, or hands would flip on their way to the grip.
    /// </summary>
    static Quaternion PartOf(Quaternion hand, float part)
    {
        const float Farthest = MathF.PI / 2;
        var pointing = Rotation.Arc(Vector3.UnitX, Vector3.Transform(Vector3.UnitX, hand));
        var rolled = Quaternion.Inverse(pointing) * hand;
        var roll = MathF.IEEERemainder(2 * MathF.Atan2(rolled.X, rolled.W) + MathF.PI - Farthest, MathF.Tau) - MathF.PI + Farthest;
        return Quaternion.Slerp(Quaternion.Identity, pointing, part) * Rotation.About(Vector3.UnitX, roll * part);
    }

    Vector3 Fist(in Limb arm, Body body, out Vector3 knuckles)
    {
        knuckles = Vector3.Transform(new(0, -.722f, .692f * arm.Side), body.Turns[(int)arm.Root + 2]);
        return body[arm.Root + 2] + knuckles * (.066f * hand);
    }

    /// <summary>Bends a leg so that its foot stands on the sole, on the toe (negative lift) or is off the ground.</summary>
    void Step(Limb leg, Vector4 foot, float air, Body body)
    {
        var toe = leg.Side > 0 ? Bone.ToeR : Bone.ToeL;
        var toToe = bind[(int)toe] - bind[(int)leg.Root + 2];
        var pelvis = body.Turns[(int)Bone.Pelvis];
        var hip = body[Bone.Pelvis] + Vector3.Transform(bind[(int)leg.Root] - bind[(int)Bone.Pelvis], pelvis);
        var yaw = Rotation.About(Vector3.UnitY, -foot.W * (MathF.PI / 180));
        var (ankle, footTurn) = Place(foot.Z);
        // A leg that is too short for its step raises its heel, and the toe stays where it is.
        for (var lift = Math.Min(0, foot.Z); foot.Z <= 0 && lift > -.75f && Vector3.Distance(hip, ankle) > leg.Longest; lift -= .02f)
            (ankle, footTurn) = Place(lift);

        var pole = Vector3.Transform(Vector3.UnitX, yaw) + .6f * Vector3.Transform(Vector3.UnitX, pelvis);
        pole = new Vector3(pole.X, 0, pole.Z + .12f * leg.Side);
        var line = Vector3.Normalize(ankle - hip);
        var (knee, end, hinge) = leg.Bend(hip, ankle, Vector3.Transform(pole, Rotation.Arc(-Vector3.UnitY, line)));
        Straighten(leg.Root, hip, knee);
        Straighten(leg.Root + 1, knee, end);
        Put(body, leg.Root + 2, end, footTurn);
        Put(body, toe, end + Vector3.Transform(toToe, footTurn), foot.Z <= 0 ? yaw : footTurn);

        (Vector3 Ankle, Quaternion Turn) Place(float lift)
        {
            var turn = yaw * Rotation.About(Vector3.UnitZ, lift * (lift < 0 ? 2.2f : 1.2f));
            var ground = new Vector3(foot.X * legs, air, foot.Y * legs);
            if (lift >= 0)
                return (ground + Vector3.UnitY * (bind[(int)leg.Root + 2].Y + lift * legs), turn);
            var tip = ground + Vector3.UnitY * bind[(int)toe].Y + Vector3.Transform(new(toToe.X, 0, 0), yaw);
            return (tip - Vector3.Transform(toToe, turn), turn);
        }

        void Straighten(Bone bone, Vector3 from, Vector3 to)
        {
            var built = Rotation.Frame(bind[(int)bone + 1] - bind[(int)bone], Vector3.UnitX);
            Put(body, bone, from, Rotation.Frame(to - from, Vector3.Cross(hinge, to - from)) * Quaternion.Inverse(built));
        }
    }

    static void PlaceShield(Body body)
    {
        var face = Vector3.Normalize(new Vector3(.85f, .10f, .62f) + .2f * Vector3.Transform(Vector3.UnitX, body.Turns[(int)Bone.Chest]));
        Put(body, Bone.Shield, body[Bone.HandL] + .07f * face, Rotation.Frame(face, Vector3.UnitY));
    }

    /// <summary>Tilts and turns the whole body, then computes the skinning matrices.</summary>
    void Finish(in Pose goal, WeaponSet set, Body body)
    {
        var move = Whole(goal, body, out var turn);
        if (goal.Tilt.X != 0)
        {
            move.M42 += Sunk(body, move);
            LayWeapon(body, set, move, Rotation.Smooth((MathF.Abs(goal.Tilt.X) - 30) / 45));
        }
        for (var bone = 0; bone < Body.BoneCount; bone++)
        {
            var joint = body.Joints[bone] = Vector3.Transform(body.Joints[bone], move);
            var matrix = Matrix4x4.CreateFromQuaternion(body.Turns[bone] = turn * body.Turns[bone]);
            matrix.Translation = joint - Vector3.TransformNormal(bind[bone], matrix);
            body.Skin[bone] = matrix;
        }
    }

    /// <summary>Keeps the weapon of a falling fighter above the floor, and turns it onto its flat as the fighter comes to lie.</summary>
    /// <param name="lying">0 while the fighter stands, 1 on the floor.</param>
    static void LayWeapon(Body body, WeaponSet set, in Matrix4x4 move, float lying)
    {
        const float Clearance = .07f;
        ref var turn = ref body.Turns[(int)Bone.Weapon];
        var (up, blade) = (new Vector3(move.M12, move.M22, move.M32), Vector3.Transform(Vector3.UnitY, turn));
        var tipHeight = float.Lerp(-WeaponSet.Planted, Clearance, lying);
        var (rise, lowest) = (Vector3.Dot(blade, up), (tipHeight - Vector3.Transform(body[Bone.Weapon], move).Y) / set.BladeTip);
        if (rise < lowest)
            blade = Vector3.Normalize(blade - up * rise) * MathF.Sqrt(1 - lowest * lowest) + up * lowest;
        turn = Rotation.Upright(blade, Vector3.Lerp(Vector3.Transform(Vector3.UnitX, turn), Vector3.Cross(blade, up), lying));
    }

    /// <summary>How deep a falling or lying body would be in the floor.</summary>
    static float Sunk(Body body, in Matrix4x4 move)
    {
        var deepest = 0f;
        foreach (var (bone, girth) in thickness)
            deepest = Math.Max(deepest, girth - Vector3.Transform(body[bone], move).Y);
        return deepest;
    }

    Matrix4x4 Whole(in Pose goal, Body body, out Quaternion turn)
    {
        var back = goal.Tilt.X * (MathF.PI / 180);
        var round = goal.Turn * (MathF.PI / 180);
        turn = Rotation.About(Vector3.UnitY, round) * Rotation.About(Vector3.UnitZ, back);
        return Matrix4x4.CreateRotationZ(back, bind[(int)Bone.Pelvis])
            * Matrix4x4.CreateTranslation(goal.Tilt.Y, goal.Tilt.Z, 0)
            * Matrix4x4.CreateRotationY(round, body[Bone.Pelvis]);
    }

    void Carry(Body body, Bone bone, Bone parent, Quaternion turn) =>
        Put(body, bone, body[parent] + Vector3.Transform(bind[(int)bone] - bind[(int)parent], body.Turns[(int)parent]), turn);

    static void Put(Body body, Bone bone, Vector3 joint, Quaternion turn)
    {
        body.Joints[(int)bone] = joint;
        body.Turns[(int)bone] = turn;
    }

    /// <summary>An arm or a leg: two bones that end in a hand or a foot. Side is 1 for right and -1 for left.</summary>
    readonly record struct Limb(Bone Root, int Side, float Upper, float Lower)
    {
        public float Longest => .995f * (Upper + Lower);

        /// <summary>Solves the limb for a target. Returns the middle joint, the end that it reaches, and the axis of the joint.</summary>
        public (Vector3 Middle, Vector3 End, Vector3 Hinge) Bend(Vector3 from, Vector3 to, Vector3 pole)
        {
            var line = to - from;
            var far = line.Length();
            line /= Math.Max(.0001f, far);
            far = Math.Clamp(far, MathF.Abs(Upper - Lower) + .02f, Longest);
            pole = Vector3.Normalize(pole - line * Vector3.Dot(pole, line));
            var along = (Upper * Upper - Lower * Lower + far * far) / (2 * far);
            var aside = MathF.Sqrt(Math.Max(0, Upper * Upper - along * along));
            return (from + line * along + pole * aside, from + line * far, Vector3.Cross(line, pole));
        }
    }
}
