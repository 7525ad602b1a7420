using System.Diagnostics;
using LiteNetLib;
using Quenvar.Relay;

namespace Quenvar.Lirra.Server;

/// <summary>A client of the relay, in a room or not yet in one.</summary>
sealed class RelayGuest(NetPeer peer)
{
    // A fighter sends about 150 messages of 40 bytes a second, a tenth of what this allows. After a pause, the messages of some seconds
    // arrive at once.
    const double BytesPerSecond = 256 << 10, BurstSeconds = 8;
    const int CostOfMessage = 64;

    readonly long connectedAt = Stopwatch.GetTimestamp();
    double bytes = BytesPerSecond * BurstSeconds;
    long lastRefill = Stopwatch.GetTimestamp();
    bool hasWarned;

    public RelayRoom? Room { get; set; }
    public string Ticket { get; set; } = "";
    public RelayActor Actor { get; set; }
    public TimeSpan Age => Stopwatch.GetElapsedTime(connectedAt);

    /// <summary>Drops a message that does not fit into one datagram and whose method cannot split it.</summary>
    public void Send(ReadOnlySpan<byte> message, DeliveryMethod method)
    {
        var canSplit = method is DeliveryMethod.ReliableOrdered or DeliveryMethod.ReliableUnordered;
        if (canSplit || message.Length <= peer.GetMaxSinglePacketSize(method))
            peer.Send(message, method);
    }

    public void Disconnect() => peer.Disconnect();

    public void Refuse(string reason) => Send([(byte)RelayNotice.Refused, .. BlockOf(reason)], DeliveryMethod.ReliableOrdered);

    static byte[] BlockOf(string text)
    {
        var writer = new NetworkWriter();
        writer.WriteString(text);
        return writer.ToArray();
    }

    /// <summary>
    /// Counts a message against the guest's rate limit; false when it must be dropped. Only unreliable messages are dropped without
    /// consequences: a guest who sends too many reliable ones is disconnected.
    /// </summary>
    public bool Spend(int size, DeliveryMethod method)
    {
        var elapsed = Stopwatch.GetElapsedTime(lastRefill).TotalSeconds;
        lastRefill = Stopwatch.GetTimestamp();
        bytes = Math.Min(BytesPerSecond * BurstSeconds, bytes + elapsed * BytesPerSecond);
        var isReliable = method != DeliveryMethod.Unreliable;
        if (bytes < (isReliable ? -BytesPerSecond * BurstSeconds : 0))
        {
            WarnOnce("sends too much");
            if (isReliable)
                peer.Disconnect();
            return false;
        }
        bytes -= CostOfMessage + size;
        return true;
    }

    /// <summary>Logs one warning for each guest at most, so that no client can flood the log.</summary>
    public void WarnOnce(string what)
    {
        if (!hasWarned)
            EngineLog.Warning($"A client of the relay at {peer.Address} {what}");
        hasWarned = true;
    }
}
