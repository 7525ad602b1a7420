using System.Globalization;

namespace Quenvar.Lirra.Data;

/// <summary>Days and hours in which a product is sold, in the player's local time. An empty member sets no limit.</summary>
public sealed record Period
{
    const string DateFormat = "yyyy-MM-dd", TimeFormat = "H:mm";

    [Flags]
    public enum WeekDay { Any = 0, Sunday = 1, Monday = 2, Tuesday = 4, Wednesday = 8, Thursday = 16, Friday = 32, Saturday = 64 }

    [JsonPropertyName("start_date")] public string StartDate { get; init; } = "";

    /// <summary>The last day, inclusive.</summary>
    [JsonPropertyName("end_date")] public string EndDate { get; init; } = "";

    [JsonPropertyName("start_time")] public string StartTime { get; init; } = "";
    [JsonPropertyName("end_time")] public string EndTime { get; init; } = "";
    [JsonPropertyName("weekdays")] public WeekDay WeekDays { get; init; }

    internal DateTimeRange Dates => new(Parse(StartDate, DateFormat), EndDate == "" ? DateTime.MaxValue : Parse(EndDate, DateFormat));
    internal TimeSpan Opens => Parse(StartTime, TimeFormat).TimeOfDay;
    internal TimeSpan Closes => EndTime == "" ? TimeSpan.FromDays(1) : Parse(EndTime, TimeFormat).TimeOfDay;

    /// <summary>The whole days from a start up to an end, which is not included.</summary>
    public static Period Of(DateTime start, DateTime end) => new()
    {
        StartDate = start.ToString(DateFormat, CultureInfo.InvariantCulture),
        EndDate = end.AddTicks(-1).ToString(DateFormat, CultureInfo.InvariantCulture),
    };

    internal bool IsWeekDayMatch(DateTime day) => WeekDays == WeekDay.Any || WeekDays.HasFlag((WeekDay)(1 << (int)day.DayOfWeek));

    /// <summary>Invalid text gives the minimum date, at midnight.</summary>
    static DateTime Parse(string text, string format) =>
        DateTime.TryParseExact(text, format, CultureInfo.InvariantCulture, DateTimeStyles.None, out var time) ? time : DateTime.MinValue;
}

/// <summary>A span of time that includes both of its ends.</summary>
public sealed record DateTimeRange(DateTime StartDateTime, DateTime EndDateTime)
{
    public static readonly DateTimeRange Any = new(DateTime.MinValue, DateTime.MaxValue);

    public bool Contains(DateTime time) => StartDateTime <= time && time <= EndDateTime;

    /// <summary>Null when the two do not overlap.</summary>
    public DateTimeRange? Intersect(DateTimeRange other) =>
        new DateTimeRange(Later(StartDateTime, other.StartDateTime), Earlier(EndDateTime, other.EndDateTime)) is var both
        && both.StartDateTime <= both.EndDateTime ? both : null;

    public DateTimeRange Union(DateTimeRange other) =>
        new(Earlier(StartDateTime, other.StartDateTime), Later(EndDateTime, other.EndDateTime));

    /// <summary>The same days with these times of day; an open end stays open.</summary>
    public DateTimeRange WithTimes(TimeSpan start, TimeSpan end) =>
        new(StartDateTime.Date + start, EndDateTime < DateTime.MaxValue.Date ? EndDateTime.Date + end : DateTime.MaxValue);

    internal static DateTime Later(DateTime a, DateTime b) => a > b ? a : b;
    static DateTime Earlier(DateTime a, DateTime b) => a < b ? a : b;
}

/// <summary>Tells whether a product is on sale at a local time, and from when to when.</summary>
public static class PeriodValidator
{
    const int DaysInWeek = 7;
    const Period.WeekDay EveryDay = (Period.WeekDay)127;

    /// <summary>A product without periods is always on sale.</summary>
    public static bool IsPeriodsValid(IReadOnlyList<Period> periods, DateTime now) =>
        periods.Count == 0 || periods.Any(period => IsPeriodValid(period, now));

    /// <summary>The times are a window within one day: a period that would last over midnight never holds.</summary>
    public static bool IsPeriodValid(Period period, DateTime now) =>
        period.Dates.Contains(now.Date) && period.Opens <= now.TimeOfDay && now.TimeOfDay <= period.Closes && period.IsWeekDayMatch(now);

    /// <summary>The range of a period that holds at a time, or comes next; null when none will.</summary>
    public static DateTimeRange? GetNearestDateTimeRange(Period period, DateTime time)
    {
        // Midnight belongs to the window that ends at it.
        if (time.TimeOfDay > period.Closes)
            time = time.Date.AddDays(1);
        else if (time.TimeOfDay == TimeSpan.Zero && period.Closes.Ticks % TimeSpan.TicksPerDay == 0 && time > DateTime.MinValue)
            time = time.AddDays(-1);
        time = DateTimeRange.Later(time, period.Dates.StartDateTime);

        var isOneDay = period.StartTime != "" || period.EndTime != "";
        if (GetNearestWeekDaysRange(period, time.Date, isOneDay)?.Intersect(period.Dates) is not { } days)
            return null;
        var firstDay = DateTimeRange.Later(time.Date, days.StartDateTime);
        if (firstDay > days.EndDateTime)
            return null;
        var range = (isOneDay ? new(firstDay, firstDay) : days).WithTimes(period.Opens, period.Closes);
        return time <= range.EndDateTime && range.StartDateTime <= range.EndDateTime ? range : null;
    }

    /// <summary>The nearest range of any period, widened by the ranges of the others that touch it.</summary>
    public static DateTimeRange? GetCombinedNearestDateTimeRange(IReadOnlyList<Period> periods, DateTime now)
    {
        if (periods.Count == 0)
            return DateTimeRange.Any;
        var nearest = periods.Select(period => (Period: period, Range: GetNearestDateTimeRange(period, now)))
            .Where(one => one.Range != null).OrderBy(one => one.Range!.Contains(now) ? DateTime.MinValue : one.Range.StartDateTime);
        if (nearest.FirstOrDefault() is not (var chosen, { } combined))
            return null;

        List<Period> others = [.. periods.Where(period => period != chosen)];
        while (others.Find(period => Touching(period).Any()) is { } neighbour)
        {
            combined = Touching(neighbour).Aggregate(combined, (sum, range) => sum.Union(range));
            others.Remove(neighbour);
        }
        return combined;

        IEnumerable<DateTimeRange> Touching(Period period) =>
            from end in new[] { combined.StartDateTime, combined.EndDateTime }
            where end > DateTime.MinValue && end < DateTime.MaxValue
            let range = GetNearestDateTimeRange(period, end)
            where range != null && range.Contains(end)
            select range;
    }

    /// <summary>The run of matching days that holds a day or follows it; with <paramref name="isOneDay"/> only the next match.</summary>
    static DateTimeRange? GetNearestWeekDaysRange(Period period, DateTime day, bool isOneDay)
    {
        if (period.WeekDays is Period.WeekDay.Any or EveryDay)
            return DateTimeRange.Any;
        var match = Week(day, 1).FirstOrDefault(period.IsWeekDayMatch);
        if (!Check.That(match != default, $"The week days {period.WeekDays} match no day"))
            return null;
        return isOneDay ? new(match, match) : new(EndOfRun(-1), EndOfRun(1));

        DateTime EndOfRun(int direction) => Week(match, direction).TakeWhile(period.IsWeekDayMatch).Last();

        static IEnumerable<DateTime> Week(DateTime first, int direction) =>
            Enumerable.Range(0, DaysInWeek).Select(i => first.AddDays(i * direction));
    }
}
