using System.Text.Json;
using Quenvar.Json;
using Quenvar.Lirra.Server;
using Quenvar.Lirra.Showcase;

namespace Quenvar.Tests;

/// <summary>What a guest may try who writes his own client.</summary>
public sealed class HostileGuestTests : IDisposable
{
    static readonly BattleResult won = BattleResult.Of(BattleWinState.Win, BattleWinState.Win),
        lost = BattleResult.Of(BattleWinState.Lose, BattleWinState.Lose), drawn = BattleResult.Of(BattleWinState.Draw, BattleWinState.Draw);

    readonly TestServer server = new();
    readonly TestPlayer one, other;

    public HostileGuestTests() => (one, other) = (Register(), Register());

    TestPlayer Register()
    {
        var player = server.Register(Life.PastTutorial).Edit(player => player.Data.User.PVPRating = 500);
        player.Report(new RatingChanged(500));
        return player;
    }

    string BeginMatch()
    {
        one.Ask(new EnqueuePVPMatch("eu"));
        other.Ask(new EnqueuePVPMatch("eu"));
        server.Now += TimeSpan.FromSeconds(1);
        var room = one.Account.Match!.RoomID;
        // Without a fight, nothing that they report begins the match.
        one.Ask(new StartRoundRequest(room));
        other.Ask(new StartRoundRequest(room));
        Assert.Equal(ErrorCode.NotFound, one.Refused(new EndPVPMatchRequest(won) { RoomID = room }));
        server.Fight(room, one, other);
        return room;
    }

    static int Trend(TestPlayer player) => Math.Sign(player.Data.User.PVPRating - 500);

