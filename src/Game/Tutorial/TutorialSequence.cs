namespace Quenvar.Lirra.Tutorial;

/// <summary>
/// Plays one checkpoint; derived classes are found by reflection. A step says what it waits for, and for each dialog which control leads
/// there. So it offers a press again after a failed request, goes on after a restart, and leaves the player free in any dialog that it
/// does not know.
/// </summary>
public abstract class TutorialSequence(TutorialSetType set, TutorialCheckpoint checkpoint)
{
    public TutorialSetType Set => set;
    public TutorialCheckpoint Checkpoint => checkpoint;

    /// <summary>Played right after this one has been saved, before the next step. It is never saved itself.</summary>
    public virtual TutorialCheckpoint SubCheckpoint => TutorialCheckpoint.None;

    protected static TutorialManager Manager => TutorialManager.Instance;
    protected static GameConfig Config => GameData.Current.GameConfig;
    protected static BaseDialog? Top => DialogManager.Instance.GetTopDialog();

    /// <summary>The top dialog; null during a transition or the loading overlay.</summary>
    protected static BaseDialog? Ready => TutorialManager.IsScreenAtRest ? Top : null;

    public abstract IEnumerator Play();

    protected static bool IsOpen<T>() where T : BaseDialog => DialogManager.Instance.GetDialogByType<T>() != null;

    /// <summary>Shows the guide for whichever dialog is on top until the goal is reached. Without a guide the overlay is hidden.</summary>
    protected static IEnumerator Lead(Func<bool> until, Func<BaseDialog, Guide?> route)
    {
        var panel = Manager.Panel;
        try
        {
            while (!until())
            {
                // A dialog takes clicks from the frame in which it comes to rest, which may be before its guide shows.
                var dialog = Ready;
                panel.Show(dialog != null ? route(dialog) : Guide.Hold);
                Manager.UnknownDialog = panel.Guide == null && dialog is not MainMenuDialog ? dialog : null;
                yield return null;
            }
        }
        finally
        {
            if (panel.IsAlive)
            {
                panel.Show(null);
                Manager.UnknownDialog = null;
            }
        }
    }

    /// <summary>Shows the guides until a dialog is open.</summary>
    protected static IEnumerator LeadTo<T>(Func<BaseDialog, Guide?> route) where T : BaseDialog => Lead(IsOpen<T>, route);

    /// <summary>Shows a guide on one dialog until the player has pressed its button, or Next.</summary>
    protected static IEnumerator Press<T>(Func<T, Guide?> guide) where T : BaseDialog
    {
        var panel = Manager.Panel;
        var isPressed = false;
        void OnPressed() => isPressed = true;
        panel.Pressed += OnPressed;
        using (new Subscription(() => panel.Pressed -= OnPressed))
            yield return Lead(() => isPressed, top => top is T dialog ? guide(dialog) : null);
    }

    /// <summary>Shows a note on a dialog until the player has pressed Next.</summary>
    protected static IEnumerator ShowNote<T>(string title, string message, NotePlace place = NotePlace.Beside) where T : BaseDialog =>
        Press<T>(_ => new() { Note = (title, message), HasNext = true, NotePlace = place });

    /// <summary>Leads to a tab of a dialog, unless it is open already.</summary>
    protected static IEnumerator Choose<T>(Func<T, Toggle?> tab, Func<Guide, Guide>? explain = null) where T : BaseDialog =>
        Lead(() => Ready is T dialog && tab(dialog)?.IsOn == true,
            top => top is T dialog && Guide.To(tab(dialog)) is { } guide ? explain?.Invoke(guide) ?? guide : null);

    /// <summary>Waits until a dialog is on top and at rest.</summary>
    protected static IEnumerator Reach<T>() where T : BaseDialog => WaitUntil(() => Ready is T);

    /// <summary>Waits without a guide. Unlike <see cref="Wait.Until"/>, it lets the player close whatever he opens meanwhile.</summary>
    protected static IEnumerator WaitUntil(Func<bool> holds) => Lead(holds, _ => null);

    /// <summary>Opens the dialog of a step when the step before has not left it open: after a restart, or after a skipped step.</summary>
    protected static IEnumerator Open<T>(Action show) where T : BaseDialog
    {
        if (!IsOpen<T>())
        {
            yield return Reach<MainMenuDialog>();
            show();
        }
        yield return Reach<T>();
    }

    /// <summary>Waits until all checkpoints are saved, for a step that needs the gift of an earlier one.</summary>
    protected static IEnumerator WaitForSaves()
    {
        if (Manager.IsCheckpointSaving)
            yield return LoadingOverlay.During(Wait.While(() => Manager.IsCheckpointSaving));
    }

    /// <summary>Plays the story of a text key over a dialog.</summary>
    protected static IEnumerator Tell<T>(string story, bool canSkipStory = true) where T : BaseDialog
    {
        yield return Reach<T>();
        var dialog = LirraDialogHelper.ShowStorytellingDialog(story.Get(), canSkipStory);
        yield return WaitUntil(() => !dialog.IsAlive);
    }

    /// <summary>On the main menu, points at one of its buttons.</summary>
    protected static Guide? ToMenuButton<T>(BaseDialog top, string title = "", string message = "") where T : MenuButton =>
        top is MainMenuDialog menu ? Guide.To(menu.GetButton<T>(), title, message) : null;
}
