namespace Quenvar.Lirra.Appearance;

/// <summary>The steps of character creation.</summary>
public enum DisplayState { UnSelect, SelectedGender, UnSelectedWeapon, SelectedWeapon, Confirmation }

/// <summary>
/// A new player chooses a body, a weapon and a name. The dialog cannot be left before the server has stored the character.
/// </summary>
public sealed class CharacterSelectionDialog : LirraDialog
{
    const string Texts = "character/character-selection-dialog/";

    static readonly Dictionary<WeaponType, (SoundIDs Male, SoundIDs Female)> weaponSounds = new()
    {
        [WeaponType.LongSword] = (SoundIDs.MaleLSCharacterSelect, SoundIDs.FemaleLSCharacterSelect),
        [WeaponType.SwordAndShield] = (SoundIDs.MaleSASCharacterSelect, SoundIDs.FemaleSASCharacterSelect),
        [WeaponType.GreatWeapon] = (SoundIDs.MaleGWCharacterSelect, SoundIDs.FemaleGWCharacterSelect),
    };

    [Element] CharacterSelectionAvatarRenderer characterRenderer = null!;
    [Element] Label titleText = null!;
    [Element] Button backButton = null!;
    [Element] SceneObject genderPanel = null!;
    [Element] Toggle maleButton = null!;
    [Element] Toggle femaleButton = null!;
    [Element] Button maleFigure = null!;
    [Element] Button femaleFigure = null!;
    [Element] SceneObject weaponPanel = null!;
    [Element] ToggleGroup presetTypeTogglesGroup = null!;
    [Element] SceneObject highlightPanel = null!;
    [Element] WeaponDescriptionTab weaponDescriptionTab = null!;
    [Element] SceneObject namePanel = null!;
    [Element] WeaponDescriptionTab chosenWeaponTab = null!;
    [Element] TextField inputField = null!;
    [Element] Label nameRuleText = null!;
    [Element] Button actionButton = null!;

    string gender = "";
    int currentPlayID = SoundManager.NoPlay;

    public DisplayState CurrentState { get; private set; }

    bool IsMale => gender == Gender.Male;
    string EnteredName => inputField.Text.Trim();

    public override bool IsCloseAllowed() => false;

    public override void OnBackButton()
    {
        if (CurrentState < DisplayState.UnSelectedWeapon)
        {
            ShowCannotGoBack();
        }
        else if (CurrentState == DisplayState.Confirmation)
        {
            Enter(DisplayState.SelectedWeapon);
        }
        else
        {
            PlayGenderSound();
            characterRenderer.MoveAvatarToFocusPoint(gender, playAnimation: false);
            Enter(DisplayState.SelectedGender);
        }
    }

    /// <summary>The backdrop hides the menu's stage, which would be drawn for nothing.</summary>
    protected override void OnFrame() => World.IsStageCovered |= IsOpened && !IsClosing;

    protected override void OnCreated()
    {
        var presets = CurrentPlayer.PresetManager;
        presets.SetActivePreset(presets.GetActiveSequenceByWeaponType(WeaponType.LongSword).ID);
        characterRenderer.Init();

        foreach (var button in new[] { maleButton, maleFigure })
            button.Clicked += () => SelectGender(Gender.Male);
        foreach (var button in new[] { femaleButton, femaleFigure })
            button.Clicked += () => SelectGender(Gender.Female);
        foreach (var toggle in presetTypeTogglesGroup.All.Cast<PresetWeaponTypeToggle>())
            toggle.Clicked += () => SelectWeapon(toggle.WeaponType);
        backButton.Clicked += OnBackButton;
        actionButton.Clicked += Proceed;

        nameRuleText.Text = "shop/character-shop-panel/naming-rules/description"
            .Format(CharacterNameConfig.MinimumNameLength, CharacterNameConfig.MaximumNameLength);
        inputField.Limit = CharacterNameConfig.MaximumNameLength;
        inputField.Validation = _ => EnteredName.Length == 0 || CharacterNameConfig.IsValid(EnteredName);
        inputField.ValidationFailed += AppearanceChange.ShowInvalidName;
        // The button is enabled while the player types, so that the click that ends typing also presses it.
        inputField.Changed += _ => RefreshActionButton();
        inputField.Submitted += _ => actionButton.Click();
        Enter(DisplayState.UnSelect);
    }

    protected override void OnActive()
    {
        MainBGMPlayer.PlayBGM(SoundIDs.MainTheme);
        if (CurrentState == DisplayState.Confirmation)
            inputField.Focus();
    }

    void SelectGender(string choice)
    {
        maleButton.IsOn = choice == Gender.Male;
        femaleButton.IsOn = choice == Gender.Female;
        if (choice == gender)
        {
            // A second Enter continues, a second click does not.
            if (World.Input.IsFocusShown)
                Proceed();
            return;
        }
        gender = choice;
        characterRenderer.MoveAvatarToFocusPoint(gender, playAnimation: true);
        PlayGenderSound();
        Enter(DisplayState.SelectedGender);
    }

