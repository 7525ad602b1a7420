namespace Quenvar.Lirra.Server;

/// <summary>The time that all players share. Shifted, it shows the phases and cool-downs of another day.</summary>
public sealed class ServerClock
{
    public TimeSpan Shift { get; set; }
    public DateTime Now => DateTime.UtcNow + Shift;
    public long Milliseconds => (long)(Now - DateTime.UnixEpoch).TotalMilliseconds;
}
