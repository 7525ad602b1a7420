namespace Quenvar.Lirra.Loadout;

/// <summary>
/// What enhancement and overcharge share: the choice of materials, the priced action, the result and the blacksmith's gift.
/// </summary>
public abstract class SmithDialog<TSelection> : AdviserDialog where TSelection : MaterialSelection
{
    [Element] EquipmentGridRenderer materials = null!;
    [Element] Label emptyListAlert = null!;
    [Element] ItemCaption caption = null!;

    string tutorialItemID = "";

    [Element] public Button ActionButton { get; private set; } = null!;
    [Element] protected EnhanceEquipmentDialogSuccess SuccessPanel { get; private set; } = null!;
    [Element] protected EquipmentHolder EquipmentHolder { get; private set; } = null!;

    protected TSelection Selection { get; private set; } = null!;
    protected PlayerEquipment Target => Selection.Target;
    protected abstract PurchaseType PurchaseType { get; }

    /// <summary>Lists the pieces of this id first, from the next refresh on; empty for none.</summary>
    public void SetTutorialItemID(string gameDataID) => tutorialItemID = gameDataID;

    /// <summary>The holders in view that show pieces of this id, in list order.</summary>
    public EquipmentHolder[] GetEquipmentHoldersByGameDataID(string gameDataID) =>
        [.. materials.Holders.Where(holder => holder.GameDataEquipment?.ID == gameDataID)];

    /// <summary>
    /// Reloads the candidates and drops the selection. The list does not follow the inventory, which a reply changes twice
    /// before its callback runs.
    /// </summary>
    public void Refresh()
    {
        Selection.Clear();
        PlayerEquipment[] candidates = [.. GetCandidates().OrderByDescending(piece => piece.GameDataID == tutorialItemID)];
        Check.That(tutorialItemID.Length == 0 || candidates.FirstOrDefault()?.GameDataID == tutorialItemID, "Tutorial item not found");
        materials.SetItems(candidates);
        emptyListAlert.Visible = candidates.Length == 0;
        RefreshPowerAndCost();
    }

    protected void Init(TSelection selection)
    {
        Selection = selection;
        EquipmentHolder.SetPlayerEquipment(Target);
        EquipmentHolder.Interactable = false;
        caption.Show(Target.GetGameData());
        ShowAdviser(NPC.Blacksmith);
        Refresh();
    }

    protected override void OnWake()
    {
        base.OnWake();
        materials.SetUpHolder = SetUpMaterial;
        materials.EquipmentClicked += OnMaterialClicked;
        ActionButton.Clicked += () =>
        {
            if (LirraDialogHelper.CheckCurrency(new(Selection.Currency, Selection.Cost), PurchaseType, Target.GameDataID))
                Perform();
        };
    }

    /// <summary>Shows what the present selection would make of the target.</summary>
    protected virtual void RefreshPowerAndCost()
    {
        ActionButton.Text = Selection.Cost.ToText();
        ActionButton.Symbol = Selection.Currency.Symbol;
        ActionButton.Interactable = Selection.IsComplete;
    }

    /// <summary>Sends the request; the price is affordable.</summary>
    protected abstract void Perform();

    IEnumerable<PlayerEquipment> GetCandidates()
    {
        var candidates = CurrentPlayer.EquipmentManager.GetEquipmentsBySlot(Target.GetSlotType())
            .Where(piece => Selection.Accepts(piece) && !CurrentPlayer.PresetManager.IsInAnyPreset(piece));
        if (!Target.GetGameData().IsWeapon)
            return candidates;
        List<WeaponType?> weapons = [.. WeaponType.Members!];
        return candidates.OrderBy(piece => weapons.IndexOf(piece.GetWeaponType())).ThenBy(SortType.Rarity);
    }

    void SetUpMaterial(EquipmentHolder holder)
    {
        var piece = holder.PlayerEquipment!;
        holder.Sound = "EnhanceSelect";
        // Ignores the rest of a double click. A later click takes back a wrong choice, which would be melted without a question.
        holder.RepeatPause = 0.3;
        holder.IsShowNewEquipmentIcon = false;
        holder.IsChosen = Selection.Materials.Contains(piece);
        holder.Interactable = !piece.IsLocked;
        holder.SetDim(piece.IsLocked || Selection.IsFull && !holder.IsChosen);
    }

    void OnMaterialClicked(PlayerEquipment piece)
    {
        if (Selection.Toggle(piece))
            LirraDialogHelper.ShowMessage(
                "equipment-enhance/surplus-unselected/title".Get(), "equipment-enhance/surplus-unselected/message".Get());
        materials.RefreshHolders();
        RefreshPowerAndCost();
    }
}

/// <summary>The piece after an enhancement or an overcharge.</summary>
public sealed class EnhanceEquipmentDialogSuccess : Component
{
    [Element] EquipmentHolder equipmentHolder = null!;
    [Element] ItemCaption caption = null!;
    [Element] EquipmentStatHolder statHolder = null!;
    [Element] EquipmentInfoPerkPanel perksPanel = null!;

    /// <param name="statsBefore">The piece's total stats before the request.</param>
    public void SetData(PlayerEquipment equipment, int statsBefore, bool hasNewPerks = false)
    {
        equipmentHolder.SetPlayerEquipment(equipment);
        equipmentHolder.Interactable = false;
        caption.Show(equipment.GetGameData(), equipment.Level);
        statHolder.StatType = equipment.GetGameData().StatType;
        statHolder.SetStatValue(statsBefore);
        statHolder.SetComparisonStatValue(equipment.GetTotalStats());
        perksPanel.Init(equipment, hasNewPerks);
        perksPanel.Visible = equipment.HasPerk();
    }
}