    /// <summary>What happens in order, how it changes the ratings of both, and the mail that tells it.</summary>
    [Theory]
    [InlineData("one won, other lost", 1, -1), InlineData("one lost, other won", -1, 1)]
    [InlineData("one won, other won", 0, 0, "voided", "voided"), InlineData("one drew, other won", 0, 0, "voided", "voided")]
    // One leaves, and the other goes on against the computer.
    [InlineData("one closed, later, other beat the computer", -1, 1, "forfeited")]
    [InlineData("one closed, later, other was beaten by the computer", -1, 0, "forfeited")]
    [InlineData("other was beaten by the computer, one closed, later", -1, 0, "forfeited")]
    [InlineData("one cut, one broke, later, other was beaten by the computer", -1, 0)]
    [InlineData("one closed, later, other closed, later", -1, 0, "forfeited")]
    [InlineData("one cut, later, other closed, later, one closed, later", -1, 0, "forfeited")]
    // Both are cut off at once, and the relay may notice it after their reports.
    [InlineData("one cut, other cut, one broke, other broke", 0, 0, "server-away", "server-away")]
    [InlineData("one broke, other broke", 0, 0, "server-away", "server-away")]
    [InlineData("one closed, other closed, later", 0, 0, "server-away", "server-away")]
    [InlineData("one cut, other cut, one beat the computer, other was beaten by the computer", 0, 0, "server-away", "server-away")]
    [InlineData("restart", 0, 0, "server-away", "server-away"), InlineData("one won, restart", 1, -1, "", "lost")]
    [InlineData("one closed, later, other beat the computer, restart", -1, 1, "forfeited")]
    [InlineData("one closed, later, restart", -1, 0, "forfeited")]
    // One reports nothing.
    [InlineData("one won, other closed, later", 1, -1, "", "lost"), InlineData("one won, again", 1, -1, "", "lost")]
    [InlineData("one won, later, later, other asked", 1, -1, "", "lost"), InlineData("one lost, other closed, later", -1, 1, "", "won")]
    [InlineData("other forged, other closed, later", 0, -1, "", "forfeited"), InlineData("one lost, other broke", -1, 1)]
    // One claims a victory without a fight to the end.
    [InlineData("one won, one closed, later, other was beaten by the computer", 0, 0, "voided", "voided")]
    [InlineData("other was beaten by the computer, one won", 0, 0, "voided", "voided")]
    public void A_match_has_one_outcome(string story, int oneTrend, int otherTrend, string oneReads = "", string otherReads = "")
    {
        foreach (var player in new[] { one, other })
            player.Edit(account => account.Data.PlayerStats.Stats.ConsecutiveWin = 1)
                .Report(new MatchEnded(MatchKind.Ranked, BattleWinState.Win, won));
        var room = BeginMatch();
        var players = new Dictionary<string, TestPlayer> { ["one"] = one, ["other"] = other };
        var before = players.ToDictionary(player => player.Key, player => player.Value.Account);
        foreach (var step in story.Split(", "))
            if (step == "later")
                server.Now += TimeSpan.FromMinutes(15);
            else if (step == "again")
                BeginMatch();
            else if (step == "restart")
            {
                players["one"] = server.Restart(server.Now, one);
                players["other"] = new(server.Server, new PlayerFile(other.ID, other.Secret));
            }
            else
                Do(players[step.Split(' ')[0]], step[(step.IndexOf(' ') + 1)..]);

        Assert.Equal((oneTrend, otherTrend), (Trend(players["one"]), Trend(players["other"])));
        foreach (var (name, trend, reads) in new[] { ("one", oneTrend, oneReads), ("other", otherTrend, otherReads) })
        {
            var account = players[name].Account;
            Assert.Equal(trend > 0, account.Data.User.SoftCurrency > before[name].Data.User.SoftCurrency);
            Assert.Equal((trend + 1, trend + 1), (account.WinStreak, account.Data.PlayerStats.Stats.ConsecutiveWin));
            if (reads is "voided" or "server-away")
                Assert.Empty(MatchProgress.Compare(MatchProgress.Read(before[name]), account));
            var remembered = server.Server.Run(_ => server.Server.Features.Get<MatchHistories>().Find(account.ID, room));
            Assert.Equal(trend, Math.Sign(remembered?.TrophiesWinPlayer ?? trend));
            Assert.Equal(reads, string.Join(',', account.Data.Inbox.Select(mail => mail.Message.Replace("-rating", ""))
                .Where(message => message.StartsWith("match/mail/")).Select(message => message["match/mail/".Length..])));
        }

        void Do(TestPlayer player, string deed)
        {
            if (deed is "cut" or "closed")
                server.Cut(player);
            if (deed == "closed")
                player.SignOut();
            else if (deed == "asked")
                player.Ask(new MatchHistoryRequest());
            else if (deed == "forged")
                for (var round = 0; round < 2; round++)
                    player.Ask(Upload(room, round, MatchMaker.Describe(player.Account), player, player == one ? other : one));
            else if (deed != "cut")
                player.Ask(new EndPVPMatchRequest(deed switch
                {
                    "won" => won, "lost" => lost, "drew" => drawn, "broke" => new() { PlayerDisconnected = true },
                    "beat the computer" => new() { RoundsWins = 2, OpponentReplaced = true },
                    "was beaten by the computer" => new() { RoundsLost = 2, OpponentReplaced = true },
                    _ => throw new ArgumentException(deed),
                }) { RoomID = room });
        }
    }

    [Fact]
    public void A_match_without_time_for_a_fight_counts_for_nobody()
    {
        var (room, progress) = (BeginMatch(), MatchProgress.Read(one.Account));
        foreach (var player in new[] { one, other })
            player.Edit(account => account.Match = account.Match! with { StartTime = server.Now.AddSeconds(-10) });
        one.Ask(new EndPVPMatchRequest(won) { RoomID = room });
        other.Ask(new EndPVPMatchRequest(lost) { RoomID = room });
        Assert.Equal((0, 0), (Trend(one), Trend(other)));
        Assert.Empty(MatchProgress.Compare(progress, one.Account));
    }

