namespace Quenvar.Lirra.Dialogs;

/// <summary>Covers the screen while whole screens change; popups, and dialogs that skip the overlay, change without it.</summary>
public sealed class LirraDialogTransitionPlayer : DialogTransitionPlayer
{
    /// <summary>How long the screen stays covered when no dialog is left.</summary>
    const int FramesWithoutDialog = 3;

    public override IEnumerator PlayTransition(IReadOnlyCollection<BaseDialog> showing, IReadOnlyCollection<BaseDialog> hiding)
    {
        var overlay = TransitionOverlay.Instance;
        var isCovered = !overlay.IsLocked && !showing.Concat(hiding).Any(SkipsOverlay);
        if (isCovered)
        {
            // The closing dialogs decide the colour, if there are any.
            var closing = hiding.Where(dialog => dialog.IsClosing);
            overlay.SetColor((closing.Any() ? closing : showing).Any(dialog => dialog is LirraDialog { HasLightOverlay: true }));
            yield return overlay.ShowOverlay();
        }
        yield return base.PlayTransition(showing, hiding);
        if (isCovered)
            overlay.World.Assets.UnloadAll();
        if (!overlay.IsVisible)
            yield break;
        // When no dialog is left, another one or a change of scene often follows. It takes over the overlay, so that nothing flashes up.
        var isEmpty = DialogManager.Instance.GetTopDialog() == null;
        for (var frame = 0; frame < FramesWithoutDialog && DialogManager.Instance.GetTopDialog() == null && !overlay.IsLocked; frame++)
            yield return null;
        if (!overlay.IsLocked && !(isEmpty && DialogManager.Instance.IsChangePending))
            yield return overlay.HideOverlay();
    }

    static bool SkipsOverlay(BaseDialog dialog) => dialog is LirraModalDialog or LirraDialog { SkipsOverlay: true };
}
