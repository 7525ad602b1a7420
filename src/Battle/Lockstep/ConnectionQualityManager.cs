using Quenvar.Relay;

namespace Quenvar.Lirra.Battle;

/// <summary>The quality of one player's connection to the relay.</summary>
public enum ConnectionQuality { None, Good, QuiteWeak, Weak, Disconnect }

/// <summary>Measures the connections of both players, and reports when this player's stays weak for too long.</summary>
public sealed class ConnectionQualityManager(IRelayClient relay, BattleSync battleSync, GameConfigLive config)
{
    const int SyncRTDuration = 5, VisualUpdateDuration = 1, StepsPerSample = 3;

    /// <summary>
    /// The latest round trip times in milliseconds. They start at 0, so that a few slow ones at first do not count as a weak connection.
    /// </summary>
    readonly WeightedAverageFilter roundTrips = new(samplesNum: 30, coef: 1);
    int steps;
    bool? wasStalled;
    double targetSyncRTTime;
    double targetUpdateVisualTime;
    double? targetDisconnectTime;

    public event Action<ConnectionQuality>? LocalPlayerConnectionQualityChanged;
    public event Action<ConnectionQuality>? RemotePlayerConnectionQualityChanged;

    /// <summary>The connection was weak for too long: this side should leave the relay.</summary>
    public event Action? BadConnection;

    public bool IsDisconnectFromBadConnection { get; private set; }
    public ConnectionQuality LocalPlayerQuality { get; private set; }
    public ConnectionQuality RemotePlayerQuality { get; private set; }

    public int GetAverageRT() => relay is { Connected: true, Offline: false } ? (int)Math.Round(roundTrips.GetValue()) : 0;
    public ConnectionQuality GetAverageConnectionQuality() => GetConnectionQuality(GetAverageRT());

    public ConnectionQuality GetConnectionQuality(int roundTrip) =>
        roundTrip < config.QuiteWeakConnectionQualityThreshold ? ConnectionQuality.Good
        : roundTrip < config.WeakConnectionQualityThreshold ? ConnectionQuality.QuiteWeak : ConnectionQuality.Weak;

    /// <summary>Once in each fixed step.</summary>
    public void FixedStep()
    {
        if (relay is { Connected: true, Offline: false } && ++steps % StepsPerSample == 0)
            roundTrips.AddSample(relay.RoundTripMs);
    }

    /// <summary>Once in each frame.</summary>
    /// <param name="time">The seconds of a clock that never pauses.</param>
    /// <param name="isActive">A round against a person is being fought.</param>
    /// <param name="isStalled">The fight stands still, because nothing arrives from the opponent; null without an opponent.</param>
    public void UpdateConnectionQuality(double time, bool isActive, bool? isStalled)
    {
        isActive &= relay is { InRoom: true, Offline: false };
        if (isActive && time > targetSyncRTTime)
        {
            battleSync.SyncRT(GetAverageRT());
            targetSyncRTTime = time + SyncRTDuration;
        }
        var quality = GetAverageConnectionQuality();
        if (time > targetUpdateVisualTime || isStalled != wasStalled)
        {
            var isCutOff = isStalled == true && relay.IsSilent;
            var local = isCutOff ? ConnectionQuality.Disconnect : quality;
            if (local != LocalPlayerQuality)
            {
                LocalPlayerQuality = local;
                LocalPlayerConnectionQualityChanged?.Invoke(local);
            }
            var remote = isStalled == true && !isCutOff ? ConnectionQuality.Disconnect : GetConnectionQuality(battleSync.RemoteRT);
            if (isStalled != null && remote != RemotePlayerQuality)
                SetRemoteConnectionQuality(remote);
            wasStalled = isStalled;
            targetUpdateVisualTime = time + VisualUpdateDuration;
        }
        if (!isActive)
            return;
        if (quality != ConnectionQuality.Weak)
            targetDisconnectTime = null;
        else if ((targetDisconnectTime ??= time + config.HighLatencyTimeout) <= time && !IsDisconnectFromBadConnection)
        {
            IsDisconnectFromBadConnection = true;
            BadConnection?.Invoke();
        }
    }

    public void SetRemoteConnectionQuality(ConnectionQuality quality)
    {
        RemotePlayerQuality = quality;
        RemotePlayerConnectionQualityChanged?.Invoke(quality);
    }

    /// <summary>Before a match: nothing is known of the new opponent's connection.</summary>
    /// <param name="rules">May have changed since the last match.</param>
    public void BeginMatch(GameConfigLive rules)
    {
        config = rules;
        Reset();
        SetRemoteConnectionQuality(ConnectionQuality.None);
    }

    /// <summary>At the start of each round and at the end of the match.</summary>
    public void Reset()
    {
        IsDisconnectFromBadConnection = false;
        targetDisconnectTime = null;
    }
}
