namespace Quenvar.Lirra.Shop;

/// <summary>A row of the presets of one appearance slot, with the player's own switched on. Only the gallery shows these rows.</summary>
public abstract class BaseCharacterCustomization(CharacterCustomizationSlot slot, Func<LirraUser, string> getCurrentID) : Component
{
    const float PictureMargin = 8;

    readonly Dictionary<GameDataCharacterCustomization, Toggle> toggles = [];

    public event Action? OnStarted;

    public HorizontalToggleList<GameDataCharacterCustomization> List { get; private set; } = null!;

    protected IReadOnlyDictionary<GameDataCharacterCustomization, Toggle> Toggles => toggles;

    /// <summary>Switches the toggle of the player's preset on.</summary>
    public void ResetToggle() => toggles.FirstOrDefault(one => one.Key.PresetID == getCurrentID(CurrentPlayer.Profile)).Value?.IsOn = true;

    protected virtual bool IsActiveOnStart(GameDataCharacterCustomization preset) => true;

    protected override void OnStart()
    {
        List = Object.Add<HorizontalToggleList<GameDataCharacterCustomization>>();
        List.ToggleSize = new(Rect.Height);
        List.SetUpToggle = (toggle, preset) =>
        {
            var picture = toggle.Object.Create("Picture").Add<Image>();
            picture.Sprite = preset.GetSpritePath();
            picture.Rect.Margin = new(PictureMargin, PictureMargin);
        };
        foreach (var preset in GameData.Current.CharacterCustomizations.Where(preset => preset.PresetSlot == slot))
            (toggles[preset] = List.AddElement(preset)).Visible = IsActiveOnStart(preset);
        ResetToggle();
        OnStarted?.Invoke();
    }
}

public sealed class CharacterShopEyeColorHolder() : BaseCharacterCustomization(CharacterCustomizationSlot.EyeColor, user => user.EyeColor);

public sealed class CharacterShopHairColorHolder()
    : BaseCharacterCustomization(CharacterCustomizationSlot.HairColor, user => user.HairColor);

public sealed class CharacterShopSkinColorHolder()
    : BaseCharacterCustomization(CharacterCustomizationSlot.SkinColor, user => user.SkinColor);

/// <summary>The faces of one body at a time.</summary>
public sealed class CharacterShopFacePresetToggleHolder()
    : BaseCharacterCustomization(CharacterCustomizationSlot.FacePreset, user => user.FacePreset)
{
    public bool IsFilterMale => List.CurrentData?.IsForMale ?? CurrentPlayer.Profile.IsMale();

    /// <summary>A change of body switches its first face on.</summary>
    public void SetGenderFilter(bool isMale)
    {
        if (isMale == IsFilterMale)
            return;
        foreach (var (preset, toggle) in Toggles)
            toggle.Visible = preset.IsForMale == isMale;
        Toggles.Values.First(toggle => toggle.Visible).IsOn = true;
    }

    protected override bool IsActiveOnStart(GameDataCharacterCustomization preset) => preset.IsForMale == IsFilterMale;
}
