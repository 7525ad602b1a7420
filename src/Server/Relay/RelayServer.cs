using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using LiteNetLib;
using Quenvar.Relay;

namespace Quenvar.Lirra.Server;

/// <summary>
/// Carries the events of matches between their fighters and spectators. Only invited clients can join a room, and only events that their
/// role allows are passed on.
/// </summary>
public sealed class RelayServer : IDisposable
{
    /// <summary>
    /// A client can make the network library keep 100 KB, with messages that arrive out of order. So the server's own machine has a limit
    /// too.
    /// </summary>
    const int MaxClients = 2048, MaxClientsPerGuest = 64, MaxOwnClients = 256;

    /// <summary>
    /// A game connects before it searches, and may search for long. So the deadline for joining a room holds only while more clients
    /// than this are outside one; a game that is dropped connects again by itself.
    /// </summary>
    const int ClientsWithoutDeadline = 512;

    /// <summary>
    /// The setting of the same name for fights over this relay. On a line of 100 ms each game is always some steps ahead of what has
    /// arrived. If it stalled for that as often as by default, the fight would run at two thirds of its speed.
    /// </summary>
    public const int SyncWindowDropDelay = 24;

    static readonly TimeSpan joinDeadline = TimeSpan.FromSeconds(10), sweepInterval = TimeSpan.FromSeconds(1);

    /// <summary>For an empty room.</summary>
    static readonly TimeSpan roomLife = TimeSpan.FromMinutes(1);

    /// <summary>The time between two looks at the network, in milliseconds: with clients, and without any.</summary>
    const int BusyPause = 1, IdlePause = 50;

    readonly Lock gate = new();
    readonly NetworkReader reader = new();
    readonly Dictionary<string, RelayRoom> rooms = [];
    readonly HashSet<RelayGuest> guests = [];
    readonly Places places = new(MaxClients, MaxClientsPerGuest, MaxOwnClients);
    readonly ServerClock clock;
    readonly NetManager net;
    readonly Thread serving;
    volatile bool isStopping;

    /// <summary>By default the library writes a line to the console for each invalid datagram.</summary>
    static RelayServer() => NetDebug.Logger = new SilentLogger();

    /// <param name="address">Null for this machine alone.</param>
    public RelayServer(IPAddress? address = null, int port = 0, ServerClock? clock = null)
    {
        this.clock = clock ?? new();
        var listener = new EventBasedNetListener();
        listener.ConnectionRequestEvent += Admit;
        listener.PeerDisconnectedEvent += (peer, _) => Handle(peer, guest =>
        {
            Leave(guest);
            // Whoever was disconnected may go on sending.
            peer.Tag = null;
        });
        listener.DeliveryEvent += (_, guest) => ((RelayGuest)guest).Confirm();
        listener.NetworkReceiveEvent += (peer, packet, _, method) => Handle(peer, guest =>
        {
            var isReliable = method != DeliveryMethod.Unreliable;
            if (guest.Spend(packet.AvailableBytes, isReliable))
                Read(guest, packet.GetRemainingBytesSegment(), isReliable);
        });
        net = new(listener)
        {
            AutoRecycle = true, DisconnectTimeout = RelayProtocol.DisconnectTimeout, PingInterval = RelayProtocol.PingInterval,
            // All messages fit into one datagram. The library would keep the parts of longer ones until the last part comes.
            MaxFragmentsCount = 1,
        };
        address ??= IPAddress.Loopback;
        net.IPv6Enabled = address.AddressFamily == AddressFamily.InterNetworkV6;
        // The library always opens a socket for IPv4 too.
        var ipv4 = !net.IPv6Enabled ? address : address.Equals(IPAddress.IPv6Any) ? IPAddress.Any : IPAddress.Loopback;
        if (!net.StartInManualMode(ipv4, address, port))
            throw new IOException($"The relay cannot listen on port {port}");
        serving = new(Serve) { IsBackground = true, Name = "Relay" };
        serving.Start();
    }

    void Admit(ConnectionRequest request)
    {
        if (!request.Data.TryGetString(out var version) || version != RelayProtocol.Version
            || !places.TryTake(Places.GetNetwork(request.RemoteEndPoint.Address)))
        {
            // Sent once: a refusal that waits for its confirmation would take memory for each refused client.
            request.RejectForce([0]);
            return;
        }
        var peer = request.Accept();
        guests.Add((RelayGuest)(peer.Tag = new RelayGuest(peer)));
    }

