using Quenvar.Relay;

namespace Quenvar.Lirra.Battle;

/// <summary>The seeds of a round: one for the fight, and one for each deck.</summary>
public readonly record struct RoundSeeds(int Gameplay, int MasterDeck, int SlaveDeck);

/// <summary>Exchanges everything but frames between the two games of a match: seeds, round trip times and readiness.</summary>
public sealed class BattleSync : IDisposable
{
    readonly IRelayClient relay;
    readonly bool[] ackStatus = new bool[2];
    const int LocalId = 0, RemoteId = 1;
    Action<string?>? finishBarrier;
    string? ackData;
    bool isAlone;

    public BattleSync(IRelayClient relay)
    {
        this.relay = relay;
        relay.Received += RelayEventHandler;
    }

    /// <summary>Of the coming round; none before the first.</summary>
    public RoundSeeds? Seeds { get; private set; }

    /// <summary>The opponent's last average round trip in milliseconds; 0 until one arrives.</summary>
    public int RemoteRT { get; private set; }

    /// <summary>Before a match.</summary>
    public void Reset()
    {
        Array.Clear(ackStatus);
        (finishBarrier, ackData, Seeds, RemoteRT, isAlone) = (null, null, null, 0, false);
    }

    /// <summary>The master draws the seeds for both games; the other game receives them in <see cref="Seeds"/>.</summary>
    public void GenerateRandomSeed()
    {
        // Once the opponent has left, this game draws the seeds, master or not.
        if (!relay.IsMaster && !isAlone)
            return;
        var seeds = new RoundSeeds(Random.Shared.Next(), Random.Shared.Next(), Random.Shared.Next());
        Seeds = seeds;
        if (!isAlone)
            relay.Raise(EventCodes.Seed, new[] { seeds.Gameplay, seeds.MasterDeck, seeds.SlaveDeck }, cache: true);
    }

    /// <param name="averageRT">This side's average round trip in milliseconds.</param>
    public void SyncRT(int averageRT) => relay.Raise(EventCodes.RemoteRT, averageRT, cache: true);

    /// <summary>Reports that this side is ready.</summary>
    /// <param name="finished">
    /// Called when both sides are ready, or at once without an opponent. Gets the payload that one of them has sent along.
    /// </param>
    /// <param name="payload">Such as the winner's emote.</param>
    public void Acknowledge(Action<string?> finished, string? payload = null)
    {
        Check.That(!ackStatus[LocalId], "Acknowledge in progress!");
        finishBarrier = finished;
        relay.Raise(EventCodes.Acknowledgement, payload, cache: true);
        OnAcknowledged(LocalId, payload);
        if (relay.Offline || isAlone)
            OnAcknowledged(RemoteId, null);
    }

    void OnAcknowledged(int id, string? payload)
    {
        ackStatus[id] = true;
        ackData = payload ?? ackData;
        if (!ackStatus[LocalId] || !ackStatus[RemoteId])
            return;
        Array.Clear(ackStatus);
        finishBarrier?.Invoke(ackData);
    }

    /// <summary>The opponent left and the computer took over: barriers do not wait for the other side any more.</summary>
    public void OnSwitchToSingleBattle()
    {
        isAlone = true;
        if (ackStatus[LocalId])
            OnAcknowledged(RemoteId, null);
    }

    void RelayEventHandler(byte code, object? content, int sender)
    {
        // Cached events may come from a player who has left.
        if (relay.IsObserver || sender != relay.OpponentActor || isAlone)
            return;
        switch (code)
        {
            case EventCodes.Seed when content is int[] { Length: 3 } seeds:
                Seeds = new(seeds[0], seeds[1], seeds[2]);
                break;
            case EventCodes.RemoteRT when content is int roundTrip:
                RemoteRT = roundTrip;
                break;
            case EventCodes.Acknowledgement:
                OnAcknowledged(RemoteId, content as string);
                break;
        }
    }

    public void Dispose() => relay.Received -= RelayEventHandler;
}
