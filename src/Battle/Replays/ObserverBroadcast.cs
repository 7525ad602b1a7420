using Quenvar.Json;
using Quenvar.Relay;

namespace Quenvar.Lirra.Battle;

/// <summary>
/// Lets others watch a match while it is fought. Only the room's master speaks: each round's record as soon as it has one,
/// then every step. Who comes in the middle of a round gets what there is of it.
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
            Send(EventCodes.OBSERVER_DELTA, delta);
        };
        recorder.RoundRecorded += (_, _) => Send(EventCodes.OBSERVATION_ROUND_END, 1);
    }

    void OnReceived(byte code, object? content, int sender)
    {
        if (code != EventCodes.INIT_OBSERVATION || !relay.IsMaster || observers.Contains(sender))
            return;
        observers = [.. observers, sender];
        if (recorder.IsRoundOpen)
            SendRound([sender]);
    }

    void SendRound(int[] targets)
    {
        if (targets.Length > 0)
            relay.Raise(EventCodes.START_OBSERVATION, JsonText.Write(recorder.Round), targets: targets);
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
            Send(EventCodes.OBSERVATION_BATTLE_END, emoteID);
    }

    /// <summary>The match is over, or left; the next one on this line has a broadcast of its own.</summary>
    public void CleanUp() => relay.Received -= OnReceived;
}
