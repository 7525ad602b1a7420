using Quenvar.Lirra.Server;
using Quenvar.Lirra.Showcase;

namespace Quenvar.Tests;

public sealed class LeaderboardTests
{
    static void Gain(TestPlayer player, long change)
    {
        player.Edit(account => account.Data.User.PVPRating += change);
        player.Report(new RatingChanged(change));
    }

    static void AssertInGameOrder(PlayerLeaderboardResponse board, LeaderboardDataType type) => Assert.Equal(
        board.Rows.OrderByDescending(row => row.GetScore(type)).ThenByDescending(row => row.PlayerLevel)
            .ThenBy(row => row.PlayerId, StringComparer.Ordinal),
        board.Rows);

    [Fact]
    public void Boards_mix_people_and_residents_in_order_and_tell_the_true_place()
    {
        using var server = new TestServer();
        TestPlayer[] tied = [server.Register(), server.Register(), server.Register()];
        foreach (var player in tied)
            Gain(player, 1400);
        tied[2].Edit(account => account.Data.User.Level = 2);
        foreach (var player in tied)
            foreach (var (board, type) in new (PlayerLeaderboardResponse, LeaderboardDataType)[]
            {
                (player.Ask(new GetGlobalLeaderboard()), LeaderboardDataType.Global),
                (player.Ask(new GetLocalLeaderboard("DE")), LeaderboardDataType.Local),
                (player.Ask(new GetPlayerRankLeaderboard()), LeaderboardDataType.CurrentRank),
                (player.Ask(new GetGlobalLeaderboard(GetGlobalLeaderboard.Weekly)), LeaderboardDataType.Weekly),
            })
            {
                AssertInGameOrder(board, type);
                Assert.InRange(board.Rows.Length, 4, 100);
                Assert.Equal(player.ID, board.Rows[board.UserRank - 1].PlayerId);
                Assert.All(board.Rows, row => Assert.Null(row.SocialnetId));
            }

        var last = server.Register();
        var rows = last.Ask(new GetGlobalLeaderboard()).GetLeaderboardDatas(LeaderboardDataType.Global, last.Data.User);
        Assert.Equal((101, 199 + 4), (rows.Count, rows[^1].CustomPlacement));
        Assert.Equal(67, last.Ask(new GetLocalLeaderboard("FR")).Rows.Length);
        last.Refused(new GetGlobalLeaderboard("yearly"));
    }

    [Theory]
    [InlineData(0, -10, 40, 40)]
    [InlineData(4, 0, 40, 40)]
    [InlineData(5, 0, -10, 40)]
    [InlineData(28, 0, 0, -10)]
    [InlineData(30, 0, 0, 0)]
    public void Gains_are_net_changes_that_lapse_and_are_listed_above_zero(int daysLater, int daily, int weekly, int monthly)
    {
        using var server = new TestServer();
        var player = server.Register();
        Gain(player, 50);
        server.Now += TimeSpan.FromDays(2);
        Gain(player, 20);
        Gain(player, -30);
        server.Now += TimeSpan.FromDays(daysLater);
        foreach (var (interval, gain) in new[] { ("daily", daily), ("weekly", weekly), ("monthly", monthly) })
        {
            var board = player.Ask(new GetGlobalLeaderboard(interval));
            Assert.Equal((gain, gain > 0), (board.UserRecord!.DiffRating, board.UserRank > 0));
            Assert.NotEmpty(board.Rows);
            Assert.All(board.Rows, row => Assert.True(row.DiffRating > 0));
        }
    }

    [Fact]
    public void Friends_are_only_those_whom_the_graph_names()
    {
        using var server = new TestServer();
        var (player, friend, stranger) = (server.Register(), server.Register(), server.Register());
        player.Ask(new LinkAccountRequest("own", "secret"));
        friend.Ask(new LinkAccountRequest("friend", "secret"));
        string[] residents = [.. server.Server.Features.Get<Residents>().All.Select(resident => resident.ID)];
        var rows = player.Ask(new GetFriendLeaderboard("own", [friend.ID, stranger.ID, .. residents])).Rows;
        Assert.Equal(1 + 1 + 8, rows.Length);
        Assert.Equal(friend.ID, rows.Single(row => row.PlayerId == friend.ID).SocialnetId);
        Assert.Equal(player.ID, Assert.Single(player.Ask(new GetFriendLeaderboard("own", [])).Rows).PlayerId);
        player.Refused(new GetFriendLeaderboard("friend", []));
        stranger.Refused(new GetFriendLeaderboard("", []));
    }

    [Fact]
    public void Seasonal_boards_add_up_the_cups_once()
    {
        using var server = new TestServer();
        var player = server.Register(Life.InClan);
        var (scores, clanID) = (server.Server.Features.Get<SeasonScores>(), player.Data.User.ClanID);
        foreach (var (cup, score) in new[] { ("one", 1_000_000), ("two", 20), ("two", 50) })
            server.Server.Run(() =>
            {
                var tournament = new TournamentDataLiveOps { TournamentID = cup, StartDate = server.Now };
                scores.SetPlayerScore(player.ID, 1, tournament, score);
                scores.SetClanScore("C-02", tournament, score);
            });
        Assert.Equal(1_000_050, player.Ask(new GetSeasonalPlayerScoreLeaderboardRequest()).Rows[0].CurrentSeasonalTotalScore);
        Assert.Equal("C-02", player.Ask(new GetSeasonalClanScoreLeaderboardRequest()).Rows[0].ClanID);
        var strength = player.Ask(new GetClanStrengthLeaderboardRequest());
        Assert.Equal(clanID, strength.Rows[strength.ClanRank - 1].ClanID);
    }

    [Fact]
    public void An_index_sees_the_running_change_and_forgets_a_refused_one()
    {
        using var server = new TestServer();
        var documents = server.Server.Documents;
        Assert.Throws<Refused>(() => server.Server.Run(() =>
        {
            documents.Remove<StoredClan>("C-01");
            Assert.Null(documents.Query(StoredClan.ByStrength).Named("iron lanterns"));
            throw new Refused(ErrorCode.BadRequest);
        }));
        server.Server.Run(() =>
        {
            Assert.NotNull(documents.Find<StoredClan>("C-01"));
            Assert.Equal("C-01", documents.Query(StoredClan.ByStrength).Named("iRon lanterns")!.ID);
        });
    }
}
