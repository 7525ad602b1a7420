using System.Text;
using Quenvar.Json;
using Quenvar.Relay;

namespace Quenvar.Lirra.Battle;

/// <summary>
/// Sends a match to spectators while it is fought. Only the room's master does so: first the record of each round, then every step. A
/// spectator who joins during a round receives its steps so far.
/// </summary>
public sealed class ObserverBroadcast
{
    readonly IRelayClient relay;
    readonly ReplayRecorder recorder;
    readonly int[] delta = new int[3];
    int[] observers = [];

    public ObserverBroadcast(IRelayClient relay, ReplayRecorder recorder)
    {
        (this.relay, this.recorder) = (relay, recorder);
        relay.Received += OnReceived;
        recorder.RoundPrepared += _ => SendRound(observers);
        recorder.FrameAdded += (frame, masterInput, slaveInput) =>
        {
            (delta[0], delta[1], delta[2]) = (frame, masterInput, slaveInput);
            Send(EventCodes.ObserverDelta, delta);
        };
        recorder.RoundRecorded += (_, _) => Send(EventCodes.ObservationRoundEnd, 1);
    }

    void OnReceived(byte code, object? content, int sender)
    {
        if (code != EventCodes.InitObservation || !relay.IsMaster || observers.Contains(sender))
            return;
        observers = [.. observers, sender];
        if (recorder.IsRoundOpen)
            SendRound([sender]);
    }

    void SendRound(int[] targets)
    {
        if (targets.Length == 0)
            return;
        foreach (var part in Encoding.UTF8.GetBytes(JsonText.Write(recorder.Round)).Chunk(EventCodes.MaxBytes).Append([]))
            relay.Raise(EventCodes.StartObservation, part, targets: targets);
    }

    void Send(byte code, object content)
    {
        if (observers.Length > 0)
            relay.Raise(code, content, targets: observers);
    }

    /// <summary>Somebody left the room.</summary>
    public void Remove(int observer) => observers = [.. observers.Where(number => number != observer)];

    /// <summary>Tells the spectators that the match is over, and which emote the winner shows.</summary>
    public void SendWinnerEmote(string emoteID)
    {
        if (relay.IsMaster)
            Send(EventCodes.ObservationBattleEnd, emoteID);
    }

    /// <summary>Stops listening to the relay client, which the next match uses again.</summary>
    public void CleanUp() => relay.Received -= OnReceived;
}
