namespace Quenvar.Lirra.Server;

/// <summary>Answers with a board of players.</summary>
abstract class PlayerBoardAction<TRequest, TResponse> : GameAction<TRequest, TResponse>
    where TRequest : GameRequest<TResponse> where TResponse : PlayerLeaderboardResponse, new()
{
    protected PlayerBoards Boards => Feature<PlayerBoards>();

    protected sealed override TResponse Answer(TRequest request, Account player)
    {
        var board = GetBoard(request, player);
        var (first, last) = request is LeaderboardRequest<TResponse> range
            ? (range.InitialPosition, range.LastPosition) : (0, int.MaxValue);
        var rows = board.GetRows(first, last, GameData.GameConfigLive.LeaderboardAmount);
        return new() { Rows = rows, UserRecord = board.Own, UserRank = board.Place };
    }

    protected abstract Board<LeaderboardPlayerItemData> GetBoard(TRequest request, Account player);
}

sealed class GlobalLeaderboardAction : PlayerBoardAction<GetGlobalLeaderboard, GetGlobalLeaderboardResponse>
{
    protected override Board<LeaderboardPlayerItemData> GetBoard(GetGlobalLeaderboard request, Account player) =>
        string.IsNullOrEmpty(request.Interval) ? Boards.GetGlobal(player)
        : RatingGains.Windows.TryGetValue(request.Interval, out var days) ? Boards.GetGains(player, days)
        : throw new Refused(ErrorCode.BadRequest);
}

sealed class LocalLeaderboardAction : PlayerBoardAction<GetLocalLeaderboard, GetLocalLeaderboardResponse>
{
    protected override Board<LeaderboardPlayerItemData> GetBoard(GetLocalLeaderboard request, Account player) =>
        Boards.GetLocal(player, request.Region);
}

sealed class RankLeaderboardAction : PlayerBoardAction<GetPlayerRankLeaderboard, GetPlayerRankLeaderboardResponse>
{
    protected override Board<LeaderboardPlayerItemData> GetBoard(GetPlayerRankLeaderboard request, Account player) =>
        Boards.GetOfRank(player);
}

sealed class FriendLeaderboardAction : PlayerBoardAction<GetFriendLeaderboard, GetFriendLeaderboardResponse>
{
    protected override Board<LeaderboardPlayerItemData> GetBoard(GetFriendLeaderboard request, Account player) =>
        player.Data.User.IsSocialLoggedIn() && request.SocialnetID == player.Data.User.PublisherID
            ? Boards.GetFriends(player, (request.FriendsIDs ?? []).ToHashSet())
            : throw new Refused(ErrorCode.BadRequest);
}

sealed class SeasonalPlayerLeaderboardAction
    : PlayerBoardAction<GetSeasonalPlayerScoreLeaderboardRequest, SeasonalPlayerScoreLeaderboardResponse>
{
    protected override Board<LeaderboardPlayerItemData> GetBoard(GetSeasonalPlayerScoreLeaderboardRequest request, Account player) =>
        Boards.GetSeasonal(player);
}
