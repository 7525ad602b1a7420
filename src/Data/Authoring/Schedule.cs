using System.Text.Json.Nodes;

namespace Quenvar.Lirra.Data.Authoring;

/// <summary>
/// When the event of a row takes place. Days count from the server's first day. The rows of a table take turns; after the last one the
/// first is repeated, at the same interval.
/// </summary>
sealed record Schedule(DateTime FirstStart, TimeSpan Length, TimeSpan Interval)
{
    static readonly string[] words = ["starts_in_days", "lasts_days", "every_days", "every_day_at", "lasts_minutes", "every"];

    public static bool IsWord(string member) => words.Contains(member);

    /// <summary>The schedule of a row, or null if the row always holds.</summary>
    public static Schedule? Of(AuthoredRow row, IReadOnlyList<AuthoredRow> table, DateTime firstDay)
    {
        if (Number(row, "every_day_at") is { } hour)
            return new(firstDay.AddHours(hour), TimeSpan.FromMinutes(Number(row, "lasts_minutes") ?? 60), TimeSpan.FromDays(1));
        if (Number(row, "starts_in_days") is not { } start)
            return null;
        var length = Number(row, "lasts_days") ?? 1;
        return new(firstDay.AddDays(start), TimeSpan.FromDays(length),
            TimeSpan.FromDays(Number(row, "every_days") ?? GetCycleDays(table) ?? length));
    }

    /// <summary>The turns around a moment: the last one, so that its rewards can be claimed, this one, and the next two.</summary>
    public IEnumerable<(int Turn, DateTime Start, DateTime End)> Around(DateTime now)
    {
        var current = (int)Math.Floor((now - FirstStart) / Interval);
        for (var turn = Math.Max(0, current - 1); turn <= Math.Max(0, current) + 2; turn++)
            yield return (turn, FirstStart + turn * Interval, FirstStart + turn * Interval + Length);
    }

    /// <summary>The months around a moment, for events that restart each month.</summary>
    public static IEnumerable<(int Turn, DateTime Start, DateTime End)> Months(DateTime now)
    {
        var month = new DateTime(now.Year, now.Month, 1, 0, 0, 0, DateTimeKind.Utc);
        return from offset in Enumerable.Range(-1, 3)
               let start = month.AddMonths(offset)
               select (start.Year * 12 + start.Month, start, start.AddMonths(1).AddSeconds(-1));
    }

    /// <summary>Days until a table's first row is repeated: the mean interval between its rows, times their number.</summary>
    static double? GetCycleDays(IReadOnlyList<AuthoredRow> table)
    {
        double[] starts = [.. table.Where(row => Number(row, "every_days") == null)
            .Select(row => Number(row, "starts_in_days")).OfType<double>()];
        return starts.Length < 2 ? null : (starts.Max() - starts.Min()) / (starts.Length - 1) * starts.Length;
    }

    static double? Number(AuthoredRow row, string member) =>
        row.Values[member] is JsonValue value ? (double)value.GetValue<decimal>() : null;
}
