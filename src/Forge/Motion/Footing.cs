using System.Numerics;

namespace Quenvar.Forge;

/// <summary>
/// Keeps the feet in place while the body moves, leans or turns over them, and takes a step when the pose wants a foot
/// elsewhere. So no foot slides, however far the rules push a fighter.
/// </summary>
sealed class Footing(float legs)
{
    const float StepTime = .11f;

    /// <summary>How far a foot may be from its pose before it steps, and before it steps although the other one is in the air.</summary>
    const float StepDistance = .07f, UrgentDistance = .34f;

    /// <summary>The largest tilt of the whole body, in degrees, at which it still stands on its feet.</summary>
    public const float Upright = .5f;
    const float Degree = MathF.PI / 180;

    Foot right, left;
    bool stands;

    /// <summary>Forgets the places of the feet, after the fighter was put somewhere else.</summary>
    public void Reset() => stands = false;

    /// <param name="pose">The pose whose feet are corrected.</param>
    /// <param name="soon">The pose at the end of a step that begins now.</param>
    /// <param name="travel">The distance that the fighter has moved along its own forward axis.</param>
    /// <param name="speed">The speed of that movement, in metres per second.</param>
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
            var offset = aim - foot.At;
            var far = new Vector2(offset.X, offset.Y).Length() + MathF.Abs(offset.Z) / 260;
            if (foot.Step <= 0 && far > StepDistance && (other.Step <= 0 || far > UrgentDistance))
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

    /// <summary>A foot on the ground. Places are x, z and yaw; Away is the difference to the place in the pose.</summary>
    struct Foot
    {
        public Vector3 At, From, To, Away;
        public float Step;
    }

    /// <summary>Converts between the feet of a pose, which turn with the body, and places on the ground.</summary>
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
