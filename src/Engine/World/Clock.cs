using System.Diagnostics;

namespace Quenvar.Engine;

/// <summary>The clocks of one world, in seconds. They advance once a frame, but for <see cref="RealTime"/>.</summary>
public sealed class Clock
{
    public const float FixedStep = 0.02f;

    // A long stall must not be followed by a burst of steps that stalls again.
    const float MaxDelta = 1 / 3f;

    readonly long start = Stopwatch.GetTimestamp();
    double pendingSteps;

    /// <summary>Game time, which runs at the speed of <see cref="Scale"/>.</summary>
    public double Time { get; private set; }
    public float Delta { get; private set; }

    public double UnscaledTime { get; private set; }
    public float UnscaledDelta { get; private set; }

    /// <summary>The time of the fixed step that runs or ran last.</summary>
    public double FixedTime { get; private set; }

    /// <summary>The real time since the world was created, also within a frame.</summary>
    public double RealTime => Stopwatch.GetElapsedTime(start).TotalSeconds;
    public long Frame { get; private set; }
    public float Scale { get; set => field = Math.Clamp(value, 0, 100); } = 1;

    internal void Advance(float seconds)
    {
        Frame++;
        UnscaledDelta = Math.Max(seconds, 0);
        UnscaledTime += UnscaledDelta;
        Delta = Math.Min(UnscaledDelta, MaxDelta) * Scale;
        Time += Delta;
        pendingSteps += Delta;
    }

    internal bool TakeFixedStep()
    {
        // The tolerance keeps frames of exactly one step from slipping by a rounding error.
        if (pendingSteps < FixedStep - 1e-6)
            return false;
        pendingSteps -= FixedStep;
        FixedTime += FixedStep;
        return true;
    }
}
