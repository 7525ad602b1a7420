using System.Diagnostics;

namespace Quenvar.Lirra.Server;

/// <summary>
/// The time that all players share. It follows the machine's clock, but never runs backwards: while it is ahead, it runs slower until
/// both meet.
/// </summary>
/// <param name="stoppedAt">With it the clock stands still, and only <see cref="Shift"/> moves it.</param>
/// <param name="startsAt">The time that the machine's clock is taken to show now, if not the real one.</param>
public sealed class ServerClock(DateTime? stoppedAt = null, DateTime? startsAt = null)
{
    /// <summary>How fast the clock runs while it is ahead. What a game has timed by itself may be this much shorter here.</summary>
    public const double SlowPace = .9;

    static readonly DateTime buildDay = File.GetLastWriteTimeUtc(typeof(ServerClock).Assembly.Location).Date;

    readonly Lock gate = new();
    readonly TimeSpan lead = startsAt - DateTime.UtcNow ?? TimeSpan.Zero;
    DateTime latest = stoppedAt ?? startsAt ?? buildDay;
    long readAt = Stopwatch.GetTimestamp();

    /// <summary>Moves the clock, also back, to show the phases and cool-downs of another day.</summary>
    public TimeSpan Shift { get; set; }
    public bool IsStopped => stoppedAt != null;
    public DateTime Now
    {
        get
        {
            lock (gate)
            {
                latest = Later(latest + Stopwatch.GetElapsedTime(readAt) * (IsStopped ? 0 : SlowPace), MachineTime);
                readAt = Stopwatch.GetTimestamp();
                return latest + Shift;
            }
        }
        set => Shift += value - Now;
    }

    public long Milliseconds => (long)(Now - DateTime.UnixEpoch).TotalMilliseconds;

    DateTime MachineTime => stoppedAt ?? DateTime.UtcNow + lead;

    /// <summary>Begins no earlier than at the last time of a store.</summary>
    internal void GoOnFrom(DateTime last)
    {
        latest = Later(latest, last);
        if (latest - MachineTime > TimeSpan.FromDays(1))
            EngineLog.Warning($"This machine's clock shows {MachineTime:u}. The server goes on from {latest:u} and runs a tenth slower "
                + "until both meet.");
    }

    static DateTime Later(DateTime one, DateTime other) => one > other ? one : other;
}
