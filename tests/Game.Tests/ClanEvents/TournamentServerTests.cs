/*
 * Checks the server's rules for the clan tournament: finding opponents, counting points, paying
 * rewards, registering clans and simulating the residents. Most tests skip the search, because
 * Open writes a started match straight into the account and Fight then sends its result. Points
 * count for the player and for the clan the player is in at that time, so several tests move
 * players between clans with MoveTo. Each test has its own server, and the clock moves where the
 * test sets it.
 */
using Quenvar.Lirra.Server;
using Quenvar.Lirra.Showcase;

namespace Quenvar.Tests;

public sealed class TournamentServerTests : IDisposable
{
    readonly TestServer server = new();

    TournamentDataLiveOps Cup => field ??= server.GameData.TournamentDataLiveOps.GetCurrent(TestServer.Start)!;

    public void Dispose() => server.Dispose();

    /// <summary>
    /// Asks for the clan that the player is in now, so after a move the clan's figures are those of
    /// the new clan, while the personal ones follow the player.
    /// </summary>
    ClanTournamentInfo GetInfo(TestPlayer player) => player.Ask(new RequestClanTournamentInfo(player.Data.User.ClanID, Cup.TournamentID));
    ClanData GetClan(string id) => server.Server.Run(documents => documents.Find<StoredClan>(id)!.Data);

    static long GetSeasonScore(TestPlayer player) =>
        player.Ask(new GetSeasonalClanScoreLeaderboardRequest()).ClanRecord!.CurrentSeasonalClanTotalScore!.Value;

    /// <summary>
    /// The room ID must be the one that the end request in Fight sends.
    /// </summary>
    TestPlayer Open(TestPlayer player) =>
        player.Edit(account => account.Match = new(MatchKind.Tournament, Cup.TournamentID) { RoomID = "room", IsStarted = true });

    EndTournamentMatchData Fight(TestPlayer player, int points) =>
        Open(player).Ask(new EndTournamentMatchRequest("room", new() { RoundsWins = 2 }, points));

    [Fact]
    public void A_search_finds_another_clan_then_a_mate_then_a_resident()
    {
        var (first, mate, rival) = (server.Register(Life.InClan), server.Register(Life.InClan), server.Register(Life.Rich));
        rival.Refused(new EnqueueTournamentMatch("eu"));
        rival.MoveTo(server, "C-03");

        // Two mates and a rival search at once, and the rival can meet just one of them. Joining
        // both lists makes the check independent of which mate it was.
        Search(1, first, mate, rival);
        Assert.Equal([rival.ID], Opponents(first).Concat(Opponents(mate)));
        // With no rival left, the two mates are matched with each other.
        Search(1, first, mate);
        Assert.Equal([mate.ID], Opponents(first));

        // After 9 seconds alone there is no opponent yet; 6 more seconds, 15 in all, bring a
        // resident from another clan whose rating is at most 300 away.
        Search(9, first);
        Assert.Empty(Opponents(first));
        Search(6);
        var resident = server.Server.Features.Get<Residents>().Find(Assert.Single(Opponents(first)))!;
        Assert.NotEqual(ClanBelongings.ClanID, resident.ClanID);
        Assert.InRange(resident.UsualRating - first.Data.User.PVPRating, -300, 300);

        // Without players it just lets time pass for those who are already searching.
        void Search(int seconds, params TestPlayer[] players)
        {
            foreach (var player in players)
                player.Ask(new EnqueueTournamentMatch("eu"));
            server.Now += TimeSpan.FromSeconds(seconds);
        }

        // Takes the pushed matches away, so the next call sees new ones alone.
        static string[] Opponents(TestPlayer player) =>
            [.. player.TakePushed<MatchmakingData>(MatchmakingData.TournamentActionName).Select(match => match.OpponentId)];
    }

