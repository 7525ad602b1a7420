namespace Quenvar.Lirra.Server;

/// <summary>The time that all players share. Shifted, it shows the phases and cool-downs of another day.</summary>
/// <param name="stoppedAt">With it the clock stands still, and only <see cref="Shift"/> moves it.</param>
/// <param name="startsAt">The time that it shows now, if not the real one.</param>
public sealed class ServerClock(DateTime? stoppedAt = null, DateTime? startsAt = null)
{
    /// <summary>A clock is often set back a little, also across midnight.</summary>
    static readonly TimeSpan usualCorrection = TimeSpan.FromHours(1);

    readonly TimeSpan lead = startsAt - DateTime.UtcNow ?? TimeSpan.Zero;

    public TimeSpan Shift { get; set; }
    public bool IsStopped => stoppedAt != null;
    public DateTime Now
    {
        get => (stoppedAt ?? DateTime.UtcNow + lead) + Shift;
        set => Shift += value - Now;
    }

    /// <summary>Whether something that has happened is dated so late that the clock must have been ahead.</summary>
    public bool WasAhead(DateTime happened) => happened - Now > usualCorrection;

    public long Milliseconds => (long)(Now - DateTime.UnixEpoch).TotalMilliseconds;
}
