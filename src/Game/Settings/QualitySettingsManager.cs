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

    public bool IsPassed(DeviceInfo device) => device.ProcessorCount >= ProcessorCount && Meets(device.ProcessorMHz, ProcessorFrequency)
        && device.MemoryMB >= SystemMemory && Meets(device.GraphicsMemoryMB, GraphicMemory);

    /// <summary>A figure that the system does not tell is good for Medium at most.</summary>
    bool Meets(int? figure, int least) => figure == null ? Quality <= QualityLevel.Medium : figure >= least;
}

/// <summary>Draws as well as the player wants, or until he has a wish, as well as his machine can.</summary>
public sealed class QualitySettingsManager : Singleton<QualitySettingsManager>
{
    static World World => World.Current;

    /// <summary>Takes the saved quality. The first start of all detects one and saves it, with a frame rate that suits it.</summary>
    public void Initialize()
    {
        var settings = SettingsManager.Instance;
        if (settings.GraphicQualityLevel == null && (settings.GraphicQualityLevel = GetAutoDetectQualityLevel()) > QualityLevel.Low)
            settings.FrameRate = SettingsManager.HighFrameRate;
        World.Quality = settings.GraphicQualityLevel.Value;
    }

    public static QualityLevel GetAutoDetectQualityLevel() =>
        ConfigsHelper.GetEnvironmentConfig<QualityRequirement[]>(GameEnvironment.Region, "QualityRequirementSettings")!
            .Where(requirement => requirement.IsPassed(World.Device))
            .Select(requirement => requirement.Quality).DefaultIfEmpty(QualityLevel.Low).Max();

    /// <summary>Asks the player, applies the level on a yes, and then tells the answer.</summary>
    public void Confirm(QualityLevel level, Action<bool> answered) =>
        LirraDialogHelper.ShowConfirmation("settings/dialog/quality/title".Get(), "settings/dialog/quality/text".Get(), isYes =>
        {
            if (isYes)
                ApplySettings(level);
            answered(isYes);
        });

    /// <summary>Another quality begins with a restart.</summary>
    public void ApplySettings(QualityLevel level)
    {
        if (level == World.Quality)
            return;
        SettingsManager.Instance.GraphicQualityLevel = World.Quality = level;
        GameRestart.RestartGame();
    }
}
