namespace Quenvar.Lirra.Match;

/// <summary>Lets a routine wait for an answer: of the player, of the server, later of the other side.</summary>
public sealed class YieldTrigger : Wait
{
    double waitUntilTime = double.PositiveInfinity;

    public bool IsDone { get; private set; }

    /// <summary>The time was up, whether or not the answer came in that moment.</summary>
    public bool Timeouted { get; private set; }
    public object? Payload { get; private set; }

    /// <summary>Real seconds from now on; without them the wait has no end but the answer.</summary>
    public void Reset(double timeout = double.PositiveInfinity) =>
        (IsDone, Timeouted, Payload, waitUntilTime) = (false, false, null, World.Current.Clock.UnscaledTime + timeout);

    public void Finish() => IsDone = true;
    public void FinishWithPayload(object payload) => (IsDone, Payload) = (true, payload);

    public override bool KeepWaiting
    {
        get
        {
            Timeouted |= World.Current.Clock.UnscaledTime > waitUntilTime;
            return !Timeouted && !IsDone;
        }
    }
}
