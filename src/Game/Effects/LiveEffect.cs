using Quenvar.Media;

namespace Quenvar.Lirra.Effects;

/// <summary>
/// An effect that has been started. Every particle is computed from the seed and the time alone, so no state of particles is stored,
/// and equal starts look the same.
/// </summary>
public sealed class LiveEffect
{
    /// <summary>Seconds in which lasting particles fade in and out.</summary>
    const float Arrival = .15f, Departure = .3f;

    const float TailGap = .035f;

    /// <summary>The number of straight pieces of a beam, and how many times per second it changes its shape.</summary>
    const int BeamPieces = 8, BeamFlicker = 14;

    EffectRecord record = null!;
    uint seed;
    float time, endTime;

    /// <summary>The position of its centre; the owner may move it.</summary>
    public Vector3 At { get; set; }

    /// <summary>The other end of its line, for particles that start along one.</summary>
    public Vector3 To { get; set; }
    public float Scale { get; set; } = 1;

    /// <summary>If set, it determines <see cref="At"/> and <see cref="To"/> in each frame.</summary>
    internal EffectAnchor? Anchor { get; set; }

    /// <summary>1 when its owner looks to the right, -1 to the left.</summary>
    public float Facing { get; set; } = 1;
    public Vector3 Tint { get; set; } = Vector3.One;

    /// <summary>Belongs to the scenery, and goes on while the fight is paused.</summary>
    public bool IsScenery { get; set; }

    /// <summary>A caller holds it to end it later, so it must not be reused.</summary>
    internal bool IsKept { get; private set; }
    internal bool IsOver => time > endTime + record.Length;

    internal void Start(EffectRecord effect, uint number, Vector3 at, float facing, Vector3 tint, bool stays)
    {
        record = effect;
        seed = number;
        At = at;
        Facing = facing;
        Tint = tint;
        IsScenery = false;
        time = 0;
        endTime = stays ? float.MaxValue : 0;
        IsKept = stays;
        To = at;
    }

    /// <summary>Starts no new particles after the given seconds; existing ones live on to their end.</summary>
    public void End(float after = 0) => endTime = Math.Min(endTime, time + after);

    internal void Advance(float seconds) => time += seconds;

    internal void Draw(EffectBatch batch, EffectLayer layer)
    {
        if (Anchor is { Owner.IsShown: false })
            return;
        (At, To) = Anchor?.Locate() ?? (At, To);
        for (var kind = 0; kind < record.Particles.Length; kind++)
        {
            var particle = record.Particles[kind];
            if (particle.Layer != layer)
                continue;
            var count = (int)MathF.Ceiling(particle.Count * record.Amount);
            for (var i = 0; i < count; i++)
                Draw(batch, particle, new Dice(seed + (uint)(kind * 7919 + i)), MathF.Tau * i / count);
        }
    }

    /// <param name="slot">Its angle among those of its kind, if they circle.</param>
    void Draw(EffectBatch batch, ParticleRecord particle, Dice dice, float slot)
    {
        var age = GetAge(particle, ref dice);
        if (age is < 0 or >= 1)
            return;

        var place = particle.At + (particle.Orbit == 0 ? Offset(particle, ref dice) : Circle(particle, slot, time));
        var angle = dice.Next() * MathF.Tau;
        var aim = particle.Aim + new Vector3(MathF.Cos(angle) * particle.Scatter.X, MathF.Sin(angle) * particle.Scatter.Y, 0);
        var far = dice.Next();
        var reach = float.Lerp(particle.Reach.X, particle.Reach.Y, far * far);
        var flown = particle.Shape == ParticleShape.Beam ? 0 : reach * (particle.Loops ? age : 1 - (1 - age) * (1 - age) * (1 - age));
        place += aim * flown - Vector3.UnitY * (particle.Drop * flown * (flown + age));
        place.X += particle.Sway * MathF.Sin(angle + 5 * age);

        var scale = record.Scale * Scale * new Vector3(Facing, 1, 1);
        var size = particle.Size * (scale.Y * dice.Between(particle.Vary) * float.Lerp(particle.Grow.X, particle.Grow.Y, age));
        var fade = GetFade(particle, age);
        var picture = particle.Dissolves ? particle.Dissolving[(int)((1 - fade) * (particle.Dissolving.Length - 1))] : particle.Picture;
        var color = GetColor(particle, age, particle.Dissolves ? 1 : fade);
        var at = (particle.Along ? Vector3.Lerp(At, To, dice.Next()) : At) + place * scale;
        var blend = particle.Covers ? EffectBlend.Cover : EffectBlend.Add;
        if (particle.Tail > 0)
            DrawTail(batch, particle, slot, at, scale, size.Y, color, blend);
        switch (particle.Shape)
        {
            case ParticleShape.Flying:
                var direction = aim * new Vector3(Facing, 1, 1) - Vector3.UnitY * (2 * particle.Drop * flown);
                if (direction.LengthSquared() > 1e-6f)
                    batch.Streak(picture, at, Vector3.Normalize(direction) * size.X, size.Y, color, blend);
                break;
            case ParticleShape.Lying:
                // On the ground, however high its owner's middle is.
                batch.Disc(picture, at with { Y = particle.At.Y }, size, color, blend);
                break;
            case ParticleShape.Beam:
                var end = At + (particle.At + aim * reach) * scale;
                DrawBeam(batch, picture, at, end, size, color, blend, dice.Again((uint)(time * BeamFlicker)));
                break;
            default:
                batch.Sprite(picture, at, size, color, blend, dice.Between(particle.Turn) * Facing);
                break;
        }
    }

