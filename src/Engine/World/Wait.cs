namespace Quenvar.Engine;

/// <summary>The phases of a frame in which routines can continue.</summary>
public enum FramePhase { Routines, EndOfFrame }

/// <summary>Something that a routine can wait for; <see cref="KeepWaiting"/> is tested once a frame.</summary>
public abstract class Wait
{
    public static Wait NextFrame { get; } = new Moment(FramePhase.Routines);
    public static Wait EndOfFrame { get; } = new Moment(FramePhase.EndOfFrame);

    /// <summary>Seconds of game time.</summary>
    public static Wait Seconds(double seconds) => new Span(seconds, static clock => clock.Time);

    /// <summary>Seconds of unscaled time, which also passes while the game is paused.</summary>
    public static Wait RealSeconds(double seconds) => new Span(seconds, static clock => clock.UnscaledTime);
    public static Wait Until(Func<bool> condition) => new Condition(condition, false);
    public static Wait While(Func<bool> condition) => new Condition(condition, true);

    public abstract bool KeepWaiting { get; }
    internal virtual FramePhase Phase => FramePhase.Routines;

    /// <summary>Called when a routine begins to wait.</summary>
    protected internal virtual void Begin(Clock clock) { }

    sealed class Moment(FramePhase phase) : Wait
    {
        public override bool KeepWaiting => false;
        internal override FramePhase Phase => phase;
    }

    sealed class Span(double seconds, Func<Clock, double> read) : Wait
    {
        Clock clock = null!;
        double end;

        // Sums of frame times differ from round numbers by rounding errors.
        public override bool KeepWaiting => read(clock) < end - 1e-6;
        protected internal override void Begin(Clock current) => end = read(clock = current) + seconds;
    }

    sealed class Condition(Func<bool> test, bool waitsWhile) : Wait
    {
        public override bool KeepWaiting => test() == waitsWhile;
    }
}
