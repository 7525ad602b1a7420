/*
 * Draws the loadout screen from the player's active preset and controls how that preset is left or
 * replaced. OnWake finds the slot holders and wires the buttons, OnActive redraws the screen
 * through Refresh, and both kinds of preset toggle end in ChangeTo. The screen keeps no preset of
 * its own but reads Presets.ActivePreset again at each step, so a new preset must be made active
 * before Refresh runs. An invalid preset blocks a switch, while leaving is handed to the
 * validation popup.
 */
namespace Quenvar.Lirra.Loadout;

/// <summary>The loadout screen: the active preset's figure, slots, stats and deck, and the choice of weapon type and preset.</summary>
public sealed class InventoryDialog : LirraDialog
{
    [Element] AvatarRenderer avatarRenderer = null!;
    [Element] SceneObject slots = null!;
    [Element] PresetTogglesPanel presetToggles = null!;
    [Element] StatsPanel statsPanel = null!;
    [Element] Label levelText = null!;
    [Element] Label staminaAverageText = null!;
    [Element] Badge editDeckNotification = null!;
    [Element] Button showPerksButton = null!;
    [Element] SceneObject appearanceButtons = null!;
    [Element] Button displayHelmetButton = null!;

    EquipmentHolder[] holders = [];
    MenuButton[] menuButtons = [];
    /// <summary>
    /// Stored here until ShowEquipmentDialog passes it on, so a change does not reach an equipment
    /// dialog that is already open.
    /// </summary>
    PlayerEquipment? tutorialItem;
    string tutorialHideItemID = "";

    [Element] public PresetWeaponTypeTogglesPanel PresetTypeTogglesPanel { get; private set; } = null!;
    [Element] public CardPresetPanel PresetPanel { get; private set; } = null!;
    [Element] public EquipmentHolder HelmetHolder { get; private set; } = null!;
    [Element] public EquipmentHolder WeaponHolder { get; private set; } = null!;
    [Element] public Button EditDeckButton { get; private set; } = null!;

    public override TutorialScreen TutorialScreen => TutorialScreen.InventoryScreen;

    static PresetManager Presets => CurrentPlayer.PresetManager;

    /// <summary>Applies <see cref="EquipmentDialog.SetTutorialItem"/> to every equipment dialog that a slot opens.</summary>
    public void SetTutorialItem(PlayerEquipment? item, string hideItemID = "") => (tutorialItem, tutorialHideItemID) = (item, hideItemID);

    public CardInventoryDialog ShowCardInventoryDialog() =>
        DialogManager.Show<CardInventoryDialog>(dialog => dialog.Init(Presets.ActivePreset));

    public EquipmentDialog ShowEquipmentDialog(EquipmentSlotType slot = EquipmentSlotType.Helmet) =>
        DialogManager.Show<EquipmentDialog>(dialog =>
        {
            dialog.SetTutorialItem(tutorialItem, tutorialHideItemID);
            dialog.SetEquipmentTab(slot);
        });

    protected override void OnWake()
    {
        base.OnWake();
        // Not in OnCreated: another screen may open above this one before it is ever shown.
        Presets.PopulatePresets(Presets.ActivePreset);
        // Refresh fills the slots through this array, so it has to be collected before the first
        // OnActive; until then it is empty and no slot would be drawn. Inactive holders are
        // included because they would otherwise get neither a click handler nor equipment.
        holders = [.. slots.GetAllInChildren<EquipmentHolder>(includeInactive: true)];
        foreach (var holder in holders)
            holder.Clicked += () => ShowEquipmentDialog(holder.SlotType);
        PresetTypeTogglesPanel.PresetToggleSelected += weapon => ChangeTo(Presets.GetActiveSequenceByWeaponType(weapon), "SwitchPreset");
        // The toggles count from one and ElementAt from zero: toggle 1 picks the element at index
        // 0 among the presets of the active weapon type. A number beyond that list throws.
        presetToggles.PresetChanged += sequence =>
            ChangeTo(Presets.GetPresets(Presets.ActivePreset.WeaponType).ElementAt(sequence - 1), "TabSwitch");
        PresetPanel.CardClicked += holder => ShowCardInventoryDialog().ShowInfoDialog(holder);
        EditDeckButton.Clicked += () => ShowCardInventoryDialog();
        showPerksButton.Clicked += () => DialogManager.Show<EquipmentsPerkSummaryDialog>(dialog => dialog.Init(Presets.ActivePreset));
        displayHelmetButton.Clicked += ToggleHelmet;
    }

