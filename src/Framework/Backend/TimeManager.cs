using System.Globalization;
using Quenvar.Engine;

namespace Quenvar.Backend;

/// <summary>The server's clock: the time of its last reply, and what has passed here since.</summary>
public sealed class TimeManager(Clock clock)
{
    long lastServerTimeMS;
    double localTimestampS;

    /// <summary>Milliseconds since 1970.</summary>
    public long ServerTime => lastServerTimeMS + (long)((clock.UnscaledTime - localTimestampS) * 1000);
    public DateTime ServerDateTime => ConvertTimestampToDateTime(ServerTime);

    /// <summary>The server's time in the player's time zone.</summary>
    public DateTime ServerDateTimeLocal => ConvertTimestampToDateTime(ServerTime, QVLocationService.Instance.LocationTimeZoneOffset);

    public void UpdateServerTime(long serverTimeMS)
    {
        lastServerTimeMS = serverTimeMS;
        localTimestampS = clock.UnscaledTime;
    }

    public static DateTime ConvertTimestampToDateTime(long timestampMS) => DateTime.UnixEpoch.AddMilliseconds(timestampMS);

    public static DateTime ConvertTimestampToDateTime(long timestampMS, TimeSpan timeZoneOffset) =>
        DateTime.SpecifyKind(ConvertTimestampToDateTime(timestampMS), DateTimeKind.Local) + timeZoneOffset;

    public static long ConvertDateTimeToTimestamp(DateTime dateTime) => (long)(dateTime - DateTime.UnixEpoch).TotalMilliseconds;

    /// <summary>"2024-02-29"; the first day of all for anything else.</summary>
    public static DateTime ConvertStringToDate(string date) =>
        DateTime.TryParseExact(date, "yyyy-MM-dd", CultureInfo.InvariantCulture, DateTimeStyles.None, out var day)
            ? day : DateTime.MinValue;

    /// <summary>"9:05"; midnight for anything else.</summary>
    public static TimeSpan ConvertStringToTimeSpan(string time) =>
        DateTime.TryParseExact(time, "H:mm", CultureInfo.InvariantCulture, DateTimeStyles.None, out var moment)
            ? moment.TimeOfDay : TimeSpan.Zero;
}
