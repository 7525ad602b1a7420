using System.Diagnostics;
using System.Net;
using LiteNetLib;
using LiteNetLib.Layers;
using Quenvar.Lirra.Server;
using Quenvar.Relay;

namespace Quenvar.Tests;

public sealed class RelayTests : IDisposable
{
    readonly RelayServer relay = new();
    readonly List<RelayClient> clients = [];
    readonly List<NetManager> hostileClients = [];

    [Fact]
    public void Only_the_invited_enter_and_late_comers_hear_what_was_said()
    {
        var used = relay.Invite("match");
        var first = Enter(used);
        var second = Enter(relay.Invite("match"));
        Until(() => first.Client.Actors.Count == 2);
        Assert.True(first.Client.IsMaster && first.Client.IsRoomFullForBattle && second.Client.HasSameRules);
        Assert.Equal(2, first.Client.OpponentActor);

        int[] seeds = [7, -11, 2000000000];
        first.Client.Raise(EventCodes.Seed, seeds, cache: true);
        first.Client.Raise(EventCodes.Acknowledgement, "bow", targets: [2]);
        first.Client.Raise(EventCodes.FramePacket, new byte[] { 1, 0, 0 }, reliable: false, targets: [2]);
        Until(() => second.Heard.Count == 3);
        Assert.Contains((EventCodes.Seed, "7,-11,2000000000", 1), second.Heard);
        Assert.Contains((EventCodes.Acknowledgement, "bow", 1), second.Heard);
        Assert.Contains((EventCodes.FramePacket, "1,0,0", 1), second.Heard);

        var spectator = Enter(relay.Invite("match", isObserver: true));
        Until(() => spectator.Heard.Count == 1);
        Assert.Equal((EventCodes.Seed, "7,-11,2000000000", 1), spectator.Heard[0]);
        Assert.True(spectator.Client.IsObserver && first.Client.IsRoomFullForBattle);

        var refusal = "";
        var stranger = Connect();
        stranger.RoomRefused += reason => refusal = reason;
        foreach (var ticket in new[] { "guessed", used })
        {
            refusal = "";
            stranger.Join("match", ticket, 1);
            Until(() => refusal != "");
        }

        // When the master leaves, the other fighter becomes the master.
        clients[0].Disconnect();
        Until(() => second.Client.IsMaster);
        Assert.False(second.Client.IsRoomFullForBattle);
    }

    [Fact]
    public void What_no_honest_client_says_reaches_nobody()
    {
        var master = Enter(relay.Invite("match"));
        var other = Enter(relay.Invite("match"));
        var spectator = Enter(relay.Invite("match", isObserver: true));
        other.Client.Raise(EventCodes.Seed, new[] { 1, 2, 3 });
        other.Client.Raise(EventCodes.ResetFrame, 5);
        other.Client.Raise(EventCodes.FramePacket, "text");
        other.Client.Raise(EventCodes.Acknowledgement, new string('x', 5000));
        other.Client.Raise(33);
        spectator.Client.Raise(EventCodes.Acknowledgement);
        other.Client.Raise(EventCodes.RemoteRT, 40);
        spectator.Client.Raise(EventCodes.InitObservation, targets: [1]);
        Until(() => master.Heard.Count >= 2);
        Assert.Equal([(EventCodes.RemoteRT, "40", 2), (EventCodes.InitObservation, "", 3)], master.Heard.Order());
    }

    [Fact]
    public void A_flood_of_events_throws_no_fighter_out()
    {
        var (sender, receiver) = (Enter(relay.Invite("match")), Enter(relay.Invite("match")));
        for (var i = 0; i < 3000; i++)
            sender.Client.Raise(EventCodes.RemoteRT, 40);
        clients[0].Leave();
        Until(() => receiver.Client.Actors.Count == 1);
    }

