namespace Quenvar.Lirra.Appearance;

/// <summary>Shows a weapon skin alone: a single one, or those of an offer with its presets.</summary>
public sealed class SkinWeaponPreviewDialog : LirraDialog
{
    [Element] SkinWeaponPreviewRenderer weaponRenderer = null!;
    [Element] CosmeticCaption skinName = null!;
    [Element] Label dragHint = null!;
    [Element] SkinPreviewPresetPanel presetPanel = null!;
    [Element] Button fullViewButton = null!;
    [Element] Button closeButton = null!;

    bool openFromFullViewSkin;

    /// <summary>Where the shop puts an offer's purchase and set-information buttons.</summary>
    [Element] public SceneObject OfferButtons { get; private set; } = null!;

    public void Init(GameDataEquipmentWeapon weapon)
    {
        ShowWeapon(weapon);
        skinName.Show(weapon);
    }

    public void Init(GameDataSkinShop offer, int startIndex = 0)
    {
        closeButton.Style = "secondary";
        weaponRenderer.SetupSkinShopPreview();
        presetPanel.SkinPresetChange += preset => ShowPreset(offer, preset);
        presetPanel.Init(offer.PreviewPresets, startIndex);
    }

    /// <summary>For a view opened from the shop's figure: the full-view button returns to it, and the close button closes both.</summary>
    public void ShowFullViewButton() => fullViewButton.Visible = openFromFullViewSkin = true;

    protected override void OnWake()
    {
        base.OnWake();
        fullViewButton.Clicked += OnBackButton;
        closeButton.Clicked += () =>
        {
            if (openFromFullViewSkin)
                Close();
            DialogManager.Instance.Back();
        };
    }

    void ShowPreset(GameDataSkinShop offer, SkinPreviewPreset preset)
    {
        ShowWeapon(preset.GetPresetWeapon(GameData.Current));
        if (offer.PreviewPresets.Length > 1 && preset.GetPresetEquipments(GameData.Current).FirstOrDefault() is { } first)
            skinName.Show(first.LocalizationName.Get(), offer.Name.Get(), detailColor: offer.TitleColor);
        else
            skinName.Show(offer.Name.Get(), nameColor: offer.TitleColor);
    }

    void ShowWeapon(GameDataEquipmentWeapon? weapon)
    {
        weaponRenderer.Show(weapon);
        dragHint.Visible = weapon != null;
        dragHint.Text = (weaponRenderer.HasShield ? "skin-preview/drag-to-turn" : "skin-preview/drag-up-and-down").Get();
    }
}
