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

    /// <summary>The rounds, if both have fought all of them.</summary>
    [JsonPropertyName("rounds")] public BattleWinState[] Rounds { get; init; } = [];

    /// <inheritdoc cref="MatchProgress.Compare"/>
    [JsonPropertyName("progress")] public Dictionary<string, int[]> Progress { get; init; } = [];
}

/// <summary>
/// Decides every match between people: from both reports, the relay, and whether the server was away meanwhile.
/// The first report counts at once, and is taken back if the second contradicts it.
/// </summary>
sealed class MatchOutcomes : ServerFeature, IListener<PlayerSignedIn>, IListener<PlayerSignedOut>
{
    /// <summary>
    /// Counted from the opponent's report. If he left in the first round, the player still finishes the match against the computer.
    /// </summary>
    public static readonly TimeSpan ReportDeadline = TimeSpan.FromMinutes(20);

    /// <summary>If a connection breaks with the last hit, the opponent's report can still come and say who has won.</summary>
    static readonly TimeSpan settleDelay = TimeSpan.FromSeconds(5);

    /// <summary>Who has just signed out, and when.</summary>
    readonly Dictionary<string, DateTime> gone = [];
    DateTime serverStart;

    public override void Start() => serverStart = Now;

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

    /// <summary>Ends a match that has begun. Null if it counts for nothing: there was no time for it, or the reports contradict.</summary>
    /// <param name="points">What the player has earned by the rules of a tournament.</param>
    public BattleRewards? End(Account player, OpenMatch match, BattleResult result, int points = 0)
    {
        player.Match = null;
        if (IsBetweenPeople(match) && !HadTime(match, result))
            return null;
        if (match.OpponentReport is { State: not BattleWinState.Lose and var theirs }
            && result.WinState != BattleWinState.Lose && result.WinState != theirs.Reverse())
        {
            Void(player, match, "match/mail/voided");
            return null;
        }
        // Both can lose: one leaves, and the other leaves too, or the computer beats him. That costs the other no rating.
        var isSpared = match.OpponentReport?.State == BattleWinState.Lose && result.WinState == BattleWinState.Lose;
        var before = MatchProgress.Read(player);
        var rewards = match.Kind == MatchKind.Tournament ? Feature<Tournaments>().Count(player, match, result, points)
            : Feature<RankedResults>().Count(player, match.OpponentRating, result, match.RoomID, keepsRating: isSpared);
        Feature<MatchHistories>().End(player, match, result, rewards);
        if (isSpared)
            Feature<MatchHistories>().Void(match.RoomID, player.ID);
        if (FindOpponent(match) is { } opponent)
            opponent.Match = opponent.Match! with
            {
                OpponentReport = new(result.WinState, Now, rewards.SoftCurrency, rewards.PointsEarned)
                {
                    ClanID = player.Data.User.ClanID, Progress = MatchProgress.Compare(before, player),
                    // Rounds that the computer has fought in his place are not the opponent's.
                    Rounds = gone.ContainsKey(opponent.ID) || Server.Relay.HasFightBegun(match.RoomID, isStillOn: true)
                        ? [.. result.RoundResults] : [],
                },
            };
        return rewards;
    }

    bool HadTime(OpenMatch match, BattleResult result) => CountPossibleRounds(match) >= Math.Max(
        // Whoever leaves has lost, however soon that is.
        result is { PlayerDisconnected: true, WinState: BattleWinState.Lose } ? 0 : BattleResult.RoundsToWin,
        Math.Max(result.RoundResults.Count, result.RoundsWins + result.RoundsLost + result.RoundsDraw));

    /// <summary>Ends the player's open match without his report. Call it before replacing a match.</summary>
    public void Settle(Account player)
    {
        if (player.Match is not { IsStarted: true, Kind: MatchKind.Ranked or MatchKind.Tournament } match)
            return;
        player.Match = null;
        var known = FindResult(match);
        if (!IsBetweenPeople(match))
            // Closing the game in a lost fight must not save the streak.
            player.EndStreak();
        // An opponent who had won before the server stopped keeps his win.
        else if (known == null && match.StartTime < serverStart && match.OpponentReport?.State != BattleWinState.Win)
            Void(player, match, "match/mail/server-away");
        else if (End(player, match, known ?? new() { PlayerDisconnected = true }) is { } rewards)
        {
            var outcome = known?.WinState switch { BattleWinState.Win => "won", BattleWinState.Draw => "drawn", _ => "forfeited" };
            Tell(player, $"match/mail/{outcome}{(match.Kind == MatchKind.Ranked ? "-rating" : "")}", rewards.PVPRating);
        }
    }

    /// <summary>
    /// What the opponent's report says of the rounds; null if they do not decide the match. The player's own uploads prove nothing.
    /// </summary>
    static BattleResult? FindResult(OpenMatch match) =>
        BattleResult.Of([.. match.OpponentReport?.Rounds.Select(BattleWinStateExtensions.Reverse) ?? []]) is { IsDecided: true } result
            ? result : null;

    public void On(Account player, PlayerSignedIn deed) => Settle(player);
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
