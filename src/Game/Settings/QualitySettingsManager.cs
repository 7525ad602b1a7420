using System.Text.Json.Serialization;
using Quenvar.Build;
using Quenvar.Configs;

namespace Quenvar.Lirra.SettingsManagement;

/// <summary>What a machine must have for a quality; memory in MB, the processor's speed in MHz.</summary>
sealed record QualityRequirement
{
    [JsonConverter(typeof(JsonStringEnumConverter<QualityLevel>))]
    public QualityLevel Quality { get; init; }
    public int ProcessorCount { get; init; }
    public int ProcessorFrequency { get; init; }
    public int SystemMemory { get; init; }
    public int GraphicMemory { get; init; }

    public bool IsPassed(DeviceInfo device) => device.ProcessorCount >= ProcessorCount && device.ProcessorMHz >= ProcessorFrequency
        && device.MemoryMB >= SystemMemory && device.GraphicsMemoryMB >= GraphicMemory;
}

/// <summary>Draws as well as the player wants, or until he has a wish, as well as his machine can.</summary>
public sealed class QualitySettingsManager : Singleton<QualitySettingsManager>
{
    static World World => World.Current;

    /// <summary>Takes the saved quality. The first start of all finds one and saves it.</summary>
    public void Initialize() => World.Quality = SettingsManager.Instance.GraphicQualityLevel ??= GetAutoDetectQualityLevel();

    public static QualityLevel GetAutoDetectQualityLevel() =>
        ConfigsHelper.GetEnvironmentConfig<QualityRequirement[]>(GameEnvironment.Region, "QualityRequirementSettings")!
            .Where(requirement => requirement.IsPassed(World.Device)).Select(requirement => requirement.Quality).DefaultIfEmpty(QualityLevel.Low).Max();

    /// <summary>Another quality begins with a restart.</summary>
    public void ApplySettings(QualityLevel level)
    {
        if (level == World.Quality)
            return;
        SettingsManager.Instance.GraphicQualityLevel = World.Quality = level;
        GameRestart.RestartGame();
    }
}
