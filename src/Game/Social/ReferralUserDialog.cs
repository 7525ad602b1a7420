namespace Quenvar.Lirra.SocialManagement;

/// <summary>Leads a new player through signing in to entering a code. Once none can be entered, it shows the player's own.</summary>
public sealed class ReferralUserDialog : LirraModalDialog
{
    [Element] Label titleText = null!;
    [Element] ReferralGuestPanel guestPanel = null!;
    [Element] ReferralEnterCodePanel enterCodePanel = null!;
    [Element] ReferralSenderPanel senderPanel = null!;
    [Element] Button closeButton = null!;

    protected override void OnCreated()
    {
        closeButton.Clicked += () => CloseAs(DialogExitStatus.CloseButton);
        enterCodePanel.SendRequestFinished += () => CloseAs(DialogExitStatus.Completed);
        guestPanel.LoginSuccess += RefreshReferralPanel;
        DialogID = "referralDialog";
        BeginVisit();
        RefreshReferralPanel();
    }

    void RefreshReferralPanel()
    {
        titleText.Text = (CurrentPlayer.Profile.CanSubmitReferralCode()
            ? "referral-code/dialog/title" : "user-info/dialog/affiliate-code/title").Get();
        ReferralManager.ShowStep(guestPanel, enterCodePanel, senderPanel);
    }

    void CloseAs(DialogExitStatus status)
    {
        ExitStatus = status;
        Close();
    }
}

/// <summary>Shown to guests and to those who can enter a code, until the deadline for it. Its text alternates with the time left.</summary>
public sealed class ReferralButton : MenuButton
{
    const int DescriptionSeconds = 3;

    public override bool IsAvailable => (CurrentPlayer.Profile.ReferralInviter == "" || !CurrentPlayer.IsSocialLoggedIn)
        && CurrentPlayer.Profile.GetReferralEndDate(GameData.Current) > BackendService.Instance.ServerDateTime;

    protected override void OnWake()
    {
        base.OnWake();
        var deadline = ReferralManager.StartDeadline(Object, left =>
            Button.Text = (int)Clock.UnscaledTime / DescriptionSeconds % 2 == 0 ? "mainmenu/dialog/button-referral-code".Get() : left);
        deadline.TimerFinished += Refresh;
    }

    protected override void OnClicked() => DialogManager.Show<ReferralUserDialog>();
}
