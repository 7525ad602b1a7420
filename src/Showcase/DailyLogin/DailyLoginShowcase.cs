using Quenvar.Lirra.DailyLogin;
using Quenvar.Lirra.Server;

namespace Quenvar.Lirra.Showcase;

/// <summary>A made-up player has claimed today's rewards, so that no calendar opens by itself.</summary>
sealed class CalendarBelongings() : Belongings(Life.PastTutorial)
{
    public override void Give(Account player)
    {
        Feature<LoginCalendars>().UpdateRecords(player);
        foreach (var calendar in GameData.GetLoginCalendars(player.Data, Now))
            calendar.Record.ClaimedDate = [calendar.PendingDay!.Day];
    }

    /// <summary>Four days into the event calendars, with today open and the second day missed in every calendar.</summary>
    public static void MissADay(Account player, DateTime now)
    {
        player.Data.User.CreatedDate = now.AddMonths(-1);
        foreach (var record in player.Data.DailyLoginRewards)
        {
            var today = record.DailyLoginCampaignId.StartsWith("DL-month", StringComparison.Ordinal) ? now.Day : 4;
            (record.CreatedDate, record.ClaimedDate) = (now.AddDays(1 - today), [.. Enumerable.Range(1, today - 1).Where(day => day != 2)]);
        }
    }
}

abstract class CalendarGallery(DailyLoginRewardType type) : DialogGallery
{
    protected override void Show()
    {
        GalleryPlayer.SignIn(change: player => CalendarBelongings.MissADay(player, GalleryPlayer.Server.Clock.Now));
        BaseDailyLoginDialog.Show(DailyLoginRewardManager.Instance.GetCalendars(type));
    }
}

[GalleryEntry("login-calendar")]
sealed class MonthlyCalendarGallery() : CalendarGallery(DailyLoginRewardType.Monthly);

[GalleryEntry("login-new-player")]
sealed class NewPlayerCalendarGallery() : CalendarGallery(DailyLoginRewardType.NewPlayer);

/// <summary>The first day of a new player, most of whose month was over before.</summary>
[GalleryEntry("login-first-day")]
sealed class FirstDayCalendarGallery : DialogGallery
{
    protected override void Show()
    {
        GalleryPlayer.SignIn(change: player =>
        {
            foreach (var record in player.Data.DailyLoginRewards)
                record.ClaimedDate = [];
        });
        BaseDailyLoginDialog.Show(DailyLoginRewardManager.Instance.GetCalendars(DailyLoginRewardType.Monthly));
    }
}

[GalleryEntry("login-debug")] sealed class DailyLoginDebugGallery : DialogGallery<DailyLoginRewardDebugDialog>;

/// <summary>Home on a new day: the calendars open by themselves, one is bought back, and each is claimed.</summary>
sealed class DailyLoginJourney() : Journey("calendars")
{
    protected override bool SkipsGreetings => false;

    public override void Prepare(Account player) => CalendarBelongings.MissADay(player, Server.Clock.Now);

    protected override IEnumerable<Step> Walk()
    {
        yield return Opened<News.NewsPopup>();
        yield return Press(Key.Escape);
        yield return Opened<DailyLoginEventDialog>();
        yield return Station("login-new-player");
        yield return Press("reclaimButton");
        yield return Station("login-reclaim");
        yield return Press("YesButton");
        yield return Press("skipButton");
        yield return Press("closeButton");
        // One calendar lies below the other; a seasonal one is not always among them.
        while (DialogManager.Instance.GetDialogByType<BaseDailyLoginDialog>() is { } calendar)
        {
            yield return Opened<BaseDailyLoginDialog>();
            yield return Station(calendar is DailyLoginRewardDialog ? "login-calendar" : "login-event");
            yield return Press("claimButton");
            yield return Press("skipButton");
            yield return Press("closeButton");
        }
        yield return Opened<MainMenuDialog>();
        yield return Station("login-buttons");
    }
}