    /// <summary>One thread receives and sends everything. On a busy machine each further thread would add a wait.</summary>
    void Serve()
    {
        var sinceSweep = Stopwatch.StartNew();
        for (var last = DateTime.UtcNow; !isStopping; Thread.Sleep(guests.Count > 0 ? BusyPause : IdlePause))
        {
            SafeInvoke.Invoke(() => net.PollEvents());
            if (sinceSweep.Elapsed > sweepInterval)
            {
                Sweep();
                sinceSweep.Restart();
            }
            // The wall clock, because a Stopwatch may stand still while this machine sleeps. After a sleep all clients have been silent for
            // too long and leave at once, so that nobody loses his fight because he alone was awake. The clock may be set back.
            var now = DateTime.UtcNow;
            net.ManualUpdate((float)Math.Max(0, (now - last).TotalMilliseconds));
            last = now;
        }
    }

    void Sweep()
    {
        // The library keeps a client and his messages for some seconds after the connection has ended. His place is free only then.
        foreach (var guest in guests.Where(guest => !guest.IsKnownTo(net)))
        {
            guests.Remove(guest);
            places.Release(guest.Address);
        }
        foreach (var guest in guests.Where(guest => guest.IsBehind))
            guest.Disconnect();
        RelayGuest[] outside = [.. guests.Where(guest => guest is { IsConnected: true, Room: null })];
        if (outside.Length > ClientsWithoutDeadline)
            foreach (var guest in outside.Where(guest => guest.Age > joinDeadline))
                guest.Disconnect();
    }

    public int Port => net.LocalPort;

    /// <summary>Opens the room if necessary, and returns a ticket with which one client can join it.</summary>
    public string Invite(string roomID, string playerID = "", bool isObserver = false)
    {
        var ticket = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16));
        lock (gate)
        {
            foreach (var (id, old) in rooms)
                if (old.GetIdleTime() > roomLife)
                    rooms.Remove(id);
            if (!rooms.TryGetValue(roomID, out var room))
                rooms.Add(roomID, room = new());
            room.Invitations.Add(ticket, (playerID, isObserver));
        }
        return ticket;
    }

    /// <summary>Whether a player has used his ticket; true for a room that no longer exists.</summary>
    public bool HasArrived(string roomID, string playerID)
    {
        lock (gate)
            return !rooms.TryGetValue(roomID, out var room) || room.Departures.ContainsKey(playerID);
    }

    /// <summary>When a player who has left was last heard; null while he is there.</summary>
    public DateTime? GetDeparture(string roomID, string playerID)
    {
        lock (gate)
            return rooms.GetValueOrDefault(roomID)?.Departures.GetValueOrDefault(playerID);
    }

    /// <summary>Whether both fighters were ready to fight, in a room that still exists.</summary>
    public bool HasFightBegun(string roomID)
    {
        lock (gate)
            return rooms.GetValueOrDefault(roomID)?.HasFightBegun == true;
    }

    void Handle(NetPeer peer, Action<RelayGuest> action)
    {
        if (peer.Tag is not RelayGuest guest)
            return;
        lock (gate)
        {
            try
            {
                action(guest);
            }
            catch (Exception fault) when (NetworkReader.IsFault(fault))
            {
                guest.WarnOnce("sent bytes that make no sense");
            }
        }
    }

    void Read(RelayGuest guest, ReadOnlyMemory<byte> message, bool isReliable)
    {
        reader.SetData(message);
        switch ((RelayRequest)reader.ReadByte())
        {
            case RelayRequest.Join:
                Join(guest, reader.ReadString(), reader.ReadString(), reader.ReadPackedInt32());
                break;
            case RelayRequest.Leave:
                Leave(guest);
                break;
            case RelayRequest.Event when guest.Room != null:
                guest.Room.Pass(guest, reader, isReliable);
                break;
        }
    }

    void Join(RelayGuest guest, string roomID, string ticket, int rules)
    {
        Leave(guest);
        var room = rooms.GetValueOrDefault(roomID);
        if (room == null || !room.Invitations.TryGetValue(ticket, out var invitation))
            guest.Refuse("Nobody was invited with this ticket");
        else if (invitation.IsObserver && room.IsEmpty)
            guest.Refuse("There is nobody to watch yet");
        else
            room.Enter(guest, ticket, rules);
    }

    void Leave(RelayGuest guest) => guest.Room?.Leave(guest, clock.Now - guest.Silence);

    public void Dispose()
    {
        isStopping = true;
        serving.Join();
        net.Stop(sendDisconnectMessages: true);
    }

    sealed class SilentLogger : INetLogger
    {
        public void WriteNet(NetLogLevel level, string text, params object[] args) { }
    }
}
