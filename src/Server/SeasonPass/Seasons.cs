namespace Quenvar.Lirra.Server;

sealed partial class Account
{
    /// <summary>The rewards of the progression's season, which may have left the game data when the player returns.</summary>
    [JsonPropertyName("season_reward_ids")] public string[] SeasonRewardIDs { get; set; } = [];

    /// <summary>Rewards of an ended season were granted, and the next sign-in reports it.</summary>
    [JsonPropertyName("has_season_news")] public bool HasSeasonNews { get; set; }
}

/// <summary>The season pass: the change of seasons, season XP for deeds, levels, claims and the premium tier.</summary>
sealed class Seasons : ServerFeature, IListener<PlayerSignedIn>, IListener<MatchEnded>, IListener<QuestClaimed>,
    IListener<EquipmentEnhanced>, IListener<CardUpgraded>, IListener<RewardGranted>
{
    public override void BeginDay(Account player) => player.Data.SeasonPassProgression.DailyXpGained = 0;

    /// <summary>Only the sign-in reply carries the flag.</summary>
    public override void CatchUp(Account player) => player.Data.User.IsClaimedSeasonReward = false;

    public void On(Account player, PlayerSignedIn deed)
    {
        Enter(player, new());
        player.Data.User.IsClaimedSeasonReward = player.HasSeasonNews;
        player.HasSeasonNews = false;
    }

    public void On(Account player, MatchEnded match) => Earn(player, !match.IsWin ? null : match.Kind switch
    {
        MatchKind.Ranked => SeasonPassActionSetting.WinPvpGames,
        MatchKind.Campaign => SeasonPassActionSetting.WinPveGames,
        MatchKind.Tournament => SeasonPassActionSetting.WinClanTournamentGames,
        _ => null,
    });

    public void On(Account player, QuestClaimed deed) => Earn(player, SeasonPassActionSetting.CompleteQuest);
    public void On(Account player, EquipmentEnhanced deed) => Earn(player, SeasonPassActionSetting.EnhanceEquipment);
    public void On(Account player, CardUpgraded deed) => Earn(player, SeasonPassActionSetting.UpgradeCard);

    /// <summary>A boost is outside the daily limit.</summary>
    public void On(Account player, RewardGranted deed)
    {
        if (deed.Reward.Type == RewardType.XpBoost && Enter(player, new()) is { } season)
            AddXP(player, season, deed.Reward.Amount);
    }

    /// <summary>
    /// Returns the running season, in which the player's progression begins if necessary; refuses the action when there is none.
    /// </summary>
    /// <param name="reply">Gets the rewards that were left unclaimed in the season before.</param>
    public SeasonPassData Require(Account player, RewardResponseData reply) =>
        Enter(player, reply) ?? throw new Refused(ErrorCode.NotFound, "refused/no-season");

    SeasonPassData? Enter(Account player, RewardResponseData reply)
    {
        var season = GameData.GetRunningSeason(Now);
        var old = player.Data.SeasonPassProgression;
        if (season == null || season.SeasonID == old.SeasonID)
            return season;
        RewardData[] left = [.. old.GetClaimable(GameData.GetSeasonRewards(player.SeasonRewardIDs))
            .Select(item => item.Reward).Where(reward => reward.Type != RewardType.XpBoost)];
        player.Data.SeasonPassProgression = new() { SeasonID = season.SeasonID, Level = 1 };
        player.SeasonRewardIDs = season.RewardIDs;
        player.HasSeasonNews |= left.Length > 0;
        Grant(player, left, reply);
        return season;
    }

    void Earn(Account player, SeasonPassActionSetting? setting)
    {
        if (setting == null || Enter(player, new()) is not { } season
            || GameData.GetSeasonActions(season).FirstOrDefault(row => row.ActionSetting == setting) is not { } action)
            return;
        var progression = player.Data.SeasonPassProgression;
        var gain = Math.Min(action.ActionXp, season.DailySeasonXpLimit - progression.DailyXpGained);
        if (gain <= 0 || progression.Level >= season.SeasonLevelMax)
            return;
        progression.DailyXpGained += gain;
        AddXP(player, season, gain);
        Push(player, SeasonPassServerEvent.ActionName, new SeasonPassServerEvent
        {
            ActionID = action.ActionID, SeasonID = season.SeasonID, DayEnd = GameData.GetNextDayStart(Now),
            UpdatedXP = progression.SeasonXp, UpdatedLevel = progression.Level, UpdatedDailySeasonXpGained = progression.DailyXpGained,
        });
    }

    void AddXP(Account player, SeasonPassData season, int xp)
    {
        var progression = player.Data.SeasonPassProgression;
        progression.SeasonXp += xp;
        while (progression.Level < season.SeasonLevelMax && progression.SeasonXp >= progression.GetNextLevelXPRequired(GameData))
            progression.Level++;
    }

    /// <summary>Adds whole levels, up to the last one. The XP that the player has earned towards the next level stays.</summary>
    public void AddLevels(Account player, SeasonPassData season, int count)
    {
        var progression = player.Data.SeasonPassProgression;
        if (Math.Min(count, season.SeasonLevelMax - progression.Level) is not (> 0 and var gained))
            return;
        progression.SeasonXp -= progression.GetCurrentLevelXPRequired(GameData);
        progression.Level += gained;
        progression.SeasonXp += progression.GetCurrentLevelXPRequired(GameData);
    }

    /// <summary>Grants rewards that the caller has found claimable.</summary>
    public SeasonPassClaimModel Claim(Account player, SeasonPassItem[] items, SeasonPassClaimModel reply)
    {
        if (items.Length == 0)
            throw new Refused(ErrorCode.BadRequest, "refused/nothing-to-claim");
        var progression = reply.SeasonPassProgression = player.Data.SeasonPassProgression;
        foreach (var item in items)
            progression.GetClaimed(item.Tier)[item.Level] = true;
        progression.IsAllRewardsClaimed = GameData.GetSeasonRewards(player.SeasonRewardIDs).SelectMany(row => row.GetItems())
            .All(item => item.IsEmpty || progression.IsRewardClaimed(item));
        return Grant(player, items.Select(item => item.Reward), reply);
    }

    /// <summary>For a store purchase of one of the running season's two products. Refused when the player has the tier already.</summary>
    public PlayerSeasonPassProgression UnlockPremium(Account player, string productID)
    {
        var season = Require(player, new());
        var progression = player.Data.SeasonPassProgression;
        if (progression.IsPremiumTierUnlocked
            || (productID != season.UnlockPremiumProductID && productID != season.UnlockPremiumExtraProductID))
            throw new Refused(ErrorCode.BadRequest);
        progression.IsPremiumTierUnlocked = true;
        AddLevels(player, season, GameData.GetSeasonLevelGain(productID));
        return progression;
    }
}