    [Fact]
    public void The_relay_collects_no_parts_and_sends_nothing_to_whom_confirms_nothing()
    {
        var (sender, receiver) = (Enter(relay.Invite("match")), Enter(relay.Invite("match")));
        var ticket = relay.Invite("match");
        var (hostile, deaf) = (Connect(new()), Connect(new() { ConfirmsNothing = true }));
        Join(hostile, ticket);
        Until(() => receiver.Client.Actors.Count == 3);

        // Longer than a datagram, because of the numbers of many other receivers.
        var writer = new NetworkWriter();
        writer.Write([(byte)RelayRequest.Event, EventCodes.Acknowledgement, 0, byte.MaxValue]);
        for (var i = 0; i < byte.MaxValue; i++)
            writer.WritePackedInt32(i == 0 ? receiver.Client.LocalActor : 1_000_000);
        RelayContent.Write(writer, new string('x', 900));
        hostile.Send(writer.Written, DeliveryMethod.ReliableOrdered);
        byte[] header = [(byte)RelayRequest.Event, EventCodes.FramePacket, 0, 0, (byte)RelayContentKind.Bytes];
        hostile.Send([.. header, .. new byte[1090]], DeliveryMethod.Unreliable);
        hostile.Send([(byte)RelayRequest.Leave], DeliveryMethod.ReliableOrdered);
        Until(() => receiver.Client.Actors.Count == 2);
        sender.Client.Raise(EventCodes.RemoteRT, 40);
        Until(() => receiver.Heard.Count > 0);
        Assert.Equal([(EventCodes.RemoteRT, "40", 1)], receiver.Heard);

        for (var i = 0; i < 20; i++)
            Join(deaf, ticket);
        Until(() => deaf.ConnectionState == ConnectionState.Disconnected);
        Assert.Equal(ConnectionState.Connected, hostile.ConnectionState);

        NetPeer Connect(HostileLayer layer)
        {
            var net = new NetManager(new EventBasedNetListener(), layer) { MtuOverride = 1400 };
            hostileClients.Add(net);
            net.Start();
            var peer = net.Connect("127.0.0.1", relay.Port, RelayProtocol.Version);
            Until(() => peer.ConnectionState == ConnectionState.Connected);
            return peer;
        }

        static void Join(NetPeer peer, string ticket)
        {
            var writer = new NetworkWriter();
            writer.WriteByte((byte)RelayRequest.Join);
            writer.WriteString("match");
            writer.WriteString(ticket);
            writer.WritePackedInt32(1);
            peer.Send(writer.Written, DeliveryMethod.ReliableOrdered);
        }
    }

    [Fact]
    public void Offline_a_room_is_open_at_once()
    {
        using var client = new RelayClient { Offline = true };
        client.Join("anywhere", "", 1);
        IRelayClient room = client;
        Assert.True(room is { Connected: true, InRoom: true, IsMaster: true, IsRoomFullForBattle: true, OpponentActor: 0 });
        room.Raise(EventCodes.Acknowledgement);
        room.Service();
    }

    RelayClient Connect()
    {
        var client = new RelayClient();
        clients.Add(client);
        client.Connect("localhost", relay.Port);
        Until(() => client.Connected);
        return client;
    }

    (IRelayClient Client, List<(byte Code, string Content, int Sender)> Heard) Enter(string ticket)
    {
        var client = Connect();
        List<(byte, string, int)> heard = [];
        client.Received += (code, content, sender) => heard.Add((code, content switch
        {
            int[] numbers => string.Join(',', numbers),
            byte[] bytes => string.Join(',', bytes),
            _ => $"{content}",
        }, sender));
        client.Join("match", ticket, 1);
        Until(() => client.InRoom);
        return (client, heard);
    }

    void Until(Func<bool> holds)
    {
        for (var watch = Stopwatch.StartNew(); !holds(); Thread.Sleep(1))
        {
            Assert.True(watch.Elapsed.TotalSeconds < 30, "This took too long");
            foreach (var client in clients)
                client.Service();
        }
    }

    public void Dispose()
    {
        foreach (var client in clients)
            client.Dispose();
        hostileClients.ForEach(client => client.Stop());
        relay.Dispose();
    }

    sealed class HostileLayer() : PacketLayerBase(0)
    {
        /// <summary>The library's number for a datagram that confirms others.</summary>
        const int Confirmation = 3;

        public bool ConfirmsNothing { get; init; }

        public override void ProcessInboundPacket(ref IPEndPoint sender, ref byte[] data, ref int length) { }

        public override void ProcessOutBoundPacket(ref IPEndPoint receiver, ref byte[] data, ref int start, ref int length) =>
            length = ConfirmsNothing && (data[start] & 0x1F) == Confirmation ? 0 : length;
    }
}
