using Quenvar.Engine;

namespace Quenvar.Utilities.Performance;

/// <summary>Deactivates its object when the player has chosen a lower quality.</summary>
public sealed class ApplyQualitySettings : Component
{
    public QualityLevel EnableOnSettings { get; set; }

    /// <summary>Shows the object at this one level, and at no higher one either.</summary>
    public bool ExactSettingsOnly { get; set; }

    protected override void OnStart()
    {
        if (ExactSettingsOnly)
            Object.SetActive(World.Quality == EnableOnSettings);
        else if (World.Quality < EnableOnSettings)
            Object.SetActive(false);
    }
}
