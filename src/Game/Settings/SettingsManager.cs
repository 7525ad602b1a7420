namespace Quenvar.Lirra.SettingsManagement;

/// <summary>Whether the player was asked to rate the game. With AutoShow he is asked at the next visit to the main menu.</summary>
public enum RateUsPopupState { None, AutoShow, AlreadyShow }

/// <summary>The player's settings on this machine. Every change is saved at once.</summary>
public sealed class SettingsManager : Singleton<SettingsManager>
{
    const string backgroundKey = "background", backgroundVolumeKey = "background_volume", effectVolumeKey = "effect_volume",
        graphicQualityLevelKey = "graphic_quality", frameRateLevelKey = "framerate_value", showBloodVFXKey = "show_blood_vfx",
        RateUsKey = "showRateUsPopup";
    const float defaultVolume = 1;

    public const int LowFrameRate = 30, HighFrameRate = 60;

    /// <summary>Null until it was chosen or detected.</summary>
    public QualityLevel? GraphicQualityLevel
    {
        get => Preferences.HasKey(graphicQualityLevelKey)
            ? (QualityLevel)Math.Clamp(Preferences.GetInt(graphicQualityLevelKey), 0, (int)QualityLevel.High) : null;
        set => Store(graphicQualityLevelKey, (int)value!);
    }

    /// <summary>The target frame rate of every fight.</summary>
    public int FrameRate { get => Preferences.GetInt(frameRateLevelKey, LowFrameRate); set => Store(frameRateLevelKey, value); }

    /// <summary>The menus run at the high rate until one is saved.</summary>
    public int MenuFrameRate => Preferences.GetInt(frameRateLevelKey, HighFrameRate);

    public bool ShowBloodVFX { get => Preferences.GetInt(showBloodVFXKey, 1) != 0; set => Store(showBloodVFXKey, value ? 1 : 0); }

    public RateUsPopupState RateUsState { get => (RateUsPopupState)Preferences.GetInt(RateUsKey); set => Store(RateUsKey, (int)value); }

    /// <summary>The arena of the main menu, which the title shows too.</summary>
    public string GetBackground(string defaultValue) => Preferences.GetString(backgroundKey, defaultValue);

    public void SetBackground(string background)
    {
        Preferences.SetString(backgroundKey, background);
        Preferences.Save();
    }

    public float BackgroundVolume => Preferences.GetFloat(backgroundVolumeKey, defaultVolume);
    public float EffectVolume => Preferences.GetFloat(effectVolumeKey, defaultVolume);

    public void SaveVolume(float backgroundVolume, float effectVolume)
    {
        Preferences.SetFloat(backgroundVolumeKey, backgroundVolume);
        Preferences.SetFloat(effectVolumeKey, effectVolume);
        Preferences.Save();
    }

    /// <summary>Applies the saved volumes of music and effects.</summary>
    public void ApplyVolume()
    {
        SoundManager.Instance.SetVolume(SoundGroupID.Background, BackgroundVolume);
        SoundManager.Instance.SetVolume(SoundGroupID.Effect, EffectVolume);
    }

    static void Store(string key, int value)
    {
        Preferences.SetInt(key, value);
        Preferences.Save();
    }
}
