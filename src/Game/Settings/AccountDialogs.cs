using Quenvar.Lirra.SocialManagement;
using Quenvar.Social;

namespace Quenvar.Lirra.SettingsManagement;

/// <summary>Makes the button of its object sign a guest in, or a linked player out.</summary>
public sealed class LoginWithSocialButton : Component
{
    Button Button => Get<Button>()!;

    protected override void OnStart()
    {
        if (!CurrentPlayer.Exists)
            return;
        Button.Clicked += () =>
        {
            if (CurrentPlayer.IsSocialLoggedIn)
                ConfirmLogout();
            else
                DialogManager.Show<LoginWithSocialDialog>(dialog => dialog.Init(_ => Refresh()));
        };
        Follow(Refresh, CurrentPlayer.Data.UserDataChanged);
        Refresh();
    }

    void Refresh() => (Button.Text, Button.Style) = CurrentPlayer.IsSocialLoggedIn
        ? ("common/buttons/logout".Get(), "settingsRow") : ("common/buttons/login".Get(), "settingsRowYours");

    /// <summary>Removes the player from this machine only. On the server he stays linked to the account.</summary>
    static void ConfirmLogout()
    {
        // Signing in with the other account would lead to another fighter.
        var way = PlatformManager.Instance.Get(PlatformType.AccountSignIn)!.User?.ID == CurrentPlayer.Profile.PublisherID
            ? "title/dialog/account" : "title/dialog/friends";
        var popup = LirraDialogHelper.ShowConfirmation(
            "social/connect-button/unlink-account-title".Get(), "social/connect-button/unlink-account-message".Format(way.Get()), isYes =>
            {
                if (!isYes)
                    return;
                PlatformManager.Instance.LogoutAllWithCallback(GlobalCoroutineStarter.Instance, () =>
                {
                    SocialConnectButton.RemoveLocalPlayer();
                    GameRestart.RestartGame();
                });
            }, "common/buttons/logout".Get());
        popup.DialogID = "SocialLogoutPopup";
        popup.ExitStatus = DialogExitStatus.Completed;
        popup.BeginVisit(previousDialogID: LirraAnalyticsAccount.Instance.PreviousDialogID);
    }
}

/// <summary>The accounts to which a guest can link his fighter.</summary>
public sealed class LoginWithSocialDialog : LirraDialog
{
    [Element] LoginButtonsContainer loginButtonsContainer = null!;
    [Element] Button closeButton = null!;
    Action<bool>? onSuccessCallback;

    public void Init(Action<bool> callback) => onSuccessCallback = callback;

    protected override void OnCreated()
    {
        loginButtonsContainer.ConnectionSuccess += () => Finish(true);
        loginButtonsContainer.ConnectionFailed += message =>
        {
            LoginButtonsContainer.ShowFailure(message);
            onSuccessCallback?.Invoke(false);
        };
        closeButton.Clicked += () => Finish(false);
    }

    protected override void OnActive() => loginButtonsContainer.SetButtonsInteractableStatus(!CurrentPlayer.IsSocialLoggedIn);

    void Finish(bool isSuccess)
    {
        onSuccessCallback?.Invoke(isSuccess);
        Close();
    }
}

/// <summary>The player's id, and the step of the referral that he has come to.</summary>
public sealed class UserInfoDialog : LirraDialog
{
    [Element] Label userID = null!;
    [Element] Button copyUserIDButton = null!;
    [Element] Icon copyUserIDCheckIcon = null!;
    [Element] ReferralGuestPanel guestPanel = null!;
    [Element] ReferralEnterCodePanel enterCodePanel = null!;
    [Element] ReferralSenderPanel senderPanel = null!;
    [Element] Button closeButton = null!;

    protected override void OnCreated()
    {
        userID.Text = CurrentPlayer.Profile.PlayerId;
        copyUserIDButton.Clicked += () =>
        {
            World.Platform.Clipboard = userID.Text;
            copyUserIDCheckIcon.Visible = true;
        };
        closeButton.Clicked += Close;
        guestPanel.LoginSuccess += RefreshReferral;
        enterCodePanel.SendRequestFinished += RefreshReferral;
        RefreshReferral();
    }

    void RefreshReferral() => ReferralManager.ShowStep(guestPanel, enterCodePanel, senderPanel);
}

/// <summary>Makes the button of its object log in to the social network, or out of it. The fighter's link stays as it is.</summary>
public sealed class ButtonSocialnet : Component
{
    static ISocialMediaPlatform Network => PlatformManager.Instance.Get(PlatformType.Socialnet)!;

    protected override void OnStart()
    {
        Get<Button>()!.Clicked += () =>
        {
            if (Network.IsLoggedIn)
                Network.Logout(() => World.Post(Refresh));
            else if (CurrentPlayer.IsSocialLoggedIn)
                // The dialog also links the fighter, which this player has done before.
                Network.Login(_ => World.Post(Refresh));
            else
                DialogManager.Show<SocialNotConnectedDialog>().DialogClosed += _ => Refresh();
        };
        Refresh();
    }

    void Refresh() =>
        Get<Button>()!.Text =
            (Network.IsLoggedIn ? "settings/dialog/button/socialnet-logout" : "settings/dialog/button/socialnet-login").Get();
}

/// <summary>The keys of a fight. Only the gallery shows it.</summary>
public sealed class HelpDialog : SettingsPopup;
