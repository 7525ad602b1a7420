namespace Quenvar.Lirra.Server;

/// <summary>What one fighter has reported of a match between people, and what he got for it.</summary>
sealed record MatchReport(
    [property: JsonPropertyName("state")] BattleWinState State,
    [property: JsonPropertyName("time")] DateTime Time,
    [property: JsonPropertyName("gold")] long Gold,
    [property: JsonPropertyName("points")] long Points)
{
    /// <summary>The clan for which the points of a tournament match were counted.</summary>
    [JsonPropertyName("clan_id")] public string ClanID { get; init; } = "";

    /// <inheritdoc cref="MatchProgress.Compare"/>
    [JsonPropertyName("progress")] public Dictionary<string, int[]> Progress { get; init; } = [];
}

/// <summary>
/// The opponent has contradicted the player's report. Rating, gold and progress are taken back already; a tournament takes its points.
/// </summary>
sealed record MatchVoided(OpenMatch Match, MatchReport Report) : Deed;

/// <summary>
/// Gives a ranked or tournament match between people one outcome. The first report counts at once and is taken back if the second
/// contradicts it; a begun match that is never reported is lost.
/// </summary>
sealed class MatchOutcomes : ServerFeature, IListener<PlayerSignedIn>, IListener<PlayerSignedOut>
{
    const int RoundsToWin = 2;

    /// <summary>
    /// Counted from the opponent's report. If he left in the first round, the player still finishes the match against the computer.
    /// </summary>
    public static readonly TimeSpan ReportDeadline = TimeSpan.FromMinutes(20);

    bool IsBetweenPeople(OpenMatch match) => match.OpponentID != "" && Feature<Residents>().Find(match.OpponentID) == null;

    /// <summary>Whether both players were ready to fight in their relay room. Always true against the computer.</summary>
    public bool HasBegun(OpenMatch match) => !IsBetweenPeople(match) || Server.Relay.HasFightBegun(match.RoomID);

    /// <summary>How many of the shortest possible rounds there was time for.</summary>
    public double CountPossibleRounds(OpenMatch match) => (Now - match.StartTime).Duration() / Server.ShortestRound;

    /// <summary>
    /// Whether a match with this result was fought: it has begun, and there was time for its rounds. Always true against the computer.
    /// </summary>
    public bool WasFought(OpenMatch match, BattleResult result, BattleWinState state)
    {
        if (!IsBetweenPeople(match))
            return true;
        // Whoever leaves has lost, however soon that is.
        var least = state == BattleWinState.Lose && result.PlayerDisconnected ? 0 : RoundsToWin;
        var rounds = Math.Max(result.RoundResults.Count, result.RoundsWins + result.RoundsLost + result.RoundsDraw);
        return HasBegun(match) && CountPossibleRounds(match) >= Math.Max(least, rounds);
    }

    /// <summary>False when the report contradicts the opponent's. Then the match counts for neither, and both are told.</summary>
    public bool Confirm(Account player, OpenMatch match, BattleWinState state)
    {
        // Both can lose: one leaves, and the computer beats the other in his place.
        if (match.OpponentReport is not { } first || state == BattleWinState.Lose || first.State == BattleWinState.Lose
            || (state, first.State) == (BattleWinState.Draw, BattleWinState.Draw))
            return true;
        Tell(player, "match/mail/voided");
        if (FindAccount(match.OpponentID) is { } opponent)
            TakeBack(opponent, match, first);
        Feature<MatchHistories>().Void(player.ID, match.RoomID);
        return false;
    }

    /// <summary>Keeps a confirmed report with the opponent's match, until his own comes.</summary>
    /// <param name="before">What <see cref="MatchProgress.Read"/> found before the match was counted.</param>
    public void Remember(Account player, OpenMatch match, BattleWinState state, BattleRewards rewards, Dictionary<string, int> before)
    {
        if (Documents.Find<Account>(match.OpponentID) is not { Match: { } other } opponent || other.RoomID != match.RoomID)
            return;
        opponent.Match = other with
        {
            OpponentReport = new(state, Now, rewards.SoftCurrency, rewards.PointsEarned)
            {
                ClanID = player.Data.User.ClanID, Progress = MatchProgress.Compare(before, player),
            },
            // The relay knows that the fight has begun, even if a player has not reported its start to avoid a loss.
            IsStarted = other.IsStarted || Server.Relay.HasFightBegun(match.RoomID),
        };
    }

    /// <summary>
    /// Counts the player's open match as lost, if it is one between people and has begun. Call it before replacing a match.
    /// </summary>
    public void Forfeit(Account player)
    {
        if (player.Match is not { IsStarted: true, Kind: MatchKind.Ranked or MatchKind.Tournament } match || !IsBetweenPeople(match))
            return;
        player.Match = null;
        var result = new BattleResult { PlayerDisconnected = true };
        if (match.Kind == MatchKind.Ranked)
        {
            var reply = Feature<RankedResults>().Count(player, match, result, hasLeft: true);
            Tell(player, "match/mail/forfeited-rating", reply.Rewards.PVPRating);
            return;
        }
        Report(player, new MatchEnded(match.Kind, BattleWinState.Lose, result));
        Tell(player, "match/mail/forfeited");
    }

    public void On(Account player, PlayerSignedIn deed) => Forfeit(player);
    public void On(Account player, PlayerSignedOut deed) => Forfeit(player);

    public override void CatchUp(Account player)
    {
        if (Now - player.Match?.OpponentReport?.Time > ReportDeadline)
            Forfeit(player);
    }

    void TakeBack(Account player, OpenMatch match, MatchReport report)
    {
        var user = player.Data.User;
        user.SoftCurrency = Math.Max(0, user.SoftCurrency - report.Gold);
        MatchProgress.TakeBack(report.Progress, player);
        if (match.Kind == MatchKind.Ranked)
        {
            var rating = user.PVPRating;
            player.UndoRating(match.RoomID, GameData);
            Report(player, new RatingChanged(user.PVPRating - rating, GameData.GetDayStart(report.Time)));
        }
        Feature<MatchHistories>().Void(player.ID, match.RoomID);
        Report(player, new MatchVoided(match, report));
        Tell(player, "match/mail/voided");
    }

    void Tell(Account player, string message, long? amount = null)
    {
        var data = player.Data;
        Push(player, MatchCorrectedEvent.Name, new MatchCorrectedEvent
        {
            User = data.User, Quests = [.. data.Quests], DailyQuests = [.. data.DailyQuests], Achievements = [.. data.Achievements],
            PlayerStats = data.PlayerStats, SeasonPassProgression = data.SeasonPassProgression,
        });
        SendMail(player, new PlayerInboxItem { Message = message, Amount = amount, Type = InboxItemType.Text });
    }
}
