namespace Quenvar.Lirra.Dialogs;

/// <summary>Covers the screen while whole screens change; popups, and dialogs that skip the overlay, change without it.</summary>
public sealed class LirraDialogTransitionPlayer : DialogTransitionPlayer
{
    public override IEnumerator PlayTransition(IReadOnlyCollection<BaseDialog> showing, IReadOnlyCollection<BaseDialog> hiding)
    {
        var overlay = TransitionOverlay.Instance;
        if (overlay.IsLocked || showing.Concat(hiding).Any(SkipsOverlay))
        {
            yield return base.PlayTransition(showing, hiding);
            yield break;
        }
        // The closing dialogs decide the colour, if there are any.
        overlay.SetColor((hiding.Count > 0 ? hiding : showing).Any(dialog => dialog is LirraDialog { HasLightOverlay: true }));
        yield return overlay.ShowOverlay();
        yield return base.PlayTransition(showing, hiding);
        overlay.World.Assets.UnloadAll();
        yield return overlay.HideOverlay();
    }

    static bool SkipsOverlay(BaseDialog dialog) => dialog is LirraModalDialog or LirraDialog { SkipsOverlay: true };
}
