using System.Text.Json.Serialization;
using Quenvar.Build;
using Quenvar.Configs;

namespace Quenvar.Lirra.SettingsManagement;

/// <summary>The hardware that a quality level requires. Memory in MB, processor frequency in MHz.</summary>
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

    /// <summary>A value that the system does not report is enough for Medium at most.</summary>
    bool Meets(int? value, int minimum) => value == null ? Quality <= QualityLevel.Medium : value >= minimum;
}

/// <summary>Applies the graphics quality that the player has chosen, or by default the best one for his machine.</summary>
public sealed class QualitySettingsManager : Singleton<QualitySettingsManager>
{
    static World World => World.Current;

    /// <summary>Applies the saved quality. The very first start detects one, and saves it.</summary>
    public void Initialize()
    {
        var settings = SettingsManager.Instance;
        World.Quality = settings.GraphicQualityLevel ??= GetAutoDetectQualityLevel();
        // The default is for slow machines. On others, fights run at the rate of the menus until the player chooses.
        if (World.Quality > QualityLevel.Low)
            settings.FrameRate = settings.MenuFrameRate;
    }

    public static QualityLevel GetAutoDetectQualityLevel() =>
        ConfigsHelper.GetEnvironmentConfig<QualityRequirement[]>(GameEnvironment.Region, "QualityRequirementSettings")!
            .Where(requirement => requirement.IsPassed(World.Device))
            .Select(requirement => requirement.Quality).DefaultIfEmpty(QualityLevel.Low).Max();

    /// <summary>Asks the player, applies the level on a yes, and then passes on the answer.</summary>
    public void Confirm(QualityLevel level, Action<bool> answered) =>
        LirraDialogHelper.ShowConfirmation("settings/dialog/quality/title".Get(), "settings/dialog/quality/text".Get(), isYes =>
        {
            if (isYes)
                ApplySettings(level);
            answered(isYes);
        });

    /// <summary>Saves another quality and restarts the game.</summary>
    public void ApplySettings(QualityLevel level)
    {
        if (level == World.Quality)
            return;
        SettingsManager.Instance.GraphicQualityLevel = World.Quality = level;
        GameRestart.RestartGame();
    }
}
