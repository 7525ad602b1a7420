/*
 * Queues a player for the tournament that is open, takes them out of the queue again, and settles
 * a tournament match once it is over. Entering hands the tournament's id to the queue, while
 * settling reads the id from the player's match, so points go to the tournament the match was made
 * for and not to whichever is open now. Settling clears the match, pays the gold, raises the
 * stored total and then reports the deed.
 */
namespace Quenvar.Lirra.Server;

sealed partial class Account
{
    /// <summary>The points of each tournament by its id.</summary>
    [JsonPropertyName("tournament_points")] public Dictionary<string, long> TournamentPoints { get; init; } = [];
}

sealed class EnqueueTournamentMatchAction : GameAction<EnqueueTournamentMatch, NoData>
{
    protected override NoData Answer(EnqueueTournamentMatch request, Account player)
    {
        MatchMaker.CheckPreset(player);
        var processing = GameData.GameConfig.TournamentProcessingTime;
        // The first tournament in the Start phase is taken. With none, the throw among the
        // arguments below stops the call before Enter runs.
        var open = GameData.TournamentDataLiveOps.FirstOrDefault(tournament => tournament.GetTournamentPhase(Now, processing) == TournamentPhase.Start);
        Server.MatchQueue.Enter(player.ID, request.Region, open?.TournamentID ?? throw new Refused(ErrorCode.NotFound, "refused/no-event"));
        return new();
    }
}

sealed class DequeueTournamentMatchAction : GameAction<DequeueTournamentMatch, NoData>
{
    protected override NoData Answer(DequeueTournamentMatch request, Account player)
    {
        Server.MatchQueue.Leave(player);
        return new();
    }
}

/// <summary>Ends a match of a tournament: points for the deeds, and gold for each round.</summary>
sealed class EndTournamentMatchAction : GameAction<EndTournamentMatchRequest, EndTournamentMatchData>
{
    protected override EndTournamentMatchData Answer(EndTournamentMatchRequest request, Account player)
    {
        // Match is cleared further down, so a repeated request for the same room is refused here
        // and pays nothing twice.
        if (player.Match is not { IsStarted: true, Kind: MatchKind.Tournament } match || match.RoomID != request.RoomID)
            throw new Refused(ErrorCode.NotFound, "refused/match-over");
        // Stands before the first change to the account, so a refused report leaves the match in
        // place.
        if (request.PointsEarned < 0 || request.Result.RoundResults.Count > StoredMatch.MaxRounds)
            throw new Refused(ErrorCode.BadRequest);
        player.Match = null;
        // A round result without a reward row adds 0. With 20 gold for a win and 5 for a loss,
        // win, loss, win pays 45.
        var rewards = new BattleRewards
        {
            PointsEarned = request.PointsEarned,
            SoftCurrency = request.Result.RoundResults.Sum(round => GameData.TournamentRoundRewardLiveOps.FirstOrDefault(row => row.BattleResult == round)?.SoftCurrencyReward ?? 0),
        };
        player.Data.User.AddCurrency(CurrencyID.SoftCurrency, rewards.SoftCurrency);
        // Whoever has no clan counts alone.
        var total = player.TournamentPoints[match.TournamentID] = player.TournamentPoints.GetValueOrDefault(match.TournamentID) + request.PointsEarned;
        // Reported last, so the deed is counted on an account whose match, gold and points are
        // already settled.
        Report(player, new MatchEnded(MatchKind.Tournament, request.Result.WinState, request.Result));
        return new() { User = player.Data.User, Rewards = rewards, ClanTotalScore = total };
    }
}
