using Quenvar.GameState;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.Match;
using Quenvar.Lirra.Server;
using Quenvar.Lirra.Showcase;
using Quenvar.Relay;

namespace Quenvar.Tests;

public sealed class OnlineMatchTests
{
    /// <summary>When one game loses the network, and the last state of the battle for the other one.</summary>
    static readonly (Func<bool> IsThere, StateType Last)[] places =
    [
        (() => Controller.CurrentStateType == StateType.Introduction, StateType.Introduction),
        (() => BattleLoop.Instance is { IsPlaying: true, Gameplay: { IsRoundActive: true, CurrentNetworkFrame: > 40 } },
            StateType.BattleResult),
    ];

    static BattleController Controller => BattleController.Instance;

    [Fact]
    public void Two_games_find_each_other_and_when_one_vanishes_both_come_home()
    {
        using var server = LocalServer.Start(
            Sandbox.GetServerOptions(TestFolders.Create()) with { PrefersPeople = true });
        using var company = new Company(server);
        var (atHome, isStayerHome) = (0, false);
        var hashes = new Dictionary<(string Role, int Frame), ulong>();
        company.Join("stays", game => Play(game, isLeaving: false));
        company.Join("leaves", game => Play(game, isLeaving: true));
        company.Run();

        int[] shared =
            [.. hashes.Keys.Where(key => key.Role == "leaves" && hashes.ContainsKey(("stays", key.Frame))).Select(key => key.Frame)];
        Assert.True(shared.Length > 30);
        Assert.All(shared, frame => Assert.Equal(hashes[("leaves", frame)], hashes[("stays", frame)]));

        IEnumerable<Func<bool>> Play(TestGame game, bool isLeaving)
        {
            yield return game.Clicks("agreeButton");
            yield return game.Clicks("startGameButton");
            yield return () => game.World.FindButton("BattleButton") != null;
            Company.EndRoundsEarly(step: 60);
            BattleLoop.Instance.Stepped += () =>
            {
                if (BattleLoop.Instance.Gameplay is { IsRoundActive: true, IsSwitchToSingleBattle: false, Score.RoundCount: 0 } fight)
                    hashes[(isLeaving ? "leaves" : "stays", fight.CurrentNetworkFrame)] = fight.StateHash;
            };
            var last = StateType.None;
            Controller.StateStarted += state => last = state;
            for (var i = 0; i < places.Length; i++)
            {
                atHome++;
                yield return () => atHome >= 2 * (i + 1);
                isStayerHome = false;
                yield return game.Clicks("BattleButton");
                if (isLeaving)
                {
                    yield return places[i].IsThere;
                    company.Frozen.Add(game);
                    yield return () => isStayerHome;
                    company.Frozen.Remove(game);
                }
                yield return () => IsHome(game);
                if (isLeaving)
                    continue;
                Assert.Equal(places[i].Last, last);
                isStayerHome = true;
            }
        }
    }

    [Fact]
    public void A_line_lost_while_the_arena_loads_is_told_as_the_players_own()
    {
        var options = Sandbox.GetServerOptions(TestFolders.Create());
        using var server = LocalServer.Start(options with { PrefersPeople = true });
        using var company = new Company(server);
        var atHome = 0;
        company.Join("stays", game => Play(game, isDropped: false));
        company.Join("drops", game => Play(game, isDropped: true));
        company.Run();

        IEnumerable<Func<bool>> Play(TestGame game, bool isDropped)
        {
            yield return game.Clicks("agreeButton");
            yield return game.Clicks("startGameButton");
            yield return () => game.World.FindButton("BattleButton") != null;
            // Whoever waits for long in the queue gets a computer opponent.
            atHome++;
            yield return () => atHome == 2;
            yield return game.Clicks("BattleButton");
            if (!isDropped)
                yield break;
            yield return () => Controller.CurrentStateType == StateType.Introduction;
            Controller.Relay.Object.Get<Framework.RelayPeer>()!.Disconnect();
            yield return () => game.World.FindButton("YesButton") != null;
            Assert.Equal("battle/connection/disconnect/player-disconnected-before-battle-description".Get(), game.Read("messageText"));
        }
    }

    /// <summary>Otherwise the player's game would break off the match, and he would have lost it.</summary>
    [Fact]
    public void A_master_who_sends_no_seeds_is_replaced_by_the_computer()
    {
        var options = Sandbox.GetServerOptions(TestFolders.Create());
        using var server = LocalServer.Start(options with { PrefersPeople = true });
        using var game = new TestGame(server).Play(Life.PastTutorial);
        var master = new TestPlayer(server, Life.PastTutorial);
        using var line = new RelayClient();
        line.Connect("127.0.0.1", server.Relay.Port);
        Until(() => line.Connected);
        master.Ask(new EnqueuePVPMatch(RelaySettings.NoRegion));
        game.Press("BattleButton");
        MatchmakingData[] found = [];
        Until(() => (found = master.TakePushed<MatchmakingData>(MatchmakingData.ActionName)).Length > 0);
        line.Join(found[0].RoomId, found[0].RelayTicket, BattleRules.GetHash(GameData.Current.Snapshot(), BattleFlow.Moves));
        for (; !line.InRoom; Thread.Sleep(1))
            line.Service();
        // He is ready for everything, and says nothing else.
        line.Received += (code, _, _) =>
        {
            if (code == EventCodes.Acknowledgement)
                line.Raise(code, content: null, reliable: true, targets: null, cache: true);
        };
        Until(() => BattleLoop.Instance is { IsPlaying: true, Gameplay: { IsRoundActive: true, IsSwitchToSingleBattle: true } });
        // Nobody else is held up by this fight, so it waits for a minimised window.
        game.World.SetPaused(true);
        Assert.Equal(0, game.World.Clock.Scale);

        void Until(Func<bool> holds) => game.Until(() =>
        {
            line.Service();
            return holds();
        });
    }

    [Fact]
    public void The_relay_answers_a_ping()
    {
        using var relay = new RelayServer();
        Assert.InRange(Ping.RunPing("localhost", relay.Port), 0, 1000);
    }

    /// <summary>Confirms whatever the game shows on the way to the main menu.</summary>
    static bool IsHome(TestGame game)
    {
        var isAsked = game.World.FindButton("YesButton")?.Click() ?? game.World.FindButton("resultNextButton")?.Click();
        return isAsked == null && Controller.CurrentStateType == StateType.None &&
            GameStateManager.Instance.CurrentStateID == GameStates.MainMenu && game.World.FindButton("BattleButton") != null;
    }
}
