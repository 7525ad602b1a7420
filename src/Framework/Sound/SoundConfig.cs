using System.Text.Json.Serialization;
using Quenvar.Engine;

namespace Quenvar.Framework;

/// <summary>How the sounds of the game are grouped and limited.</summary>
public sealed record SoundConfig
{
    [JsonPropertyName("groups")] public SoundGroup[] Groups { get; init; } = [];
}

/// <summary>The sounds that share one volume setting.</summary>
public sealed record SoundGroup
{
    [JsonPropertyName("id")] public required SoundGroupID GroupID { get; init; }
    [JsonPropertyName("types")] public SoundType[] Types { get; init; } = [];
}

public sealed record SoundType
{
    [JsonPropertyName("id")] public required SoundTypeID TypeID { get; init; }

    /// <summary>How many of this type may play at once.</summary>
    [JsonPropertyName("max")] public int MaxClips { get; init => field = Math.Max(1, value); } = 1;
    [JsonPropertyName("mode")] public MaxClipMode MaxClipMode { get; init; }
    [JsonPropertyName("min_pitch")] public float MinPitch { get; init; } = 1;
    [JsonPropertyName("max_pitch")] public float MaxPitch { get; init; } = 1;

    public float GetRandomPitch() =>
        MinPitch == 0 && MaxPitch == 0 ? 1 : float.Lerp(MinPitch, MaxPitch, Random.Shared.NextSingle());
}

/// <summary>A sound as screens and fighters play it.</summary>
public sealed record SoundReference
{
    public SoundClip? Clip { get; init; }
    public required SoundTypeID SoundTypeID { get; init; }

    /// <summary>Has a position when it belongs to the opponent.</summary>
    public bool Is3D { get; init; }
    public float VolumeMultiplier { get; init; } = 1;

    /// <summary>Multiplies the random pitch of its type.</summary>
    public float Pitch { get; init; } = 1;
}
