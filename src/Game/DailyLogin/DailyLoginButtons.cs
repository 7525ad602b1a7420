namespace Quenvar.Lirra.DailyLogin;

/// <summary>Main menu button of the login calendars of one type. Hidden without one; its badge counts the unclaimed days.</summary>
public abstract class DailyLoginButton(DailyLoginRewardType type) : MenuButton
{
    protected LoginCalendar[] Calendars => Array.FindAll(DailyLoginRewardManager.Instance.GetCalendars(type), IsShown);

    public override bool IsAvailable => Calendars.Length > 0;
    public override int GetNotificationCount() => Calendars.Count(calendar => calendar.PendingDay != null);
    protected override void OnClicked() =>
        DailyLoginRewardManager.Instance.GetRewardDataByType(type, _ => BaseDailyLoginDialog.Show(Calendars));

    bool IsShown(LoginCalendar calendar) => type == DailyLoginRewardType.Monthly || !calendar.IsClaimedAllReward;

    protected override void OnWake()
    {
        base.OnWake();
        Follow(Refresh, CurrentPlayer.Data.DailyLoginRewards.Changed);
    }
}

public sealed class MonthlyRewardButton() : DailyLoginButton(DailyLoginRewardType.Monthly);

public sealed class SeasonalLoginRewardButton() : DailyLoginButton(DailyLoginRewardType.Seasonal);

/// <summary>Counts down to the next day.</summary>
public sealed class BeginnerRewardButton() : DailyLoginButton(DailyLoginRewardType.NewPlayer)
{
    CountdownTimer timer = null!;
    Label timerText = null!;

    protected override void OnWake()
    {
        base.OnWake();
        timerText = Object.Find("timerText")!.Get<Label>()!;
        timer = Object.Add<CountdownTimer>();
        timer.TimeUpdated += left => timerText.Text = TimeFormat.Format(left, TimeFormat.Component.Hour, TimeFormat.Component.Minute);
    }

    public override void Refresh()
    {
        base.Refresh();
        timer.Stop();
        timerText.Visible = Calendars is [{ HasNextDay: true }, ..];
        if (timerText.Visible)
            timer.StartCountdown(DailyLoginRewardManager.GetNextClaimDateTime(DailyLoginRewardType.NewPlayer));
    }
}
