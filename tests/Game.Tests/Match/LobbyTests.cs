using System.Collections.Concurrent;
using System.Diagnostics;
using Quenvar.Engine;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Battles;
using Quenvar.Lirra.Data;
using Quenvar.Lirra.Match;
using Quenvar.Lirra.Server;

namespace Quenvar.Tests;

public sealed class LobbyTests
{
    // Three whole games do not always keep pace with each other yet, so it is run by hand: --explicit only
    [Fact(Explicit = true)]
    public async Task Friends_meet_in_a_room_and_fight_before_a_spectator()
    {
        using var server = LocalServer.Start(Directory.CreateTempSubdirectory("lirra-").FullName);
        var (roomID, isWatched) = (new TaskCompletionSource<string>(), new TaskCompletionSource());
        using var atResult = new CountdownEvent(3);
        var ends = new ConcurrentDictionary<string, ulong>();
        await Task.WhenAll(new[] { "host", "guest", "spectator" }.Select(role => Task.Factory.StartNew(() => Play(role), TaskCreationOptions.LongRunning)));
        Assert.Equal(3, ends.Count);
        Assert.Single(ends.Values.Distinct());

        void Play(string role)
        {
            using var game = new TestGame(server).Play();
            game.Press("agreeButton").Press("startGameButton").Press("CustomMatchButton").WaitFor("createButton");
            var (battle, lobby) = (BattleController.Instance, LobbyRoomManager.Instance);
            if (role == "host")
            {
                game.Press("createButton").WaitFor("copyRoomIDButton");
                roomID.SetResult(game.Read("roomIDText"));
                Run(() => lobby.Room is { Players.Count: 2, ObserverAmount: 1 } && game.World.FindButton("startButton") != null);
                game.Press("startButton");
            }
            else
            {
                Run(() => roomID.Task.IsCompleted && (role == "spectator" || isWatched.Task.IsCompleted));
                game.World.FindAll<Toggle>().Single(tab => tab.Name == "joinTab").IsOn = true;
                game.World.FindAll<TextField>().Single(field => field.Name == "roomIDInput").Text = $" {roomID.Task.Result.ToLowerInvariant()} ";
                game.Press(role == "guest" ? "joinButton" : "watchButton");
                Run(() => lobby.Room != null);
                if (role == "spectator")
                    isWatched.SetResult();
            }

            Run(() => BattleLoop.Instance is { IsPlaying: true, Gameplay.IsRoundActive: true });
            Assert.Equal(BattleType.CustomMatch, battle.Type);
            var fight = BattleLoop.Instance.Gameplay;
            fight.Stepped += () =>
            {
                if (!fight.IsRoundActive)
                    ends.TryAdd(role, fight.StateHash);
            };
            // The guest stands still, so that it is soon over.
            if (role == "host")
                fight.MyController.EnableAI(true, AIDifficulty.Hard.Value, seed: 1);
            // The relay takes no more than a fight at about this speed has to say.
            Run(() => battle.CurrentStateType == StateType.BattleResult, pause: 8);
            // Nobody leaves while another one still fights or watches.
            atResult.Signal();
            Run(() => atResult.IsSet);

            void Run(Func<bool> until, int pause = 1)
            {
                for (var watch = Stopwatch.StartNew(); !until(); Thread.Sleep(pause))
                {
                    Assert.True(watch.Elapsed.TotalSeconds < 150, $"The {role} waits for ever in {battle.CurrentStateType}");
                    game.World.RunFrame(1 / 30f);
                }
            }
        }
    }

    [Fact]
    public void A_room_lets_in_only_who_has_a_place()
    {
        using var server = LocalServer.Start(Directory.CreateTempSubdirectory("lirra-").FullName);
        using var game = new TestGame(server).Connect();
        game.Register();
        var room = game.Ask(new CreateLobbyRoom("none") { ObserverDelay = 3 }).ModelData.Room!;
        Assert.Equal((0, 1), (room.ObserverDelay, room.Players.Count));
        Assert.Equal(LobbyError.NotEnoughPlayers, game.Ask(new SetLobbyRoomReady(room.RoomID)).StatusCode);

        // Whoever registers anew on this connection leaves the first player where he was.
        game.Register();
        Assert.Equal(LobbyError.NotAllowObservation, game.Ask(new JoinLobbyRoom(room.RoomID) { Observer = 1 }).StatusCode);
        Assert.Equal(LobbyError.InvalidRoomID, game.Ask(new JoinLobbyRoom("EMBER")).StatusCode);
        Assert.True(game.Ask(new JoinLobbyRoom(room.RoomID)).IsSuccess);
        game.Register();
        Assert.Equal(LobbyError.RoomIsFull, game.Ask(new JoinLobbyRoom(room.RoomID)).StatusCode);
    }
}
