using System.Text.Json;

namespace Quenvar.Forge;

/// <summary>How a group of effects sounds beside the others: its loudness in LU, and by how much each play may differ in pitch.</summary>
public sealed record EffectGroup
{
    public float Loud { get; init; }
    public float Pitch { get; init; }
    public bool Mono { get; init; }

    /// <summary>Music gives way to it.</summary>
    public bool Presses { get; init; }
}

/// <summary>A space around a sound: seconds until it is 60 dB down, Hz above which it swallows.</summary>
sealed record SoundRoom
{
    public float Size { get; init; }
    public float T60 { get; init; }
    public float Damp { get; init; }
    public float Wet { get; init; }
    public float Pre { get; init; }
}

/// <summary>One effect: layers of blocks, each a record of its own kind.</summary>
public sealed record EffectRecipe
{
    public string Group { get; init; } = "";

    /// <summary>What it stands for.</summary>
    public string Is { get; init; } = "";
    public int Variants { get; init; } = 1;
    public float Trim { get; init; }
    public string? Room { get; init; }
    public float Drive { get; init; }

    /// <summary>Seconds after which it begins again; 0 for one that ends.</summary>
    public float Loop { get; init; }
    public Dictionary<string, JsonElement>[] Layers { get; init; } = [];

    /// <summary>Seconds until it is at its height.</summary>
    public float Rise => Layers[0].TryGetValue("a", out var rise) && rise.ValueKind == JsonValueKind.Number ? rise.GetSingle() : 0;
}

/// <summary>All authored effects.</summary>
sealed record EffectBook
{
    public Dictionary<string, EffectGroup> Groups { get; init; } = [];
    public Dictionary<string, SoundRoom> Rooms { get; init; } = [];
    public Dictionary<string, string> Aliases { get; init; } = [];
    public Dictionary<string, EffectRecipe> Effects { get; init; } = [];

    /// <summary>What an effect must measure: seconds until it is 40 dB down, and the centre of its frequencies in Hz.</summary>
    public Dictionary<string, float[]> Measures { get; init; } = [];
}