    [Fact]
    public void A_voided_match_leaves_a_player_where_he_would_be_without_it()
    {
        // Below the rating of his rank, which he still holds.
        var held = server.GameData.PvpRanks.Single(rank => rank.Rank == 5);
        var twin = Register();
        foreach (var player in new[] { one, twin })
            player.Edit(account => (account.Data.User.Level, account.Data.User.PVPRating, account.Data.User.IsOnBufferRating) =
                (20, held.PVPRatingRequire - 10, true));
        var room = BeginMatch();
        one.Ask(new EndPVPMatchRequest(won) { RoomID = room });
        foreach (var player in new[] { one, twin })
            foreach (var result in new[] { lost, won })
                FightComputer(player, result);
        other.Ask(new EndPVPMatchRequest(won) { RoomID = room });

        Assert.Equal(Describe(twin), Describe(one));
        Assert.Equal(held, one.Data.User.GetPVPRank(server.GameData));

        void FightComputer(TestPlayer player, BattleResult result)
        {
            var opponent = server.GameData.AIEquipments.First(row => row.Matchmaking);
            var match = player.Ask(new StartAIMatchRequest(opponent.Name, 0, opponent.AINumber));
            player.Ask(new StartRoundRequest(match.RoomID));
            player.Ask(new EndPVPMatchRequest(result) { IsAI = 1, RoomID = match.RoomID });
        }

        static object Describe(TestPlayer player) => (player.Data.User.PVPRating, player.Data.User.IsOnBufferRating,
            player.Data.User.SoftCurrency, player.Data.User.CurrentDailyMatchCount, player.Account.WinStreak);
    }

    [Fact]
    public void A_voided_draw_gives_the_streak_back()
    {
        var win = new MatchEnded(MatchKind.Ranked, BattleWinState.Win, won);
        var quest = server.GameData.GetGameDataQuestByID("Q-018")!;
        one.Report(win);
        one.Edit(account => server.Server.Features.Get<QuestRules>().Give(account, quest, order: 1));
        one.Report(win);
        var room = BeginMatch();
        one.Ask(new EndPVPMatchRequest(drawn) { RoomID = room });
        Assert.Equal(0, one.Account.WinStreak);
        one.Report(win);
        other.Ask(new EndPVPMatchRequest(won) { RoomID = room });
        one.Report(win);

        Assert.Equal((4, 3), (one.Account.WinStreak, one.Data.Quests[^1].QuestTypeProgress));
    }

    [Fact]
    public void A_computer_opponent_has_its_own_level_and_a_rating_near_the_player()
    {
        var player = server.Register(Life.Rich);
        var weak = server.GameData.AIEquipments.First(row => row is { Matchmaking: true, IsFixedLevel: true });
        var match = player.Ask(new StartAIMatchRequest("Anybody", 0, weak.AINumber));
        Assert.Equal(weak.Level, match.Level);
        Assert.InRange(player.Data.User.PVPRating - match.PVPRating, -200, 200);
    }

    [Theory, InlineData(5, 2), InlineData(1, 5)]
    public void A_computer_opponent_without_a_fixed_level_is_weaker_when_the_player_takes_up_another_weapon(int best, int expected)
    {
        var player = server.Register(Life.Rich);
        player.Edit(account =>
        {
            account.Data.User.Level = 5;
            foreach (var piece in account.Data.Equipments)
                piece.Level = best;
            foreach (var worn in MatchMaker.Describe(account).Equipments)
                worn.Level = 1;
        });
        var opponent = server.GameData.AIEquipments.First(row => row is { Matchmaking: true, IsFixedLevel: false });
        Assert.Equal(expected, player.Ask(new StartAIMatchRequest("Anybody", 0, opponent.AINumber)).Level);
    }

    [Fact]
    public void A_report_is_cut_to_three_rounds_and_a_malformed_one_refused()
    {
        var room = BeginMatch();
        foreach (var stats in new[] { null, "null", """{"rounds_flawless":null}""", """{"rounds_win":2000}""",
            """{"rounds_flawless":[1,1,1,1]}""" })
        {
            var parameters = new Dictionary<string, string> { ["room_id"] = room };
            if (stats != null)
                parameters["battle_stats"] = stats;
            var reply = server.Server.Requests.AnswerTrusted(new("end_pvp_match", parameters), new(_ => { }) { PlayerID = one.ID });
            Assert.Equal((int)ErrorCode.BadRequest, JsonElement.Parse(reply).GetProperty("error").GetProperty("error_code").GetInt32());
        }
        var counted = one.Ask(new EndPVPMatchRequest(new() { RoundsWins = 2, DamageDone = int.MaxValue }) { RoomID = room }).PlayerStats!;
        Assert.InRange(counted.DamageDoneHigh, 1, 300_000);
    }

