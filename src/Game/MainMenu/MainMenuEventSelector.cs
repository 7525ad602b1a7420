namespace Quenvar.Lirra.MainMenu;

public enum ClanEventType { Tournament, BossFight }

/// <summary>Chooses the one clan event that the main menu shows.</summary>
public static class MainMenuEventSelector
{
    /// <summary>The event whose rewards end next; when none is to come, the one whose rewards ended last.</summary>
    public static ClanEventType Select(GameData data, DateTime now)
    {
        (ClanEventType Type, DateTime End)[] events =
        [
            .. data.TournamentDataLiveOps.Select(cup => (ClanEventType.Tournament, cup.GetRewardingEndDate())),
            .. data.BossFightGameData.Select(fight => (ClanEventType.BossFight, fight.GetRewardingEndDate())),
        ];
        return events.OrderBy(one => one.End <= now).ThenBy(one => (one.End - now).Duration()).FirstOrDefault().Type;
    }
}

/// <summary>The way into a clan event, with the time until it starts or ends. Only the selected event's button shows.</summary>
public abstract class ClanEventButton(ClanEventType type) : MenuButton
{
    CountdownTimer timer = null!;
    Label detailText = null!;
    string timeKey = "";

    public override bool IsAvailable => MainMenuEventSelector.Select(GameData.Current, Now) == type;

    static DateTime Now => BackendService.Instance.ServerDateTime;

    /// <summary>All events of this kind in the game data.</summary>
    protected abstract IEnumerable<(DateTime Start, DateTime End, DateTime RewardingEnd)> Events { get; }

    public override void Refresh()
    {
        base.Refresh();
        var (start, end, rewardingEnd) = Events.Where(one => one.RewardingEnd > Now).OrderBy(one => one.RewardingEnd).FirstOrDefault();
        (timeKey, var until) = Now < start ? ("common/misc/starts-in-format", start)
            : Now < end ? ("common/misc/ends-in-format", end) : ("mainmenu/dialog/event-rewards-until", rewardingEnd);
        detailText.Text = "";
        if (until > Now)
            timer.StartCountdown(until);
    }

    protected override void OnWake()
    {
        base.OnWake();
        detailText = Object.Find("detailText")!.Get<Label>()!;
        timer = Object.Add<CountdownTimer>();
        timer.TimeUpdated += left => detailText.Text = timeKey.Format(TimeFormat.Format(left, TimeFormat.Component.Auto, 2));
        timer.TimerFinished += () => DialogManager.Instance.GetDialogByType<MainMenuDialog>()?.UpdateNotifications();
    }
}

public sealed class TournamentButton() : ClanEventButton(ClanEventType.Tournament)
{
    protected override IEnumerable<(DateTime, DateTime, DateTime)> Events =>
        GameData.Current.TournamentDataLiveOps.Select(cup => (cup.StartDate, cup.EndDate, cup.GetRewardingEndDate()));

    protected override void OnClicked() => LirraDialogHelper.ShowTournamentDialog();
}

public sealed class BossFightButton() : ClanEventButton(ClanEventType.BossFight)
{
    protected override IEnumerable<(DateTime, DateTime, DateTime)> Events =>
        GameData.Current.BossFightGameData.Select(fight => (fight.StartDate, fight.EndDate, fight.GetRewardingEndDate()));

    protected override void OnClicked() => LirraDialogHelper.ShowBossFightDialog();
}
