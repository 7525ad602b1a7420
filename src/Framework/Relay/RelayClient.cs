using System.Net;
using LiteNetLib;
using Quenvar.Backend;
using Quenvar.Relay;

namespace Quenvar.Framework;

/// <summary>
/// Reaches the relay of a game server over UDP. The library's own threads send, answer pings and measure the connection, so that a game
/// with a low frame rate keeps a good one. All events are raised in <see cref="Service"/>.
/// </summary>
public sealed class RelayClient : IRelayClient, IDisposable
{
    /// <summary>
    /// In milliseconds. The library measures no longer round trip than this, so it must be above the "weak_threshold" of the game data.
    /// </summary>
    const int PingInterval = 420;

    /// <summary>Milliseconds without any packet, not even a ping.</summary>
    const int SilenceTime = 2 * RelayProtocol.PingInterval;

    /// <summary>In milliseconds. Longer than the relay's, which so knows who is gone before a game reports it.</summary>
    const int DisconnectTimeout = RelayProtocol.DisconnectTimeout + 1000;

    readonly NetworkWriter writer = new();
    readonly NetworkReader reader = new();
    readonly List<RelayActor> actors = [];
    readonly NetManager net;
    Task<IPAddress>? lookup;
    int port;
    NetPeer? relay;
    bool wasOpen;
    bool wasFaultLogged;

    public RelayClient()
    {
        var listener = new EventBasedNetListener();
        listener.PeerConnectedEvent += _ => wasOpen = true;
        listener.PeerDisconnectedEvent += OnDisconnected;
        listener.NetworkReceiveEvent += OnReceived;
        net = new(listener)
        {
            AutoRecycle = true, DisconnectTimeout = DisconnectTimeout, PingInterval = PingInterval,
        };
    }

    /// <summary>The connection could not be opened; with the cause.</summary>
    public event Action<string>? ConnectionFailed;

    /// <summary>The connection broke, which also ends the room; with the cause.</summary>
    public event Action<string>? ConnectionLost;

    /// <summary>With the relay's reason.</summary>
    public event Action<string>? RoomRefused;

    /// <summary>This client left by itself.</summary>
    public event Action? RoomLeft;
    public event Action<RelayActor>? ActorLeft;
    public event Action<byte, object?, int>? Received;

    public bool Connected => Offline || relay is { ConnectionState: ConnectionState.Connected };
    public bool InRoom => LocalActor != 0;
    public int LocalActor { get; private set; }
    public int MasterActor { get; private set; }
    public int RoundTripMs => relay?.RoundTripTime ?? 0;
    public bool IsSilent => relay?.TimeSinceLastPacket > SilenceTime;
    public IReadOnlyList<RelayActor> Actors => actors;

    /// <summary>Changing it leaves the room and the relay.</summary>
    public bool Offline
    {
        get;
        set
        {
            if (field == value)
                return;
            Disconnect();
            field = value;
        }
    }

    public void Connect(string host, int port)
    {
        if (Offline || relay != null || lookup != null)
            return;
        this.port = port;
        if (!net.IsRunning)
            net.Start();
        lookup = HostConnector.FindAddress(host);
    }

    public void Disconnect()
    {
        Leave();
        lookup = null;
        relay = null;
        // This also notifies the relay.
        net.Stop();
    }

    /// <param name="ticket">The game server gives one to everybody who may enter; it decides whether the client only watches.</param>
    /// <param name="rules">A hash of the rules by which this game plays; the others see it.</param>
    public void Join(string roomID, string ticket, int rules)
    {
        if (Offline)
        {
            SetRoom(1, 1, [new(1, false, rules)]);
            return;
        }
        writer.Reset();
        writer.WriteByte((byte)RelayRequest.Join);
        writer.WriteString(roomID);
        writer.WriteString(ticket);
        writer.WritePackedInt32(rules);
        relay?.Send(writer.Written, DeliveryMethod.ReliableOrdered);
    }

    public void Leave()
    {
        if (!InRoom)
            return;
        relay?.Send([(byte)RelayRequest.Leave], DeliveryMethod.ReliableOrdered);
        SetRoom(0, 0, []);
        RoomLeft?.Invoke();
    }

    public void Raise(byte code, object? content, bool reliable, int[]? targets, bool cache)
    {
        if (relay == null || !InRoom)
            return;
        writer.Reset();
        writer.WriteByte((byte)RelayRequest.Event);
        writer.WriteByte(code);
        writer.WriteByte((byte)(cache ? 1 : 0));
        writer.WriteByte((byte)(targets?.Length ?? 0));
        foreach (var target in targets ?? [])
            writer.WritePackedInt32(target);
        RelayContent.Write(writer, content);
        relay.Send(writer.Written, reliable ? DeliveryMethod.ReliableOrdered : DeliveryMethod.Unreliable);
    }

    public void Service()
    {
        if (!net.IsRunning)
            return;
        if (lookup is { IsCompleted: true })
            ConnectTo(lookup);
        net.PollEvents();
        net.TriggerUpdate();
    }

    void ConnectTo(Task<IPAddress> found)
    {
        lookup = null;
        if (found is { IsCompletedSuccessfully: true, Result: var address })
        {
            wasOpen = false;
            relay = net.Connect(new IPEndPoint(address, port), RelayProtocol.Version);
        }
        else
        {
            ConnectionFailed?.Invoke(found.Exception!.InnerException!.Message);
        }
    }

    void OnDisconnected(NetPeer peer, DisconnectInfo info)
    {
        if (peer != relay)
            return;
        relay = null;
        SetRoom(0, 0, []);
        (wasOpen ? ConnectionLost : ConnectionFailed)?.Invoke(info.Reason.ToString());
    }

    void OnReceived(NetPeer peer, NetPacketReader packet, byte channel, DeliveryMethod method)
    {
        try
        {
            reader.SetData(packet.GetRemainingBytesSegment());
            Read((RelayNotice)reader.ReadByte());
        }
        catch (Exception fault) when (NetworkReader.IsFault(fault))
        {
            if (!wasFaultLogged)
                EngineLog.Warning("Somebody sends events that make no sense; they are ignored");
            wasFaultLogged = true;
        }
    }

    void Read(RelayNotice notice)
    {
        switch (notice)
        {
            case RelayNotice.Joined:
                SetRoom(reader.ReadPackedInt32(), reader.ReadPackedInt32(), RelayProtocol.ReadActors(reader));
                break;
            case RelayNotice.Refused:
                RoomRefused?.Invoke(reader.ReadString());
                break;
            case RelayNotice.Actors when InRoom:
                RelayActor[] before = [.. actors];
                SetRoom(LocalActor, reader.ReadPackedInt32(), RelayProtocol.ReadActors(reader));
                foreach (var actor in before.Except(actors))
                    ActorLeft?.Invoke(actor);
                break;
            case RelayNotice.Event when InRoom:
                var code = reader.ReadByte();
                var sender = reader.ReadPackedInt32();
                var content = RelayContent.Read(reader);
                Received?.Invoke(code, content, sender);
                break;
        }
    }

    void SetRoom(int local, int master, RelayActor[] all)
    {
        LocalActor = local;
        MasterActor = master;
        actors.Clear();
        actors.AddRange(all);
    }

    public void Dispose() => Disconnect();
}
