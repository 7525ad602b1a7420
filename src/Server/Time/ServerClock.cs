namespace Quenvar.Lirra.Server;

/// <summary>The time that all players share. Shifted, it shows the phases and cool-downs of another day.</summary>
/// <param name="stoppedAt">With it the clock stands still, and only <see cref="Shift"/> moves it.</param>
public sealed class ServerClock(DateTime? stoppedAt = null)
{
    public TimeSpan Shift { get; set; }
    public bool IsStopped => stoppedAt != null;
    public DateTime Now => (stoppedAt ?? DateTime.UtcNow) + Shift;
    public long Milliseconds => (long)(Now - DateTime.UnixEpoch).TotalMilliseconds;
}
