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

    /// <inheritdoc cref="BattleResult.WinStateAgainstPerson"/>
    [JsonPropertyName("state_against_person")] public BattleWinState StateAgainstPerson { get; init; } = State;

    /// <summary>The rounds, if both people have fought all of them.</summary>
    [JsonPropertyName("rounds")] public BattleWinState[] Rounds { get; init; } = [];

    /// <inheritdoc cref="MatchProgress.Compare"/>
    [JsonPropertyName("progress")] public Dictionary<string, int[]> Progress { get; init; } = [];
}

/// <summary>
/// Decides every match between people. Whoever leaves first has lost, and the other loses nothing to the computer that replaces him.
/// Both reports must agree. The first one counts at once, and is taken back if the second contradicts it.
/// </summary>
sealed class MatchOutcomes : ServerFeature, IListener<PlayerSignedIn>, IListener<PlayerSignedOut>
{
    /// <summary>
    /// Counted from the opponent's report. If he left in the first round, the player still finishes the match against the computer.
    /// </summary>
    public static readonly TimeSpan ReportDeadline = TimeSpan.FromMinutes(20);

    /// <summary>If a connection breaks with the last hit, the opponent's report can still come and say who has won.</summary>
    static readonly TimeSpan settleDelay = TimeSpan.FromSeconds(5);

    /// <summary>A failure that cuts off both fighters does so within this time.</summary>
    static readonly TimeSpan cutOffSpread = TimeSpan.FromSeconds(3);

    /// <summary>Who has just signed out, and when.</summary>
    readonly Dictionary<string, DateTime> gone = [];

    public override void Tick()
    {
        foreach (var (id, time) in gone)
            if (Now - time >= settleDelay && gone.Remove(id) && Server.FindCaller(id) == null && FindAccount(id) is { } player)
                Settle(player);
    }

    bool IsBetweenPeople(OpenMatch match) => match.OpponentID != "" && Feature<Residents>().Find(match.OpponentID) == null;

    /// <summary>The opponent, while the match is open for him too.</summary>
    Account? FindOpponent(OpenMatch match) =>
        Documents.Find<Account>(match.OpponentID) is { } opponent && opponent.Match?.RoomID == match.RoomID ? opponent : null;

    /// <summary>
    /// A match between people begins for both at once, when the relay has seen both ready. So nobody avoids a defeat by reporting no start.
    /// </summary>
    public void Begin(Account player, OpenMatch match)
    {
        if (match.IsStarted || IsBetweenPeople(match) && !Server.Relay.HasFightBegun(match.RoomID))
            return;
        player.Match = match with { IsStarted = true, StartTime = Now };
        if (FindOpponent(match) is { Match: { IsStarted: false } other } opponent)
            opponent.Match = other with { IsStarted = true, StartTime = Now };
    }

    /// <summary>How many of the shortest possible rounds there was time for.</summary>
    public double CountPossibleRounds(OpenMatch match) => (Now - match.StartTime).Duration() / Server.ShortestRound;

    /// <summary>
    /// Ends a match that has begun. Null if it counts for nothing: there was no time for it, the reports contradict, or both fighters were
    /// cut off at once.
    /// </summary>
    /// <param name="points">What the player has earned by the rules of a tournament.</param>
    public BattleRewards? End(Account player, OpenMatch match, BattleResult result, int points = 0)
    {
        player.Match = null;
        if (IsBetweenPeople(match))
        {
            if (!HadTime(match, result))
                return null;
            if (result.PlayerDisconnected)
                result = FindResult(match) ?? result;
            var theirs = match.OpponentReport;
            // If neither game went on against the computer, only the relay knows who left first.
            var hasStayed = result.PlayerDisconnected && theirs?.StateAgainstPerson != BattleWinState.Win
                ? HasStayedLonger(player, match) : result.OpponentReplaced;
            result.OpponentReplaced = hasStayed == true;
            if (hasStayed == null || theirs != null && theirs.StateAgainstPerson != result.WinStateAgainstPerson.Reverse())
            {
                var isDisputed = result.IsFoughtOut || theirs is { Rounds.Length: > 0 };
                Void(player, match, isDisputed ? "match/mail/voided" : "match/mail/server-away");
                return null;
            }
        }
        var before = MatchProgress.Read(player);
        var rewards = match.Kind == MatchKind.Tournament ? Feature<Tournaments>().Count(player, match, result, points)
            : Feature<RankedResults>().Count(player, match, result);
        Feature<MatchHistories>().End(player, match, result, rewards);
        if (result.IsSpared)
            Feature<MatchHistories>().Void(match.RoomID, player.ID);
        if (FindOpponent(match) is { } opponent)
            opponent.Match = opponent.Match! with
            {
                OpponentReport = new(result.WinState, Now, rewards.SoftCurrency, rewards.PointsEarned)
                {
                    ClanID = player.Data.User.ClanID, Progress = MatchProgress.Compare(before, player),
                    StateAgainstPerson = result.WinStateAgainstPerson,
                    Rounds = result.IsFoughtOut ? [.. result.RoundResults] : [],
                },
            };
        return rewards;
    }

