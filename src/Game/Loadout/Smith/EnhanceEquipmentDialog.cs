/*
 * Previews what feeding the picked pieces to a target would give in level, experience and stats,
 * then carries it out. Init wraps the target in an EnhanceSelection, and RefreshPowerAndCost draws
 * the preview from that selection, so a change to it shows only after another refresh. Perform
 * sends the request, and its callback sets the target's new state against values noted beforehand.
 */
namespace Quenvar.Lirra.Loadout;

/// <summary>Raises a piece's level with the experience of other pieces of its slot.</summary>
public sealed class EnhanceEquipmentDialog : SmithDialog<EnhanceSelection>
{
    [Element] Label levelBeforeText = null!;
    [Element] SceneObject levelChange = null!;
    [Element] Label levelAfterText = null!;
    [Element] Label xpText = null!;
    [Element] ProgressBar xpBar = null!;
    [Element] EquipmentStatHolder statHolder = null!;
    [Element] Label capText = null!;
    [Element] Label selectedText = null!;

    /// <summary>The reply has arrived and the result shows.</summary>
    public bool IsEnhanceFinish { get; private set; }

    protected override PurchaseType PurchaseType => PurchaseType.EnhanceEquipment;

    public void Init(PlayerEquipment target) => Init(new EnhanceSelection(target, GameData.Current, CurrentPlayer.Profile.Level));

    /// <summary>Shows the tutorial's enhancement as free of charge.</summary>
    public void ShowFreeCost()
    {
        // Needs Init first, because the flag lives on the selection. It brings Cost to 0 and makes
        // each later refresh write the free label again.
        Selection.IsFree = true;
        RefreshPowerAndCost();
    }

    protected override void RefreshPowerAndCost()
    {
        base.RefreshPowerAndCost();
        if (Selection.IsFree)
            ActionButton.Text = "tutorial/free-gacha/free".Get();
        selectedText.Text = "equipment-enhance/selected".Format(Selection.Materials.Count);
        capText.Text = (IsHighest(Selection.Cap) ? "equipment-enhance/cap-highest" : "equipment-enhance/cap").Format(Selection.Cap.Level);
        // The selection holds this level at its cap, so surplus experience does not show as a
        // further level.
        var reached = Selection.ReachedLevel;
        levelBeforeText.Text = "inventory/card/lv".Format(Target.Level);
        levelAfterText.Text = "inventory/card/lv".Format(reached.Level);
        levelChange.SetActive(reached.Level > Target.Level);
        ShowXP(reached);
        ShowStat(reached);
    }

    protected override void Perform()
    {
        // Noted before the request, because the callback reads the same Target again and needs the
        // old figures to tell a level-up from a mere gain of experience.
        var levelBefore = Target.Level;
        var statsBefore = Target.GetTotalStats();
        var logEnhanced =
            LirraAnalyticsInventory.Instance.PrepareEquipmentEnhance(Target, [.. Selection.Materials], Selection.Cost, SessionID);
        CurrentPlayer.EquipmentManager.EnhanceEquipment(this, Target, Selection.Materials, reply =>
        {
            TakeReply(reply.LootBoxes);
            SuccessPanel.SetData(Target, statsBefore);
            var title = Target.Level > levelBefore ? "equipment-enhance/level-up/title" : "equipment-enhance/success/title";
            Celebrate(title.Get());
            IsEnhanceFinish = true;
            foreach (var box in reply.LootBoxes)
                LirraAnalyticsShop.Instance.LogNPCLevelUp(NPC.Blacksmith, box.LootBoxGameDataID);
            logEnhanced();
        });
    }

    /// <summary>The bar spans the level that would be reached: what the piece has of it, and behind that what it would gain.</summary>
    void ShowXP(GameDataEquipmentLevel reached)
    {
        var isCapped = Selection.IsFull;
        // Below the cap the bar runs from the reached level's threshold to the next one's; at the
        // cap it runs from the previous threshold up to the cap's own. With thresholds of 100 for
        // level 2 and 250 for level 3, a piece at 120 that gains 60 reads 80 / 150.
        var (from, to) = isCapped
            ? (GetXPRequired(reached.Level - 1), reached.XPRequired)
            : (reached.XPRequired, GetXPRequired(reached.Level + 1));
        xpBar.Min = from;
        xpBar.Max = to;
        xpBar.GhostValue = Selection.TotalXP;
        // If the level would rise, the piece has nothing of the new span yet, so the solid part
        // starts empty and the ghost alone shows the gain.
        xpBar.Value = reached.Level > Target.Level ? from : Target.XP;
        var gain = Selection.GainedXP > 0 ? $"<color=hpGain>+{Selection.GainedXP.ToText()}</color>   " : "";
        xpText.Text = gain + (!isCapped ? $"{(Selection.TotalXP - from).ToText()} / {(to - from).ToText()}"
            : (IsHighest(reached) ? "equipment-enhance/max-level" : "equipment-enhance/max-capped").Get());
    }

    void ShowStat(GameDataEquipmentLevel reached)
    {
        var growth = Target.GetGrowth(GameData.Current, reached);
        statHolder.StatType = Target.GetGameData().StatType;
        statHolder.SetStatValue(Target.GetTotalStats());
        statHolder.SetComparisonStatRange(
            growth.MinStats + growth.MinBonus + Target.OverchargeStats, growth.MaxStats + growth.MaxBonus + Target.OverchargeStats);
    }

    /// <summary>
    /// The floor of 1 keeps a bar capped at level 1 from asking for level 0.
    /// </summary>
    long GetXPRequired(long level) =>
        GameData.Current.GetEquipmentLevelByLevelAndRarity(Selection.Cap.Rarity, Math.Max(level, 1), false)!.XPRequired;

    static bool IsHighest(GameDataEquipmentLevel level) => level.Level >= GameData.Current.GameConfig.MaxEquipmentLevel;
}
