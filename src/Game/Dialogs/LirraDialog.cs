namespace Quenvar.Lirra.Dialogs;

/// <summary>How the player left a dialog.</summary>
public enum DialogExitStatus
{
    None, BackButton, HomeButton, CloseButton, SkipButton, EnterBattle, ForcedToLeave, Completed, Disconnected, CurrencyButton, Copy,
}

/// <summary>A screen of the game.</summary>
public abstract class LirraDialog : BaseDialog
{
    WarningTextNotification? warning;

    /// <summary>Known before the dialog closes.</summary>
    public DialogExitStatus ExitStatus { get; set; }

    /// <summary>The name under which its visits are counted.</summary>
    public string DialogID { get; set; } = "";

    /// <summary>Tells this visit from all others.</summary>
    public int SessionID { get; set; }

    protected override void OnWake()
    {
        SessionID = Random.Shared.Next();
        if (DialogID.Length == 0)
            DialogID = GetType().Name;
    }

    protected override void OnInactive() => warning?.StopNotification();

    /// <summary>The back key and the back button lead to the previous dialog, unless a dialog has something else in mind.</summary>
    public virtual void OnBackButton() => BackToPreviousDialog();

    /// <summary>Dialogs with something unfinished can refuse to be left.</summary>
    public virtual bool IsCloseAllowed() => true;

    protected void BackToPreviousDialog()
    {
        if (!MayGoBack() || !IsCloseAllowed())
            return;
        ExitStatus = DialogExitStatus.BackButton;
        DialogClosed += static _ => InterfaceSounds.Play("PageBackward");
        Back();
    }

    /// <summary>
    /// Asks the server while the screen waits. Only a success comes back, with the player's records up to date; a failure
    /// is shown. Nobody is called when the dialog is gone by then.
    /// </summary>
    protected void Ask<T>(GameRequest<T> request, Action<T> succeeded, Action? failed = null) where T : class
    {
        LoadingOverlay.ShowLoading();
        CurrentPlayer.Send(request, response =>
        {
            LoadingOverlay.LoadingFinish();
            if (!response.IsSuccess)
                LirraDialogHelper.ShowResponseError(response, failed);
            else if (IsAlive)
                succeeded(response.ModelData);
        });
    }

    /// <summary>What back does in those dialogs that have nothing behind them.</summary>
    protected void ShowCloseGamePopup()
    {
        if (MayGoBack())
            LirraDialogHelper.ShowConfirmation("mainmenu/popup/exit-title".Get(), "mainmenu/popup/exit-message".Get(), isYes =>
            {
                if (isYes)
                    World.Quit();
            });
    }

    bool MayGoBack()
    {
        if (BackKey.Instance.IsAllowed)
            return true;
        ShowWarningNotification("battle/back-button-disable-message".Get());
        return false;
    }

    /// <summary>Shows a line for a moment; while one is there a new one is dropped.</summary>
    public void ShowWarningNotification(string text)
    {
        warning ??= World.Layouts.Build<WarningTextNotification>(Object);
        if (!warning.IsPlayingNotification)
            warning.ShowNotification(text);
    }
}

/// <summary>A popup of the game.</summary>
public abstract class LirraModalDialog : LirraDialog
{
    public override DialogLayer GetDialogLayer => DialogLayer.Modal;

    /// <summary>A popup that must stay says nothing about it.</summary>
    public override void OnBackButton()
    {
        if (BackKey.Instance.IsAllowed)
            BackToPreviousDialog();
    }
}
