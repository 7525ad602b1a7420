using System.Diagnostics;
using Quenvar.Relay;

namespace Quenvar.Framework;

/// <summary>Simulates a bad connection. Unreliable events get lost, late, doubled and out of order; reliable ones only late.</summary>
/// <param name="loss">The percentage of events that get lost.</param>
/// <param name="delay">The mean delay in milliseconds; each event varies by up to half of it.</param>
public sealed class TrialRelayClient(IRelayClient line, int loss, int delay, int seed) : IRelayClient
{
    const int DuplicatedPercent = 3;

    readonly Random random = new(seed);
    readonly PriorityQueue<Action, double> underway = new();
    double lastReliable, lastUnreliable;

    public event Action<byte, object?, int>? Received
    {
        add => line.Received += value;
        remove => line.Received -= value;
    }

    public int Sent { get; private set; }
    public int Lost { get; private set; }
    public int Doubled { get; private set; }
    public int Reordered { get; private set; }

    public bool Connected => line.Connected;
    public bool InRoom => line.InRoom;
    public bool Offline => line.Offline;
    public int LocalActor => line.LocalActor;
    public int MasterActor => line.MasterActor;
    public int RoundTripMs => line.RoundTripMs + 2 * delay;
    public bool IsSilent => line.IsSilent;
    public IReadOnlyList<RelayActor> Actors => line.Actors;

    static double Now => Stopwatch.GetElapsedTime(0).TotalMilliseconds;

    public void Raise(byte code, object? content, bool reliable, int[]? targets, bool cache)
    {
        void Send() => line.Raise(code, content, reliable, targets, cache);

        Sent++;
        var arrival = GetArrival();
        if (reliable)
        {
            // What gets lost is sent again, and all that follows waits for it.
            while (Happens(loss))
            {
                Lost++;
                arrival += 2 * delay;
            }
            underway.Enqueue(Send, lastReliable = Math.Max(arrival, lastReliable + 0.001));
            return;
        }
        if (Happens(loss))
        {
            Lost++;
            return;
        }
        if (arrival < lastUnreliable)
            Reordered++;
        lastUnreliable = Math.Max(arrival, lastUnreliable);
        underway.Enqueue(Send, arrival);
        if (loss == 0 || !Happens(DuplicatedPercent))
            return;
        Doubled++;
        underway.Enqueue(Send, GetArrival());
    }

    double GetArrival() => Now + delay * (0.5 + random.NextDouble());
    bool Happens(int percent) => random.Next(100) < percent;

    public void Service()
    {
        while (underway.TryPeek(out var send, out var arrival) && arrival <= Now)
        {
            underway.Dequeue();
            send();
        }
        line.Service();
    }
}
