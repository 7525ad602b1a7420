using System.Text.Json;
using Quenvar.Json;

namespace Quenvar.Forge;

/// <summary>What a group of effects has in common: its loudness in LU, and the random difference in pitch between plays.</summary>
public sealed record EffectGroup
{
    public float Loud { get; init; }
    public float Pitch { get; init; }
    public bool Mono { get; init; }

    /// <summary>Lowers the music while it plays.</summary>
    public bool Presses { get; init; }
}

/// <summary>The reverb of a room: T60 is the seconds until it has fallen by 60 dB, Damp the highest undamped frequency in Hz.</summary>
sealed record SoundRoom
{
    public float Size { get; init; }
    public float T60 { get; init; }
    public float Damp { get; init; }
    public float Wet { get; init; }
    public float Pre { get; init; }
}

/// <summary>One sound of a recipe: its block, and the fields that the blocks and the makers read.</summary>
[Keys("block", "at", "times", "every", "step", "fade", "gain", "pan", "a", "h", "d", "f", "from", "to", "of", "ring", "hard", "beat",
    "drop", "fall", "q", "pass", "flutter", "depth", "grain", "wave", "voices", "detune", "cut", "open", "bright", "vowel", "vib", "size",
    "glide", "breath", "rough", "sag")]
public sealed class SoundLayer : Dictionary<string, JsonElement>;

/// <summary>One effect: layers of blocks, each a record of its own kind.</summary>
public sealed record EffectRecipe
{
    public string Group { get; init; } = "";

    /// <summary>A description.</summary>
    public string Is { get; init; } = "";
    public int Variants { get; init; } = 1;
    public float Trim { get; init; }
    public string? Room { get; init; }
    public float Drive { get; init; }

    /// <summary>The length of its loop in seconds; 0 for an effect that ends.</summary>
    public float Loop { get; init; }
    public SoundLayer[] Layers { get; init; } = [];
}

/// <summary>All authored effects.</summary>
sealed record EffectBook
{
    public Dictionary<string, EffectGroup> Groups { get; init; } = [];
    public Dictionary<string, SoundRoom> Rooms { get; init; } = [];
    public Dictionary<string, string> Aliases { get; init; } = [];
    public Dictionary<string, EffectRecipe> Effects { get; init; } = [];

    /// <summary>The expected measures of an effect: seconds until it has fallen by 40 dB, and the spectral centroid in Hz.</summary>
    public Dictionary<string, float[]> Measures { get; init; } = [];
}
