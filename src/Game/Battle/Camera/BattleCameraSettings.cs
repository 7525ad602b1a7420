using System.Text.Json.Serialization;

namespace Quenvar.Lirra.BattleUI;

/// <summary>How a fight is framed, by the weapon of the fighter on the left; from "look/cameras.json".</summary>
public sealed class BattleCameraSettings
{
    [JsonPropertyName("wiggle")] public float CameraWigglingAmplitude { get; init; }
    [JsonPropertyName("wiggleSpeed")] public float CameraWigglingSpeed { get; init; }
    [JsonPropertyName("nearest")] public BattleCameraSettingsData NearestSettings { get; init; } = new();
    [JsonPropertyName("farthest")] public BattleCameraSettingsData FarthestSettings { get; init; } = new();
}

/// <summary>The framing at one distance of the fighters. Values in between are interpolated.</summary>
public sealed class BattleCameraSettingsData
{
    [JsonPropertyName("distance")] public float Distance { get; init; }
    [JsonPropertyName("fov")] public float FOV { get; init; }

    /// <summary>From the middle between the fighters: towards the viewer, up, and to the right.</summary>
    [JsonPropertyName("lookAt")] public float[] LookAtOffset { get; init; } = [0, 0, 0];

    /// <summary>The same for the camera itself, from the fighter on the left.</summary>
    [JsonPropertyName("camera")] public float[] CameraOffset { get; init; } = [0, 0, 0];
}

/// <summary>One framing for each weapon set; "default" for the others.</summary>
public sealed class BattleCameras : Dictionary<string, BattleCameraSettings>
{
    public BattleCameraSettings Find(AnimationWeaponSet weapon) =>
        GetValueOrDefault(weapon.ToString()) ?? GetValueOrDefault("default") ?? new();

    BattleCameraSettings? GetValueOrDefault(string name) => TryGetValue(name, out var found) ? found : null;
}
