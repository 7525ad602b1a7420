using System.Text.Json.Serialization;
using Quenvar.Json;

namespace Quenvar.Lirra.Sound;

/// <summary>How the game mixes its sounds: "content/sound/settings.json".</summary>
sealed record SoundSettings
{
    public static SoundSettings Current { get; } = AuthoredFile.Read<SoundSettings>(ContentFiles.PathOf("sound/settings.json"));

    [JsonPropertyName("config")] public SoundConfig Config { get; init; } = new();

    /// <summary>The type of a sound by its category, its clip or the group of its effect: the first that is named counts.</summary>
    [JsonPropertyName("types")] public Dictionary<string, SoundTypeID> Types { get; init; } = [];
    [JsonPropertyName("fades")] public Dictionary<string, FadeVolumeConfig> Fades { get; init; } = [];

    /// <summary>What is heard from an arena's effects, by their names.</summary>
    [JsonPropertyName("sources")] public Dictionary<string, string> Sources { get; init; } = [];
}

/// <summary>How long a fade takes, and to which volume.</summary>
public sealed record FadeVolumeConfig
{
    [JsonPropertyName("time")] public float FadingTime { get; init; }
    [JsonPropertyName("volume")] public float FadingVolumeMultiplier { get; init; }
}

/// <summary>The fades that screens and fights share.</summary>
public static class SoundFadeVolume
{
    public static FadeVolumeConfig DefaultConfig => GetConfig("DefaultFadeVolumeConfig");
    public static FadeVolumeConfig BattleConfig => GetConfig("BattleFadeVolumeConfig");
    public static FadeVolumeConfig LootboxAmbientConfig => GetConfig("LootboxAmbientFadeConfig");

    /// <summary>A fade without an entry is a cut.</summary>
    public static FadeVolumeConfig GetConfig(string configName) => SoundSettings.Current.Fades.GetValueOrDefault(configName) ?? new();
}
