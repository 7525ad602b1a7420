using System.Collections;
using Quenvar.Engine;

namespace Quenvar.Framework;

/// <summary>Plays a round of transitions, and ensures that each dialog starts and ends its own.</summary>
public sealed class DialogTransitionManager(DialogManager dialogManager)
{
    public bool IsTransitionRunning { get; private set; }

    /// <summary>Plays a whole round; the game's own player covers the screen meanwhile.</summary>
    public DialogTransitionPlayer TransitionPlayer
    {
        get;
        set
        {
            Check.That(!IsTransitionRunning, "A transition player must not be replaced while it plays");
            field = value;
        }
    } = new();

    internal void Play(BaseDialog[] showing, BaseDialog[] hiding) => dialogManager.StartRoutine(PlayRound(showing, hiding));

    IEnumerator PlayRound(BaseDialog[] showing, BaseDialog[] hiding)
    {
        IsTransitionRunning = true;
        BaseDialog[] all = [.. showing, .. hiding];
        foreach (var dialog in all)
            dialog.Advance();
        yield return dialogManager.StartRoutine(TransitionPlayer.PlayTransition(showing, hiding));
        // Dialogs that the transition player has left out change without an animation.
        foreach (var dialog in all.Where(IsWaiting))
            dialog.Advance();
        foreach (var dialog in all.Where(dialog => dialog.TransitionState != DialogTransitionState.None))
            dialog.Advance();
        dialogManager.UpdateActiveState();
        IsTransitionRunning = false;
    }

    /// <summary>Plays several dialogs side by side; without any it takes a frame.</summary>
    public IEnumerator PlayDialogTransitions(IReadOnlyCollection<BaseDialog> dialogs, bool visible)
    {
        var routines = dialogs.Select(dialog => dialogManager.StartRoutine(PlayDialogTransition(dialog, visible))).ToArray();
        if (routines.Length == 0)
            yield return Wait.NextFrame;
        foreach (var routine in routines)
            yield return routine;
    }

    static IEnumerator PlayDialogTransition(BaseDialog dialog, bool visible)
    {
        if (!Check.That(IsWaiting(dialog), $"Dialog is not in waiting list, dialog type: {dialog.GetType().Name}"))
            yield break;
        dialog.Advance();
        yield return DialogMotion.Play(dialog, dialog.Transition, visible);
        dialog.Advance();
    }

    static bool IsWaiting(BaseDialog dialog) => dialog.Phase is DialogPhase.WaitingToShow or DialogPhase.WaitingToHide;
}

/// <summary>Plays all transitions of a round at the same time.</summary>
public class DialogTransitionPlayer
{
    public virtual IEnumerator PlayTransition(IReadOnlyCollection<BaseDialog> showing, IReadOnlyCollection<BaseDialog> hiding)
    {
        var manager = DialogManager.Instance;
        var coming = manager.StartRoutine(manager.TransitionManager.PlayDialogTransitions(showing, true));
        yield return manager.StartRoutine(manager.TransitionManager.PlayDialogTransitions(hiding, false));
        yield return coming;
    }
}
