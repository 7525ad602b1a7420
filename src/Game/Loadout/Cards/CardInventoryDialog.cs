namespace Quenvar.Lirra.Loadout;

/// <summary>The deck editor: a preset's deck above the collection, the cards to be found and the locked ones.</summary>
public sealed class CardInventoryDialog : LirraDialog
{
    [Element] InventoryPresetInfoPanel presetInfoPanel = null!;
    [Element] Label averageText = null!;
    [Element] CardRenderController renderController = null!;
    [Element] SortLoopButton sortButton = null!;

    Preset preset = null!;

    [Element] public CardPresetPanel PresetPanel { get; private set; } = null!;

    public void Init(Preset editingPreset)
    {
        preset = editingPreset;
        presetInfoPanel.SetupCardInventoryPresetInfo(preset);
        PresetPanel.HideAllNewCardIcons();
        PresetPanel.SetPreset(preset);
        CurrentPlayer.SeenItems.Add(CurrentPlayer.Data.Cards.Where(preset.IsCompatible));
        Refresh();
    }

    /// <summary>The first card of the grid.</summary>
    public CardHolder? GetFirstCardInventory()
    {
        var holder = renderController.Holders.FirstOrDefault();
        Check.That(holder != null, "It should be first card in inventory");
        return holder;
    }

    /// <summary>Opens the card that a holder shows; an empty place opens nothing.</summary>
    public CardInfoDialog? ShowInfoDialog(CardHolder holder) => holder.DataCard is { } card ? ShowInfoDialog(card) : null;

    public CardInfoDialog ShowInfoDialog(GameDataCard card) => LirraDialogHelper.ShowCardInfoDialog(card.ID, preset);

    protected override void OnWake()
    {
        base.OnWake();
        PresetPanel.CardClicked += holder => ShowInfoDialog(holder);
        renderController.CardClicked += holder => ShowInfoDialog(holder);
        sortButton.SortTypeChanged += _ => Refresh();
    }

    protected override void OnCreated() => Follow(Refresh, CurrentPlayer.Data.Cards.Changed, CurrentPlayer.PresetManager.PresetUpdated);

    protected override void OnActive() => preset.FillDeck();

    protected override void OnClosed()
    {
        CurrentPlayer.PresetManager.SaveDirtyPresets(saveOnlyValidPreset: true);
        CurrentPlayer.SeenItems.Save();
    }

    protected override void OnFrame() => sortButton.Visible = sortButton.Visible || renderController.FinishedAddingVisibleItems;

    void Refresh()
    {
        averageText.Text = $"{preset.GetAverageStamina()}";
        renderController.SetSections(
            CardSection.Collection(preset, sortButton.CurrentSortType), CardSection.Undiscovered(preset), CardSection.Locked(preset));
    }
}
