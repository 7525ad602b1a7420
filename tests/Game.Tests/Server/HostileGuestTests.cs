using System.Text.Json;
using Quenvar.Json;
using Quenvar.Lirra.Server;
using Quenvar.Lirra.Showcase;

namespace Quenvar.Tests;

/// <summary>What a guest may try who writes his own client.</summary>
public sealed class HostileGuestTests : IDisposable
{
    static readonly BattleResult won = new() { RoundsWins = 2 }, lost = new() { RoundsLost = 2 }, drawn = new() { RoundsDraw = 2 };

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

    void Leave(TestPlayer player)
    {
        player.SignOut();
        server.Now += TimeSpan.FromSeconds(10);
    }

    static int Trend(TestPlayer player) => Math.Sign(player.Data.User.PVPRating - 500);

    [Theory]
    [InlineData("won", "lost", 1, -1), InlineData("lost", "lost", -1, 0), InlineData("won", "won", 0, 0), InlineData("drawn", "won", 0, 0)]
    public void Nobody_gains_by_reports_that_contradict_each_other(string first, string second, int firstTrend, int secondTrend)
    {
        var (room, gold, progress) = (BeginMatch(), one.Data.User.SoftCurrency, MatchProgress.Read(one.Account));
        one.Ask(new EndPVPMatchRequest(Named(first)) { RoomID = room });
        Assert.NotEmpty(MatchProgress.Compare(progress, one.Account));
        other.Ask(new EndPVPMatchRequest(Named(second)) { RoomID = room });
        Assert.Equal((firstTrend, secondTrend, firstTrend > 0), (Trend(one), Trend(other), one.Data.User.SoftCurrency > gold));
        if (firstTrend == 0)
            Assert.Empty(MatchProgress.Compare(progress, one.Account).Keys);
        Assert.Equal(firstTrend == 0 ? [500] : [],
            one.TakePushed<MatchCorrectedEvent>(MatchCorrectedEvent.Name).Select(told => told.User!.PVPRating));

        static BattleResult Named(string name) => name == "won" ? won : name == "lost" ? lost : drawn;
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

    [Theory]
    [InlineData("signs out"), InlineData("fights again"), InlineData("waits")]
    public void A_begun_match_that_is_never_reported_is_lost(string loser)
    {
        var room = BeginMatch();
        one.Ask(new EndPVPMatchRequest(won) { RoomID = room });
        if (loser == "signs out")
            Leave(other);
        else if (loser == "fights again")
            BeginMatch();
        else
        {
            server.Now += TimeSpan.FromHours(1);
            other.Ask(new MatchHistoryRequest());
        }
        Assert.Equal((1, -1), (Trend(one), Trend(other)));
        var remembered = server.Server.Run(_ => server.Server.Features.Get<MatchHistories>().Find(other.ID, room))!;
        Assert.Equal((MatchEnding.Left, BattleWinState.Lose), (remembered.Ending, remembered.WinState));
        Assert.InRange(remembered.TrophiesWinPlayer, -100, -1);
    }

    [Theory]
    [InlineData("her report", 1), InlineData("his forged rounds", -1), InlineData("nothing", -1), InlineData("a restart", 0)]
    [InlineData("she left first", 0)]
    public void Who_is_gone_gets_what_the_server_knows(string known, int trend)
    {
        var (room, gold) = (BeginMatch(), other.Data.User.SoftCurrency);
        for (var round = 0; round < (known == "his forged rounds" ? 2 : 0); round++)
            other.Ask(Upload(room, round, MatchMaker.Describe(other.Account), other, one));
        if (known == "her report")
            other.Edit(account => account.Match = account.Match! with
            {
                OpponentReport = new(BattleWinState.Lose, server.Now, 0, 0) { Rounds = [BattleWinState.Lose, BattleWinState.Lose] },
            });
        if (known == "a restart")
            other.Edit(account => account.Match = account.Match! with { StartTime = TestServer.Start.AddMinutes(-1) });
        if (known == "she left first")
            Leave(one);
        Leave(other);
        Assert.Equal((trend, trend > 0), (Trend(other), other.Data.User.SoftCurrency > gold));
        Assert.Single(other.Data.Inbox, mail => mail.Message.StartsWith("match/mail/") && Math.Sign(mail.Amount ?? 0) == trend);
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

    [Fact]
    public void A_preset_that_was_broken_in_the_queue_meets_nobody()
    {
        one.Ask(new EnqueuePVPMatch("eu"));
        other.Ask(new EnqueuePVPMatch("eu"));
        one.Ask(new UploadPresetRequest(one.Data.User.ActivePreset, [], []));
        server.Now += TimeSpan.FromSeconds(1);
        Assert.Empty(other.TakePushed<MatchmakingData>(MatchmakingData.ActionName));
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
