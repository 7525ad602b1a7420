using System.Diagnostics;
using System.Text;
using LiteNetLib;
using Quenvar.Relay;

namespace Quenvar.Lirra.Server;

/// <summary>A client of the relay, in a room or before its door.</summary>
sealed class RelayGuest(NetPeer peer)
{
    // A fight takes about 110 messages of 30 bytes a second; after a pause, some seconds of it come at once.
    const double messagesPerSecond = 400, bytesPerSecond = 64 << 10, burstSeconds = 8;

    double messages = messagesPerSecond * burstSeconds;
    double bytes = bytesPerSecond * burstSeconds;
    long lastRefill = Stopwatch.GetTimestamp();
    bool wasBlamed;

    public RelayRoom? Room { get; set; }
    public string Ticket { get; set; } = "";
    public RelayActor Actor { get; set; }

    public void Send(ReadOnlySpan<byte> message, DeliveryMethod method) => peer.Send(message, method);

    public void Refuse(string reason) => Send([(byte)RelayNotice.Refused, .. BlockOf(reason)], DeliveryMethod.ReliableOrdered);

    static byte[] BlockOf(string text)
    {
        var writer = new NetworkWriter();
        writer.WriteString(text);
        return writer.ToArray();
    }

    /// <summary>Takes a message from what the guest may send; false when he sends too much.</summary>
    public bool Spend(int size)
    {
        var elapsed = Stopwatch.GetElapsedTime(lastRefill).TotalSeconds;
        lastRefill = Stopwatch.GetTimestamp();
        messages = Math.Min(messagesPerSecond * burstSeconds, messages + elapsed * messagesPerSecond);
        bytes = Math.Min(bytesPerSecond * burstSeconds, bytes + elapsed * bytesPerSecond);
        if (messages < 1 || bytes < size)
        {
            Complain("sends too much");
            return false;
        }
        messages--;
        bytes -= size;
        return true;
    }

    /// <summary>Once for each guest: a log is no place to write on from outside.</summary>
    public void Complain(string what)
    {
        if (!wasBlamed)
            EngineLog.Warning($"A client of the relay at {peer.Address} {what}; this is ignored");
        wasBlamed = true;
    }
}
