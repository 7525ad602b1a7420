/*
 * Previews an overcharge, sends it, and leads the player through the effect to the result. The
 * reply callback in Perform stores the next screen in showOutcome before it starts the effect, and
 * ShowOutcome opens that screen when the effect ends or, if it was cut off, when the dialog is
 * enabled again. A first perk gets its own panel, from which the button or Back goes on to the
 * result; otherwise the result follows at once.
 */
namespace Quenvar.Lirra.Loadout;

/// <summary>Raises a piece's overcharge level with duplicates of it, which adds stats and may add a perk.</summary>
public sealed class OverchargeEquipmentDialog : SmithDialog<OverchargeSelection>
{
    [Element] Label levelBeforeText = null!;
    [Element] Label levelAfterText = null!;
    [Element] EquipmentStatHolder statHolder = null!;
    [Element] Label perkLabel = null!;
    [Element] Label percentText = null!;
    [Element] Button perkButton = null!;
    [Element] Label copiesText = null!;
    [Element] ProgressBar copiesBar = null!;
    [Element] OverchargeEffect overchargeVFX = null!;
    [Element] CanvasGroup perkGainPanel = null!;
    [Element] Label perkName = null!;
    [Element] Label perkDescription = null!;
    [Element] Button perkGainButton = null!;

    /// <summary>
    /// Kept from Init, since the result is shown after Target has taken on its new stats.
    /// </summary>
    int statsBefore;

    /// <summary>Shows what the overcharge has brought; set while the effect plays.</summary>
    Action? showOutcome;

    protected override PurchaseType PurchaseType => PurchaseType.OverchargeEquipment;

    GameDataEquipment Piece => Target.GetGameData();
    /// <summary>
    /// The game data must hold a setting for the piece's rarity; nothing here checks for null.
    /// </summary>
    OverchargeSetting Setting => GameData.Current.GetOverchargeSettingByRarity(Piece.Rarity)!;

    public void Init(PlayerEquipment target)
    {
        Init(new OverchargeSelection(target, GameData.Current));
        statsBefore = target.GetTotalStats();
        levelBeforeText.Text = $"{target.OverchargeLevel}";
        levelAfterText.Text = $"{target.OverchargeLevel + 1}";
        // A piece without a perk shows the chance of one and the button to the perk pool;
        // otherwise the same label names its first perk.
        var perk = target.GetPerksGameData().FirstOrDefault();
        perkLabel.Text = (perk == null ? "equipment-overcharge/chance" : "equipment-overcharge/perk").Get();
        percentText.Text = perk?.PerkRank.Colored(perk.LocalizationName.Get()) ?? Setting.GetPercentText();
        perkButton.Visible = perk == null;
    }

    /// <summary>Back does not cut the effect short, and leads from the new perk to the result.</summary>
    public override void OnBackButton()
    {
        // The perk panel is checked first. While the effect plays neither branch applies, and Back
        // does nothing.
        if (perkGainPanel.Visible)
            ShowResult(hasNewPerks: true);
        else if (!overchargeVFX.Visible)
            base.OnBackButton();
    }

    protected override void OnWake()
    {
        base.OnWake();
        perkButton.Clicked += () => DialogManager.Show<PerkPoolInfoDialog>(dialog => dialog.Init(Piece));
        perkGainButton.Clicked += () => ShowResult(hasNewPerks: true);
    }

    protected override void RefreshPowerAndCost()
    {
        base.RefreshPowerAndCost();
        var count = Selection.Materials.Count;
        copiesText.Text = $"{count} / {Selection.Required}";
        copiesBar.Max = Selection.Required;
        copiesBar.Value = count;
        copiesBar.Style = Selection.IsComplete ? "progressReady" : "progress";
        var stats = Target.GetTotalStats();
        statHolder.StatType = Piece.StatType;
        statHolder.SetStatValue(stats);
        // The range waits until the required copies are picked. With stats of 200 and a setting of
        // 10 to 25, it reads 210 to 225.
        if (Selection.IsComplete)
            statHolder.SetComparisonStatRange(stats + Setting.MinStat, stats + Setting.MaxStat);
    }

    protected override void Perform()
    {
        // Read before the request, because a perk counts as new only if the piece had none until
        // now.
        var hadPerk = Target.HasPerk();
        var logOvercharged = LirraAnalyticsInventory.Instance
            .PrepareEquipmentOvercharged(Target, [.. Selection.Materials], Setting.PerkPercent, Selection.Cost);
        CurrentPlayer.EquipmentManager.OverchargeEquipment(this, Target, Selection.Materials, reply =>
        {
            TakeReply(reply.LootBoxes);
            logOvercharged();
            var hasNewPerks = !hadPerk && Target.HasPerk();
            showOutcome = hasNewPerks ? () => ShowPerkGain(Target.GetPerksGameData().First()) : () => ShowResult(hasNewPerks: false);
            StartRoutine(WaitForVFX(hasNewPerks));
        });
    }

    IEnumerator WaitForVFX(bool hasNewPerks)
    {
        InterfaceSounds.Play("OverchargeSuccess");
        // Success here means a new perk; without one the overcharge has still gone through, and
        // the weaker variant plays.
        yield return overchargeVFX.Play(Target, isSuccess: hasNewPerks);
        ShowOutcome();
    }

    /// <summary>Another screen has stopped the effect.</summary>
    protected override void OnEnable() => ShowOutcome();

    void ShowOutcome()
    {
        // Clearing the action afterwards makes the outcome show once. OnEnable also runs when
        // nothing is pending, and then this does nothing.
        showOutcome?.Invoke();
        showOutcome = null;
    }

    void ShowPerkGain(GameDataEquipmentPerk perk)
    {
        perkName.Text = perk.PerkRank.Colored(perk.LocalizationName.Get());
        perkDescription.Text = Target.GetPerkDescription(perk);
        // Visible before the motion starts, so Back already leads on to the result while the panel
        // is still moving in.
        perkGainPanel.Visible = true;
        InterfaceSounds.Play("EnhanceCompleted");
        StartRoutine(DialogMotion.Play(perkGainPanel, "Upgrade", visible: true));
    }

    void ShowResult(bool hasNewPerks)
    {
        // Hiding the panel also returns Back to its usual behaviour, as OnBackButton goes by its
        // visibility.
        perkGainPanel.Visible = false;
        SuccessPanel.SetData(Target, statsBefore, hasNewPerks);
        Celebrate("equipment-enhance/success/title".Get());
    }
}
