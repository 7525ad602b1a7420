/*
 * Tests custom rooms with three whole games that fight and watch, with one game that clicks
 * through the dialogs, and with bare requests to a server. In the first test Company runs the
 * scripts of host, guest and spectator in turn, and captured variables let them wait for each
 * other. The server tests send requests as registered players: Ask returns the answer, Refused the
 * error. Where they need a match, the guest joins and reports ready, and then the host does the
 * same.
 */
using Quenvar.Lirra.BattleUI;
using Quenvar.Lirra.Match;
using Quenvar.Lirra.Server;
using Quenvar.Lirra.Showcase;

namespace Quenvar.Tests;

public sealed class LobbyTests
{
    [Fact]
    public void Friends_meet_in_a_room_and_fight_before_a_spectator()
    {
        using var server = Sandbox.StartServer(TestFolders.Create());
        using var company = new Company(server);
        // Shared by the three scripts: the ID stays empty until the host has read it, isWatched
        // lets the guest in, and atResult counts who has reached the result.
        var (roomID, isWatched, atResult) = ("", false, 0);
        var ends = new Dictionary<string, ulong>();
        foreach (var role in new[] { "host", "guest", "spectator" })
            company.Join(role, game => Play(game, role));
        company.Run();
        Assert.Equal(3, ends.Count);
        // Each role computes the fight in its own game. One distinct hash among three means that
        // all saw the same end.
        Assert.Single(ends.Values.Distinct());

        IEnumerable<Func<bool>> Play(TestGame game, string role)
        {
            yield return game.Clicks("agreeButton");
            yield return game.Clicks("startGameButton");
            yield return game.Clicks("CustomMatchButton");
            if (role == "host")
            {
                yield return game.Clicks("createButton");
                yield return () => game.World.FindButton("copyRoomIDButton") != null;
                roomID = game.Read("roomIDText");
                // Starting before both players and the observer are in would leave somebody
                // behind.
                yield return () => LobbyRoomManager.Instance.Room is { Players.Count: 2, ObserverAmount: 1 };
                yield return game.Clicks("startButton");
            }
            else
            {
                // The spectator enters as soon as the ID is known, and the guest only after him.
                yield return () => game.World.FindButton("createButton") != null && roomID != "" && (role == "spectator" || isWatched);
                game.World.FindAll<Toggle>().Single(tab => tab.Name == "joinTab").IsOn = true;
                // The ID is typed carelessly on purpose: "AB-CD" would become " ab cd ", with
                // blanks around it, and must still find the room.
                game.World.FindAll<TextField>().Single(field => field.Name == "roomIDInput").Text =
                    $" {roomID.ToLowerInvariant().Replace('-', ' ')} ";
                yield return game.Clicks(role == "guest" ? "joinButton" : "watchButton");
                yield return () => LobbyRoomManager.Instance.Room != null;
                // The guest passes here too, after the spectator. A plain assignment would set the
                // flag back to false.
                isWatched |= role == "spectator";
            }

            yield return () => BattleLoop.Instance is { IsPlaying: true, Gameplay.IsRoundActive: true };
            Assert.Equal(BattleType.CustomMatch, BattleController.Instance.Type);
            var fight = BattleLoop.Instance.Gameplay;
            // The first step outside a round gives the hash. TryAdd keeps it and ignores the steps
            // that follow.
            fight.Stepped += () =>
            {
                if (!fight.IsRoundActive)
                    ends.TryAdd(role, fight.StateHash);
            };
            // The guest stands still, so that it is soon over.
            if (role == "host")
                fight.MyController.EnableAI(true, AIDifficulty.Hard.Value, seed: 1);
            // With first: 2 the opening round ends by itself. Later ones stop at step 100, and
            // they must do so in all three games, or the hashes would differ.
            Company.EndRoundsEarly(step: 100, first: 2);
            yield return () => BattleController.Instance.CurrentStateType == StateType.BattleResult;
            // Nobody leaves while another one still fights or watches.
            atResult++;
            yield return () => atResult == 3;
            // The scripts of host and guest end here; only the spectator goes on to look at his
            // history.
            if (role != "spectator")
                yield break;
            MatchResult[]? history = null;
            // The answer arrives in a later frame, so the script has to yield until the callback
            // has filled the variable.
            CurrentPlayer.Send(new MatchHistoryRequest(), response => history = response.ModelData.MatchResults);
            yield return () => history != null;
            Assert.True(Assert.Single(history!) is { RoundResults.Count: >= 2 } watched && watched.ReplayType == ReplayType.Observer);
        }
    }

    [Fact]
    public void The_exit_and_currency_buttons_ask_and_leave_the_room()
    {
        using var game = new TestGame().Play(Life.Rich).GoHome();
        // No keeps the player in his room. In the next line Yes takes him out, which shows in that
        // he can create another one.
        game.Press("CustomMatchButton").Press("createButton").Press("exitButton").Press("NoButton").Opened<LobbyRoomDialog>();
        game.Press("exitButton").Press("YesButton").Press("createButton").Opened<LobbyRoomDialog>();
        // This condition also acts: it clicks the currency's buttons until one accepts. Any stops
        // at that first success, and the wait ends with it.
        game.Until(() => game.World.FindAll<CurrencyButton>().Where(button => button.Currency == CurrencyID.HardCurrency.Value)
            .SelectMany(button => button.Object.GetAllInChildren<Button>()).Any(more => more.Click()), 10);
        game.Press("YesButton").Opened<Lirra.Shop.ShopDialog>();
        // The way back from the shop leads to the lobby and not into the room, since the player
        // left it by saying Yes.
        game.Press("BackButton").Opened<LobbyDialog>();
        Assert.Null(LobbyRoomManager.Instance.Room);
    }

