namespace Quenvar.Lirra.SettingsManagement;

/// <summary>One toggle for each quality level, in their order. The choice is only pending: a restart applies it.</summary>
public sealed class ToggleChangeGraphicQuality : Component
{
    List<Toggle> toggles = [];

    public QualityLevel Selected => (QualityLevel)toggles.FindIndex(toggle => toggle.IsOn);
    public bool QualityChanged => Selected != World.Quality;

    public void Reset() => toggles[(int)World.Quality].IsOn = true;

    protected override void OnWake()
    {
        toggles = [.. Object.GetAllInChildren<Toggle>(includeInactive: true)];
        Reset();
    }
}

/// <summary>30 frames a second apply at once, 60 after a warning.</summary>
public sealed class ToggleChangeFrameRate : Component
{
    [Element] Toggle lowRateToggle = null!;
    [Element] Toggle highRateToggle = null!;

    protected override void OnWake()
    {
        ShowSaved();
        lowRateToggle.Clicked += () => Choose(SettingsManager.LowFrameRate);
        highRateToggle.Clicked += () =>
        {
            if (SettingsManager.Instance.FrameRate != SettingsManager.HighFrameRate)
                Warn();
        };
    }

    void Warn() => LirraDialogHelper.ShowConfirmation(
        "settings/dialog/framerate/warningdialog/title".Get(), "settings/dialog/framerate/warningdialog/message".Get(), isYes =>
        {
            if (isYes)
                Choose(SettingsManager.HighFrameRate);
            ShowSaved();
        }, "common/buttons/proceed".Get());

    void Choose(int frameRate) => World.TargetFrameRate = SettingsManager.Instance.FrameRate = frameRate;

    void ShowSaved() => (SettingsManager.Instance.FrameRate == SettingsManager.HighFrameRate ? highRateToggle : lowRateToggle).IsOn = true;
}

/// <summary>Makes the <see cref="OptionSwitch"/> of its object step through the quality levels. Only the gallery shows it.</summary>
public sealed class SwitchQuality : Component
{
    public event Action<bool>? SelectedQualityConfirmed;

    public bool QualityChanged => Selected != World.Quality;
    QualityLevel Selected => (QualityLevel)Get<OptionSwitch>()!.Index;

    public void ConfirmSelectedQuality() =>
        QualitySettingsManager.Instance.Confirm(Selected, isYes => SelectedQualityConfirmed?.Invoke(isYes));

    protected override void OnStart()
    {
        var options = Get<OptionSwitch>()!;
        options.Options =
            ["settings/dialog/quality/low".Get(), "settings/dialog/quality/medium".Get(), "settings/dialog/quality/high".Get()];
        options.Index = (int)World.Quality;
    }
}

/// <summary>
/// Makes the <see cref="OptionSwitch"/> of its object step through the languages, downloading each. Only the gallery shows it.
/// </summary>
public sealed class SwitchLocalizationLanguage : Component
{
    protected override void OnStart()
    {
        var options = Get<OptionSwitch>()!;
        var texts = LocalizationManager.Instance;
        List<string> codes = [.. texts.SupportedLanguages.Keys];
        options.Options = [.. codes.Select(code => code.ToUpperInvariant())];
        options.Index = codes.IndexOf(texts.CurrentLanguageCode);
        options.Changed += index => LanguageChangeDialog.ChangeLanguage(this, codes[index], usePreloaded: false);
        LanguageChangeDialog.ChangeLanguage(this, texts.CurrentLanguageCode, usePreloaded: false);
    }
}

/// <summary>Makes the button of its object play the credits.</summary>
public sealed class ButtonCredits : Component
{
    protected override void OnWake() => Get<Button>()!.Clicked += () =>
    {
        MainBGMPlayer.StopPlayingBGM(isFadeOut: true);
        CutscenesPlayer.Instance.Play(CutsceneIDs.Credits, () => MainBGMPlayer.PlayBGM(SoundIDs.StoryModeTheme));
    };
}
