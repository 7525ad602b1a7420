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
}
