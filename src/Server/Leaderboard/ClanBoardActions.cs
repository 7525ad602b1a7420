namespace Quenvar.Lirra.Server;

/// <summary>Answers with a board of clans.</summary>
abstract class ClanBoardAction<TRequest, TResponse> : GameAction<TRequest, TResponse>
    where TRequest : LeaderboardRequest<TResponse> where TResponse : ClanLeaderboardResponse, new()
{
    protected int MaxRows => GameData.GameConfigLive.LeaderboardAmount;

    protected sealed override TResponse Answer(TRequest request, Account player)
    {
        var board = GetBoard(player);
        var rows = board.GetRows(request.InitialPosition, request.LastPosition, MaxRows);
        return new() { Rows = rows, ClanRecord = board.Own, ClanRank = board.Place };
    }

    protected abstract Board<LeaderboardClanItemData> GetBoard(Account player);

    /// <summary>Null for a clan that does not exist (any more).</summary>
    protected static LeaderboardClanItemData? ToRow(Found<ClanSearchResultData>? found, long? seasonScore = null) =>
        found?.Row is not { } clan ? null : new()
        {
            ClanID = clan.ID, ClanName = clan.Name, ClanBadge = clan.Badge, MemberCount = clan.MembersAmount,
            CurrentClanStrength = clan.PVPScore, CurrentSeasonalClanTotalScore = seasonScore,
        };
}

sealed class ClanStrengthLeaderboardAction : ClanBoardAction<GetClanStrengthLeaderboardRequest, ClanStrengthLeaderboardResponse>
{
    protected override Board<LeaderboardClanItemData> GetBoard(Account player)
    {
        var clans = Documents.Query(StoredClan.ByStrength);
        var ownID = player.Data.User.ClanID;
        return new(clans.Top(MaxRows).Select(found => ToRow(found)!), ToRow(clans.Find(ownID)), clans.PlaceOf(ownID));
    }
}

sealed class SeasonalClanLeaderboardAction : ClanBoardAction<GetSeasonalClanScoreLeaderboardRequest, SeasonalClanScoreLeaderboardResponse>
{
    protected override Board<LeaderboardClanItemData> GetBoard(Account player)
    {
        var scores = Documents.Query(ClanSeasonScore.BySeason, Feature<SeasonScores>().Prepare(player));
        var clans = Documents.Query(StoredClan.ByStrength);
        var ownID = player.Data.User.ClanID;
        return new(
            scores.Top(MaxRows).Select(found => ToRow(clans.Find(found.ID), found.Score)).OfType<LeaderboardClanItemData>(),
            ToRow(clans.Find(ownID), scores.Find(ownID)?.Score ?? 0),
            scores.PlaceOf(ownID));
    }
}
