namespace Quenvar.Lirra.Startup;

/// <summary>The title screen, with the login for players who are not known on this machine.</summary>
public sealed class TitleDialog : LirraDialog
{
    [Element] SceneObject loginGroup = null!;
    [Element] Button startGameButton = null!;
    [Element] LoginButtonsContainer loginButtons = null!;
    [Element] Panel curtain = null!;
    [Element] Image splash = null!;

    /// <summary>The player wants to sign in, with an account or without one.</summary>
    public event Action? Authenticate;

    protected override void OnCreated()
    {
        startGameButton.Clicked += Enter;
        loginButtons.ConnectionStarted += () => SetInteractable(false);
        loginButtons.ConnectionSuccess += Enter;
        loginButtons.ConnectionFailed += OnConnectionFailed;
        loginGroup.SetActive(false);
        Object.Create("Stage").Add<TitleStage>().Curtain = curtain;
        splash.Sprite = Path.GetFileNameWithoutExtension(Build.GameEnvironment.SplashImage);
    }

    /// <summary>The splash picture replaces the fighter until the curtain has faded.</summary>
    protected override void OnFrame() => splash.Alpha = curtain.Alpha;

    protected override void OnActive() => MainBGMPlayer.PlayBGM(SoundIDs.MainTheme);

    public override void OnBackButton() => ShowCloseGamePopup();

    /// <summary>Shows the login, and waits until the player has chosen.</summary>
    public IEnumerator WaitForLogin()
    {
        // A server on this machine can answer before the title is open, and opening it would hide the buttons for good.
        yield return new WaitDialogOpened(this);
        var isChosen = false;
        void Choose() => isChosen = true;
        Authenticate += Choose;
        ShowLogin();
        yield return Wait.Until(() => isChosen);
        Authenticate -= Choose;
    }

    public void ShowLogin()
    {
        loginGroup.SetActive(true);
        StartRoutine(DialogMotion.Play(loginGroup.Get<Column>()!, "Notice", true));
        SetInteractable(true);
    }

    /// <summary>Hides the login, so that another dialog can be shown over the picture.</summary>
    public void HideContent() => loginGroup.SetActive(false);

    void Enter()
    {
        HideContent();
        Authenticate?.Invoke();
    }

    void OnConnectionFailed(string? message)
    {
        if (string.IsNullOrEmpty(message))
            ShowLogin();
        else
            LirraDialogHelper.ShowMessage(
                "common/misc/error".Get(), "social/not-connected-dialog/message-failed-to-connect".Get(), ShowLogin);
    }

    void SetInteractable(bool isInteractable)
    {
        startGameButton.Interactable = isInteractable;
        loginButtons.SetButtonsInteractableStatus(isInteractable);
    }
}
