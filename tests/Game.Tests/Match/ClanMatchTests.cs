/*
 * Two games share one server and one script, in which clan members go through a withdrawn
 * invitation, an opponent with other rules, a friendly match and a tournament match. The script
 * yields conditions; Company runs the frames of both games in turn and resumes a script when its
 * condition holds. The captured variables members and isInvited are the points where the two wait
 * for each other, and points collects their scores for the check at the end.
 */
using Quenvar.GameState;
using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.Clans;
using Quenvar.Lirra.Match;
using Quenvar.Lirra.Server;
using Quenvar.Lirra.Showcase;
using Quenvar.Lirra.Tournaments;

namespace Quenvar.Tests;

/// <summary>Two members of a clan, in its yard and in a tournament.</summary>
public sealed class ClanMatchTests
{
    [Fact]
    public void Members_spar_or_change_their_mind_and_fight_for_the_points_of_a_tournament()
    {
        var port = TestPorts.Next();
        // Both regions are offered to the clients, but only "eu" leads to the relay of this
        // server. The check of the relay's region below relies on that.
        using var server = LocalServer.Start(Sandbox.GetServerOptions(TestFolders.Create()) with
        {
            RelayPort = port, Regions = new() { ["eu"] = $"localhost:{port}", ["moon"] = "nowhere" },
        });
        using var company = new Company(server);
        var points = new Dictionary<string, long>();
        List<string> members = [];
        var isInvited = false;
        company.Join("first", game => Play(game, isFirst: true));
        company.Join("second", game => Play(game, isFirst: false));
        company.Run();
        // The bound is 2 * 60 = 120 for each player, the loser included.
        Assert.All(points.Values, earned => Assert.True(earned >= 2 * 60, "Rounds without a scratch"));

        IEnumerable<Func<bool>> Play(TestGame game, bool isFirst)
        {
            yield return game.Clicks("agreeButton");
            yield return game.Clicks("startGameButton");
            yield return () => game.World.FindButton("BattleButton") != null;
            var (me, battle) = (CurrentPlayer.Profile.PlayerId, BattleController.Instance);
            var registry = server.Features.Get<ClanRegistry>();
            // This admits the player on the server only. The client follows with JoinClan, and its
            // connected chat shows that it has arrived in the clan.
            server.Run(documents => server.Features.Get<Memberships>().Admit(documents.Find<Account>(me)!, registry.Get("C-11")));
            ClanSystem.Instance.JoinClan();
            yield return () => ClanSystem.Instance.PlayerClan?.Chat.IsConnected == true;
            // A player is listed only after his chat is connected, so a count of 2 means that both
            // can be reached.
            members.Add(me);
            yield return () => members.Count == 2;

            // Only one of them is invited; the other one takes it back.
            if (isFirst)
            {
                // The other member gets no such push and never enters this room, so the search
                // stays open until it is taken back.
                Invite("yard");
                yield return () => battle.CurrentStateType == StateType.Matchmaking;
                // Announced under the other member's ID, because it is the inviting side that
                // withdraws.
                server.Run(() => registry.Announce(registry.Get("C-11"), Other(), "", new CancelFriendlySparringEvent()));
                yield return game.Clicks("YesButton");
                Assert.Equal((StateType.None, GameStates.MainMenu), (battle.CurrentStateType, GameStateManager.Instance.CurrentStateID));

                // A stranger with another version.
                using var stranger = new RelayClient();
                stranger.Connect("127.0.0.1", server.Relay.Port);
                yield return Serve(() => stranger.Connected);
                // The stranger is in the room first, with a rules number that differs from the
                // game's. The invitation to the same room then brings the two together.
                stranger.Join("hall", server.Relay.Invite("hall"), rules: 1);
                Invite("hall");
                yield return Serve(() => game.World.FindButton("YesButton") != null);
                Assert.Equal("battle/matchmaking/other-rules".Get(), game.Read("messageText"));
                yield return game.Clicks("YesButton");

                // The stranger is no game that Company runs, so its connection is serviced
                // whenever the condition is polled. Without that it would neither connect nor
                // answer.
                Func<bool> Serve(Func<bool> until) => () =>
                {
                    stranger.Service();
                    return until();
                };
                server.Run(documents =>
                {
                    server.Features.Get<MatchMaker>().Start(documents.Find<Account>(members[0])!, documents.Find<Account>(members[1])!,
                        new(MatchKind.Friendly));
                    // Set in the same call that starts the match. It releases the second player,
                    // who has been waiting during both failed invitations.
                    return isInvited = true;
                });
            }
            yield return () => isInvited;
            // Both scripts register this, each for its own fight, so that the two simulations end
            // a round at the same step.
            Company.EndRoundsEarly(step: 50);
            yield return () => battle.CurrentStateType == StateType.BattleResult;
            Assert.Equal(BattleType.FriendlyPVP, battle.Type);
            yield return game.Clicks("resultNextButton");
            // The menu alone is not enough: the controller must be idle, the chat connected again
            // and the dialogs settled before the next search begins.
            yield return () => GameStateManager.Instance.CurrentStateID == GameStates.MainMenu && battle.CurrentStateType == StateType.None;
            yield return () => ClanSystem.Instance.PlayerClan!.Chat.IsConnected && DialogManager.Instance.IsSettled;

            // Both players search by themselves here, and no invitation is pushed.
            battle.StartTournamentBattleFlow();
            yield return () => battle.CurrentStateType == StateType.BattleRound;
            Assert.Equal("eu", battle.Relay.Region);
            Assert.NotEqual(1, (float)BattleLoop.Instance.Gameplay.TourSpecialMode.StaminaRegenRateMultiplier);
            yield return () => game.World.FindButton("resultNextButton") != null;
            points[me] = server.Run(documents => documents.Find<EventScores>("TO-1")!.OfPlayer(me).Score);
            // The button is pressed twice, since another page with a button of the same name
            // follows the result.
            yield return game.Clicks("resultNextButton");
            yield return game.Clicks("resultNextButton");
            yield return () => GameStateManager.Instance.CurrentStateID == GameStates.MainMenu;

            // Needs both members in the list; with only the own ID, First would throw.
            string Other() => members.First(id => id != me);

            // Pushes the matchmaking data directly and bypasses MatchMaker. The ticket has to be
            // issued for the same room that the data names.
            void Invite(string room) => server.Run(documents =>
            {
                server.Push(me, MatchmakingData.ActionName, new MatchmakingData
                {
                    PlayerId = me, OpponentId = Other(), RoomId = room, RelayTicket = server.Relay.Invite(room), IsFriendly = true,
                });
                return true;
            });
        }
    }
}
