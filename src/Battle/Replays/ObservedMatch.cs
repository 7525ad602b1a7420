using System.Text.Json;
using Quenvar.Json;
using Quenvar.Relay;

namespace Quenvar.Lirra.Battle;

/// <summary>
/// A match on other machines, received while it is fought. A <see cref="ReplayPlayback"/> plays its rounds while they grow.
/// </summary>
public sealed class ObservedMatch : IDisposable
{
    readonly IRelayClient relay;
    /// <summary>Several times what the longest round takes.</summary>
    const int MaxRecordLength = 128 << 10;

    readonly SortedDictionary<int, RoundReplayData> rounds = [];
    readonly List<byte> record = [];
    RoundReplayData? receiving;
    bool isFaultReported;

    public ObservedMatch(IRelayClient relay)
    {
        this.relay = relay;
        relay.Received += OnReceived;
        Ask();
    }

    /// <summary>Null until the match is over; empty when the winner shows no emote.</summary>
    public string? WinnerEmoteID { get; private set; }

    /// <summary>The first known round after a number of finished ones. A spectator who joins late misses the first rounds.</summary>
    public RoundReplayData? FindRound(int finished) => rounds.FirstOrDefault(round => round.Key >= finished).Value;

    /// <summary>Asks the master to send the match. Repeat this until a round arrives: the master may not have listened yet.</summary>
    public void Ask() => relay.Raise(EventCodes.InitObservation, targets: [relay.MasterActor]);

    void OnReceived(byte code, object? content, int sender)
    {
        if (sender != relay.MasterActor)
            return;
        try
        {
            Take(code, content);
        }
        catch (JsonException fault)
        {
            if (!isFaultReported)
                EngineLog.Warning($"The match sends what makes no sense: {fault.Message}");
            isFaultReported = true;
        }
    }

    void Take(byte code, object? content)
    {
        if (code == EventCodes.StartObservation && content is byte[] part)
            Collect(part);
        else if (code == EventCodes.ObserverDelta && content is int[] { Length: 3 } delta)
            receiving?.AddDeltaFrame(delta[0], (byte)delta[1], (byte)delta[2]);
        else if (code == EventCodes.ObservationBattleEnd)
            WinnerEmoteID = content as string ?? "";
        else if (code == EventCodes.ObservationRoundEnd)
        {
            receiving?.MarkRoundEnded();
            receiving = null;
        }
    }

    void Collect(byte[] part)
    {
        if (part.Length > 0 && record.Count < MaxRecordLength)
        {
            record.AddRange(part);
            return;
        }
        byte[] text = [.. record];
        record.Clear();
        Begin(JsonText.Read<RoundReplayData>(text));
    }

    void Begin(RoundReplayData? round)
    {
        if (round?.HasData() != true || !rounds.TryAdd(round.EarlierRounds.Length, round))
            throw new JsonException("This is no new round");
        receiving = round;
    }

    public void Dispose() => relay.Received -= OnReceived;
}
