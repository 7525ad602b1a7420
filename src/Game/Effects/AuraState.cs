namespace Quenvar.Lirra.Effects;

/// <summary>Which parts of a fighter a glow lies on.</summary>
public enum BuffSetType { Everything, WeaponBuff, ArmorBuff, None }

/// <summary>
/// The look of a status, a perk or a moment of a move, from "fx/auras.json": a glow, and effects that follow the fighter.
/// Curves are pairs of seconds and value; the last value stays until the aura is hidden.
/// </summary>
public sealed record AuraState
{
    /// <summary>The values of the status effect types that show it.</summary>
    public string[] Statuses { get; init; } = [];

    public BuffSetType BuffSet { get; init; } = BuffSetType.None;
    public Vector3 Color { get; init; } = Vector3.One;
    public float Fill { get; init; } = .3f;

    /// <summary>Bands per second; negative ones move down.</summary>
    public float TimeSpeed { get; init; } = 1;
    public bool IsVerticalGradient { get; init; } = true;

    /// <summary>1 is no effect, 0 the full one.</summary>
    public Vector2[] DriverCurve { get; init; } = [new(0, 1), new(.12f, 0), new(.7f, .2f)];
    public Vector2[] RimPow { get; init; } = [new(0, .6f), new(.7f, 2)];
    public Vector2[] RimBrightness { get; init; } = [new(0, 1.4f), new(.7f, 1)];

    /// <summary>How many times faster than others it fades.</summary>
    public float FadeFactor { get; init; } = 1;

    /// <summary>A hit ends it, or hides it for a moment if it has no time limit.</summary>
    public bool HideOnGetHit { get; init; } = true;

    /// <summary>The time to which its curves rewind when it is shown again while it plays.</summary>
    public float ReplayTimeStamp { get; init; } = .12f;

    /// <summary>Whether its effects restart when it is shown again while it plays.</summary>
    public bool HideFXOnReplay { get; init; }

    /// <summary>Of glows on the same part, the one with the highest priority shows; of equal ones the latest.</summary>
    public int Priority { get; init; }

    public EffectPlacement[] Templates { get; init; } = [];

    /// <summary>Names of the auras that start and end with it.</summary>
    public string[] Children { get; init; } = [];

    internal bool Covers(GlowSlot slot) => BuffSet switch
    {
        BuffSetType.WeaponBuff => slot == GlowSlot.Weapon,
        BuffSetType.ArmorBuff => slot == GlowSlot.Armor,
        _ => BuffSet == BuffSetType.Everything,
    };

    internal SurfaceGlow GlowAt(float time, float age) => new(Color, 1 - Evaluate(DriverCurve, time), Fill,
        Evaluate(RimPow, time), Evaluate(RimBrightness, time), age * TimeSpeed, IsVerticalGradient);

    /// <summary>The time of the last key of its curves, in seconds.</summary>
    internal float Length => Math.Max(DriverCurve[^1].X, Math.Max(RimPow[^1].X, RimBrightness[^1].X));

    static float Evaluate(Vector2[] keys, float time)
    {
        for (var i = 1; i < keys.Length; i++)
            if (time < keys[i].X)
                return float.Lerp(keys[i - 1].Y, keys[i].Y, Ease.InOut.At((time - keys[i - 1].X) / (keys[i].X - keys[i - 1].X)));
        return keys[^1].Y;
    }
}

/// <summary>An effect and the points of a fighter at which it appears, once at each.</summary>
public record EffectPlacement
{
    public string? Effect { get; init; }
    public FXTarget[] Targets { get; init; } = [FXTarget.Root];

    /// <summary>Where the line ends over which the effect's "along" particles are spread.</summary>
    public FXTarget? To { get; init; }
    public float Scale { get; init; } = 1;

    /// <summary>By default the colour of the aura, or in a move that of the arena's dust.</summary>
    public Vector3? Tint { get; init; }

    /// <summary>On the ground below the point.</summary>
    public bool OnTheGround { get; init; }
}
