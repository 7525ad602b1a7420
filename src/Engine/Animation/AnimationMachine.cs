using System.Text.Json.Serialization;

namespace Quenvar.Engine;

/// <summary>The authored states of an <see cref="Animator"/>, with a clip for each, and the transitions between them.</summary>
public sealed class AnimationMachine
{
    [JsonPropertyName("start")] public string Start { get; init; } = "";
    [JsonPropertyName("states")] public Dictionary<string, AnimationClip> States { get; init; } = [];
    [JsonPropertyName("transitions")] public List<AnimationTransition> Transitions { get; init; } = [];
}

/// <summary>Starts a state when the clip of another one has ended.</summary>
public sealed class AnimationTransition
{
    [JsonPropertyName("from")] public string From { get; init; } = "";
    [JsonPropertyName("to")] public string To { get; init; } = "";
}

/// <summary>Moves one object and named ones below it. Each track is a list of keys: the time, then the values.</summary>
public sealed class AnimationClip
{
    [JsonPropertyName("seconds")] public float Seconds { get; init; }

    /// <summary>Without one, that of the clip above.</summary>
    [JsonPropertyName("ease"), JsonConverter(typeof(JsonStringEnumConverter<Ease>))] public Ease? Ease { get; init; }

    /// <summary>The offset from the place that the layout gives.</summary>
    [JsonPropertyName("position")] public float[][]? Position { get; init; }

    /// <summary>One value for both axes, or two.</summary>
    [JsonPropertyName("scale")] public float[][]? Scale { get; init; }
    [JsonPropertyName("rotation")] public float[][]? Rotation { get; init; }
    [JsonPropertyName("alpha")] public float[][]? Alpha { get; init; }

    /// <summary>Clips for objects below, by name or path.</summary>
    [JsonPropertyName("children")] public Dictionary<string, AnimationClip> Children { get; init; } = [];
}
