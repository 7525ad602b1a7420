using Quenvar.Lirra.SocialManagement;

namespace Quenvar.Lirra.Widgets;

/// <summary>A sign-in button for each platform. All are locked while one of them signs in.</summary>
public sealed class LoginButtonsContainer : Component
{
    [Element] SocialConnectButton socialnetLoginButton = null!;
    [Element] SocialConnectButton accountLoginButton = null!;

    public event Action? ConnectionStarted;
    public event Action? ConnectionSuccess;

    /// <inheritdoc cref="SocialConnectButton.ConnectionFailed"/>
    public event Action<string?>? ConnectionFailed;

    /// <inheritdoc cref="SocialConnectButton.AutoLinkAccount"/>
    public bool AutoLinkAccount { set => socialnetLoginButton.AutoLinkAccount = accountLoginButton.AutoLinkAccount = value; }

    protected override void OnWake()
    {
        foreach (var button in new[] { socialnetLoginButton, accountLoginButton })
        {
            button.ConnectionStarted += () => Tell(false, ConnectionStarted);
            button.ConnectionSuccess += () => Tell(true, ConnectionSuccess);
            button.ConnectionFailed += message => Tell(true, () => ConnectionFailed?.Invoke(message));
        }

        void Tell(bool isInteractable, Action? listeners)
        {
            SetButtonsInteractableStatus(isInteractable);
            listeners?.Invoke();
        }
    }

    /// <summary>Tells the player that a sign-in has failed. A cancel, which has no message, needs no answer.</summary>
    public static void ShowFailure(string? message)
    {
        if (message != null)
            LirraDialogHelper.ShowMessage("social/not-connected-dialog/failed-to-connect-title".Get(),
                "social/not-connected-dialog/message-failed-to-connect".Get());
    }

    public void SetButtonsInteractableStatus(bool isInteractable) =>
        socialnetLoginButton.Interactable = accountLoginButton.Interactable = isInteractable;
}
