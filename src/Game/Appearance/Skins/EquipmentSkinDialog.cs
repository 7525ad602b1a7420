using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.Appearance;

/// <summary>
/// Chooses the skins for each weapon type. Edits show at once; before the player leaves the dialog or the weapon type, he is asked
/// whether to keep them. The active preset does not change here.
/// </summary>
public sealed class EquipmentSkinDialog : LirraDialog
{
    const string NoItems = "skin-dialog/no-items";

    /// <summary>The slot type of the tab for full-body sets.</summary>
    const EquipmentSlotType FullBody = default;

    [Element] PresetWeaponTypeTogglesPanel presetTypeTogglesPanel = null!;
    [Element] AvatarRenderer avatarRenderer = null!;
    [Element] SceneObject slotTabs = null!;
    [Element] Label equipmentTitle = null!;
    [Element] CosmeticGrid grid = null!;

    EquipmentTabToggle[] equipmentTabToggles = [];
    EquipmentSkinPreset preset = null!;
    EquipmentSlotType currentSlotType = EquipmentSlotType.Helmet;

    /// <summary>Restores the preset as it was before the first unsaved edit; null while there is none.</summary>
    Action? discard;

    static EquipmentSkinManager Skins => CurrentPlayer.EquipmentSkinManager;

    public static EquipmentSkinDialog Show(bool hasNotification = false) =>
        DialogManager.Show<EquipmentSkinDialog>(dialog => dialog.BeginVisit(hasNotification));

    protected override void OnCreated()
    {
        preset = Skins.GetCurrentPreset();
        equipmentTabToggles = [.. slotTabs.GetAllInChildren<EquipmentTabToggle>(includeInactive: true)];
        foreach (var tab in equipmentTabToggles)
        {
            tab.IsOn = tab.SlotType == currentSlotType;
            tab.Clicked += () => ChangeTab(tab.SlotType);
        }
        presetTypeTogglesPanel.PresetToggleSelected += ChangeWeaponType;
        grid.IsEquipped = skin => preset.Contains((BasePlayerSkin)skin);
        grid.CellClicked += OnSkinClicked;
        Follow(Refresh, Skins.SkinPresetUpdated);
        Refresh();
    }

    // The player may return from the shop with new skins.
    protected override void OnActive() => Refresh();

    protected override void OnClosed()
    {
        // Unsaved edits remain when something else closes the dialog, such as a match that begins.
        discard?.Invoke();
        CurrentPlayer.SeenItems.Save();
    }

    protected override void ConfirmLeave(Action leave)
    {
        if (discard == null)
        {
            leave();
            return;
        }
        const string Texts = "inventory/skin-dialog/popup/save-preset-";
        LirraDialogHelper.ShowConfirmation((Texts + "title").Get(), (Texts + "message").Get(), isKept =>
        {
            if (isKept)
                Skins.Save(preset);
            else
                discard?.Invoke();
            discard = null;
            if (!IsClosing)
                leave();
        }, yes: "common/buttons/confirm".Get(), no: "common/buttons/discard".Get()).CanBeDismissed = true;
    }

    void ChangeWeaponType(WeaponType weapon)
    {
        if (weapon == preset.PresetType)
            return;
        // Keeps the old tab until the player has answered whether to save.
        presetTypeTogglesPanel.RefreshUI(preset.PresetType);
        RequestLeave(() =>
        {
            InterfaceSounds.Play("SwitchPreset");
            preset = Skins.GetPreset(weapon);
            Refresh();
        });
    }

    void ChangeTab(EquipmentSlotType slot)
    {
        if (slot == currentSlotType)
            return;
        InterfaceSounds.Play("TabSwitch");
        CurrentPlayer.SeenItems.Save();
        currentSlotType = slot;
        Refresh();
    }

    IEnumerable<BasePlayerSkin> GetSkins(EquipmentSlotType slot) =>
        slot == FullBody ? CurrentPlayer.Data.FullBodySkinSets : Skins.GetSkinsBySlot(slot, preset.PresetType);

    void Refresh()
    {
        if (IsClosing)
            return;
        presetTypeTogglesPanel.RefreshUI(preset.PresetType);
        foreach (var tab in equipmentTabToggles)
            tab.Count = GetSkins(tab.SlotType).Count(skin => skin.IsNew);
        equipmentTitle.Text = currentSlotType.NameLocalizationKey.Get();

        BasePlayerSkin[] shown = [.. GetSkins(currentSlotType)];
        CurrentPlayer.SeenItems.Add(shown);
        if (currentSlotType == FullBody)
            grid.SetItems<FullBodySkinHolder>(shown, NoItems);
        else
            grid.SetItems<SkinHolder>(shown, NoItems);
        UpdateAvatar();
    }

    void UpdateAvatar()
    {
        var presets = CurrentPlayer.PresetManager;
        var worn = presets.GetActiveSequenceByWeaponType(preset.PresetType);
        presets.PopulatePresets(worn, presets.ActivePreset);
        avatarRenderer.Show(CurrentPlayer.Player.GetLook(worn, FighterStudio.Instance.Wardrobe));
    }

    void OnSkinClicked(BaseCosmeticItemHolder cell)
    {
        var skin = (BasePlayerSkin)cell.Owned!;
        var isWorn = preset.Contains(skin);
        cell.OfferAction(isWorn ? "season-pass/skin-dialog/unequip" : "common/buttons/equip", () =>
        {
            discard ??= preset.CaptureState();
            InterfaceSounds.Play(isWorn ? "UnequipSkin" : "EquipEquipment");
            if (isWorn)
                Unequip(skin);
            else
                Equip(skin);
        });
    }

    void Equip(BasePlayerSkin skin)
    {
        foreach (var displaced in GetDisplaced(skin))
            Log(displaced, isEquipped: false);
        if (skin is PlayerFullBodySkinSet set)
            preset.ActivateFullBodySkin(set);
        else
            preset.ActivateSkin((PlayerEquipmentSkin)skin);
        Log(skin, isEquipped: true);
    }

    void Unequip(BasePlayerSkin skin)
    {
        if (skin is PlayerEquipmentSkin single)
            preset.DeactivateSkin(single);
        else
            preset.DeactivateFullBodySkin();
        Log(skin, isEquipped: false);
    }

    /// <summary>A full-body set takes off all armour skins, and an armour skin the set.</summary>
    IEnumerable<BasePlayerSkin> GetDisplaced(BasePlayerSkin skin) =>
        skin is PlayerFullBodySkinSet ? CurrentPlayer.Data.EquipmentSkins.Where(worn => preset.Contains(worn) && IsArmor(worn))
        : IsArmor((PlayerEquipmentSkin)skin) ? CurrentPlayer.Data.FullBodySkinSets.Where(preset.Contains)
        : [];

    static bool IsArmor(PlayerEquipmentSkin skin) => skin.GetSlotType() != EquipmentSlotType.Weapon;

    void Log(BasePlayerSkin skin, bool isEquipped) =>
        LirraAnalyticsCosmetic.Instance.LogSkinItem(skin, isEquipped, preset.PresetType, SessionID);
}
