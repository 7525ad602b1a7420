using System.Diagnostics;
using System.Net;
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

    /// <summary>
    /// How many messages may wait for the guest's confirmation. Outside of a room he only gets refusals; a spectator gets the record of a
    /// whole round at once.
    /// </summary>
    const int MaxUnconfirmed = 8, MaxUnconfirmedInRoom = 256;

    readonly long connectedAt = Stopwatch.GetTimestamp();
    double bytes = BytesPerSecond * BurstSeconds;
    long lastRefill = Stopwatch.GetTimestamp();
    int unconfirmed;
    bool hasWarned;

    public RelayRoom? Room { get; set; }
    public RelayActor Actor { get; set; }

    /// <summary>Whose ticket the guest has used.</summary>
    public string PlayerID { get; set; } = "";
    public TimeSpan Age => Stopwatch.GetElapsedTime(connectedAt);

    public IPAddress Address => Places.GetNetwork(peer.Address);
    public TimeSpan Silence => TimeSpan.FromMilliseconds(peer.TimeSinceLastPacket);
    public bool IsConnected => peer.ConnectionState == ConnectionState.Connected;

    bool IsFighter => Room != null && !Actor.IsObserver;

    /// <summary>False while a fighter has too much to confirm. The rest is dropped, so that no flood throws him out of his match.</summary>
    public bool TakesEvents => !IsFighter || unconfirmed < MaxUnconfirmedInRoom;

    /// <summary>The guest does not confirm what he is sent. He gets nothing more, and must be disconnected.</summary>
    public bool IsBehind { get; private set; }

    public bool IsKnownTo(NetManager net) => net.GetPeerById(peer.Id) == peer;

    public void Send(ReadOnlySpan<byte> message, bool isReliable = true)
    {
        if (!isReliable)
            peer.Send(message, DeliveryMethod.Unreliable);
        else if (!(IsBehind |= !IsFighter && unconfirmed >= (Room == null ? MaxUnconfirmed : MaxUnconfirmedInRoom)))
        {
            unconfirmed++;
            peer.SendWithDeliveryEvent(message, 0, DeliveryMethod.ReliableOrdered, this);
        }
    }

    /// <summary>The guest has received a reliable message.</summary>
    public void Confirm() => unconfirmed--;

    public void Disconnect() => peer.Disconnect();

    public void Refuse(string reason) => Send([(byte)RelayNotice.Refused, .. BlockOf(reason)]);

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
    public bool Spend(int size, bool isReliable)
    {
        var elapsed = Stopwatch.GetElapsedTime(lastRefill).TotalSeconds;
        lastRefill = Stopwatch.GetTimestamp();
        bytes = Math.Min(BytesPerSecond * BurstSeconds, bytes + elapsed * BytesPerSecond);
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
