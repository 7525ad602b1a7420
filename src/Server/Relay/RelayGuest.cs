using System.Diagnostics;
using LiteNetLib;
using Quenvar.Relay;

namespace Quenvar.Lirra.Server;

/// <summary>A client of the relay, in a room or before its door.</summary>
sealed class RelayGuest(NetPeer peer)
{
    // A fight takes about 150 messages of 40 bytes a second, ten of them what this allows; after a pause, some seconds of it come at once.
    const double bytesPerSecond = 256 << 10, burstSeconds = 8;
    const int costOfMessage = 64;

    readonly long connectedAt = Stopwatch.GetTimestamp();
    double bytes = bytesPerSecond * burstSeconds;
    long lastRefill = Stopwatch.GetTimestamp();
    bool wasBlamed;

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
    /// Takes a message from what the guest may send; false when he sends too much. What can get lost anyway is lost first.
    /// What the others rely on never is: whoever sends too much of that has to go.
    /// </summary>
    public bool Spend(int size, DeliveryMethod method)
    {
        var elapsed = Stopwatch.GetElapsedTime(lastRefill).TotalSeconds;
        lastRefill = Stopwatch.GetTimestamp();
        bytes = Math.Min(bytesPerSecond * burstSeconds, bytes + elapsed * bytesPerSecond);
        var isReliable = method != DeliveryMethod.Unreliable;
        if (bytes < (isReliable ? -bytesPerSecond * burstSeconds : 0))
        {
            Complain("sends too much");
            if (isReliable)
                peer.Disconnect();
            return false;
        }
        bytes -= costOfMessage + size;
        return true;
    }

    /// <summary>Once for each guest: a log is no place to write on from outside.</summary>
    public void Complain(string what)
    {
        if (!wasBlamed)
            EngineLog.Warning($"A client of the relay at {peer.Address} {what}");
        wasBlamed = true;
    }
}
