using System.Numerics;

namespace Quenvar.Forge;

/// <summary>
/// Keeps feet where they stand while the body travels, leans or turns over them, and takes a step when a pose wants one
/// elsewhere. So no foot slides, however far the rules push a fighter.
/// </summary>
sealed class Footing(float legs)
{
    const float StepTime = .11f, Reluctance = .07f, Overdue = .34f;

    /// <summary>Degrees that a body may lean as a whole and still stand.</summary>
    public const float Upright = .5f;
    const float Degree = MathF.PI / 180;

    Foot right, left;
    bool stands;

    /// <summary>Forgets where the feet were: the fighter has been put somewhere else.</summary>
    public void Reset() => stands = false;

    /// <param name="pose">Gets its feet corrected.</param>
    /// <param name="soon">What the pose will be when a step that begins now ends.</param>
    /// <param name="travel">How far the fighter has come along its own forward axis.</param>
    /// <param name="speed">How fast it travels, in metres a second.</param>
    public void Keep(ref Pose pose, in Pose soon, float travel, float speed, float seconds)
    {
        var now = new Ground(pose, travel, legs);
        var then = new Ground(soon, travel + speed * StepTime * 1.4f, legs);
        Move(ref right, ref pose.RightFoot, ref pose.RightAir, left, soon.RightFoot);
        Move(ref left, ref pose.LeftFoot, ref pose.LeftAir, right, soon.LeftFoot);
        stands = true;

        void Move(ref Foot foot, ref Vector4 wanted, ref float air, in Foot other, Vector4 next)
        {
            var place = now.Place(wanted);
            if (!stands || wanted.Z > .02f || MathF.Abs(now.Tilt) > Upright)
            {
                foot.Away = stands ? foot.Away * MathF.Exp(-seconds / .035f) : default;
                foot.At = place + foot.Away;
                foot.Step = 0;
                wanted = now.Feet(foot.At, wanted.Z);
                return;
            }
            var aim = then.Place(next);
            aim.Z = foot.At.Z + Rounded(aim.Z - foot.At.Z);
            var way = aim - foot.At;
            var far = new Vector2(way.X, way.Y).Length() + MathF.Abs(way.Z) / 260;
            if (foot.Step <= 0 && far > Reluctance && (other.Step <= 0 || far > Overdue))
                foot = foot with { From = foot.At, To = aim, Step = StepTime };
            if (foot.Step > 0)
            {
                foot.Step = Math.Max(0, foot.Step - seconds);
                var part = 1 - foot.Step / StepTime;
                var height = .05f + .12f * Vector3.Distance(foot.From with { Z = 0 }, foot.To with { Z = 0 });
                foot.At = Vector3.Lerp(foot.From, foot.To, Rotation.Smooth((part - .12f) / .76f));
                air = height * MathF.Sin(MathF.PI * part);
            }
            foot.Away = foot.At - place;
            foot.Away.Z = Rounded(foot.Away.Z);
            wanted = now.Feet(foot.At, wanted.Z);
        }
    }

    static float Rounded(float degrees) => MathF.IEEERemainder(degrees, 360);

    /// <summary>Places are x, z and yaw on the ground. Away is what still parts a foot from its pose.</summary>
    struct Foot
    {
        public Vector3 At, From, To, Away;
        public float Step;
    }

    /// <summary>Between a pose's own feet, which turn with the body, and places on the ground.</summary>
    readonly struct Ground(in Pose pose, float travel, float legs)
    {
        readonly Vector2 hip = new(pose.Hip.X, pose.Hip.Z);
        readonly float turn = pose.Turn;
        public readonly float Tilt = pose.Tilt.X;

        public Vector3 Place(Vector4 foot)
        {
            var place = hip + Turned(new Vector2(foot.X, foot.Y) * legs - hip, turn * Degree);
            return new(place.X + travel, place.Y, foot.W - turn);
        }

        public Vector4 Feet(Vector3 place, float lift)
        {
            var foot = hip + Turned(new Vector2(place.X - travel, place.Y) - hip, -turn * Degree);
            return new(foot.X / legs, foot.Y / legs, lift, place.Z + turn);
        }

        static Vector2 Turned(Vector2 place, float angle)
        {
            var (sine, cosine) = MathF.SinCos(angle);
            return new(place.X * cosine + place.Y * sine, place.Y * cosine - place.X * sine);
        }
    }
}
