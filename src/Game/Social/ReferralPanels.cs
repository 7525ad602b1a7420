/*
 * Provides three panels of the referral dialog: one where a guest signs in, one where a friend's
 * code is entered, and one with the player's own code. Each fills itself in OnStart from the live
 * game config. The first two report success through LoginSuccess and SendRequestFinished, on which
 * ReferralUserDialog picks the step again or closes. ReferralManager runs the countdowns and sends
 * the entered code.
 */
namespace Quenvar.Lirra.SocialManagement;

/// <summary>Shows a guest the referral rewards and the sign-in buttons.</summary>
public sealed class ReferralGuestPanel : Component
{
    [Element] RewardItemPanel rewardPanel = null!;
    [Element] Label descriptionText = null!;
    [Element] LoginButtonsContainer loginButtonsContainer = null!;

    public event Action? LoginSuccess;

    protected override void OnStart()
    {
        var config = GameData.Current.GameConfigLive;
        rewardPanel.Init(config.ReferralRewards);
        // The callback writes the time left into the text until TimerFinished replaces both the
        // text and the rewards.
        var deadline = ReferralManager.StartDeadline(Object,
            left => descriptionText.Text = "referral-code/dialog/sign-in-message".Format(left));
        // After the deadline only the inviter rewards can still be earned.
        deadline.TimerFinished += () =>
        {
            rewardPanel.Init(config.ReferralInviterRewards);
            descriptionText.Text = "user-info/dialog/login-is-required/message".Get();
        };
        loginButtonsContainer.ConnectionSuccess += () =>
        {
            // The buttons are updated before LoginSuccess is raised, because its handler in the
            // dialog may switch to another panel.
            Refresh();
            LoginSuccess?.Invoke();
        };
        loginButtonsContainer.ConnectionFailed += LoginButtonsContainer.ShowFailure;
    }

    public void Refresh() => loginButtonsContainer.SetButtonsInteractableStatus(!CurrentPlayer.IsSocialLoggedIn);
}

/// <summary>Takes the code of the friend who invited the player.</summary>
public sealed class ReferralEnterCodePanel : Component
{
    [Element] RewardItemPanel rewardPanel = null!;
    [Element] Label descriptionText = null!;
    [Element] TextField referralInput = null!;
    [Element] Button confirmButton = null!;

    /// <summary>The code was accepted, and the player has read so.</summary>
    public event Action? SendRequestFinished;

    /// <summary>
    /// Trimmed at each read, so " AB12 " is sent as "AB12" and a field of blanks counts as empty.
    /// </summary>
    string Code => referralInput.Text.Trim();

    protected override void OnStart()
    {
        rewardPanel.Init(GameData.Current.GameConfigLive.ReferralRewards);
        ReferralManager.StartDeadline(Object, left => descriptionText.Text = "referral-code/dialog/enter-code-message".Format(left));
        referralInput.Changed += _ => Refresh();
        // Submitting the field goes through the button, so a single handler sends the code.
        referralInput.Submitted += _ => confirmButton.Click();
        // The code is read at the click. SendRequestFinished waits for the callback of the success
        // message, so the dialog does not close underneath it.
        confirmButton.Clicked += () => ReferralManager.SendReferralUserRequest(this, Code, () => LirraDialogHelper.ShowMessage(
            "referral-code/popup/enter-code-success-title".Get(), "referral-code/popup/enter-code-success-message".Get(),
            () => SendRequestFinished?.Invoke()));
        // Sets the button's first state, before any Changed event has come from the field.
        Refresh();
    }

    public void Refresh() => confirmButton.Interactable = Code != "";
}

/// <summary>The player's own code, and how many friends have used it.</summary>
public sealed class ReferralSenderPanel : Component
{
    [Element] RewardItemPanel rewardPanel = null!;
    [Element] Label referralCodeText = null!;
    [Element] Button copyReferralCodeButton = null!;
    [Element] SceneObject remaining = null!;
    [Element] Label remainingText = null!;

    protected override void OnStart()
    {
        rewardPanel.Init(GameData.Current.GameConfigLive.ReferralInviterRewards);
        copyReferralCodeButton.Clicked += () =>
        {
            World.Platform.Clipboard = referralCodeText.Text;
            copyReferralCodeButton.Symbol = "check";
            LirraAnalyticsReferral.Instance.LogReferCodeCopied(referralCodeText.Text);
        };
        // Follow repeats the refresh when the user data changes; the direct call after it fills
        // the panel the first time.
        Follow(Refresh, CurrentPlayer.Data.UserDataChanged);
        Refresh();
    }

    public void Refresh()
    {
        var invited = CurrentPlayer.Profile.ReferralInviteeIDs.Length;
        var limit = GameData.Current.GameConfigLive.ReferralInviteLimit;
        referralCodeText.Text = CurrentPlayer.Profile.ReferralCode;
        // With a limit of 10, 9 invited friends keep this object visible and the tenth hides it.
        remaining.SetActive(invited < limit);
        remainingText.Text = $"{invited}/{limit}";
    }
}