    /// <summary>The part of its life that is over. Outside 0 to 1 the particle does not show.</summary>
    float GetAge(ParticleRecord particle, ref Dice dice)
    {
        var begin = dice.Between(particle.Begin);
        var life = dice.Between(particle.Life);
        var age = (time - begin) / life;
        if (particle.Loops)
        {
            // Each particle begins at its own age, and each loop draws new random values.
            age += dice.Next();
            var round = MathF.Floor(age);
            age -= round;
            if (time - age * life > endTime)
                return 1;
            dice = dice.Again((uint)round);
        }
        return !particle.Steady ? age : time < endTime ? 0 : (time - endTime) / Departure;
    }

    float GetFade(ParticleRecord particle, float age)
    {
        var fade = age < particle.Rise ? age / particle.Rise : 1 - MathF.Pow((age - particle.Rise) / (1 - particle.Rise), 2);
        return particle.Loops || particle.Steady ? fade * Math.Min(1, time / Arrival) : fade;
    }

    Vector4 GetColor(ParticleRecord particle, float age, float alpha)
    {
        var color = Vector3.Lerp(particle.Color, particle.Later ?? particle.Color, age);
        if (particle.Tinted)
            color *= record.Color ?? Tint;
        return new(color, particle.Alpha * alpha * Flicker.At(time, At.X, particle.Pulse));
    }

    /// <summary>A band along the circle, through the places where the particle has just been.</summary>
    void DrawTail(
        EffectBatch batch, ParticleRecord particle, float slot, Vector3 at, Vector3 scale, float width, Vector4 color, EffectBlend blend)
    {
        Span<(Vector3, Vector3)> pairs = stackalloc (Vector3, Vector3)[particle.Tail + 1];
        var middle = at - Circle(particle, slot, time) * scale;
        for (var i = 0; i < pairs.Length; i++)
        {
            var point = middle + Circle(particle, slot, time - (particle.Tail - i) * TailGap) * scale;
            var half = batch.Up * (width * i / particle.Tail);
            pairs[i] = (point + half, point - half);
        }
        batch.Strip(record.TailPicture, pairs, color, blend);
    }

    static void DrawBeam(
        EffectBatch batch, ImageData picture, Vector3 from, Vector3 to, Vector2 size, Vector4 color, EffectBlend blend, Dice dice)
    {
        var side = Vector3.Normalize(Vector3.Cross(to - from, batch.Camera.Forward));
        Span<(Vector3, Vector3)> pairs = stackalloc (Vector3, Vector3)[BeamPieces + 1];
        for (var i = 0; i <= BeamPieces; i++)
        {
            var share = i / (float)BeamPieces;
            var point = Vector3.Lerp(from, to, share) + side * (size.X * (2 * dice.Next() - 1) * MathF.Sin(MathF.PI * share));
            var half = side * (size.Y * (1 - .6f * share));
            pairs[i] = (point + half, point - half);
        }
        batch.Strip(picture, pairs, color, blend);
    }

    static Vector3 Circle(ParticleRecord particle, float slot, float time)
    {
        var angle = slot + particle.Orbit * time;
        var (sin, cos) = MathF.SinCos(angle);
        return new(cos * particle.Spread.X, particle.Bob * MathF.Sin(.618f * angle + 3 * slot), sin * particle.Spread.Z);
    }

    static Vector3 Offset(ParticleRecord particle, ref Dice dice)
    {
        if (!particle.Around)
            return new Vector3(dice.Next() * 2 - 1, dice.Next() * 2 - 1, dice.Next() * 2 - 1) * particle.Spread;
        var (sin, cos) = MathF.SinCos(dice.Next() * MathF.Tau);
        return new Vector3(cos, dice.Next() * 2 - 1, sin) * particle.Spread;
    }

    /// <summary>Random numbers that are the same for the same seed.</summary>
    struct Dice(uint seed)
    {
        uint state = seed * 747796405u + 2891336453u;

        public float Next()
        {
            state = state * 747796405u + 2891336453u;
            var word = ((state >> (int)((state >> 28) + 4)) ^ state) * 277803737u;
            return ((word >> 22) ^ word) / (float)uint.MaxValue;
        }

        public float Between(Vector2 range) => range.X == range.Y ? range.X : float.Lerp(range.X, range.Y, Next());
        public readonly Dice Again(uint round) => new(state + round * 2654435761u);
    }
}

/// <summary>The unsteady brightness of a flame, shared by its glow and by the light that it throws.</summary>
static class Flicker
{
    /// <param name="phase">Tells one flame from another.</param>
    /// <param name="amount">0 for a steady 1.</param>
    public static float At(float time, float phase, float amount) =>
        amount == 0 ? 1 : 1 + amount * (.6f * MathF.Sin(7.3f * time + phase) + .4f * MathF.Sin(12.7f * time + 2 * phase));
}
