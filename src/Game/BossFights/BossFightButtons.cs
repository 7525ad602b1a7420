using Quenvar.Lirra.ClanEvents;

namespace Quenvar.Lirra.BossFights;

/// <summary>The boss fight's phase as its buttons show it.</summary>
static class BossFightStatus
{
    public static bool IsOpen => BossFightManager.Phase is >= BossFightPhase.Start and <= BossFightPhase.Rewarding;

    public static string Text => (BossFightManager.Phase switch
    {
        BossFightPhase.None => "tournament/button/waiting-registration-state",
        BossFightPhase.Start => "boss-fight/button/started-state",
        BossFightPhase.Processing or BossFightPhase.Rewarding => "boss-fight/button/reward-state",
        _ => "boss-fight/button/ended-state",
    }).Get();
}

/// <summary>The boss fight on the main menu.</summary>
public sealed class BossFightInfoPanel : EventInfoPanel
{
    static BossFightManager Manager => BossFightManager.Instance;

    protected override void OnWake() => FollowManager(Manager.PhaseChanged, Manager.CurrentEventUpdated);
    protected override void RequestInfo() => Manager.RequestEventInfo();

    protected override void Refresh()
    {
        var fight = BossFightManager.CurrentEventData!;
        View.SetOpen(BossFightStatus.IsOpen);
        View.ShowRank("tournament/overview/clan-rank", Manager.CurrentClanRecord.Rank);
        if (BossFightStatus.IsOpen && CurrentPlayer.Profile.ClanID == "")
            View.Status.Stop(BossFightStatus.Text);
        else if (BossFightManager.Phase == BossFightPhase.Rewarding)
            View.Status.CountDown(fight.GetRewardingEndDate(), "mainmenu/dialog/boss-fight-reward-state");
        else if (BossFightStatus.IsOpen)
            View.Status.CountDown(fight, GameData.Current.GameConfig.BossFightProcessingTime);
        else if (BossFightManager.NextEventData is { } next)
            View.Status.CountDown(next.StartDate, "common/misc/starts-in-format");
        else
            View.Status.Stop(BossFightStatus.Text);
    }
}

/// <summary>The boss fight among the play modes.</summary>
public sealed class BossFightModeButton : EventModeButton
{
    static BossFightManager Manager => BossFightManager.Instance;

    public override int GetNotificationCount() => Manager.ClaimableRewardAmount;

    protected override void OnWake()
    {
        base.OnWake();
        Follow(Refresh, Manager.PhaseChanged, Manager.CurrentEventUpdated);
    }

    protected override void OnStart() => Manager.RequestEventInfo();

    public override void Refresh()
    {
        base.Refresh();
        SetLook(BossFightStatus.IsOpen,
            (BossFightStatus.IsOpen ? BossFightManager.CurrentEventData!.LocalizationName : "select-mode/dialog/boss-fight-desc").Get());
        Status.Stop(BossFightStatus.Text);
    }

    protected override void OnClicked() => LirraDialogHelper.ShowBossFightDialog();
}
