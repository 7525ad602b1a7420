using Quenvar.Lirra.ErrorReports;

namespace Quenvar.Lirra.Dialogs;

/// <summary>Gives the dialogs their game: its transitions, its sounds and its keys.</summary>
public static class DialogFrame
{
    /// <summary>Called once at each start, before the first dialog.</summary>
    public static void Open()
    {
        DialogManager.Instance.TransitionManager.TransitionPlayer = new LirraDialogTransitionPlayer();
        _ = ConfirmKey.Instance;
        var input = BackKey.Instance.World.Input;
        input.ButtonClicked -= OnButtonClicked;
        input.ButtonClicked += OnButtonClicked;
    }

    static void OnButtonClicked(Button button, bool isAccepted)
    {
        // A click that does nothing is heard all the same: the player did hit the button.
        InterfaceSounds.Play(button.Sound);
        if (isAccepted)
            LirraErrorTrackerHelper.SetLastButton(button.Object.Path);
    }
}
