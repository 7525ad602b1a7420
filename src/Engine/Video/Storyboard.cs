using System.Text.Json.Serialization;

namespace Quenvar.Engine;

/// <summary>A film as authored: pictures one after another, over one sound.</summary>
public sealed class Storyboard
{
    [JsonPropertyName("sound")] public string Sound { get; init; } = "";
    [JsonPropertyName("shots")] public List<StoryboardShot> Shots { get; init; } = [];
}

/// <summary>One picture, and how the view moves over it.</summary>
public sealed class StoryboardShot
{
    /// <summary>Empty for a shot that shows what lies under the film.</summary>
    [JsonPropertyName("picture")] public string Picture { get; init; } = "";
    [JsonPropertyName("seconds")] public float Seconds { get; init; }

    /// <summary>The seconds of the fade from the picture before it.</summary>
    [JsonPropertyName("fade")] public float Fade { get; init; }

    /// <summary>The point of the picture in the middle of the view, 0 to 1 from the lower left, and the enlargement.</summary>
    [JsonPropertyName("from")] public float[] From { get; init; } = [0.5f, 0.5f, 1];
    [JsonPropertyName("to")] public float[]? To { get; init; }
}
