namespace Quenvar.Lirra.Server;

sealed partial class Account
{
    /// <summary>Only in old stores: points that were earned without a clan. They are kept, and count nowhere.</summary>
    [JsonPropertyName("tournament_points")] public Dictionary<string, long>? TournamentPoints { get; init; }
}

/// <summary>Registers the clans for the running tournament, counts its matches, and hands the scores to the seasonal boards.</summary>
sealed class Tournaments : ClanEvent<TournamentDataLiveOps>, IListener<SeasonScoresWanted>
{
    /// <summary>A resident has about these fights a day, and one more for each so many levels.</summary>
    const double LeastDailyFights = .7, LevelsPerDailyFight = 4.6;

    /// <summary>Of this many residents of similar rating, an opponent is drawn from those whose power is nearest to the player's.</summary>
    const int SimilarRatings = 15, OpponentChoice = 5;

    /// <summary>How often each deed occurs in one match, measured with the computer on both sides; other deeds are rare.</summary>
    static readonly Dictionary<ScoringRuleType, double> deedsPerMatch = new()
    {
        [ScoringRuleType.AttackHit] = 17.5, [ScoringRuleType.SuccessfulParry] = 2.7,
        [ScoringRuleType.UseSupportCard] = 1.9, [ScoringRuleType.UseKnockdownAttack] = 1.1,
    };

    /// <summary>How often each deed can occur in the time of the shortest round, measured with thousands of random decks.</summary>
    static readonly Dictionary<ScoringRuleType, int> mostDeeds = new()
    {
        [ScoringRuleType.AttackHit] = 6, [ScoringRuleType.AttackHitWeaponType] = 6, [ScoringRuleType.UseMultipleHitAttack] = 5,
        [ScoringRuleType.UseSupportCard] = 4, [ScoringRuleType.SuccessfulParry] = 2, [ScoringRuleType.UseKnockdownAttack] = 2,
        [ScoringRuleType.WinFlawlessRound] = 1,
    };

    static readonly DocumentIndex<StoredClan, Registration> registrations =
        new(clan => [new(new(clan.Data.TournamentID, clan.Data.ForceEndedTournamentID, clan.Members.Count))]);

    /// <summary>What identifies the scores that the seasonal boards already have.</summary>
    (string ID, long LastOrder, long Sum, int Clans) published;

    protected override IEnumerable<TournamentDataLiveOps> Events => GameData.TournamentDataLiveOps;
    protected override int ProcessingMinutes => GameData.GameConfig.TournamentProcessingTime;
    protected override string[] Topics => ["tournament", "tournament_behind"];

    public override void Tick()
    {
        base.Tick();
        if (Server.OnlinePlayers.Count > 0)
            UpdateRegistrations();
    }

    bool TakesPart(Registration clan, TournamentDataLiveOps cup) => clan.TournamentID == cup.TournamentID
        || clan.MemberCount >= GameData.GameConfigLive.TournamentClanMemberRequirement && clan.ForceEndedID != cup.TournamentID;

    /// <summary>Gives each clan the id of the running tournament in which it takes part, or none, and tells its chat.</summary>
    void UpdateRegistrations()
    {
        var running = Events.GetCurrent(Now) is { } cup && Now < cup.EndDate ? cup : null;
        foreach (var found in Documents.Query(registrations).Top(int.MaxValue, clan => clan.TournamentID != GetDueID(clan)))
            SetRegistration(Clans.Get(found.ID), GetDueID(found.Row));

        string GetDueID(Registration clan) => running != null && TakesPart(clan, running) ? running.TournamentID : "";
    }

    void SetRegistration(StoredClan clan, string tournamentID)
    {
        if (clan.Data.TournamentID != "")
            Clans.Announce(clan, clan.ID, clan.Data.Name, new TournamentUnregisterEvent { TournamentID = clan.Data.TournamentID });
        clan.Data = clan.Data with { TournamentID = tournamentID };
        if (tournamentID != "")
            Clans.Announce(clan, clan.ID, clan.Data.Name, new TournamentRegisterEvent { TournamentID = tournamentID });
    }

