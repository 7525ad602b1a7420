using Quenvar.Media;

namespace Quenvar.Lirra.Effects;

/// <summary>What all particles of one kind have in common, from "effects.json". In metres and seconds; pairs are random ranges.</summary>
public sealed record ParticleRecord
{
    public required string Texture { get; init; }

    /// <summary>Painted when the book is read.</summary>
    internal ImageData Picture { get; set; } = null!;

    /// <summary>The steps in which it dissolves, from whole to nearly gone.</summary>
    internal ImageData[] Dissolving { get; set; } = [];

    public EffectLayer Layer { get; init; } = EffectLayer.Fight;

    /// <summary>Covers what is behind it instead of adding light, so that it also shows in front of a bright sky.</summary>
    public bool Covers { get; init; }
    public ParticleShape Shape { get; init; }
    public int Count { get; init; } = 1;

    /// <summary>When it appears, and how long it is there.</summary>
    public Vector2 Begin { get; init; }
    public Vector2 Life { get; init; } = new(.3f);

    /// <summary>Appears again and again until the effect is ended.</summary>
    public bool Loops { get; init; }

    /// <summary>Stays the same until the effect is ended.</summary>
    public bool Steady { get; init; }

    /// <summary>Where it starts: a place, and how far from it on each axis, in a box or on an ellipse.</summary>
    public Vector3 At { get; init; }
    public Vector3 Spread { get; init; }
    public bool Around { get; init; }

    /// <summary>It starts anywhere on the line of its effect, such as a blade.</summary>
    public bool Along { get; init; }

    /// <summary>Radians a second at which it circles on the ellipse of <see cref="Around"/>, evenly spaced from its kind.</summary>
    public float Orbit { get; init; }

    /// <summary>How far it rises and sinks while it circles.</summary>
    public float Bob { get; init; }

    /// <summary>A tail of so many pieces follows it on its circle.</summary>
    public int Tail { get; init; }

    /// <summary>Its flight: direction, scatter to all sides, distance, fall, and sideways sway.</summary>
    public Vector3 Aim { get; init; }
    public Vector2 Scatter { get; init; }
    public Vector2 Reach { get; init; }
    public float Drop { get; init; }
    public float Sway { get; init; }

    /// <summary>Half its width and height; a random factor; and a factor that changes from birth to death.</summary>
    public Vector2 Size { get; init; }
    public Vector2 Vary { get; init; } = Vector2.One;
    public Vector2 Grow { get; init; } = Vector2.One;
    public Vector2 Turn { get; init; }

    /// <summary>Its colours at birth and at death. If tinted, they are multiplied by the tint of the effect.</summary>
    public Vector3 Color { get; init; } = Vector3.One;
    public Vector3? Later { get; init; }
    public bool Tinted { get; init; }
    public float Alpha { get; init; } = 1;

    /// <summary>The part of its alpha that flickers like a fire.</summary>
    public float Pulse { get; init; }

    /// <summary>It comes and goes in patches instead of fading.</summary>
    public bool Dissolves { get; init; }

    /// <summary>The part of its life in which it appears.</summary>
    public float Rise { get; init; }
}

/// <summary>How a particle lies in space.</summary>
public enum ParticleShape
{
    /// <summary>Turned to the camera.</summary>
    Facing,

    /// <summary>Stretched along its flight.</summary>
    Flying,

    /// <summary>Flat on the ground.</summary>
    Lying,

    /// <summary>A jagged bolt from its place to its aim. The first size is how far it strays, the second its width.</summary>
    Beam,
}

/// <summary>One effect by name: its particles, and what it does to the camera.</summary>
public sealed record EffectRecord
{
    public ParticleRecord[] Particles { get; init; } = [];

    /// <summary>The name of an effect whose particles it has too. Scale and amount multiply the size and number of all.</summary>
    public string? Like { get; init; }
    public float Scale { get; init; } = 1;
    public float Amount { get; init; } = 1;

    /// <summary>How strongly the camera is shaken, in metres.</summary>
    public float Shake { get; init; }

    /// <summary>In an arena it lights the floor and the props around it.</summary>
    public bool CastsLight { get; init; }

    /// <summary>Replaces the tint that the effect is started with.</summary>
    public Vector3? Color { get; init; }

    /// <summary>Seconds until the last particle is gone.</summary>
    internal float Length { get; init; }

    /// <summary>The texture for the tails of circling particles.</summary>
    internal ImageData TailPicture { get; init; } = null!;
}