    /// <summary>Whether a player who has left was there longer than his opponent; null if both were cut off at once.</summary>
    bool? HasStayedLonger(Account player, OpenMatch match)
    {
        // The server was started again. Whoever had left before has lost.
        if (!Server.Relay.HasFightBegun(match.RoomID))
            return match.OpponentReport == null ? null : true;
        if (Server.Relay.GetDeparture(match.RoomID, match.OpponentID) is not { } theirs)
            return false;
        var lead = (Server.Relay.GetDeparture(match.RoomID, player.ID) ?? Now) - theirs;
        return lead.Duration() < cutOffSpread ? null : lead > TimeSpan.Zero;
    }

    bool HadTime(OpenMatch match, BattleResult result) => CountPossibleRounds(match) >= Math.Max(
        // Whoever leaves has lost, however soon that is.
        result is { PlayerDisconnected: true, WinState: BattleWinState.Lose } ? 0 : BattleResult.RoundsToWin,
        Math.Max(result.RoundResults.Count, result.RoundsWins + result.RoundsLost + result.RoundsDraw));

    /// <summary>Ends the player's open match without his report. Call it before replacing a match.</summary>
    /// <param name="hasLeft">False if the server was away, which ends no streak against the computer.</param>
    public void Settle(Account player, bool hasLeft = true)
    {
        if (player.Match is not { IsStarted: true, Kind: MatchKind.Ranked or MatchKind.Tournament } match)
            return;
        player.Match = null;
        if (!IsBetweenPeople(match))
        {
            if (hasLeft)
                player.EndStreak();
            return;
        }
        var result = FindResult(match) ?? new() { PlayerDisconnected = true };
        if (End(player, match, result) is not { } rewards || result.IsSpared)
            return;
        var outcome = result.PlayerDisconnected ? "forfeited"
            : result.WinState switch { BattleWinState.Win => "won", BattleWinState.Draw => "drawn", _ => "lost" };
        Tell(player, $"match/mail/{outcome}{(match.Kind == MatchKind.Ranked ? "-rating" : "")}", rewards.PVPRating);
    }

    /// <summary>
    /// What the opponent's report says of the rounds; null if they do not decide the match. The player's own uploads prove nothing.
    /// </summary>
    static BattleResult? FindResult(OpenMatch match) =>
        BattleResult.Of([.. match.OpponentReport?.Rounds.Select(BattleWinStateExtensions.Reverse) ?? []]) is { IsDecided: true } result
            ? result : null;

    public void On(Account player, PlayerSignedIn deed) => Settle(player, hasLeft: gone.Remove(player.ID) || Server.IsOwn);
    public void On(Account player, PlayerSignedOut deed) => gone[player.ID] = Now;

    public override void CatchUp(Account player)
    {
        if (Now - player.Match?.OpponentReport?.Time > ReportDeadline)
            Settle(player);
    }

    /// <summary>The match counts for neither player, and both are told.</summary>
    void Void(Account player, OpenMatch match, string reason)
    {
        if (match.OpponentReport is { } report && FindAccount(match.OpponentID) is { } opponent)
        {
            TakeBack(opponent, match, report);
            Tell(opponent, reason);
        }
        Feature<MatchHistories>().Void(match.RoomID, player.ID, match.OpponentID);
        Tell(player, reason);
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
        else
            Feature<Tournaments>().TakeBack(player, match, report);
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
