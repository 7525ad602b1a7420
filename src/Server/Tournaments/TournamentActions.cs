namespace Quenvar.Lirra.Server;

/// <summary>An action of a clan member in a tournament.</summary>
abstract class TournamentAction<TRequest, TResponse> : MemberAction<TRequest, TResponse>
    where TRequest : GameRequest<TResponse> where TResponse : class
{
    protected Tournaments Tournaments => Feature<Tournaments>();

    /// <summary>Null for one that has not begun, or has left the game data.</summary>
    protected TournamentDataLiveOps? Find(string id) =>
        GameData.TournamentDataLiveOps.FirstOrDefault(cup => cup.TournamentID == id && cup.StartDate <= Now);
}

sealed class GetTournamentInfoAction : TournamentAction<RequestClanTournamentInfo, ClanTournamentInfo>
{
    protected override ClanTournamentInfo Answer(RequestClanTournamentInfo request, Membership actor)
    {
        var cup = Find(request.TournamentID) ?? throw new Refused(ErrorCode.NotFound, "refused/no-event");
        var scores = Tournaments.Open(cup);
        return new()
        {
            ClanStat = Tournaments.GetClanRow(scores, Tournaments.GetClanStanding(cup, actor)),
            PersonalStat = Tournaments.GetPlayerRow(scores.OfPlayer(actor.ID)),
            PersonalWins = scores.GetWins(actor.ID),
        };
    }
}

sealed class EnqueueTournamentMatchAction : TournamentAction<EnqueueTournamentMatch, NoData>
{
    protected override NoData Answer(EnqueueTournamentMatch request, Membership actor)
    {
        MatchMaker.CheckPreset(actor.Account, GameData);
        var cup = Tournaments.GetCurrent();
        if (cup.GetTournamentPhase(Now, GameData.GameConfig.TournamentProcessingTime) != TournamentPhase.Start)
            throw new Refused(ErrorCode.NotFound, "refused/no-event");
        Feature<MatchQueue>().Enter(actor.ID, request.Region, cup.TournamentID);
        return new();
    }
}

sealed class DequeueTournamentMatchAction : TournamentAction<DequeueTournamentMatch, NoData>
{
    protected override NoData Answer(DequeueTournamentMatch request, Membership actor)
    {
        Feature<MatchQueue>().Leave(actor.Account);
        return new();
    }
}

/// <summary>Ends a match of a tournament.</summary>
sealed class EndTournamentMatchAction : TournamentAction<EndTournamentMatchRequest, EndTournamentMatchData>
{
    protected override EndTournamentMatchData Answer(EndTournamentMatchRequest request, Membership actor)
    {
        var player = actor.Account;
        if (player.Match is not { IsStarted: true, Kind: MatchKind.Tournament } match || match.RoomID != request.RoomID)
            throw new Refused(ErrorCode.NotFound, "refused/match-over");
        if (request.PointsEarned < 0)
            throw new Refused(ErrorCode.BadRequest);
        return new()
        {
            Rewards = Feature<MatchOutcomes>().End(player, match, request.Result, request.PointsEarned) ?? new(), User = player.Data.User,
            ClanTotalScore = Find(match.TournamentID) is { } cup ? Tournaments.Open(cup).OfClan(actor.Clan.ID).Score : 0,
        };
    }
}

sealed class GetTournamentRewardAction : TournamentAction<RequestTournamentReward, EventClaimRewardResponseData>
{
    protected override EventClaimRewardResponseData Answer(RequestTournamentReward request, Membership actor)
    {
        var cup = Tournaments.GetCurrent();
        return Tournaments.Claim(cup, actor, (clanPlace, playerPlace) =>
        [
            cup.GetClanRewards(GameData).ForRank(clanPlace), cup.GetPlayerRewards(GameData).ForRank(playerPlace),
            GameData.TournamentEndRewardLiveOps.ForWins(Tournaments.Open(cup).GetWins(actor.ID)),
        ]);
    }
}

sealed class UnregisterTournamentAction : TournamentAction<RequestUnregisterTournament, UnregisterTournamentData>
{
    protected override UnregisterTournamentData Answer(RequestUnregisterTournament request, Membership actor)
    {
        if (actor.Role != Role.Leader)
            throw new Refused(ErrorCode.BadRequest, "refused/clan-role");
        Tournaments.Unregister(actor.Clan);
        return new() { ClanData = actor.Clan.ToData() };
    }
}

sealed class GetClanScoreLeaderboardAction
    : TournamentAction<RequestClanScoreLeaderboard, ClanScoreLeaderboardData<TournamentLeaderboardItem>>
{
    protected override ClanScoreLeaderboardData<TournamentLeaderboardItem> Answer(RequestClanScoreLeaderboard request, Membership actor) =>
        Tournaments.GetClanBoard(request, actor.Clan.ID, Tournaments.GetClanRow);
}

sealed class GetPlayerScoreLeaderboardAction : TournamentAction<RequestPlayerScoreLeaderboard, PlayerScoreLeaderboardData>
{
    protected override PlayerScoreLeaderboardData Answer(RequestPlayerScoreLeaderboard request, Membership actor) =>
        Tournaments.GetPlayerBoard(request, actor.ID, clanID: null);
}

sealed class GetClanMemberLeaderboardAction : TournamentAction<RequestClanMemberLeaderboard, PlayerScoreLeaderboardData>
{
    protected override PlayerScoreLeaderboardData Answer(RequestClanMemberLeaderboard request, Membership actor) =>
        Tournaments.GetPlayerBoard(request, actor.ID, actor.Clan.ID);
}