    /// <summary>Takes a clan out of the running tournament for good. Its members keep their own places.</summary>
    public void Unregister(StoredClan clan)
    {
        var cup = GetCurrent();
        if (Now >= cup.EndDate || !Open(cup).Clans.Remove(clan.ID))
            throw new Refused(ErrorCode.NotFound, "refused/no-event");
        SetRegistration(clan, "");
        clan.Data = clan.Data with { ForceEndedTournamentID = cup.TournamentID };
    }

    protected override void OnOpened(TournamentDataLiveOps cup, EventScores scores)
    {
        foreach (var found in Documents.Query(registrations).Top(int.MaxValue, clan => TakesPart(clan, cup)))
            if (!scores.Clans.ContainsKey(found.ID))
                scores.Clans[found.ID] = FindClan(found.ID)!;
    }

    protected override void OnClosed(TournamentDataLiveOps cup, EventScores scores)
    {
        PublishSeasonScores(cup, scores);
        if (scores.RankClans() is [var first, ..] && Documents.Find<StoredClan>(first.ID) is { } winner)
            winner.Data = winner.Data with { TournamentWon = winner.Data.TournamentWon + 1 };
    }

    public void On(Account player, SeasonScoresWanted deed)
    {
        OpenAll();
        if (Events.GetCurrent(Now) is not { } cup || Open(cup) is not { IsClosed: false } scores)
            return;
        var state = (cup.TournamentID, scores.LastOrder, scores.Scores.Sum(score => score.Score), scores.Clans.Count);
        if (state == published)
            return;
        PublishSeasonScores(cup, scores);
        Server.AfterStoring(() => published = state);
    }

    /// <summary>Also sets the scores that have fallen to 0, by a voided match or a withdrawal. A dissolved clan gets none.</summary>
    void PublishSeasonScores(TournamentDataLiveOps cup, EventScores scores)
    {
        var season = Feature<SeasonScores>();
        var rows = Feature<PlayerBoards>().GetRows();
        var players = scores.RankPlayers();
        var clans = scores.RankClans();
        foreach (var id in scores.Scores.Select(score => score.PlayerID).Distinct())
            season.SetPlayerScore(id, rows.Find(id)?.Row.PlayerLevel ?? 1, cup, players.Of(id).Score);
        foreach (var id in scores.Scores.Select(score => score.ClanID).Distinct().Where(id => FindClan(id) != null))
            season.SetClanScore(id, cup, clans.Of(id).Score);
    }

    /// <summary>Gives gold for each round of a match, and until the tournament's end the points for the deeds.</summary>
    public BattleRewards Count(Account player, OpenMatch match, BattleResult result, int points)
    {
        var rows = GameData.TournamentRoundRewardLiveOps;
        var rewards = new BattleRewards
        {
            SoftCurrency = result.RoundResults.Sum(round => rows.FirstOrDefault(row => row.BattleResult == round)?.SoftCurrencyReward ?? 0),
        };
        player.Data.User.AddCurrency(CurrencyID.SoftCurrency, rewards.SoftCurrency);
        if (player.Data.User.ClanID is not "" and var clanID && FindCup(match) is { } cup && Open(cup) is { IsClosed: false } scores)
        {
            rewards.PointsEarned = (long)Math.Min(points, GetMostPoints(cup, Feature<MatchOutcomes>().CountPossibleRounds(match)));
            var entry = scores.Add(player.ID, clanID, rewards.PointsEarned);
            if (!result.IsSpared)
                entry.Count(result.WinState);
        }
        Report(player, new MatchEnded(MatchKind.Tournament, result.WinState, result));
        return rewards;
    }

    /// <summary>Takes the points and the outcome of a voided match back.</summary>
    public void TakeBack(Account player, OpenMatch match, MatchReport report)
    {
        if (FindCup(match) is not { } cup || Open(cup) is not { IsClosed: false } scores
            || scores.Find(player.ID, report.ClanID) is not { } entry)
            return;
        entry.Score = Math.Max(0, entry.Score - report.Points);
        if (report.State == report.StateAgainstPerson)
            entry.Count(report.State, -1);
    }

    TournamentDataLiveOps? FindCup(OpenMatch match) => Events.FirstOrDefault(cup => cup.TournamentID == match.TournamentID);

    protected override int DrawFightCount(TournamentDataLiveOps cup, Resident resident, Random chance) =>
        (int)Math.Round((LeastDailyFights + resident.Level / LevelsPerDailyFight) * (0.4 + 1.2 * chance.NextDouble()));

