using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.Loadout;

/// <summary>The equipment browser: the owned pieces of one slot, each compared with what the active preset wears.</summary>
public sealed class EquipmentDialog : LirraDialog
{
    [Element] AvatarRenderer avatarRenderer = null!;
    [Element] InventoryPresetInfoPanel presetInfoPanel = null!;
    [Element] StatsPanel statsPanel = null!;
    [Element] SceneObject tabs = null!;
    [Element] Label equipmentTitle = null!;
    [Element] SortLoopButton sortButton = null!;
    [Element] EquipmentGridRenderer gridRenderer = null!;
    [Element] Label amountOfSlotsField = null!;
    [Element] Button buySlotsButton = null!;

    EquipmentTabToggle[] equipmentTabToggles = [];
    EquipmentSlotType currentSlotType = EquipmentSlotType.Helmet;
    PlayerEquipment? tutorialItem;
    string tutorialHideItemID = "";

    static Preset Preset => CurrentPlayer.PresetManager.ActivePreset;

    public void SetEquipmentTab(EquipmentSlotType slotType)
    {
        currentSlotType = slotType;
        Array.Find(equipmentTabToggles, tab => tab.SlotType == slotType)?.SetWithoutReport(true);
        equipmentTitle.Text = slotType.NameLocalizationKey.Get();
        gridRenderer.ScrollToTop();
        RefreshDisplayEquipments();
    }

    /// <summary>Lists the item second and hides the pieces of the id, from the next refresh on.</summary>
    public void SetTutorialItem(PlayerEquipment? item, string hideItemID = "") => (tutorialItem, tutorialHideItemID) = (item, hideItemID);

    /// <summary>The first holder in view that fits.</summary>
    public EquipmentHolder? GetEquipmentHolder(Func<EquipmentHolder, bool> predicate)
    {
        var holder = gridRenderer.Holders.FirstOrDefault(predicate);
        Check.That(holder != null, "Equipment holder not found");
        return holder;
    }

    protected override void OnWake()
    {
        base.OnWake();
        equipmentTabToggles = [.. tabs.GetAllInChildren<EquipmentTabToggle>(includeInactive: true)];
        foreach (var tab in equipmentTabToggles)
            tab.TabButtonClicked += OnTabClicked;
        sortButton.SortTypeChanged += _ => RefreshDisplayEquipments();
        gridRenderer.SetUpHolder = holder => holder.IsShowEquippedIcon = holder.IsShowComparisonLabel = true;
        gridRenderer.EquipmentClicked += equipment =>
            DialogManager.Show<EquipmentInfoDialog>(dialog => dialog.SetEquipmentInfo(equipment, isShowSkin: false));
        buySlotsButton.Clicked += LirraDialogHelper.BuyInventorySlots;
    }

    protected override void OnCreated()
    {
        Follow(Refresh, CurrentPlayer.Data.Equipments.Changed, CurrentPlayer.PresetManager.PresetUpdated,
            CurrentPlayer.Data.UserDataChanged);
        SetEquipmentTab(currentSlotType);
    }

    protected override void OnActive()
    {
        avatarRenderer.Show(CurrentPlayer.Player.GetLook(Preset, FighterStudio.Instance.Wardrobe, showSkins: false));
        Refresh();
    }

    protected override void OnClosed()
    {
        CurrentPlayer.PresetManager.SaveDirtyPresets(saveOnlyValidPreset: true);
        CurrentPlayer.SeenItems.Save();
    }

    void OnTabClicked(EquipmentSlotType slot)
    {
        if (slot == currentSlotType)
            return;
        InterfaceSounds.Play("TabSwitch");
        SetEquipmentTab(slot);
    }

    void Refresh()
    {
        presetInfoPanel.SetupEquipmentInventoryPresetInfo(Preset);
        statsPanel.Show(Preset);
        foreach (var tab in equipmentTabToggles)
            tab.Count = GetWearable(tab.SlotType).Count(equipment => equipment.IsNew && !Preset.Has(equipment));
        amountOfSlotsField.Text = $"{CurrentPlayer.Data.Equipments.Count} / {CurrentPlayer.EquipmentManager.GetInventoryCapacity()}";
        RefreshDisplayEquipments();
    }

    void RefreshDisplayEquipments()
    {
        var wornFirst = GetWearable(currentSlotType).OrderByDescending(Preset.Has);
        List<PlayerEquipment> shown = [.. wornFirst.ThenBy(sortButton.CurrentSortType)];
        if (tutorialItem != null && tutorialItem.GetSlotType() == currentSlotType)
        {
            shown.RemoveAll(equipment => equipment == tutorialItem || equipment.GameDataID == tutorialHideItemID);
            shown.Insert(Math.Min(1, shown.Count), tutorialItem);
        }
        CurrentPlayer.SeenItems.Add(shown);
        gridRenderer.SetItems(shown);
    }

    static IEnumerable<PlayerEquipment> GetWearable(EquipmentSlotType slot) =>
        CurrentPlayer.EquipmentManager.GetEquipmentsBySlot(slot).Where(Preset.IsCompatible);
}
