namespace Quenvar.Lirra.Dialogs;

/// <summary>Covers the screen while whole screens change; popups, and the dialogs named here, come and go in sight.</summary>
public sealed class LirraDialogTransitionPlayer : DialogTransitionPlayer
{
    static readonly HashSet<string> noOverlayDialogs =
    [
        "IntroductionDialog", "BattleDialog", "RoundResultDialog", "BattleResultDialog", "BattleDebugDialog", "IAPResponseDialog",
        "TournamentInfoDialog", "LootBoxInfoDialog", "NewsPopup", "AssetBundleProgressDialog", "CinematicDialog", "EventLootBoxInfoPanel",
        "EmoticonSelectSlotPanel", "CustomMatchInfoDialog", "StorytellingDialog", "SkipDialog", "ClaimSubscriptionDialog",
        "SubscriptionInfoDialog", "SubscriptionProductInfoDialog", "LuckyHourInfoDialog", "LootBoxInfoSubDialog", "SelectModeDialog",
        "CardEquipDialog", "TournamentProcessingDialog", "GetStrongerDialog",
    ];

    public override IEnumerator PlayTransition(IReadOnlyCollection<BaseDialog> showing, IReadOnlyCollection<BaseDialog> hiding)
    {
        var overlay = TransitionOverlay.Instance;
        if (overlay.IsLocked || showing.Concat(hiding).Any(ChangesInSight))
        {
            yield return base.PlayTransition(showing, hiding);
            yield break;
        }
        // What goes decides about the colour, when something goes.
        overlay.SetColor((hiding.Count > 0 ? hiding : showing).Any(dialog => dialog.GetType().Name == "LootBoxOpeningDialog"));
        yield return overlay.ShowOverlay();
        yield return base.PlayTransition(showing, hiding);
        overlay.World.Assets.UnloadAll();
        yield return overlay.HideOverlay();
    }

    static bool ChangesInSight(BaseDialog dialog) => dialog is LirraModalDialog || noOverlayDialogs.Contains(dialog.GetType().Name);
}
