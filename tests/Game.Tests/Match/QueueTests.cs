using Quenvar.Lirra.Server;

namespace Quenvar.Tests;

public sealed class QueueTests
{
    [Fact]
    public async Task Two_who_search_get_one_room_and_whoever_vanishes_is_reported()
    {
        var folder = TestFolders.Create();
        using var server = LocalServer.Start(folder);
        var found = new Dictionary<string, MatchmakingData>();
        // A session is current on one thread.
        await Task.WhenAll(Task.Factory.StartNew(() => Play(isLeaving: false), TaskCreationOptions.LongRunning),
            Task.Factory.StartNew(() => Play(isLeaving: true), TaskCreationOptions.LongRunning));

        var (one, other) = (found.Values.First(), found.Values.Last());
        Assert.Equal(one.RoomId, other.RoomId);
        Assert.NotEqual(one.RelayTicket, other.RelayTicket);
        Assert.Equal(one.PlayerId, other.OpponentId);
        Assert.All(found.Values, match => Assert.NotEmpty(match.OpponentData.Cards));

        void Play(bool isLeaving)
        {
            using var game = new TestGame(server).Connect();
            var id = game.Register().User.PlayerId;
            MatchmakingData? match = null;
            var isOpponentGone = false;
            game.Backend.Listen<MatchmakingData>(MatchmakingData.ActionName, data => match = data);
            game.Backend.Listen<NoData>(MatchmakingData.DisconnectionEvent, _ => isOpponentGone = true);
            Assert.True(game.Ask(new EnqueuePVPMatch("none")).IsSuccess);
            game.Until(() => match != null);
            lock (found)
                found.Add(id, match!);
            if (isLeaving)
                return;

            var peer = game.World.Create("Relay").Add<RelayPeer>();
            peer.AutoConnect(game.Config.RelayServer!);
            game.Until(() => peer.IsConnected);
            peer.JoinRoom(match!.RoomId, match.RelayTicket, rules: 1);
            game.Until(() => peer.Client.InRoom);
            game.Until(() => isOpponentGone);
        }
    }
}
