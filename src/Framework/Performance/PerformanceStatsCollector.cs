using Quenvar.Engine;
using Quenvar.Relay;

namespace Quenvar.Utilities.Performance;

/// <summary>
/// Takes a sample at every interval and keeps the extremes and the mean since the last start; all are 0 without a sample.
/// </summary>
public abstract class PerformanceStatsCollector : Component
{
    float samplingInterval;
    long sampleCount;
    bool isRunning;

    public float Min { get; private set; }
    public float Max { get; private set; }
    public double Average { get; private set; }
    public float CurrentValue { get; private set; }

    protected double LastSampleTime { get; private set; }
    protected int IntervalFrameCount { get; private set; }

    /// <summary>A running collector, which ends with the object.</summary>
    public static T Create<T>(SceneObject owner, float samplingInterval) where T : PerformanceStatsCollector, new()
    {
        var collector = owner.Add<T>();
        collector.StartCounter(samplingInterval);
        return collector;
    }

    public void StartCounter(float samplingInterval)
    {
        this.samplingInterval = samplingInterval;
        Min = 0;
        Max = 0;
        Average = 0;
        sampleCount = 0;
        LastSampleTime = Clock.UnscaledTime;
        IntervalFrameCount = 0;
        Continue();
    }

    public void StopCounter() => isRunning = false;

    /// <summary>Goes on with the statistics as they were.</summary>
    public void Continue() => isRunning = true;

    /// <summary>The value of the interval that ends now.</summary>
    protected abstract float GetCurrentValue(double unscaledTime);

    protected override void OnFrame()
    {
        if (!isRunning)
            return;
        IntervalFrameCount++;
        var now = Clock.UnscaledTime;
        if (now <= LastSampleTime + samplingInterval)
            return;
        CurrentValue = GetCurrentValue(now);
        IntervalFrameCount = 0;
        LastSampleTime = now;
        Min = sampleCount == 0 ? CurrentValue : Math.Min(Min, CurrentValue);
        Max = sampleCount == 0 ? CurrentValue : Math.Max(Max, CurrentValue);
        Average += (CurrentValue - Average) / ++sampleCount;
    }
}

/// <summary>Frames a second.</summary>
public sealed class FPSCollector : PerformanceStatsCollector
{
    protected override float GetCurrentValue(double unscaledTime) => (float)(IntervalFrameCount / (unscaledTime - LastSampleTime));
}

/// <summary>The round trip to the relay, in milliseconds.</summary>
public sealed class RelayRTCollector : PerformanceStatsCollector
{
    public IRelayClient Relay { get; set; } = null!;

    protected override float GetCurrentValue(double unscaledTime) => Relay.RoundTripMs;
}
