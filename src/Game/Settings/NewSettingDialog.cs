namespace Quenvar.Lirra.SettingsManagement;

/// <summary>Opens the settings from the main menu.</summary>
public sealed class SettingsButton : MenuButton
{
    protected override void OnClicked() => LirraDialogHelper.ShowUniqueDialog<NewSettingDialog>().BeginVisit();
}

/// <summary>
/// Sound, picture and language on the left; the account, codes, rating, help and legal pages on the right.
/// </summary>
public sealed class NewSettingDialog : LirraDialog
{
    [Element] Slider backgroundMusicSlider = null!;
    [Element] Label musicValue = null!;
    [Element] Slider soundEffectsSlider = null!;
    [Element] Label soundValue = null!;
    [Element] ToggleChangeGraphicQuality toggleChangeGraphicQuality = null!;
    [Element] Label bloodVFXState = null!;
    [Element] Toggle bloodVFXSettingButton = null!;
    [Element] Label languageText = null!;
    [Element] Button changeLanguageButton = null!;
    [Element] Portrait portrait = null!;
    [Element] Label playerName = null!;
    [Element] Label accountState = null!;
    [Element] Button userInfoButton = null!;
    [Element] Button redeemCodeButton = null!;
    [Element] Button rateUsButton = null!;
    [Element] Button helpButton = null!;
    [Element] Button termOfUseButton = null!;
    [Element] Icon termsArrow = null!;
    [Element] TermsOfUseExtends termsOfUseExtends = null!;

    static SettingsManager Settings => SettingsManager.Instance;

    protected override void OnCreated()
    {
        Bind(backgroundMusicSlider, musicValue, SoundGroupID.Background, Settings.BackgroundVolume);
        Bind(soundEffectsSlider, soundValue, SoundGroupID.Effect, Settings.EffectVolume);
        // Plays a sound at the chosen volume, since nothing else here does.
        soundEffectsSlider.PointerReleased += _ => InterfaceSounds.Play("GeneralClick");
        bloodVFXSettingButton.IsOn = Settings.ShowBloodVFX;
        bloodVFXSettingButton.Changed += isOn =>
        {
            Settings.ShowBloodVFX = isOn;
            Refresh();
        };

        changeLanguageButton.Clicked += () => DialogManager.Show<LanguageChangeDialog>();
        userInfoButton.Clicked += () => DialogManager.Show<UserInfoDialog>();
        redeemCodeButton.Clicked += () => DialogManager.Show<RedeemCodeDialog>();
        rateUsButton.Clicked += () => DialogManager.Show<RateUsDialog>();
        var helpURL = GameData.Current.GetPublisherConfig()?.HelpUrl ?? "";
        helpButton.Visible = helpURL != "";
        helpButton.Clicked += () => ServerAddress.OpenPage(helpURL);
        termOfUseButton.Clicked += ToggleLegalLinks;

        var account = LirraAnalyticsAccount.Instance;
        account.LinkedSource = "SETTINGS";
        account.PreviousDialogID = DialogID;
        portrait.Show(CurrentPlayer.Player.GetActiveLook());
        Follow(Refresh, CurrentPlayer.Data.UserDataChanged);
    }

    protected override void OnActive() => Refresh();

    static void Bind(Slider slider, Label value, SoundGroupID group, float volume)
    {
        slider.Value = volume;
        Apply(volume);
        slider.Changed += Apply;

        void Apply(float volume)
        {
            SoundManager.Instance.SetVolume(group, volume);
            value.Text = $"{volume * 100:N0}";
        }
    }

    void Refresh()
    {
        languageText.Text = LocalizationHelper.GetLanguageName(LocalizationManager.Instance.CurrentLanguageCode);
        bloodVFXState.Text = (Settings.ShowBloodVFX ? "common/buttons/on" : "common/buttons/off").Get();
        playerName.Text = CurrentPlayer.Profile.GetShownName();
        accountState.Text = (CurrentPlayer.IsSocialLoggedIn ? "settings/dialog/account-linked" : "settings/dialog/account-guest").Get();
    }

    void ToggleLegalLinks()
    {
        var isOpen = termsOfUseExtends.Visible = !termsOfUseExtends.Visible;
        termsArrow.Symbol = isOpen ? "up" : "down";
        if (isOpen)
            StartRoutine(DialogMotion.Play(termsOfUseExtends, "Notice", true));
    }

    protected override void ConfirmLeave(Action leave)
    {
        if (!toggleChangeGraphicQuality.QualityChanged)
        {
            leave();
            return;
        }
        // The restart that follows a yes does not close this dialog.
        SaveVolume();
        QualitySettingsManager.Instance.Confirm(toggleChangeGraphicQuality.Selected, isYes =>
        {
            if (isYes)
                return;
            toggleChangeGraphicQuality.Reset();
            leave();
        });
    }

    /// <summary>The key drops a chosen quality without the question that the back button asks.</summary>
    public override void OnBackKey()
    {
        toggleChangeGraphicQuality.Reset();
        base.OnBackKey();
    }

    protected override void OnClosed() => SaveVolume();
    protected override void OnAppQuit() => SaveVolume();

    void SaveVolume()
    {
        if (IsOpened)
            Settings.SaveVolume(backgroundMusicSlider.Value, soundEffectsSlider.Value);
    }
}
