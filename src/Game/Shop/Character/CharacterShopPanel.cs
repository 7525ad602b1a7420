namespace Quenvar.Lirra.Shop;

/// <summary>Changes the fighter's name and body: free the first time, for hard currency later. Leaving with a change asks first.</summary>
public sealed class CharacterShopPanel : BaseShopPanel
{
    [Element] CharacterShopAvatarRenderer avatarRenderer = null!;
    [Element] TextField inputField = null!;
    [Element] Label rulesText = null!;
    [Element] GenderToggles genderToggles = null!;
    [Element] ShopBuyButton okButton = null!;

    public bool IsFirstCreate => !Profile.CharacterCreated;

    static LirraUser Profile => CurrentPlayer.Profile;

    string SavedName => IsFirstCreate ? "" : Profile.Name;
    bool IsSettingChanged => inputField.Text != SavedName || !IsFirstCreate && genderToggles.Gender != Profile.Gender;
    Price Price => Price.Hard(IsFirstCreate ? 0 : GameData.Current.GameConfig.TailorShopPrice);

    /// <summary>The other body comes with its first face; the saved body keeps its own.</summary>
    string FacePreset =>
        genderToggles.Gender == Profile.Gender ? Profile.FacePreset : genderToggles.Gender == Gender.Male
            ? Data.Face.Male : Data.Face.Female;

    public override void ConfirmLeave(string textKey, Action leave)
    {
        if (!IsSettingChanged)
        {
            leave();
            return;
        }
        LirraDialogHelper.ShowConfirmation($"{textKey}/title".Get(), $"{textKey}/description".Get(), isYes =>
        {
            if (!isYes)
                return;
            ResetAvatar();
            leave();
        }, yes: "common/buttons/discard".Get());
    }

    protected override void OnWake()
    {
        rulesText.Text = AppearanceChange.GetNameRule();
        inputField.Limit = CharacterNameConfig.MaximumNameLength;
        inputField.Validation = name => name == SavedName || CharacterNameConfig.IsValid(name);
        inputField.ValidationFailed += OnInputValidateFail;
        inputField.Changed += _ => RefreshOKButton();
        genderToggles.Changed += UpdateAvatar;
        okButton.Clicked += OnOkButtonClicked;
    }

    protected override void OnSelected() => ResetAvatar();

    void ResetAvatar()
    {
        inputField.Text = SavedName;
        genderToggles.Gender = Profile.Gender;
        UpdateAvatar();
    }

    void UpdateAvatar()
    {
        avatarRenderer.SetAppearance(genderToggles.Gender, FacePreset);
        RefreshOKButton();
    }

    void RefreshOKButton()
    {
        okButton.SetPrice(Price);
        okButton.Interactable = IsSettingChanged && CharacterNameConfig.IsWellFormed(inputField.Text);
    }

    void OnInputValidateFail()
    {
        inputField.Text = SavedName;
        RefreshOKButton();
        AppearanceChange.ShowInvalidName();
    }

    void OnOkButtonClicked()
    {
        if (!CharacterNameConfig.IsValid(inputField.Text))
        {
            OnInputValidateFail();
            return;
        }
        var question = $"shop/character-shop-panel/confirm-{(IsFirstCreate ? "create" : "change")}";
        if (LirraDialogHelper.CheckCurrency(Price, PurchaseType.CustomizeCharacter))
        {
            ShopConfirmationPopup.Show($"{question}/title".Get(), $"{question}/description".Get(), [Price],
                PurchaseType.CustomizeCharacter, null, SendChangeRequest);
        }
    }

    void SendChangeRequest(Price price) =>
        AppearanceChange.Send(this, inputField.Text, genderToggles.Gender, FacePreset, price.Amount, () =>
        {
            PlaySpendCurrencySound(price.Currency);
            RefreshOKButton();
            avatarRenderer.Avatar.Play(AnimationState.PosesUI);
        });
}

/// <summary>Shows the player's fighter on either body, in the equipment of the active preset and without skins.</summary>
public sealed class CharacterShopAvatarRenderer : AvatarRenderer
{
    public void SetAppearance(string gender, string facePreset)
    {
        var saved = CurrentPlayer.Profile;
        var user =
            new LirraUser { FacePreset = facePreset, SkinColor = saved.SkinColor, HairColor = saved.HairColor, EyeColor = saved.EyeColor };
        var equipments = CurrentPlayer.PresetManager.ActivePreset.Equipments.Select(piece => piece.GetGameData());
        Show(AvatarLook.Create(GameData.Current, user, gender, equipments, Fighters.FighterStudio.Instance.Wardrobe));
    }
}

/// <summary>The choice between the two bodies.</summary>
public sealed class GenderToggles : Component
{
    [Element] Toggle maleToggle = null!;
    [Element] Toggle femaleToggle = null!;

    /// <summary>The player has clicked one of them.</summary>
    public event Action? Changed;

    /// <summary>Setting it reports nothing.</summary>
    public string Gender
    {
        get => femaleToggle.IsOn ? Data.Gender.Female : Data.Gender.Male;
        set => (value == Data.Gender.Female ? femaleToggle : maleToggle).SetWithoutReport(true);
    }

    protected override void OnWake()
    {
        maleToggle.Clicked += () => Changed?.Invoke();
        femaleToggle.Clicked += () => Changed?.Invoke();
    }
}
