using System.Collections;
using Quenvar.Engine;
using Quenvar.Framework;
using Quenvar.GameScene;
using Quenvar.Lirra.Common;

namespace Quenvar.Lirra.Startup;

/// <summary>A way into a fight, where the screen before it is the cover.</summary>
public class BattleSceneTransition(int fromGameStateID) : GameSceneTransition(fromGameStateID, GameStates.BattleIntroduction, GameScenes.Battle);

/// <summary>Covers the screen while one scene takes the place of another. Dialogs live on, but for those that belong to the old scene.</summary>
sealed class SceneTransitionHandler
{
    static readonly Type[] autoCloseDialogs = [typeof(AssetBundleProgressDialog), typeof(TitleDialog)];

    Routine? currentTransition;

    public void LoadScene(GameSceneTransition transition)
    {
        var overlay = TransitionOverlay.Instance;
        currentTransition?.Stop();
        // A change that was stopped midway has left the screen covered.
        if (overlay.IsLocked)
            overlay.Unlock();
        currentTransition = DialogManager.Instance.StartRoutine(transition is BattleSceneTransition ? LoadBattle(transition) : LoadCovered(transition, overlay));
    }

    static IEnumerator LoadBattle(GameSceneTransition transition)
    {
        yield return Wait.While(() => DialogManager.IsTransitionRunning);
        var loaded = new WaitSceneChanged();
        transition.LoadScene();
        yield return loaded;
        yield return TransitionOverlay.Instance.HideOverlay();
    }

    static IEnumerator LoadCovered(GameSceneTransition transition, TransitionOverlay overlay)
    {
        overlay.Lock();
        yield return overlay.ShowOverlay();
        if (CloseDialogs())
            yield return new WaitAllDialogTransitionEnded();
        var loaded = new WaitSceneChanged();
        transition.LoadScene();
        yield return loaded;
        overlay.World.Assets.UnloadAll();
        // What the new scene opens is shown complete.
        yield return Wait.While(() => DialogManager.IsTransitionRunning);
        overlay.Unlock();
        yield return overlay.HideOverlay();
    }

    /// <summary>Closes the newest of each kind; false when there was none.</summary>
    static bool CloseDialogs()
    {
        var closing = autoCloseDialogs.Select(type => DialogManager.Instance.GetDialogByType(type)).OfType<LirraDialog>().ToArray();
        foreach (var dialog in closing)
            dialog.Close();
        return closing.Length > 0;
    }
}
