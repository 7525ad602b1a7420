namespace Quenvar.Lirra.Match;

/// <summary>Lets a routine wait until <see cref="Finish"/> is called, or until a timeout.</summary>
public sealed class YieldTrigger : Wait
{
    double waitUntilTime = double.PositiveInfinity;

    public bool IsDone { get; private set; }

    /// <summary>The timeout has passed, even if the trigger was finished in the same moment.</summary>
    public bool Timeouted { get; private set; }
    public object? Payload { get; private set; }

    /// <summary>Begins a new wait. The timeout is in real seconds.</summary>
    public void Reset(double timeout = double.PositiveInfinity)
    {
        IsDone = false;
        Timeouted = false;
        Payload = null;
        waitUntilTime = World.Current.Clock.UnscaledTime + timeout;
    }

    public void Finish() => IsDone = true;

    public void FinishWithPayload(object? payload)
    {
        IsDone = true;
        Payload = payload;
    }

    public override bool KeepWaiting
    {
        get
        {
            Timeouted |= World.Current.Clock.UnscaledTime > waitUntilTime;
            return !Timeouted && !IsDone;
        }
    }
}
