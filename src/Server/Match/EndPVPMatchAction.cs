namespace Quenvar.Lirra.Server;

/// <summary>Ends a ladder match: rating, gold, and the player's career.</summary>
sealed class EndPVPMatchAction : GameAction<EndPVPMatchRequest, EndPVPMatchData>
{
    protected override EndPVPMatchData Answer(EndPVPMatchRequest request, Account player)
    {
        var hasLeft = request.IsForceDisconnected == 1;
        if (string.IsNullOrEmpty(request.RoomID))
            return player.FightLesson(GameData) ? Feature<RankedResults>().Count(player, null, request.Result, hasLeft) : new();
        // Each match counts once, and only for its own fighters.
        if (player.Match is not { IsStarted: true, Kind: MatchKind.Ranked or MatchKind.Custom } match || match.RoomID != request.RoomID)
            throw new Refused(ErrorCode.NotFound, "refused/match-over");
        request.Result.PlayerDisconnected |= hasLeft;
        if (match.Kind == MatchKind.Custom)
            Feature<MatchHistories>().End(player, match, request.Result);
        foreach (var keeperID in player.GetReplayKeepers(match.RoomID))
            if (Feature<MatchHistories>().Find(keeperID, match.RoomID) is { } remembered)
            {
                remembered.PlayerDamageDone = request.Result.DamageDone;
                remembered.PlayerDamageAvoided = request.Result.DamageAvoided;
            }
        player.Match = null;
        if (match.Kind == MatchKind.Custom)
        {
            Feature<LobbyRooms>().EndMatch(player.ID);
            return new();
        }
        var outcomes = Feature<MatchOutcomes>();
        var state = hasLeft ? BattleWinState.Lose : request.Result.WinState;
        if (!outcomes.WasFought(match, request.Result, state) || !outcomes.Confirm(player, match, state))
            return new();
        var before = MatchProgress.Read(player);
        var reply = Feature<RankedResults>().Count(player, match, request.Result, hasLeft);
        outcomes.Remember(player, match, state, reply.Rewards, before);
        return reply;
    }
}

/// <summary>Applies the result of a ranked match to a player.</summary>
sealed class RankedResults : ServerFeature
{
    public override void BeginDay(Account player) =>
        (player.Data.User.CurrentDailyMatchCount, player.Data.User.DailyMatchExpiredTime) = (0, Tomorrow);

    /// <param name="match">Null for the fight of a lesson.</param>
    /// <param name="hasLeft">A player who had to leave has lost, whatever the rounds say.</param>
    public EndPVPMatchData Count(Account player, OpenMatch? match, BattleResult result, bool hasLeft)
    {
        var user = player.Data.User;
        var state = hasLeft ? BattleWinState.Lose : result.WinState;
        var opponentRating = match?.OpponentRating;
        var rating = user.PVPRating;
        var rank = user.GetPVPRank(GameData);
        player.ChangeRating(match?.RoomID ?? "", Server.Content.RatingChange.Of(state, opponentRating - rating), GameData, Now);
        // A win gives gold only within the day's first matches, up to a limit.
        var gold = ++user.CurrentDailyMatchCount <= GameData.GameConfigLive.LimitPVPReward && state == BattleWinState.Win
            ? rank?.SoftCurrencyWinReward ?? 0 : 0;
        var luck = gold > 0 ? GetLuckyMultiplier(LuckyHourType.BattleSoftCurrency) : 1;
        var rewards = new BattleRewards { PVPRating = user.PVPRating - rating, SoftCurrency = gold * luck, LuckyHourMultiplier = luck };
        user.AddCurrency(CurrencyID.SoftCurrency, rewards.SoftCurrency);
        CountStatistics(player, result, state);
        player.Data.PlayerStats.Stats.TotalAIMatches += opponentRating == null ? 1 : 0;
        hasLeft |= result.PlayerDisconnected;
        if (match != null)
            Feature<MatchHistories>().Count(player, match, rewards, hasLeft);
        Report(player, new RatingChanged(rewards.PVPRating));
        Report(player, new MatchEnded(MatchKind.Ranked, state, result) { HasLeft = hasLeft });
        return new()
        {
            DataUpdated = true, User = user, Rewards = rewards, PlayerStats = player.Data.PlayerStats.Stats,
            UnlockBackground = player.UnlockBackground(GameData),
        };
    }

    static void CountStatistics(Account player, BattleResult result, BattleWinState state)
    {
        var stats = player.Data.PlayerStats.Stats;
        stats.CountFight(PresetRules.GetWeaponType(player.Data.User.ActivePreset), state == BattleWinState.Win);
        stats.Flawless += result.RoundsFlawless.Count(flawless => flawless == 1);
        stats.PvpRatingHigh = (int)Math.Max(stats.PvpRatingHigh, player.Data.User.PVPRating);
        stats.DamageDoneHigh = Math.Max(stats.DamageDoneHigh, result.DamageDone);
        stats.DamageAvoidedHigh = Math.Max(stats.DamageAvoidedHigh, result.DamageAvoided);
    }
}
