namespace Quenvar.Localization;

/// <summary>How long ago something was.</summary>
public static class TimeSpanHelper
{
    /// <summary>The keys for each length of time.</summary>
    public sealed record TimePassedLocalizedKey(
        string LessThanMinute, string MinuteAgo, string HourAgo, string DayAgo, string MoreThanYear);

    public static readonly TimePassedLocalizedKey DefaultLocalizedKey = new(
        "clans/common/offline-status/less-than-a-minute",
        "clans/common/offline-status/minute-ago",
        "clans/common/offline-status/hour-ago",
        "clans/common/offline-status/day-ago",
        "clans/common/offline-status/more-than-a-year");

    public static string TimePassedFormat(TimeSpan time, TimePassedLocalizedKey? localizedKey = null)
    {
        localizedKey ??= DefaultLocalizedKey;
        return time switch
        {
            { TotalMinutes: < 1 } => localizedKey.LessThanMinute.Get(),
            { TotalHours: < 1 } => localizedKey.MinuteAgo.Format((int)time.TotalMinutes),
            { TotalDays: < 1 } => localizedKey.HourAgo.Format((int)time.TotalHours),
            { TotalDays: < 365 } => localizedKey.DayAgo.Format((int)time.TotalDays),
            _ => localizedKey.MoreThanYear.Get(),
        };
    }
}