    [Fact]
    public void A_room_lets_in_only_who_has_a_place()
    {
        using var server = new TestServer();
        var (host, guest, third) = (server.Register(), server.Register(), server.Register());
        var room = host.Ask(new CreateLobbyRoom("none") { ObserverDelay = 3 }).Room!;
        // The delay of 3 that was asked for does not stay: the room answers with 0, and with the
        // host as its only player.
        Assert.Equal((0, 1), (room.ObserverDelay, room.Players.Count));
        // A wrong name costs nobody the room that he is in.
        Assert.Equal(LobbyError.InvalidRoomID, host.Refused(new JoinLobbyRoom("EMBER")));
        Assert.Equal(LobbyError.NotEnoughPlayers, host.Refused(new SetLobbyRoomReady(room.RoomID)));

        // Asked while the second place is still free, so the refusal cannot come from a full room.
        Assert.Equal(LobbyError.NotAllowObservation, guest.Refused(new JoinLobbyRoom(room.RoomID) { Observer = 1 }));
        guest.Ask(new JoinLobbyRoom(room.RoomID));
        // Host and guest hold both places by now.
        Assert.Equal(LobbyError.RoomIsFull, third.Refused(new JoinLobbyRoom(room.RoomID)));
    }

    [Fact]
    public void A_guest_who_becomes_the_host_has_not_begun_the_next_match()
    {
        using var server = new TestServer();
        var (host, guest) = (server.Register(), server.Register());
        var name = host.Ask(new CreateLobbyRoom("none")).Room!.RoomID;
        guest.Ask(new JoinLobbyRoom(name));
        guest.Ask(new SetLobbyRoomReady(name));
        host.Ask(new LeaveLobbyRoom());
        // The guest is in the room already. Joining again serves to read its present state, in
        // which his earlier readiness must be gone.
        Assert.Empty(guest.Ask(new JoinLobbyRoom(name)).Room!.ReadyPlayers);
    }

    [Fact]
    public void Who_never_came_to_his_match_quits_without_ending_the_next_one_of_his_opponent()
    {
        using var server = new TestServer();
        var (host, late, third) = (server.Register(), server.Register(), server.Register());
        Meet(late);
        Meet(third);
        late.SignOut();
        // This player belongs to the host's earlier match, so his leaving must not be reported
        // into the present one.
        Assert.Empty(host.TakePushed<NoData>(MatchmakingData.DisconnectionEvent));
        third.SignOut();
        // The counterpart: when the present opponent signs out, the host does hear of it, exactly
        // once.
        Assert.Single(host.TakePushed<NoData>(MatchmakingData.DisconnectionEvent));

        // Makes a new room for each call. The host reports ready last, when the guest already is.
        void Meet(TestPlayer guest)
        {
            var name = host.Ask(new CreateLobbyRoom("none")).Room!.RoomID;
            guest.Ask(new JoinLobbyRoom(name));
            guest.Ask(new SetLobbyRoomReady(name));
            host.Ask(new SetLobbyRoomReady(name));
        }
    }

    /// <summary>
    /// The flag is what the guest reports. With true, the host is gone and the guest wins; with
    /// false, the guest says that he left himself, and both get a draw.
    /// </summary>
    [Theory]
    [InlineData(true, BattleWinState.Lose, BattleWinState.Win), InlineData(false, BattleWinState.Draw, BattleWinState.Draw)]
    public void Who_leaves_the_match_of_a_room_has_lost_it_if_the_other_stays(bool stays, BattleWinState ofHost, BattleWinState ofGuest)
    {
        using var server = new TestServer();
        var (host, guest) = (server.Register(Life.PastTutorial), server.Register(Life.PastTutorial));
        var name = host.Ask(new CreateLobbyRoom("none")).Room!.RoomID;
        guest.Ask(new JoinLobbyRoom(name));
        guest.Ask(new SetLobbyRoomReady(name));
        host.Ask(new SetLobbyRoomReady(name));
        // The account refers to a match only after both players have reported ready.
        var roomID = host.Account.Match!.RoomID;
        server.Fight(roomID, host, guest);
        var histories = server.Server.Features.Get<MatchHistories>();
        // The host is given the first round. If he still loses in the first case, leaving has
        // counted for more than the rounds.
        server.Server.Run(() =>
        {
            histories.Add(host.ID, host.Account, guest.ID, roomID, ReplayType.CustomMatch).RoundResults[0] = BattleWinState.Win;
            histories.Add(guest.ID, guest.Account, host.ID, roomID, ReplayType.CustomMatch).RoundResults[0] = BattleWinState.Lose;
        });

        // The host's game was closed, so it reports nothing.
        guest.Ask(new EndPVPMatchRequest(new() { OpponentDisconnected = stays, PlayerDisconnected = !stays })
        {
            IsCustomMatch = 1, RoomID = roomID,
        });
        // Both entries are settled by the guest's request alone.
        Assert.Equal((ofHost, ofGuest), (WinStateOf(host), WinStateOf(guest)));

        // Each player has an entry of his own for the same room, so the search needs his ID as
        // well.
        BattleWinState WinStateOf(TestPlayer player) => server.Server.Run(_ => histories.Find(player.ID, roomID)!.WinState);
    }
}
