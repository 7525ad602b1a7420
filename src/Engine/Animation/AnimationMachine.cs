using System.Text.Json.Serialization;

namespace Quenvar.Engine;

/// <summary>What an interface animator can show, as authored: states by name and what leads from one to another.</summary>
public sealed class AnimationMachine
{
    [JsonPropertyName("start")] public string Start { get; init; } = "";
    [JsonPropertyName("states")] public Dictionary<string, AnimationClip> States { get; init; } = [];
    [JsonPropertyName("transitions")] public List<AnimationTransition> Transitions { get; init; } = [];
}

/// <summary>Leads into a state when a trigger is set, a bool has a value, or the state before it has ended.</summary>
public sealed class AnimationTransition
{
    /// <summary>Empty leads there from every state.</summary>
    [JsonPropertyName("from")] public string From { get; init; } = "";
    [JsonPropertyName("to")] public string To { get; init; } = "";
    [JsonPropertyName("trigger")] public string Trigger { get; init; } = "";
    [JsonPropertyName("bool")] public string Bool { get; init; } = "";
    [JsonPropertyName("is")] public bool Is { get; init; } = true;
    [JsonPropertyName("blend")] public float Blend { get; init; }
}

/// <summary>Moves one object and named ones below it. Each track is a list of keys: the time, then the values.</summary>
public sealed class AnimationClip
{
    [JsonPropertyName("seconds")] public float Seconds { get; init; }
    [JsonPropertyName("loop")] public bool Loop { get; init; }
    [JsonPropertyName("ease")] public string EaseName { get; init; } = "";

    /// <summary>Distance from where the layout puts it.</summary>
    [JsonPropertyName("position")] public float[][]? Position { get; init; }

    /// <summary>One value for both axes, or two.</summary>
    [JsonPropertyName("scale")] public float[][]? Scale { get; init; }
    [JsonPropertyName("rotation")] public float[][]? Rotation { get; init; }
    [JsonPropertyName("alpha")] public float[][]? Alpha { get; init; }

    /// <summary>Red, green, blue and alpha, each 0 to 1.</summary>
    [JsonPropertyName("colour")] public float[][]? Colour { get; init; }

    /// <summary>Names that are reported when their time is reached.</summary>
    [JsonPropertyName("events")] public Dictionary<string, float> Events { get; init; } = [];

    /// <summary>The same for objects below, by name or path.</summary>
    [JsonPropertyName("children")] public Dictionary<string, AnimationClip> Children { get; init; } = [];

    [JsonIgnore] public Ease Ease => Enum.TryParse<Ease>(EaseName, ignoreCase: true, out var ease) ? ease : Ease.Linear;
}
