namespace Quenvar.Lirra.Dialogs;

/// <summary>How the player left a dialog.</summary>
public enum DialogExitStatus
{
    None, BackButton, HomeButton, CloseButton, SkipButton, EnterBattle, ForcedToLeave, Completed, Disconnected, CurrencyButton, Copy,
}

/// <summary>A screen of the game.</summary>
public abstract class LirraDialog : BaseDialog
{
    bool isVisited;

    protected LirraDialog() => DialogClosed += _ => EndVisit();

    /// <summary>Layout attribute: opens and closes without the transition overlay, as popups do.</summary>
    public bool SkipsOverlay { get; set; }

    /// <summary>Layout attribute: the transition overlay is light instead of dark.</summary>
    public bool HasLightOverlay { get; set; }

    /// <summary>Layout attribute: opens without the page sound of the main menu.</summary>
    public bool IsQuiet { get; set; }

    /// <summary>Layout attribute: no notification banner shows while it is on top, since one would cover its title.</summary>
    public bool HoldsNotifications { get; set; }

    /// <summary>Layout attribute: how far above the lower edge a warning lies, so that it covers nothing important.</summary>
    public float WarningBottom { get; set; } = 4;

    /// <summary>Layout attribute: is closed when the scene changes.</summary>
    public bool ClosesWithScene { get; set; }

    /// <summary>The screen on which tutorial sets may start while this dialog is on top.</summary>
    public virtual TutorialScreen? TutorialScreen => null;

    /// <summary>The line of <see cref="ShowWarningNotification"/>, once there has been one.</summary>
    internal WarningTextNotification? Warning { get; private set; }

    /// <summary>Set it before the dialog closes: the exit event reports it.</summary>
    public DialogExitStatus ExitStatus { get; set; }

    /// <summary>The name of the dialog in analytics events.</summary>
    public string DialogID { get; set; } = "";

    /// <summary>Identifies this visit in analytics events.</summary>
    public int SessionID { get; set; }

    protected override void OnWake()
    {
        SessionID = Random.Shared.Next();
        if (DialogID.Length == 0)
            DialogID = GetType().Name;
    }

    protected override void OnInactive() => Warning?.StopNotification();

    public override void Back() => OnBackButton();

    /// <summary>The back key and the back button lead to the previous dialog by default.</summary>
    public virtual void OnBackButton() => BackToPreviousDialog();

    /// <summary>For the few dialogs in which the back key does something other than the back button.</summary>
    public virtual void OnBackKey() => OnBackButton();

    /// <summary>False while the dialog cannot be left at all.</summary>
    public virtual bool IsCloseAllowed() => true;

    /// <summary>Back, Escape, home and the currency buttons all come through here; the dialog may ask the player first.</summary>
    public void RequestLeave(Action leave)
    {
        if (IsCloseAllowed())
            ConfirmLeave(leave);
    }

    /// <summary>A dialog with unsaved changes asks about them here, and calls <paramref name="leave"/> when the player may go on.</summary>
    protected virtual void ConfirmLeave(Action leave) => leave();

    /// <summary>Closes the dialog with the exit status of a close button.</summary>
    protected void OnCloseButton()
    {
        ExitStatus = DialogExitStatus.CloseButton;
        Close();
    }

    protected void BackToPreviousDialog()
    {
        if (!MayGoBack())
            return;
        RequestLeave(() =>
        {
            ExitStatus = DialogExitStatus.BackButton;
            DialogClosed += static _ => InterfaceSounds.Play("PageBackward");
            Close();
        });
    }

    /// <summary>Logs the "enterDialogSession" event. The exit is logged once at closing, with the <see cref="ExitStatus"/>.</summary>
    public void BeginVisit(bool hasNotification = false, string previousDialogID = "")
    {
        if (isVisited)
            return;
        isVisited = true;
        LirraAnalyticsGeneral.Instance.LogEnterDialogSession(SessionID, DialogID, hasNotification, previousDialogID);
    }

    /// <summary>Logs the exit of a begun visit now, for dialogs whose visit ends before they close.</summary>
    public void EndVisit()
    {
        if (!isVisited)
            return;
        isVisited = false;
        LirraAnalyticsGeneral.Instance.LogExitDialogSession(SessionID, ExitStatus);
    }

    /// <summary>Ends a begun visit without an exit event.</summary>
    protected void DropVisit() => isVisited = false;

    /// <summary>Sets the exit status of all open dialogs, when something other than the player ends them.</summary>
    /// <param name="endsVisits">Logs the exits now, since a restart destroys the dialogs without closing them.</param>
    internal static void SetExitStatusOfAll(DialogExitStatus status, bool endsVisits = false)
    {
        foreach (var dialog in World.Current.FindAll<LirraDialog>(includeInactive: true).Where(dialog => !dialog.IsClosing))
        {
            dialog.ExitStatus = status;
            if (endsVisits)
                dialog.EndVisit();
        }
    }

    /// <inheritdoc cref="ServerQuestions.Ask"/>
    protected void Ask<T>(GameRequest<T> request, Action<T>? succeeded = null, Action? failed = null, Func<Response, bool>? explain = null)
        where T : class => ServerQuestions.Ask(this, request, succeeded, failed, explain);

    /// <summary>Asks whether to quit the game, for back in a dialog without a previous one.</summary>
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
        ShowCannotGoBack();
        return false;
    }

    protected void ShowCannotGoBack() => ShowWarningNotification("battle/back-button-disable-message".Get());

    /// <summary>Shows a line for a moment; while one is there a new one is dropped.</summary>
    public void ShowWarningNotification(string text)
    {
        Warning ??= World.Layouts.Build<WarningTextNotification>(Object);
        Warning.Rect.Position = new(0, WarningBottom);
        if (!Warning.IsPlayingNotification)
            Warning.ShowNotification(text);
    }
}

/// <summary>A popup of the game.</summary>
public abstract class LirraModalDialog : LirraDialog
{
    public override DialogLayer GetDialogLayer => DialogLayer.Modal;

    /// <summary>Shows no warning while going back is forbidden.</summary>
    public override void OnBackButton()
    {
        if (BackKey.Instance.IsAllowed)
            BackToPreviousDialog();
    }
}
