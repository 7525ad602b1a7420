using Quenvar.Lirra.Battle;
using Quenvar.Relay;
using Quenvar.Utilities.Performance;

namespace Quenvar.Lirra.BattleUI;

/// <summary>Measures the frame rate and the relay's round trip of a fight. The figures stay until the next fight begins.</summary>
public sealed class BattlePerformance : Component
{
    const float SamplingInterval = .5f, CardSamplingInterval = .2f;

    readonly Queue<FPSCollector> freeCollectors = [];

    /// <summary>Counts from the start of the first round, so that loading does not spoil the figures.</summary>
    public FPSCollector FPSCollector { get; private set; } = null!;

    /// <summary>All its figures are 0 in a fight without a relay.</summary>
    public RelayRTCollector RelayRTCollector { get; private set; } = null!;

    protected override void OnWake()
    {
        FPSCollector = Object.Add<FPSCollector>();
        RelayRTCollector = Object.Add<RelayRTCollector>();
    }

    /// <summary>Clears the figures, and measures from now until the fight has ended.</summary>
    /// <param name="relay">Null when the computer is the opponent.</param>
    public void InitPerformanceCollectors(MainGameplayManager gameplay, IRelayClient? relay)
    {
        FPSCollector.StartCounter(SamplingInterval);
        RelayRTCollector.StartCounter(SamplingInterval);
        if (relay == null)
            RelayRTCollector.StopCounter();
        else
            RelayRTCollector.Relay = relay;
        gameplay.BattleEnded += Stop;
    }

    public void Stop()
    {
        FPSCollector.StopCounter();
        RelayRTCollector.StopCounter();
    }

    /// <summary>Measures one use of a card.</summary>
    internal IUsageMeter CreateUsageMeter()
    {
        var collector = freeCollectors.TryDequeue(out var free) ? free : Object.Add<FPSCollector>();
        collector.StartCounter(CardSamplingInterval);
        return new UsageMeter(this, collector);
    }

    sealed class UsageMeter(BattlePerformance owner, FPSCollector collector) : IUsageMeter
    {
        public float Time => (float)owner.Clock.UnscaledTime;
        public float AverageFPS => (float)collector.Average;
        public float MinFPS => collector.Min;

        public void Stop()
        {
            collector.StopCounter();
            owner.freeCollectors.Enqueue(collector);
        }
    }
}
