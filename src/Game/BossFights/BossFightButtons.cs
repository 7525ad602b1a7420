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
        var hasClan = CurrentPlayer.Profile.ClanID != "";
        View.SetOpen(BossFightStatus.IsOpen);
        View.ShowRank("tournament/overview/clan-rank", Manager.CurrentClanRecord.Rank);
        (DateTime End, string Key)? countdown = BossFightManager.Phase switch
        {
            _ when BossFightStatus.IsOpen && !hasClan => null,
            BossFightPhase.Start =>
                (fight.EndDate.AddMinutes(-GameData.Current.GameConfig.BossFightProcessingTime), "common/misc/ends-in-format"),
            BossFightPhase.Processing => (fight.EndDate, "boss-fight/button/processing-state"),
            BossFightPhase.Rewarding => (fight.GetRewardingEndDate(), "mainmenu/dialog/boss-fight-reward-state"),
            _ => BossFightManager.NextEventData is { } next ? (next.StartDate, "common/misc/starts-in-format") : null,
        };
        if (countdown is var (end, key))
            View.Status.CountDown(end, key);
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
