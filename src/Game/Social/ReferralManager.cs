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
        if (reason != null)
            LirraDialogHelper.ShowMessage($"referral-code/popup/{reason}-title".Get(), $"referral-code/popup/{reason}-message".Get());
        return reason != null;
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