    [Fact]
    public void A_match_earns_no_more_points_than_its_time_allows()
    {
        // Open sets no start time, and with that the other tests get their 5000 points in full.
        // Here the match begins now and lasts 20 seconds, which allows 800 points at most.
        var player = Open(server.Register(Life.InClan)).Edit(account => account.Match = account.Match! with { StartTime = server.Now });
        server.Now += TimeSpan.FromSeconds(20);
        Assert.InRange(player.Ask(new EndTournamentMatchRequest("room", new() { RoundsWins = 2 }, 5000)).Rewards.PointsEarned, 100, 800);
    }

    [Fact]
    public void Points_stay_with_their_clan_and_count_until_the_end()
    {
        var (player, mate) = (server.Register(Life.InClan), server.Register(Life.InClan));
        var before = GetInfo(player);
        // Rank 0 means that the player has no place yet.
        Assert.Equal(0, before.PersonalStat.Rank);
        player.Refused(new RequestClanTournamentInfo("C-02", Cup.TournamentID));
        Assert.Equal(before.ClanStat.ClanScore + 5000, Fight(player, 5000).ClanTotalScore);
        Fight(mate, 5000);
        // Both have 5000 points; the one who scored first is ahead.
        Assert.Equal((1, 2), (GetInfo(player).PersonalStat.Rank, GetInfo(mate).PersonalStat.Rank));
        Assert.Equal(before.ClanStat.TotalWin + 2, GetInfo(player).ClanStat.TotalWin);

        player.MoveTo(server, "C-03");
        var members = mate.Ask(new RequestClanMemberLeaderboard()).Leaderboard;
        // The 10,000 points of both fighters stay in the old clan's list although one of them has
        // left. The player starts without a rank in the new clan but keeps the personal season
        // score.
        Assert.Equal(before.ClanStat.ClanScore + 10_000, members.Sum(row => row.PlayerScore));
        Assert.Equal(0, player.Ask(new RequestClanMemberLeaderboard()).UserRankOnLeaderboard);
        Assert.Equal(5000, player.Ask(new GetSeasonalPlayerScoreLeaderboardRequest()).UserRecord!.CurrentSeasonalTotalScore);

        // One second before the end no new search may begin, but a match already open still
        // counts, which gives 5000 + 7 = 5007. From the end on, a result earns 0.
        server.Now = Cup.EndDate.AddSeconds(-1);
        player.Refused(new EnqueueTournamentMatch("eu"));
        Assert.Equal(7, Fight(player, 7).Rewards.PointsEarned);
        server.Now = Cup.EndDate;
        Assert.Equal(0, Fight(mate, 100).Rewards.PointsEarned);
        Assert.Equal((5007, 5000), (GetInfo(player).PersonalStat.PlayerScore, GetInfo(mate).PersonalStat.PlayerScore));
    }

    [Fact]
    public void Rewards_come_once_and_the_clans_to_all_its_members()
    {
        var (winner, idle, mover) = (server.Register(Life.InClan), server.Register(Life.InClan), server.Register(Life.InClan));
        var cupsWon = GetClan(ClanBelongings.ClanID).TournamentWon;
        // Six fights bring 30,000 points, enough for the clan to win the cup.
        for (var i = 0; i < 6; i++)
            Fight(winner, 5000);
        Fight(mover, 4000);
        winner.Refused(new RequestTournamentReward());
        server.Now = Cup.EndDate;
        Assert.Equal(cupsWon + 1, GetClan(ClanBelongings.ClanID).TournamentWon);

        var both = winner.Ask(new RequestTournamentReward());
        // The idle member below gets 300, which is the clan's part, so the other 150 + 10 reward
        // the winner's own result.
        Assert.Equal((false, 300 + 150 + 10), (both.Claimed, both.HardCurrencyAdded));
        Assert.NotNull(winner.Data.EquipmentSkins.Find("SK-cup-helmet"));
        // A change of clan after claiming opens no second payment.
        var again = winner.MoveTo(server, "C-03").Ask(new RequestTournamentReward());
        Assert.Equal((true, false), (again.Claimed, again.HasRewards()));
        Assert.Equal(300, idle.Ask(new RequestTournamentReward()).HardCurrencyAdded);

        // Leaving before the claim costs the clan's part: the mover gets 100 for the personal
        // result and none of the 300.
        Assert.Equal(0, GetInfo(mover.MoveTo(server, "C-02")).ClanStat.Rank);
        Assert.Equal(100, mover.Ask(new RequestTournamentReward()).HardCurrencyAdded);
    }

