using Quenvar.Social;

namespace Quenvar.Lirra.SocialManagement;

/// <summary>
/// Signs in with a social platform. Where a player is signed in already it then links that account, or offers to switch to the
/// player who owns it. Each press ends with one event, or with a restart.
/// </summary>
public sealed class SocialConnectButton : Button
{
    int? loginDialogSessionID;

    public SocialConnectButton() => Clicked += Connect;

    public event Action? ConnectionStarted;
    public event Action? ConnectionSuccess;

    /// <summary>Carries a diagnostic text that is never shown; null after a cancel.</summary>
    public event Action<string?>? ConnectionFailed;

    public PlatformType PlatformType { get; set; }

    /// <summary>False on the title, where the account only says who is going to sign in.</summary>
    public bool AutoLinkAccount { get; set; } = true;

    ISocialMediaPlatform SocialPlatform => PlatformManager.Instance.Get(PlatformType)!;
    static LirraAnalyticsAccount Analytics => LirraAnalyticsAccount.Instance;

    /// <summary>
    /// Makes this machine forget its player and all preferences, which also signs the platforms out. The accounts' secrets stay, so
    /// signing in again leads back to a linked player. The caller restarts the game.
    /// </summary>
    public static void RemoveLocalPlayer()
    {
        // The player file is the only credential of a guest, so it is kept as a backup.
        if (!CurrentPlayer.IsSocialLoggedIn)
            PlayerFile.Read()?.WriteAsFormer();
        PlayerFile.Delete();
        GameDataService.DeleteCache();
        Preferences.DeleteAll();
    }

    void Connect()
    {
        if (AutoLinkAccount && !Check.That(!CurrentPlayer.IsSocialLoggedIn,
                "Trying to interact to social platform button with connected account should not happen"))
            return;
        Interactable = false;
        PlatformManager.Instance.SetDefault(PlatformType);
        if (AutoLinkAccount)
        {
            loginDialogSessionID = Random.Shared.Next();
            LirraAnalyticsGeneral.Instance.LogEnterDialogSession(
                loginDialogSessionID.Value, "SocialLoginDialog", previousDialogID: Analytics.PreviousDialogID);
        }
        ConnectionStarted?.Invoke();
        SocialPlatform.Login(isSuccess => World.Post(() => OnLoggedIn(isSuccess)));
    }

    void OnLoggedIn(bool isSuccess)
    {
        if (!IsAlive)
            return;
        if (!isSuccess)
            Fail(null);
        else if (AutoLinkAccount)
            CheckLink(SocialPlatform.User!.ID);
        else
        {
            Analytics.IsAccountLinkedFromTitle = true;
            Succeed();
        }
    }

    void CheckLink(string socialID) => this.Ask(new CheckSocialAccountRequest(socialID, SocialPlatform.Secret), linked =>
    {
        if (linked.PlayerID == "")
            Link(socialID);
        else if (linked.PlayerID == CurrentPlayer.Profile.PlayerId)
            Succeed();
        else
            OfferSwitch();
    }, explain: _ => Fail("Failed to check social link"));

    void Link(string socialID) => this.Ask(new LinkAccountRequest(socialID, SocialPlatform.Secret), _ =>
    {
        Analytics.LogAccountLinked();
        // The network lists friends only for a linked account.
        SocialPlatform.LoadFriends();
        Succeed();
    }, explain: _ => Fail($"Link account is failed for user with publisher id: {socialID}"));

    void OfferSwitch()
    {
        var popup = LirraDialogHelper.ShowConfirmation(
            "social/connect-button/account-already-link-title".Get(), "social/connect-button/account-already-link-message".Get(), isYes =>
            {
                if (isYes)
                    SwitchPlayer();
                else
                    Fail(null);
            });
        popup.DialogID = "SocialLoginWarningPopup";
        popup.BeginVisit(previousDialogID: Analytics.PreviousDialogID);
        popup.DialogClosing += _ => popup.ExitStatus = DialogExitStatus.Completed;
    }

    /// <summary>With an emptied player file and a signed-in platform, the next start signs in through the platform by itself.</summary>
    void SwitchPlayer()
    {
        RemoveLocalPlayer();
        PlayerFile.Empty();
        SocialPlatform.Login(_ => World.Post(GameRestart.RestartGame));
    }

    void Succeed()
    {
        End();
        ConnectionSuccess?.Invoke();
    }

    /// <summary>Returns true: the host of the button tells the player.</summary>
    bool Fail(string? message)
    {
        PlatformManager.Instance.LogoutAll();
        End();
        ConnectionFailed?.Invoke(message);
        return true;
    }

    void End()
    {
        if (loginDialogSessionID is { } session)
            LirraAnalyticsGeneral.Instance.LogExitDialogSession(session, DialogExitStatus.Completed);
        loginDialogSessionID = null;
        Interactable = true;
    }
}
