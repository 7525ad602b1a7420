namespace Quenvar.Lirra.Dialogs;

/// <summary>
/// Changes the scene behind a covered screen, once the dialogs that must not survive it have gone. Give
/// <see cref="LoadScene"/> to <see cref="GameSceneManager.SetSceneLoadHandler"/>.
/// </summary>
public sealed class SceneTransitionHandler
{
    Routine? currentTransition;

    /// <summary>What a change waits for in place of covering the screen: the way into a battle is a screen of its own.</summary>
    public Func<GameSceneTransition, Wait?>? OwnWay { get; set; }

    /// <summary>Lets somebody who leads the player prepare the new scene before it is uncovered.</summary>
    public Func<IEnumerator?>? BeforeUncovering { get; set; }

    public void LoadScene(GameSceneTransition transition)
    {
        currentTransition?.Stop();
        currentTransition = DialogManager.Instance.StartRoutine(
            OwnWay?.Invoke(transition) is { } opened ? LoadAfter(opened, transition) : LoadCovered(transition));
    }

    static IEnumerator LoadAfter(Wait opened, GameSceneTransition transition)
    {
        yield return opened;
        var changed = new WaitSceneChanged();
        transition.LoadScene();
        yield return changed;
        LetGo();
    }

    IEnumerator LoadCovered(GameSceneTransition transition)
    {
        var overlay = TransitionOverlay.Instance;
        overlay.Lock();
        try
        {
            yield return overlay.ShowOverlay();
            // One that was hidden, or never seen, goes without a transition: there may be none to wait for.
            if (CloseDialogs())
                yield return Wait.Until(() => DialogManager.Instance.IsSettled);
            var changed = new WaitSceneChanged();
            transition.LoadScene();
            yield return changed;
            if (BeforeUncovering?.Invoke() is { } preparation)
                yield return preparation;
            LetGo();
        }
        finally
        {
            // Also when another change takes over: nobody else would give the screen back.
            overlay.Unlock();
            if (overlay.IsAlive)
                overlay.StartRoutine(overlay.HideOverlay());
        }
    }

    static void LetGo()
    {
        World.Current.Assets.UnloadAll();
        World.Current.Platform.ReleaseMemory();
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
