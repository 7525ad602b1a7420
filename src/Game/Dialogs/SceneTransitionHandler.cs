namespace Quenvar.Lirra.Dialogs;

/// <summary>
/// Changes the scene behind a covered screen, once the dialogs that must not survive it have gone. Give
/// <see cref="LoadScene"/> to <see cref="GameSceneManager.SetSceneLoadHandler"/>.
/// </summary>
public sealed class SceneTransitionHandler
{
    Routine? currentTransition;

    /// <summary>Returns a wait for changes that need no overlay, since a dialog already covers the scene; null for all others.</summary>
    public Func<GameSceneTransition, Wait?>? WaitWithoutOverlay { get; set; }

    /// <summary>Asked behind the covered screen; the old scene then stays.</summary>
    public Func<bool>? KeepsOldScene { get; set; }

    /// <summary>Prepares the new scene before it is uncovered.</summary>
    public Func<IEnumerator?>? BeforeUncovering { get; set; }

    public void LoadScene(GameSceneTransition transition)
    {
        currentTransition?.Stop();
        currentTransition = DialogManager.Instance.StartRoutine(
            WaitWithoutOverlay?.Invoke(transition) is { } wait ? LoadAfter(wait, transition) : LoadCovered(transition));
    }

    static IEnumerator LoadAfter(Wait wait, GameSceneTransition transition)
    {
        yield return wait;
        var changed = new WaitSceneChanged();
        transition.LoadScene();
        yield return changed;
        World.Current.Assets.UnloadAll();
    }

    IEnumerator LoadCovered(GameSceneTransition transition)
    {
        var overlay = TransitionOverlay.Instance;
        overlay.Lock();
        try
        {
            yield return overlay.ShowOverlay();
            if (KeepsOldScene?.Invoke() == true)
                yield break;
            // Hidden dialogs close without a transition, so there may be none to wait for.
            if (CloseDialogs())
                yield return Wait.Until(() => DialogManager.Instance.IsSettled);
            var changed = new WaitSceneChanged();
            transition.LoadScene();
            yield return changed;
            if (BeforeUncovering?.Invoke() is { } preparation)
                yield return preparation;
            World.Current.Assets.UnloadAll();
        }
        finally
        {
            // Also when another transition stops this one, or the screen would stay covered.
            overlay.Unlock();
            if (overlay.IsAlive)
                overlay.StartRoutine(overlay.HideOverlay());
        }
    }

    static bool CloseDialogs()
    {
        var hasClosed = false;
        while (DialogManager.Instance.Find(dialog => dialog is LirraDialog { ClosesWithScene: true }) is { } open)
        {
            open.Close();
            hasClosed = true;
        }
        return hasClosed;
    }
}
