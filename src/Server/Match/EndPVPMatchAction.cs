namespace Quenvar.Lirra.Server;

/// <summary>Ends a ladder match: rating, gold, and the player's career.</summary>
sealed class EndPVPMatchAction : GameAction<EndPVPMatchRequest, EndPVPMatchData>
{
    const int ratingForWin = 30, ratingForLoss = -22;

    protected override EndPVPMatchData Answer(EndPVPMatchRequest request, Account player)
    {
        // Each match counts once, and only for whom it was made.
        if (player.Match is not { IsStarted: true } match || match.RoomID != request.RoomID)
            throw new Refused(ErrorCode.NotFound, "This player has no such match");
        player.Match = null;
        if (match.IsCustom)
        {
            Server.LobbyRooms.EndMatch(player.ID);
            return new();
        }

        var (result, user, state) = (request.Result, player.Data.User, request.Result.WinState);
        var (rating, rank) = (user.PVPRating, user.GetPVPRank(GameData));
        UpdateRating(user, rank, state);
        var rewards = new BattleRewards { PVPRating = user.PVPRating - rating, SoftCurrency = GetGold(user, rank, state) };
        user.AddCurrency(CurrencyID.SoftCurrency, rewards.SoftCurrency);
        Count(player, result, state);
        if (MatchHistory.Of(player, Documents).Find(match.RoomID) is { } remembered)
        {
            (remembered.TrophiesWinPlayer, remembered.PlayerSoftCurrencyEarned) = ((int)rewards.PVPRating, (int)rewards.SoftCurrency);
            (remembered.PlayerDamageDone, remembered.PlayerDamageAvoided) = (result.DamageDone, result.DamageAvoided);
        }
        return new()
        {
            DataUpdated = true, User = user, Rewards = rewards, PlayerStats = player.Data.PlayerStats.Stats, UnlockBackground = UnlockBackground(player),
        };
    }

    /// <summary>A rank is held until its lower bound is lost too.</summary>
    static void UpdateRating(LirraUser user, PVPRank? rank, BattleWinState state)
    {
        user.PVPRating = Math.Max(0, user.PVPRating + state switch { BattleWinState.Win => ratingForWin, BattleWinState.Lose => ratingForLoss, _ => 0 });
        user.IsOnBufferRating = rank != null && user.PVPRating < rank.PVPRatingRequire && user.PVPRating >= rank.PVPRatingDemotion;
    }

    /// <summary>So many wins a day bring gold.</summary>
    long GetGold(LirraUser user, PVPRank? rank, BattleWinState state)
    {
        if (Now >= user.DailyMatchExpiredTime)
            (user.CurrentDailyMatchCount, user.DailyMatchExpiredTime) = (0, Now.Date.AddDays(1));
        return ++user.CurrentDailyMatchCount <= GameData.GameConfigLive.LimitPVPReward && state == BattleWinState.Win ? rank?.SoftCurrencyWinReward ?? 0 : 0;
    }

    void Count(Account player, BattleResult result, BattleWinState state)
    {
        var stats = player.Data.PlayerStats.Stats;
        var isWin = state == BattleWinState.Win;
        stats.TotalAIMatches++;
        stats.GamesWon += isWin ? 1 : 0;
        stats.ConsecutiveWin = isWin ? stats.ConsecutiveWin + 1 : 0;
        stats.Flawless += result.RoundsFlawless.Count(flawless => flawless == 1);
        stats.PvpRatingHigh = (int)Math.Max(stats.PvpRatingHigh, player.Data.User.PVPRating);
        stats.DamageDoneHigh = Math.Max(stats.DamageDoneHigh, result.DamageDone);
        stats.DamageAvoidedHigh = Math.Max(stats.DamageAvoidedHigh, result.DamageAvoided);
        var weapon = PresetRules.GetWeaponType(player.Data.User.ActivePreset);
        if (weapon == WeaponType.SwordAndShield)
            stats.SwordShieldFights++;
        else if (weapon == WeaponType.LongSword)
            stats.LongSwordFights++;
        else
            stats.GreatWeaponFights++;
    }

    /// <summary>Higher ranks fight in other places, and take a picture of them home.</summary>
    PlayerBackground? UnlockBackground(Account player)
    {
        var rank = player.Data.User.GetPVPRank(GameData)?.Rank ?? 1;
        if (GameData.Backgrounds.FirstOrDefault(row => row.UnlockRank > 0 && row.UnlockRank <= rank && !player.Data.Backgrounds.Has(row.ID)) is not { } picture)
            return null;
        var unlocked = new PlayerBackground { CosmeticID = picture.ID, PlayerID = player.ID, IsNew = true };
        player.Data.Backgrounds.Add(unlocked);
        return unlocked;
    }
}
