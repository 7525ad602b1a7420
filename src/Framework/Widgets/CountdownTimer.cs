using Quenvar.Backend;
using Quenvar.Engine;

namespace Quenvar.Framework;

/// <summary>Counts down whole seconds in real time. Raises no event while its object is inactive.</summary>
public sealed class CountdownTimer : Component
{
    Func<double> secondsLeft = () => 0;
    double remaining;

    /// <summary>Once for each second, from the first to the last; the end has an event of its own.</summary>
    public event Action<TimeSpan>? TimeUpdated;
    public event Action? TimerFinished;

    public bool IsRunning { get; private set; }

    /// <summary>Counts down to a time of the server, and follows corrections of the server's clock.</summary>
    public void StartCountdown(DateTime end)
    {
        var backend = BackendService.Instance;
        secondsLeft = () => (end - backend.ServerDateTime).TotalSeconds;
        remaining = -1;
        IsRunning = true;
    }

    public void StartCountdown(TimeSpan duration) => StartCountdown(BackendService.Instance.ServerDateTime + duration);

    public void Stop() => IsRunning = false;

    protected override void OnFrame()
    {
        if (!IsRunning)
            return;
        var left = Math.Max(0, Math.Ceiling(secondsLeft()));
        if (left == remaining)
            return;
        remaining = left;
        if (left > 0)
        {
            TimeUpdated?.Invoke(TimeSpan.FromSeconds(left));
            return;
        }
        // Whoever listens may start it again.
        IsRunning = false;
        TimerFinished?.Invoke();
    }
}
