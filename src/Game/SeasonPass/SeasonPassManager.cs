namespace Quenvar.Lirra.SeasonPass;

/// <summary>The running season and the player's progression in it: claims, bought levels, and the XP that the server pushes.</summary>
public sealed class SeasonPassManager : GameFeature<SeasonPassManager>
{
    DateTime dayEnd;
    CommonModalDialog? restartMessage;

    public static PlayerSeasonPassProgression Progression => CurrentPlayer.Data.SeasonPassProgression;
    static DateTime Now => BackendService.Instance.ServerDateTime;
    static LirraAnalyticsSeasonPass Analytics => LirraAnalyticsSeasonPass.Instance;

    protected override void OnSignedIn()
    {
        dayEnd = GameData.Current.GetNextDayStart(Now);
        Listen<SeasonPassServerEvent>(SeasonPassServerEvent.ActionName, OnServerEvent);
        AddLocation(GameLocation.SeasonPass, _ => ShowDialog());
    }

    /// <summary>The server does not push the new day.</summary>
    protected override void OnFrame()
    {
        if (!CurrentPlayer.Exists || Now < dayEnd)
            return;
        dayEnd = GameData.Current.GetNextDayStart(Now);
        Progression.DailyXpGained = 0;
        CurrentPlayer.Data.SeasonPassProgressionChanged.Raise();
    }

    public bool IsSeasonPassAvailable() => GetCurrentSeasonPassData() != null;

    /// <summary>Null between seasons.</summary>
    public SeasonPassData? GetCurrentSeasonPassData() => GameData.Current.GetRunningSeason(Now);
    public SeasonPassData? GetNextSeasonPassData() => GameData.Current.SeasonPassDataArray.FirstOrDefault(season => season.StartDate > Now);

    /// <summary>Whatever the player can claim in the running season.</summary>
    public SeasonPassItem[] GetClaimable() => GetCurrentSeasonPassData() is { } season && season.SeasonID == Progression.SeasonID
        ? Progression.GetClaimable(GameData.Current.GetSeasonRewards(season.RewardIDs)) : [];

    /// <summary>False, with a message that restarts the game, when a season has begun since sign-in.</summary>
    public bool CheckSeasonPassProgression()
    {
        if (GetCurrentSeasonPassData() is not { } season || season.SeasonID == Progression.SeasonID)
            return true;
        if (restartMessage is not { IsAlive: true })
            restartMessage = LirraDialogHelper.ShowMessage("season-pass/season-start-restart-dialog/title".Get(),
                "season-pass/season-start-restart-dialog/message".Get(), GameRestart.RestartGame);
        return false;
    }

    public void ShowDialog()
    {
        if (!IsSeasonPassAvailable())
            LirraDialogHelper.ShowMessage("common/top-bar/title-season-pass".Get(), "mainmenu/dialog/button-season-pass-coming-soon".Get());
        else if (CheckSeasonPassProgression())
            LirraDialogHelper.ShowUniqueDialog<SeasonPassDialog>();
    }

    public void ClaimReward(SeasonPassItem item, Action<RewardResponseData> claimed)
    {
        var before = CurrentPlayer.Profile;
        this.Ask(new SeasonPassClaimRewardRequest(item.Level, item.Tier == SeasonPassTier.Premium ? 1 : 0), reply =>
        {
            Analytics.LogSeasonPassRewardClaimed(item, before);
            claimed(reply);
        });
    }

    public void ClaimAllRewards(Action<RewardResponseData> claimed) => this.Ask(new SeasonPassClaimAllRequest(), claimed);

    /// <param name="purchased">Gets the number of levels gained.</param>
    public void PurchaseAdditionalLevel(Action<int> purchased)
    {
        var before = CurrentPlayer.Profile;
        var levelBefore = Progression.Level;
        this.Ask(new SeasonPassPurchaseLevelRequest(), _ =>
        {
            var gained = Progression.Level - levelBefore;
            Analytics.LogAdditionalSeasonLevelPurchased(gained, before);
            LirraAnalyticsShop.Instance.BuyItem("SeasonPassAdditionalLevel", PurchaseType.BuySeasonPassLevel, gained,
                Price.Hard(before.HardCurrency - CurrentPlayer.Profile.HardCurrency), before);
            purchased(gained);
        });
    }

    void OnServerEvent(SeasonPassServerEvent update)
    {
        // The XP is of a season that began since sign-in; the main menu restarts the game for it.
        if (update.SeasonID != Progression.SeasonID || GameData.Current.GetSeasonPassDataByID(update.SeasonID) is not { } season)
            return;
        var progression = Progression;
        var xpBefore = progression.SeasonXp;
        var levelXP = progression.GetCurrentLevelXPRequired();
        var nextLevelXP = progression.GetNextLevelXPRequired();
        var gain = update.UpdatedXP - xpBefore;
        var isLevelUp = update.UpdatedLevel != progression.Level;
        var isAtLimit = update.UpdatedDailySeasonXpGained == season.DailySeasonXpLimit;
        if (gain != 0)
            Analytics.LogSeasonXPGained(update.ActionID, gain);
        progression.Level = update.UpdatedLevel;
        progression.SeasonXp = update.UpdatedXP;
        progression.DailyXpGained = update.UpdatedDailySeasonXpGained;
        dayEnd = update.DayEnd;
        CurrentPlayer.Data.SeasonPassProgressionChanged.Raise();

        var actionName = GameData.Current.GetSeasonPassActionByID(update.ActionID)?.LocalizationName.Get() ?? "";
        InGameNotificationManager.Instance.EnqueueNotification(
            InGameNotification.SeasonXP(actionName, (xpBefore, update.UpdatedXP), (levelXP, nextLevelXP),
                isLevelUp ? update.UpdatedLevel : null));
        if (isAtLimit)
            InGameNotificationManager.Instance.EnqueueNotification(InGameNotification.SeasonLimit());
        if (isAtLimit && gain != 0)
            Analytics.LogSeasonXPLimitReached(update.ActionID, gain);
        if (isLevelUp)
            Analytics.LogSeasonLevelUp(update.ActionID, gain);
        if (isLevelUp && update.UpdatedLevel == season.SeasonLevelMax)
            Analytics.LogSeasonLevelMax(update.ActionID, gain);
    }
}
