namespace Quenvar.Lirra.Server;

/// <summary>The time that all players share. Shifted, it shows the phases and cool-downs of another day.</summary>
/// <param name="stoppedAt">With it the clock stands still, and only <see cref="Shift"/> moves it.</param>
/// <param name="startsAt">The time that it shows now, if not the real one.</param>
public sealed class ServerClock(DateTime? stoppedAt = null, DateTime? startsAt = null)
{
    readonly TimeSpan lead = startsAt - DateTime.UtcNow ?? TimeSpan.Zero;

    public TimeSpan Shift { get; set; }
    public bool IsStopped => stoppedAt != null;
    public DateTime Now
    {
        get => (stoppedAt ?? DateTime.UtcNow + lead) + Shift;
        set => Shift += value - Now;
    }

    public long Milliseconds => (long)(Now - DateTime.UnixEpoch).TotalMilliseconds;
}