    protected override void Play(TournamentDataLiveOps cup, EventScores scores, ResidentFight fight)
    {
        var usual = GetPoints(cup, deed => deedsPerMatch.GetValueOrDefault(deed));
        var luck = fight.DrawLuck();
        scores.Add(fight.Resident.ID, fight.ClanID, (int)(usual * luck)).Count(luck >= 1 ? BattleWinState.Win : BattleWinState.Lose);
        if (WantsToTell(fight))
            TellPlace(scores, fight, usual);
    }

    /// <summary>The most that a match can earn.</summary>
    /// <param name="rounds">How many of the shortest possible rounds there was time for.</param>
    public double GetMostPoints(TournamentDataLiveOps cup, double rounds) =>
        Math.Min(rounds, LongestMatch / Server.ShortestRound.TotalSeconds) * GetPoints(cup, deed => mostDeeds[deed]);

    /// <summary>In seconds, with time for overtime, pauses and a slow connection.</summary>
    double LongestMatch => 3 * StoredMatch.MaxRounds * (double)GameData.GameConfigLive.RoundDurationFP;

    double GetPoints(TournamentDataLiveOps cup, Func<ScoringRuleType, double> count) => cup.GetTournamentRulesLiveOps(GameData).Sum(rule =>
        GameData.GetTournamentRuleDataByID(rule.RuleID)?.RuleType is { } deed ? rule.ScoreGiven * count(deed) : 0);

    void TellPlace(EventScores scores, ResidentFight fight, double pointsPerMatch)
    {
        var ranking = scores.RankClans();
        if (ranking.Of(fight.ClanID) is not { Place: > 0 } own)
            return;
        if (own.Place > 1 && ranking[own.Place - 2] is var ahead && ahead.Score - own.Score < 10 * pointsPerMatch)
            Tell(fight, "tournament_behind",
                new() { ["points"] = $"{ahead.Score - own.Score + 1}", ["clan"] = scores.Clans[ahead.ID].Name });
        else
            Tell(fight, "tournament", new() { ["place"] = $"{own.Place}" });
    }

    /// <summary>A resident of another clan, with a similar rating and power.</summary>
    public Account? DrawOpponent(Account player)
    {
        var user = player.Data.User;
        var players = Feature<PlayerBoards>().GetRows();
        var power = MatchMaker.GetPower(player, GameData);
        Account[] nearest =
        [
            .. Documents.Query(ResidentRosters.ByClan).Top(int.MaxValue).Where(clan => clan.ID != user.ClanID)
                .SelectMany(clan => clan.Row, (_, member) => member.ID)
                .OrderBy(id => Math.Abs((players.Find(id)?.Row.PvpRating ?? 0) - user.PVPRating)).Take(SimilarRatings)
                .Select(Documents.Find<Account>).OfType<Account>()
                .OrderBy(resident => Math.Abs(MatchMaker.GetPower(resident, GameData) - power)).Take(OpponentChoice),
        ];
        return nearest.Length == 0 ? null : nearest[Chance.Next(nearest.Length)];
    }

    /// <summary>Writes what each member has earned in the current tournament into the member records.</summary>
    public void CopyScores(StoredClan clan)
    {
        var scores = Events.GetCurrent(Now) is { } cup ? Open(cup) : new();
        foreach (var member in clan.Members)
        {
            var entry = scores.Find(member.PlayerID, clan.ID) ?? new();
            member.TournamentScore = (int)entry.Score;
            member.BattlePlayedCount = entry.Wins + entry.Draws + entry.Losses;
        }
    }

    public TournamentLeaderboardItem GetClanRow(EventScores scores, Standing standing)
    {
        var entries = scores.Scores.FindAll(score => score.ClanID == standing.ID);
        var row = GetClanRow<TournamentLeaderboardItem>(scores, standing);
        return row with
        {
            TotalScore = row.ClanScore, TotalWin = entries.Sum(entry => entry.Wins), TotalDraw = entries.Sum(entry => entry.Draws),
            TotalLose = entries.Sum(entry => entry.Losses),
        };
    }

    sealed record Registration(string TournamentID, string ForceEndedID, int MemberCount);
}
