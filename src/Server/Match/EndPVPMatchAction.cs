namespace Quenvar.Lirra.Server;

/// <summary>Ends a ladder match: rating, gold, and the player's career.</summary>
sealed class EndPVPMatchAction : GameAction<EndPVPMatchRequest, EndPVPMatchData>
{
    protected override EndPVPMatchData Answer(EndPVPMatchRequest request, Account player)
    {
        BattleRewards? rewards = null;
        if (string.IsNullOrEmpty(request.RoomID))
            rewards = player.FightLesson(GameData) ? Feature<RankedResults>().Count(player, null, request.Result) : null;
        // Each match counts once, and only for its own fighters.
        else if (player.Match is not { IsStarted: true } match || match.RoomID != request.RoomID)
            throw new Refused(ErrorCode.NotFound, "refused/match-over");
        else if (match.Kind == MatchKind.Ranked)
            rewards = Feature<MatchOutcomes>().End(player, match, request.Result);
        else if (match.Kind == MatchKind.Custom)
            Feature<LobbyRooms>().EndMatch(player, match, request.Result);
        return rewards == null ? new() : new()
        {
            DataUpdated = true, User = player.Data.User, Rewards = rewards, PlayerStats = player.Data.PlayerStats.Stats,
            UnlockBackground = player.UnlockBackground(GameData),
        };
    }
}

/// <summary>Applies the result of a ranked match to a player.</summary>
sealed class RankedResults : ServerFeature
{
    public override void BeginDay(Account player) =>
        (player.Data.User.CurrentDailyMatchCount, player.Data.User.DailyMatchExpiredTime) = (0, Tomorrow);

    /// <param name="match">Null for the fight of a lesson.</param>
    public BattleRewards Count(Account player, OpenMatch? match, BattleResult result)
    {
        var user = player.Data.User;
        var state = result.WinState;
        var rating = user.PVPRating;
        var rank = user.GetPVPRank(GameData);
        var change = result.IsSpared ? 0 : Server.Content.RatingChange.Of(state, match?.OpponentRating - rating);
        player.ChangeRating(match?.RoomID ?? "", change, GameData, Now);
        // A win gives gold only within the day's first matches, up to a limit.
        var gold = ++user.CurrentDailyMatchCount <= GameData.GameConfigLive.LimitPVPReward && state == BattleWinState.Win
            ? rank?.SoftCurrencyWinReward ?? 0 : 0;
        // A match that began in a lucky hour has its bonus, also when it ends later.
        var luck = gold > 0 ? Math.Max(GetLuck(match?.StartTime ?? Now), GetLuck(Now)) : 1;
        var rewards = new BattleRewards { PVPRating = user.PVPRating - rating, SoftCurrency = gold * luck, LuckyHourMultiplier = luck };
        user.AddCurrency(CurrencyID.SoftCurrency, rewards.SoftCurrency);
        CountStatistics(player, result, state);
        player.Data.PlayerStats.Stats.TotalAIMatches += match?.OpponentRating == null ? 1 : 0;
        Report(player, new RatingChanged(rewards.PVPRating));
        Report(player, new MatchEnded(MatchKind.Ranked, state, result));
        return rewards;

        int GetLuck(DateTime time) => GameData.GetLuckyMultiplier(LuckyHourType.BattleSoftCurrency, time);
    }

    static void CountStatistics(Account player, BattleResult result, BattleWinState state)
    {
        var stats = player.Data.PlayerStats.Stats;
        if (!result.IsSpared)
            stats.CountFight(PresetRules.GetWeaponType(player.Data.User.ActivePreset), state == BattleWinState.Win);
        stats.Flawless += result.RoundsFlawless.Count(flawless => flawless == 1);
        stats.PvpRatingHigh = (int)Math.Max(stats.PvpRatingHigh, player.Data.User.PVPRating);
        stats.DamageDoneHigh = Math.Max(stats.DamageDoneHigh, result.DamageDone);
        stats.DamageAvoidedHigh = Math.Max(stats.DamageAvoidedHigh, result.DamageAvoided);
    }
}
