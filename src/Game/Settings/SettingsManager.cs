namespace Quenvar.Lirra.SettingsManagement;

/// <summary>Whether the player was asked to rate the game. With AutoShow he is asked at the next visit to the main menu.</summary>
public enum RateUsPopupState { None, AutoShow, AlreadyShow }

/// <summary>The player's settings on this machine. Every change is saved at once.</summary>
public sealed class SettingsManager : Singleton<SettingsManager>
{
    const string BackgroundKey = "background", BackgroundVolumeKey = "background_volume", EffectVolumeKey = "effect_volume",
        GraphicQualityLevelKey = "graphic_quality", FrameRateLevelKey = "framerate_value", ShowBloodVFXKey = "show_blood_vfx",
        RateUsKey = "showRateUsPopup";
    const float DefaultVolume = 1;

    public const int LowFrameRate = 30, HighFrameRate = 60;

    /// <summary>Null until it was chosen or detected.</summary>
    public QualityLevel? GraphicQualityLevel
    {
        get => Preferences.HasKey(GraphicQualityLevelKey)
            ? (QualityLevel)Math.Clamp(Preferences.GetInt(GraphicQualityLevelKey), 0, (int)QualityLevel.High) : null;
        set => Store(GraphicQualityLevelKey, (int)value!);
    }

    /// <summary>The target frame rate of every fight.</summary>
    public int FrameRate { get => Preferences.GetInt(FrameRateLevelKey, LowFrameRate); set => Store(FrameRateLevelKey, value); }

    /// <summary>The menus run at the high rate until one is saved.</summary>
    public int MenuFrameRate => Preferences.GetInt(FrameRateLevelKey, HighFrameRate);

    public bool ShowBloodVFX { get => Preferences.GetInt(ShowBloodVFXKey, 1) != 0; set => Store(ShowBloodVFXKey, value ? 1 : 0); }

    public RateUsPopupState RateUsState { get => (RateUsPopupState)Preferences.GetInt(RateUsKey); set => Store(RateUsKey, (int)value); }

    /// <summary>The arena of the main menu, which the title shows too.</summary>
    public string GetBackground(string defaultValue) => Preferences.GetString(BackgroundKey, defaultValue);

    public void SetBackground(string background)
    {
        Preferences.SetString(BackgroundKey, background);
        Preferences.Save();
    }

    public float BackgroundVolume => Preferences.GetFloat(BackgroundVolumeKey, DefaultVolume);
    public float EffectVolume => Preferences.GetFloat(EffectVolumeKey, DefaultVolume);

    public void SaveVolume(float backgroundVolume, float effectVolume)
    {
        Preferences.SetFloat(BackgroundVolumeKey, backgroundVolume);
        Preferences.SetFloat(EffectVolumeKey, effectVolume);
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