    [Fact]
    public void A_clan_is_registered_until_the_end_or_until_its_leader_withdraws()
    {
        var (member, leader) = (server.Register(Life.InClan), server.Register(Life.Rich).MoveTo(server, "C-03", Role.Leader));
        server.Now += TimeSpan.FromSeconds(1);
        Assert.Equal(Cup.TournamentID, GetClan("C-03").TournamentID);
        member.Refused(new RequestUnregisterTournament(ClanBelongings.ClanID));
        Fight(leader, 100);
        // The season score without the clan's cup points. Withdrawing must take exactly those
        // away, including the 100 just earned.
        var seasonScore = GetSeasonScore(leader) - GetInfo(leader).ClanStat.ClanScore;
        leader.Ask(new RequestUnregisterTournament("C-03"));
        Assert.Equal(seasonScore, GetSeasonScore(leader));
        server.Now += TimeSpan.FromMinutes(1);
        // A member of a withdrawn clan can go on fighting: the 4000 points count for the personal
        // rank, while the clan stays at 0.
        Assert.Equal(("", 0), (GetClan("C-03").TournamentID, Fight(leader, 4000).ClanTotalScore));
        Assert.Equal((1, 0), (GetInfo(leader).PersonalStat.Rank, GetInfo(leader).ClanStat.Rank));
        server.Now = Cup.EndDate;
        Assert.Equal("", GetClan(ClanBelongings.ClanID).TournamentID);
    }

    [Fact]
    public void Residents_reach_the_same_scores_however_often_they_are_asked_and_ten_fights_a_day_matter()
    {
        // Two servers with different seeds reach the end differently, one in a single jump and the
        // other in steps of 797 minutes, whose last step may overshoot the end. The clans' scores
        // must still agree.
        using var watched = new TestServer(seed: 2);
        var (player, watcher) = (server.Register(Life.InClan), watched.Register(Life.InClan));
        while (watched.Now < Cup.EndDate)
            watched.Now += TimeSpan.FromMinutes(797);
        server.Now = Cup.EndDate;
        var clans = player.Ask(new RequestClanScoreLeaderboard()).Leaderboard;
        Assert.Equal(watcher.Ask(new RequestClanScoreLeaderboard()).Leaderboard.Select(row => (row.ClanID, row.ClanScore)),
            clans.Select(row => (row.ClanID, row.ClanScore)));

        // 30 * 62 = 1860 points; the player in tenth place must have between 930 and 1860.
        const int ThirtyFights = 30 * 62;
        Assert.InRange(player.Ask(new RequestPlayerScoreLeaderboard()).Leaderboard[9].PlayerScore, ThirtyFights / 2, ThirtyFights);
        // For the clans in places four to nine, counts the clans that are ahead by less than 1860
        // points, which are the places that such a gain would win. Equal scores do not count.
        var placesGained = clans[3..9].Select(own => clans.Count(clan => clan.ClanScore - own.ClanScore is > 0 and < ThirtyFights));
        Assert.InRange(placesGained.Average(), 1, 2);
    }
}

/// <summary>
/// Used by the boss fight tests too, where the joining time decides the waiting time.
/// </summary>
static class ClanMoves
{
    /// <summary>Puts a player into a clan now, out of any other and without a waiting time.</summary>
    public static TestPlayer MoveTo(this TestPlayer player, TestServer server, string clanID, Role role = Role.Member) =>
        player.Edit(account =>
        {
            // An existing membership is left before the new one is added; a player without a clan
            // goes straight to the second step.
            var (clans, memberships) = (server.Server.Features.Get<ClanRegistry>(), server.Server.Features.Get<Memberships>());
            if (clans.FindMembership(account) is { } membership)
                memberships.Leave(membership);
            memberships.Add(account, clans.Get(clanID), role, server.Now);
        });
}
