namespace Quenvar.Lirra.SocialManagement;

/// <summary>Submits a referral code, and applies the pushed profile when somebody uses the player's own.</summary>
public sealed class ReferralManager : GameFeature<ReferralManager>
{
    protected override void OnSignedIn() => Listen<PlayerResponse>(ReferralUserRequest.InviteeEvent);

    /// <param name="accepted">Does not run for a code that was refused; the player is told why.</param>
    public static void SendReferralUserRequest(Component owner, string referralCode, Action accepted) =>
        owner.Ask(new ReferralUserRequest(referralCode), _ =>
        {
            LirraAnalyticsReferral.Instance.LogReferCodeEntered(referralCode);
            accepted();
        }, explain: ExplainRefusal);

    static bool ExplainRefusal(Response response)
    {
        var reason = (int)response.StatusCode switch
        {
            ReferralUserRequest.UnknownCode or ReferralUserRequest.InvalidCode => "invalid-code",
            ReferralUserRequest.TooLate => "invalid-time",
            _ => null,
        };
        return reason != null
            && LirraDialogHelper.Explain($"referral-code/popup/{reason}-title", $"referral-code/popup/{reason}-message");
    }

    /// <summary>Shows the panel of the step that the player has come to: signing in, entering a code, or inviting others.</summary>
    internal static void ShowStep(ReferralGuestPanel guest, ReferralEnterCodePanel enterCode, ReferralSenderPanel sender)
    {
        var canSubmit = CurrentPlayer.Profile.CanSubmitReferralCode();
        guest.Visible = !CurrentPlayer.IsSocialLoggedIn;
        enterCode.Visible = !guest.Visible && canSubmit;
        sender.Visible = !guest.Visible && !canSubmit;
    }

    /// <summary>Counts down the time in which a code can be entered, as hours and minutes.</summary>
    internal static CountdownTimer StartDeadline(SceneObject owner, Action<string> show)
    {
        var timer = owner.Add<CountdownTimer>();
        timer.TimeUpdated += left => show(TimeFormat.Format(left, TimeFormat.Component.Hour, 2));
        timer.StartCountdown(CurrentPlayer.Profile.GetReferralEndDate(GameData.Current) ?? DateTime.MinValue);
        return timer;
    }
}
