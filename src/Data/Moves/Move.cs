namespace Quenvar.Lirra.Data;

/// <summary>
/// The timing of one animation state of one weapon, from which both the curves of the fight and the animations are made. Whole
/// milliseconds; reach and steps in arena units, steps forward are positive.
/// </summary>
public sealed record Move
{
    /// <summary>"Long Sword", "Sword and Shield", "Great Weapon", or "Any" for what all three share.</summary>
    [JsonPropertyName("weapon_class")] public string WeaponClass { get; init; } = "Any";

    /// <summary>The card action or animation state.</summary>
    [JsonPropertyName("action")] public string Action { get; init; } = "";

    [JsonIgnore]
    public AnimationState State =>
        Enum.TryParse<AnimationState>(Action, out var state) ? state :
        CardAttackType.Members!.FirstOrDefault(type => type.Value == Action)?.AnimationState ??
        CardSupportType.Members!.FirstOrDefault(type => type.Value == Action)?.AnimationState ??
        throw new FormatException($"Move without animation state: {Action}");

    /// <summary>For reactions: how hard the hit was (a name of HitStrength); the times hold for every direction.</summary>
    [JsonPropertyName("strength")] public string? Strength { get; init; }

    [JsonPropertyName("length")] public int Length { get; init; }

    /// <summary>When each hit lands.</summary>
    [JsonPropertyName("hits")] public int[] Hits { get; init; } = [];
    [JsonPropertyName("range")] public decimal Range { get; init; }
    [JsonPropertyName("direction")] public string? Direction { get; init; }

    /// <summary>The distance travelled during the whole move.</summary>
    [JsonPropertyName("step")] public decimal Step { get; init; }

    /// <summary>Replaces <see cref="Step"/> when the state is entered with one of these directions (names of HitDirection).</summary>
    [JsonPropertyName("step_by_direction")] public Dictionary<string, decimal> StepByDirection { get; init; } = [];

    /// <summary>Pairs of a time of the move and its speed in percent there; 100 outside them. All other times are before this.</summary>
    [JsonPropertyName("speed")] public int[][] Speed { get; init; } = [];

    /// <summary>The start and the end of the time in which a defence is active.</summary>
    [JsonPropertyName("active")] public int[] Active { get; init; } = [];

    /// <summary>When a support card takes effect.</summary>
    [JsonPropertyName("activate")] public int? Activate { get; init; }
    [JsonPropertyName("midpoint")] public int? Midpoint { get; init; }
    [JsonPropertyName("counter_hit")] public int? CounterHit { get; init; }
    [JsonPropertyName("kick")] public int? Kick { get; init; }
    [JsonPropertyName("grab")] public int? Grab { get; init; }

    /// <summary>The start and the end of the time in which both feet are off the ground.</summary>
    [JsonPropertyName("jump")] public int[] Jump { get; init; } = [];

    /// <summary>The start and the end of the time in which the weapon stays in place while the hand moves on.</summary>
    [JsonPropertyName("weapon_freeze")] public int[] WeaponFreeze { get; init; } = [];

    /// <summary>The sound of each swing, where it is not the weapon's common one.</summary>
    [JsonPropertyName("swing")] public string? Swing { get; init; }

    /// <summary>The sounds besides steps, swings and hits.</summary>
    [JsonPropertyName("sounds")] public MoveSound[] Sounds { get; init; } = [];

    /// <summary>The sound that plays when the state is left, at its end or earlier.</summary>
    [JsonPropertyName("end_sound")] public string? EndSound { get; init; }

    /// <summary>The state repeats until another follows; the part before the defence is active is played once.</summary>
    [JsonPropertyName("loops")] public bool Loops { get; init; }

    /// <summary>All moves of a content folder, or of the one that ships with the program.</summary>
    public static Move[] ReadAll(string? contentFolder = null) =>
        AuthoredFile.Read<Move[]>(Path.Combine(contentFolder ?? ContentFiles.Folder, "data", "moves.json"));
}

/// <summary>A sound of the catalogue at a moment of a move.</summary>
public sealed record MoveSound
{
    [JsonPropertyName("at")] public int At { get; init; }
    [JsonPropertyName("sound")] public string Sound { get; init; } = "";

    /// <summary>A value of 0 or less reads as 1.</summary>
    [JsonPropertyName("volume")] public float VolumeMultiplier { get => field > 0 ? field : 1; init; }
    [JsonPropertyName("stop_on_interrupted")] public bool StopOnInterrupted { get; init; }
}
