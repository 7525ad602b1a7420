using System.Collections;
using Quenvar.Engine;

namespace Quenvar.Framework;

/// <summary>Plays a round of transitions, and ensures that each dialog starts and ends its own.</summary>
public sealed class DialogTransitionManager(DialogManager dialogManager)
{
    readonly HashSet<BaseDialog> waiting = [], moving = [];

    internal event Action<BaseDialog>? TransitionEnded;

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
        waiting.UnionWith(all);
        yield return dialogManager.StartRoutine(TransitionPlayer.PlayTransition(showing, hiding));
        // Dialogs that the transition player has left out change without an animation.
        foreach (var dialog in all.Where(waiting.Contains).ToArray())
            StartTransition(dialog, showing.Contains(dialog));
        foreach (var dialog in all.Where(moving.Contains).ToArray())
            EndTransition(dialog);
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

    IEnumerator PlayDialogTransition(BaseDialog dialog, bool visible)
    {
        StartTransition(dialog, visible);
        yield return DialogMotion.Play(dialog, dialog.Transition, visible);
        EndTransition(dialog);
    }

    void StartTransition(BaseDialog dialog, bool visible)
    {
        Check.That(waiting.Remove(dialog), $"Dialog is not in waiting list, dialog type: {dialog.GetType().Name}");
        moving.Add(dialog);
        dialog.OnTransitionStart(visible);
    }

    void EndTransition(BaseDialog dialog)
    {
        Check.That(moving.Remove(dialog), $"Dialog is not in transition, dialog type: {dialog.GetType().Name}");
        dialog.OnTransitionEnd();
        TransitionEnded?.Invoke(dialog);
    }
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
