using Quenvar.Lirra.ErrorReports;

namespace Quenvar.Lirra.Dialogs;

/// <summary>Connects the dialog manager to the game's transitions, sounds and keys.</summary>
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
        // A rejected click plays its sound too, since the player did press the button.
        if (button is not Toggle { IsChosenTab: true })
            InterfaceSounds.Play(button.Sound);
        if (isAccepted)
            LirraErrorTrackerHelper.SetLastButton(button.Object.Path);
    }
}