    protected override void OnCreated()
    {
        menuButtons = MenuButton.FillPlaces(appearanceButtons);
        // Changes to cards or cosmetics redraw the badges alone; slots, stats and deck wait for
        // the next Refresh.
        Follow(UpdateUINotification, CurrentPlayer.Data.Cards.Changed, CurrentPlayer.Data.CosmeticDataChanged);
        LirraAnalyticsInventory.Instance.LogInventoryOpen();
    }

    protected override void OnActive()
    {
        MainBGMPlayer.PlayBGM(SoundIDs.MainTheme);
        if (IsOpened)
            PresetPanel.HideAllNewCardIcons();
        Refresh();
    }

    protected override void OnInactive()
    {
        base.OnInactive();
        // Logged when the screen is no longer visible and another dialog is on top, because the
        // event names that dialog. Going inactive while still visible logs nothing.
        if (!IsVisible && DialogManager.Instance.GetTopDialog() is { } next)
            LirraAnalyticsInventory.Instance.LogInventoryClose(next.GetType().Name);
    }

    /// <summary>
    /// A preset that the owned pieces cannot complete is reported, but the player may still leave.
    /// </summary>
    protected override void ConfirmLeave(Action leave)
    {
        // Saving comes before the check, so valid changes are stored whichever branch follows. For
        // an invalid preset, leave is not called here but passed to the popup.
        Presets.SaveDirtyPresets(saveOnlyValidPreset: true);
        if (Presets.ActivePreset.IsValid)
            leave();
        else
            PresetDialogHelper.ShowValidationFailedDialog(leave);
    }

    protected override void OnClosed()
    {
        Presets.SaveDirtyPresets(saveOnlyValidPreset: true);
        CurrentPlayer.SeenItems.Save();
    }

    /// <summary>
    /// Both presets are populated and the dirty ones saved before the old preset is checked. If it
    /// is invalid the method stops before SetActivePreset, so the player stays on it.
    /// </summary>
    void ChangeTo(Preset preset, string sound)
    {
        var active = Presets.ActivePreset;
        if (preset == active)
            return;
        InterfaceSounds.Play(sound);
        Presets.PopulatePresets(preset, active);
        Presets.SaveDirtyPresets(saveOnlyValidPreset: true);
        if (!active.IsValid)
        {
            // The active preset has not changed, so the toggles are redrawn to match it again
            // after the refused choice.
            RefreshToggles();
            PresetDialogHelper.ShowValidationFailedDialog();
            return;
        }
        CurrentPlayer.SeenItems.Save();
        // Has to precede Refresh, which takes the preset to draw from Presets.ActivePreset.
        Presets.SetActivePreset(preset.ID);
        Refresh();
        PresetPanel.PlayFadeInAnimation();
    }

    void Refresh()
    {
        var preset = Presets.ActivePreset;
        // Slots without a piece are emptied explicitly; otherwise they would still show the piece
        // of the preset drawn before.
        foreach (var holder in holders)
            if (preset[holder.SlotType] is { } equipment)
                holder.SetPlayerEquipment(equipment);
            else
                holder.SetEmpty();
        levelText.Text = "equipment-info/level".Format(CurrentPlayer.Profile.Level);
        statsPanel.Show(preset);
        PresetPanel.SetPreset(preset);
        staminaAverageText.Text = $"{preset.GetAverageStamina()}";
        RefreshToggles();
        RefreshAvatar();
        UpdateUINotification();
    }

    void RefreshToggles()
    {
        PresetTypeTogglesPanel.RefreshUI();
        presetToggles.RefreshUI();
    }

    void RefreshAvatar()
    {
        avatarRenderer.Show(CurrentPlayer.Player.GetActiveLook());
        displayHelmetButton.Symbol = CurrentPlayer.Player.EquipmentSkinManager.HidesHelmet ? "eyeClosed" : "eye";
    }

    void ToggleHelmet()
    {
        var skins = CurrentPlayer.Player.EquipmentSkinManager;
        skins.HidesHelmet = !skins.HidesHelmet;
        RefreshAvatar();
    }

    void UpdateUINotification()
    {
        // The count depends on the active preset as well as on the cards, which is why Refresh
        // calls this too. With five new cards of which two are compatible, the badge shows 2.
        editDeckNotification.Count = CurrentPlayer.Data.Cards.Count(card => card.IsNew && Presets.ActivePreset.IsCompatible(card));
        foreach (var button in menuButtons)
            button.Refresh();
    }
}
