namespace Quenvar.Lirra.Shop;

/// <summary>Lets the player's fighter try a set on, preset by preset and on either body.</summary>
public sealed class SkinShopPreviewDialog : SkinPreviewDialog
{
    [Element] SkinPreviewPresetPanel presetPanel = null!;
    [Element] SkinOfferButtons offerButtons = null!;
    [Element] Button weaponViewButton = null!;
    [Element] GenderToggles genderToggles = null!;

    GameDataSkinShop set = null!;
    SkinPreviewPreset preset = null!;

    static EquipmentSkinPreset WornSkins =>
        CurrentPlayer.EquipmentSkinManager.GetPreset(CurrentPlayer.PresetManager.ActivePreset.WeaponType);

    bool IsFacial => set.IsOnlyFor(EquipmentSlotType.Helmet, GameData.Current);

    /// <summary>Opens the preview that fits a set: the weapon alone when it holds nothing else.</summary>
    public static void Show(GameDataSkinShop set)
    {
        LirraAnalyticsGeneral.Instance.LogItemPreview(set.SkinSetID, Price.Hard(set.GetReducedPrice(CurrentPlayer.Data)));
        if (set.IsOnlyFor(EquipmentSlotType.Weapon, GameData.Current))
            ShowWeapons(set, 0);
        else
            DialogManager.Show<SkinShopPreviewDialog>(dialog => dialog.SetPreset(set));
    }

    static SkinWeaponPreviewDialog ShowWeapons(GameDataSkinShop set, int index) => DialogManager.Show<SkinWeaponPreviewDialog>(dialog =>
    {
        dialog.Init(set, index);
        dialog.World.Layouts.Build<SkinOfferButtons>(dialog.OfferButtons).Init(set);
    });

    void SetPreset(GameDataSkinShop skinSet)
    {
        set = skinSet;
        offerButtons.Init(set);
        weaponViewButton.Visible = GameData.Current.EquipmentSkinWeapons.Any(skin => set.SkinRewards.Contains(skin.ID));
        weaponViewButton.Clicked += () => ShowWeapons(set, presetPanel.CurrentIndex).ShowFullViewButton();
        genderToggles.Gender = WornSkins.GetAvatarGender();
        genderToggles.Changed += UpdateAvatar;
        presetPanel.SkinPresetChange += OnSkinPresetChanged;
        presetPanel.Init(set.PreviewPresets);
    }

    void OnSkinPresetChanged(SkinPreviewPreset chosen)
    {
        preset = chosen;
        var fullBody = GameData.Current.EquipmentFullBodySkinSets.FirstOrDefault(one => preset.SkinIDs.Contains(one.ID));
        GameDataEquipment[] pieces = [.. preset.GetPresetEquipments(GameData.Current)];
        genderToggles.Visible = fullBody is not { FixedGender: true } && pieces.Any(piece => !piece.IsWeapon);
        if (fullBody is { FixedGender: true })
            genderToggles.Gender = fullBody.Gender;

        SkinName.Show(set.Name.Get(), pieces is [var only] && !IsFacial ? only.LocalizationName.Get() : "", set.TitleColor);
        UpdateAvatar();
    }

    /// <summary>The preset lies over the player's own skins, unless those are a full-body set, which cannot be combined.</summary>
    void UpdateAvatar()
    {
        var skins =
            preset.GetPresetEquipments(GameData.Current).Concat(WornSkins.FullBodySkinSet is { Length: > 0 } ? [] : WornSkins.GetSkins());
        var mode = IsFacial ? PreviewModeExtension.GetFacialPreviewMode(genderToggles.Gender) : PreviewMode.Character;
        Init(CurrentPlayer.Player.GetPreviewLook(genderToggles.Gender, skins), mode,
            showsWeapon: preset.GetPresetWeapon(GameData.Current) != null);
    }
}

/// <summary>The details and the purchase of a set, for both of its previews.</summary>
public sealed class SkinOfferButtons : Component
{
    [Element] Button skinSetInfoButton = null!;
    [Element] PurchaseSkinButton purchaseButton = null!;

    public void Init(GameDataSkinShop set)
    {
        purchaseButton.Init(set);
        skinSetInfoButton.Clicked += () => DialogManager.Show<OfferDetailsDialog>(dialog => dialog.SetSkinSetData(set));
    }
}
