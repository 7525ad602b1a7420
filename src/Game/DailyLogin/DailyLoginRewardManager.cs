using System.Globalization;
using Quenvar.Lirra.SeasonPass;
using Quenvar.Lirra.Tutorial;

namespace Quenvar.Lirra.DailyLogin;

/// <summary>The player's login calendars: keeps their records current, claims days, and opens them once a day.</summary>
public sealed class DailyLoginRewardManager : GameFeature<DailyLoginRewardManager>
{
    const string LatestAutoOpenDialogDate = "LatestAutoOpenDialogDate";

    (DateTime, DateTime) today;

    static DateTime Now => BackendService.Instance.ServerDateTime;
    static (DateTime OfMonth, DateTime OfEvents) Today => (Now.Date, GameData.Current.GetDayStart(Now));

    /// <summary>For the monthly calendar midnight, for the others the reset of the daily limits.</summary>
    public static DateTime GetNextClaimDateTime(DailyLoginRewardType type) =>
        type == DailyLoginRewardType.Monthly ? Now.Date.AddDays(1) : GameData.Current.GetNextDayStart(Now);

    protected override void OnSignedIn() => today = Today;

    /// <summary>Each calendar has another day, and campaigns begin and end.</summary>
    protected override void OnFrame()
    {
        if (!CurrentPlayer.Exists || today == Today)
            return;
        today = Today;
        CurrentPlayer.Data.DailyLoginRewards.RaiseChanged();
        if (!IsLatestData())
            CurrentPlayer.Send(new GetDailyLoginCampaignsRequest());
    }

    /// <summary>The running calendars of a kind as the game knows them, the highest priority first.</summary>
    public LoginCalendar[] GetCalendars(DailyLoginRewardType type) =>
    [
        .. GameData.Current.GetLoginCalendars(CurrentPlayer.Data, Now)
            .Where(calendar => type == DailyLoginRewardType.All || calendar.Campaign.CampaignType == type)
            .OrderByDescending(calendar => calendar.Campaign.Priority),
    ];

    /// <summary>The same, after asking the server when a campaign has ended or begun. After a failure the callback does not run.</summary>
    public void GetRewardDataByType(DailyLoginRewardType type, Action<LoginCalendar[]> callback)
    {
        if (IsLatestData())
            callback(GetCalendars(type));
        else
            this.Ask(new GetDailyLoginCampaignsRequest(), _ => callback(GetCalendars(type)));
    }

    bool IsLatestData() => GetCalendars(DailyLoginRewardType.All).Length == CurrentPlayer.Data.DailyLoginRewards.Count
        && !GameData.Current.GetUnbegunCampaigns(CurrentPlayer.Data, Now).Any();

    public void ClaimReward(LoginCalendar calendar, DailyLoginRewardData day, Action<RewardResponseData> claimed, Action failed)
    {
        var before = CurrentPlayer.Profile;
        this.Ask(new ClaimDailyLoginRewardRequest(calendar.Campaign.Id, day.Day, isFree: !day.IsMissed), reply =>
        {
            claimed(reply);
            LirraAnalyticsDailyLogin.Instance.LogClaim(calendar, day, before, reply);
        }, failed);
    }

    /// <summary>True on the first visit of a day, once the tutorial and the required chapter are completed.</summary>
    public bool IsAutoOpenDialog()
    {
        if (TutorialManager.Instance.Checkpoint != TutorialCheckpoint.None || !TutorialManager.IsTutorialFinish())
            return false;
        var chapter = GameData.Current.GameConfig.DailyLoginRewardChapterRequired;
        if (GameData.Current.CampaignChapterDataArray.Any(row => row.ChapterID == chapter)
            && !CurrentPlayer.Data.CompletedChapters.Has(chapter))
            return false;
        return !DateTime.TryParse(Preferences.GetString(LatestAutoOpenDialogDate), CultureInfo.InvariantCulture, out var latest)
            || Now.Date > latest.Date;
    }

    public void SaveLatestAutoOpenDialogTime() =>
        Preferences.SetString(LatestAutoOpenDialogDate, Now.ToString(CultureInfo.InvariantCulture));
}

/// <summary>Opens each calendar with an unclaimed day.</summary>
sealed class DailyLoginAutoOpen() : AutoOpen(AutoOpenMoment.OnTop)
{
    public override bool TryOpen()
    {
        var manager = DailyLoginRewardManager.Instance;
        // For a new season the game restarts first. Calendars that it closes would not open again today.
        if (!manager.IsAutoOpenDialog() || !SeasonPassManager.Instance.CheckSeasonPassProgression())
            return false;
        manager.SaveLatestAutoOpenDialogTime();
        manager.GetRewardDataByType(DailyLoginRewardType.All, calendars =>
            BaseDailyLoginDialog.Show(calendars.Where(calendar => calendar.PendingDay != null)));
        return true;
    }
}