    void SelectWeapon(WeaponType weapon)
    {
        var isChosen = CurrentState == DisplayState.SelectedWeapon && weapon == CurrentPlayer.PresetManager.ActivePreset.WeaponType;
        if (isChosen && World.Input.IsFocusShown)
        {
            Proceed();
            return;
        }
        characterRenderer.UpdateWeapon(weapon, gender);
        weaponDescriptionTab.UpdateDescription(weapon);
        chosenWeaponTab.UpdateDescription(weapon);
        PlaySound(IsMale ? weaponSounds[weapon].Male : weaponSounds[weapon].Female);
        Enter(DisplayState.SelectedWeapon);
    }

    void Proceed()
    {
        if (CurrentState == DisplayState.Confirmation)
        {
            SendChangeRequest();
            return;
        }
        PlaySound(SoundIDs.CharacterSelectNextStep);
        if (CurrentState == DisplayState.SelectedGender)
            characterRenderer.MoveAvatarToConfirmationPoint(gender);
        Enter(CurrentState + 1);
    }

    void Enter(DisplayState state)
    {
        CurrentState = state;
        var panel = state < DisplayState.UnSelectedWeapon ? genderPanel : state < DisplayState.Confirmation ? weaponPanel : namePanel;
        ShowPanel(panel);
        titleText.Text = (Texts + (panel == genderPanel ? "title" : panel == weaponPanel ? "select-weapon-title" : "name-title")).Get();
        backButton.Visible = panel != genderPanel;
        highlightPanel.SetActive(state == DisplayState.UnSelectedWeapon);
        weaponDescriptionTab.Visible = state == DisplayState.SelectedWeapon;
        presetTypeTogglesGroup.AllowNone = state <= DisplayState.UnSelectedWeapon;
        if (presetTypeTogglesGroup.AllowNone)
            presetTypeTogglesGroup.Current?.IsOn = false;
        RefreshActionButton();
        if (panel == namePanel)
            inputField.Focus();
    }

    /// <summary>Each step has its own panel, and the one action button moves into it.</summary>
    void ShowPanel(SceneObject shown)
    {
        if (shown.ActiveSelf)
            return;
        foreach (var panel in new[] { genderPanel, weaponPanel, namePanel })
            panel.SetActive(panel == shown);
        actionButton.Object.SetParent(shown);
        if (!IsActive)
            return;
        var group = shown.GetOrAdd<CanvasGroup>();
        this.Tween(.28f, Ease.OutBack, part =>
        {
            group.Alpha = Math.Min(1, part);
            shown.Rect.Shift = new(0, 48 * (1 - part));
        });
    }

    void RefreshActionButton()
    {
        var isNaming = CurrentState == DisplayState.Confirmation;
        actionButton.Visible = CurrentState != DisplayState.UnSelect;
        actionButton.Text = (isNaming ? "common/buttons/select" : "common/buttons/next").Get();
        actionButton.Interactable = isNaming ? EnteredName.Length > 0 : CurrentState != DisplayState.UnSelectedWeapon;
    }

    void SendChangeRequest()
    {
        // Ending the edit validates the name; a rejected one opens a popup above this dialog.
        World.Input.Focused = null;
        if (!Interactable)
            return;
        PlaySound(SoundIDs.GeneralClick);
        AppearanceChange.Send(this, EnteredName, gender, IsMale ? Data.Face.Male : Data.Face.Female, cost: 0, () =>
        {
            CurrentPlayer.PresetManager.SaveActivePreset();
            PlaySound(IsMale ? SoundIDs.MaleCharacterSelect : SoundIDs.FemaleCharacterSelect);
            Close();
        });
    }

    void PlayGenderSound() => PlaySound(IsMale ? SoundIDs.MaleCharacterPreview : SoundIDs.FemaleCharacterPreview);

    /// <summary>One sound at a time: a new choice cuts off the one before.</summary>
    void PlaySound(SoundIDs sound)
    {
        if (SoundManager.Instance.GetSoundTypeIDByPlayID(currentPlayID) != null)
            SoundManager.Instance.Stop(currentPlayID);
        currentPlayID = SoundManager.Instance.Play(sound.Path);
    }
}

/// <summary>The icon, name and description of a weapon type.</summary>
public sealed class WeaponDescriptionTab : Component
{
    [Element] Icon weaponIcon = null!;
    [Element] Label weaponTitle = null!;
    [Element] Label weaponDescription = null!;

    public bool ShowsDescription { set => weaponDescription.Visible = value; }

    public void UpdateDescription(WeaponType weapon)
    {
        var text = weapon == WeaponType.LongSword ? "ls" : weapon == WeaponType.SwordAndShield ? "ss" : "gw";
        weaponIcon.Symbol = weapon.Symbol;
        weaponTitle.Text = weapon.NameLocalizationKey.Get();
        weaponDescription.Text = $"character/character-selection-dialog/select-weapon-{text}".Get();
    }
}
