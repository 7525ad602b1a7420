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

/// <summary>Shown to guests and while a code can be entered. Until then its text alternates with the time left.</summary>
public sealed class ReferralButton : MenuButton
{
    const int DescriptionSeconds = 3;

    static string Title => "mainmenu/dialog/button-referral-code".Get();

    public override bool IsAvailable => CurrentPlayer.Profile.CanSubmitReferralCode() || !CurrentPlayer.IsSocialLoggedIn;

    protected override void OnWake()
    {
        base.OnWake();
        var deadline = ReferralManager.StartDeadline(Object, left =>
            Button.Text = (int)Clock.UnscaledTime / DescriptionSeconds % 2 == 0 ? Title : left);
        deadline.TimerFinished += () =>
        {
            Button.Text = Title;
            Refresh();
        };
    }

    protected override void OnClicked() => DialogManager.Show<ReferralUserDialog>();
}
