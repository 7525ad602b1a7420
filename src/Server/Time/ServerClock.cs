namespace Quenvar.Lirra.Server;

/// <summary>
/// The time that all players share. It follows the machine's clock, but never runs backwards: while it is ahead, it runs slower until
/// both meet, also from one start to the next.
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

    /// <summary>What the machine's clock showed at <see cref="latest"/>.</summary>
    DateTime readAt = stoppedAt ?? startsAt ?? DateTime.UtcNow;

    /// <summary>Moves the clock, also back, to show the phases and cool-downs of another day.</summary>
    public TimeSpan Shift { get; set; }
    public bool IsStopped => stoppedAt != null;
    public DateTime Now
    {
        get
        {
            lock (gate)
            {
                var machineTime = MachineTime;
                // More than a day at once may be a correction of the machine's clock, and counts as one day.
                var passed = Math.Clamp((machineTime - readAt).TotalDays * SlowPace, 0, 1);
                latest = machineTime < latest ? latest.AddDays(passed) : machineTime;
                readAt = machineTime;
                return latest + Shift;
            }
        }
        set => Shift += value - Now;
    }

    public long Milliseconds => (long)(Now - DateTime.UnixEpoch).TotalMilliseconds;

    internal DateTime MachineTime => stoppedAt ?? DateTime.UtcNow + lead;

    /// <summary>Begins no earlier than at the last time of a store.</summary>
    /// <param name="machineTime">What the machine's clock showed then, if that is known.</param>
    internal void GoOnFrom(DateTime last, DateTime? machineTime)
    {
        (latest, readAt) = (last > latest ? last : latest, machineTime ?? readAt);
        if (Now - Shift - MachineTime > TimeSpan.FromDays(1))
            EngineLog.Warning($"This machine's clock shows {MachineTime:u}. The server goes on from {latest:u} and runs a tenth slower "
                + "until both meet.");
    }
}