    [Theory, InlineData(8, 5, 0), InlineData(7, 6, 0), InlineData(8, 6, 1)]
    public void A_preset_that_was_broken_in_the_queue_meets_nobody(int cards, int pieces, int matches)
    {
        one.Ask(new EnqueuePVPMatch("eu"));
        other.Ask(new EnqueuePVPMatch("eu"));
        var fighter = MatchMaker.Describe(one.Account);
        one.Ask(new UploadPresetRequest(one.Data.User.ActivePreset, [.. fighter.Cards.Take(cards).Select(card => card.GameDataID)],
            [.. fighter.Equipments.Take(pieces).Select(piece => piece.EquipmentDbId)]));
        server.Now += TimeSpan.FromSeconds(1);
        Assert.Equal(matches, other.TakePushed<MatchmakingData>(MatchmakingData.ActionName).Length);
    }

    [Fact]
    public void Only_rounds_of_the_own_match_are_kept_and_only_of_a_bounded_size()
    {
        var (room, fighter) = (BeginMatch(), MatchMaker.Describe(one.Account));
        Assert.Equal(ErrorCode.NotFound, one.Refused(Upload("no match", 0, fighter, one, other)));
        one.Refused(Upload(room, 0, new() { Cards = [.. Enumerable.Repeat(fighter.Cards[0], 400)] }, one, other));
        // A quotation mark takes four bytes in the store.
        one.Refused(Upload(room, 0, fighter, one, other, new('"', 33_000)));
        one.Ask(Upload(room, 0, fighter, one, other, new('1', 95_000)));
    }

    static UploadReplayRequest Upload(
        string roomID, int round, MatchmakingUserData both, TestPlayer winner, TestPlayer loser, string inputs = "") =>
        new(loser.ID, roomID, round,
            JsonText.Write(new { replayData = new[] { winner.ID, loser.ID }.ToDictionary(id => id, _ => new { Player = both }), inputs }))
        {
            RoundWin = (int)BattleWinState.Win,
        };

    [Fact]
    public void Guessing_room_codes_is_slowed_and_a_new_account_frees_the_seat_of_the_old_one()
    {
        var code = one.Ask(new CreateLobbyRoom("eu")).Room!.RoomID;
        for (var guess = 0; guess < 20; guess++)
            other.Refused(new JoinLobbyRoom($"NO-{guess}"));
        other.Refused(new JoinLobbyRoom(code));
        server.Now += TimeSpan.FromSeconds(20);
        other.Ask(new JoinLobbyRoom(code));

        other.Ask(new RegisterUserRequest("DE", "tests"));
        Assert.Equal(other.ID, Assert.Single(one.TakePushed<LobbyRoomLeftEvent>(LobbyEvent.Left)).PlayerID);
    }

    [Fact]
    public void Another_machine_registers_only_a_few_accounts_at_once()
    {
        var (request, caller) = (new RegisterUserRequest("DE", "tests"), new Caller(_ => { }) { Address = new([10, 0, 0, 7]) });
        var line = new RequestLine(request.ActionName, RequestForm.Of(request.GetType()).Write(request));
        Assert.Equal(20, Enumerable.Range(0, 30).Count(_ =>
            JsonElement.Parse(server.Server.Requests.AnswerTrusted(line, caller)).TryGetProperty("result", out var _)));
    }

    [Fact]
    public void Others_see_no_currency_no_code_and_no_social_id()
    {
        one.Ask(new LinkAccountRequest("own-social-id", "secret"));
        other.Ask(new LinkAccountRequest("other-social-id", "secret"));
        other.Edit(player => player.Data.User.HardCurrency = 987_654);
        var seen = JsonText.Write(one.Ask(new GetProfileStatsRequest { PlayerID = other.ID }))
            + JsonText.Write(new SocialGraph(server.Server).Find("own-social-id/friends"));
        Assert.Contains(other.ID, seen);
        Assert.All(["987654", other.Data.User.ReferralCode, "other-social-id"], secret => Assert.DoesNotContain(secret, seen));
    }

    public void Dispose() => server.Dispose();
}
