using System.Globalization;

namespace Quenvar.Localization;

/// <summary>Durations and dates in the words of the current language.</summary>
public static class TimeFormat
{
    /// <summary>The units from the smallest to the biggest; Auto takes the biggest one that the duration fills.</summary>
    public enum Component { Auto = -1, Second, Minute, Hour, Day }

    const string FirstComponentFormat = "0";
    const string OtherComponentFormat = "00";
    const string Separator = " ";

    static readonly (string Key, string Default, long Ticks)[] units =
    [
        ("common/time-format/seconds", "{0}s", TimeSpan.TicksPerSecond),
        ("common/time-format/minutes", "{0}m", TimeSpan.TicksPerMinute),
        ("common/time-format/hours", "{0}h", TimeSpan.TicksPerHour),
        ("common/time-format/days", "{0}d", TimeSpan.TicksPerDay),
    ];

    static readonly string[] months = ["jan", "feb", "mar", "apr", "may", "jun", "jul", "aug", "sep", "oct", "nov", "dec"];

    /// <summary>A date, with the short month names of the current language where the format has them.</summary>
    public static string Format(DateTime date, string format = "yyyy/MM/dd")
    {
        var names = (DateTimeFormatInfo)DateTimeFormatInfo.InvariantInfo.Clone();
        names.AbbreviatedMonthNames = [.. months.Select(month => $"common/month/{month}".Get()), ""];
        return date.ToString(format, names);
    }

    /// <summary>The last day of a period. One that ends at midnight does not reach into the next day.</summary>
    public static string FormatLastDay(DateTime end) => Format(end.AddTicks(-1));

    /// <summary>The units from the biggest to the smallest wanted one; what is left over is cut off.</summary>
    public static string Format(TimeSpan duration, Component biggest = Component.Hour, Component smallest = Component.Second)
    {
        if (smallest == Component.Auto)
            smallest = Component.Second;
        if (biggest == Component.Auto)
            biggest = GetBiggestComponent(duration);
        var parts = new List<string>();
        var left = duration.Ticks;
        for (var unit = Math.Max((int)biggest, (int)smallest); unit >= (int)smallest; unit--)
        {
            var (key, defaultText, ticks) = units[unit];
            var number = (left / ticks).ToString(
                parts.Count == 0 ? FirstComponentFormat : OtherComponentFormat, CultureInfo.InvariantCulture);
            parts.Add(string.Format(CultureInfo.InvariantCulture, key.Get(defaultText), number));
            left %= ticks;
        }
        return string.Join(Separator, parts);
    }

    /// <summary>That many units; a short duration is widened upwards: "0m 30s".</summary>
    public static string Format(TimeSpan duration, Component biggest, int componentCount)
    {
        Check.That(componentCount <= units.Length, $"TimeFormat component count is exceeding limit, componentCount: {componentCount}");
        componentCount = Math.Clamp(componentCount, 1, units.Length);
        if (biggest == Component.Auto)
            biggest = GetBiggestComponent(duration);
        biggest = (Component)Math.Max((int)biggest, componentCount - 1);
        return Format(duration, biggest, biggest - componentCount + 1);
    }

    public static string FormatBiggestComponentOnly(TimeSpan duration, Component biggestLimit = Component.Day,
        Component smallestLimit = Component.Minute)
    {
        var component = GetBiggestComponent(duration);
        component = component > biggestLimit ? biggestLimit : (Component)Math.Max((int)component, (int)smallestLimit);
        return Format(duration, component, component);
    }

    public static Component GetBiggestComponent(TimeSpan duration) =>
        (Component)Math.Max(Array.FindLastIndex(units, unit => duration.Ticks >= unit.Ticks), (int)Component.Second);
}
