using Quenvar.Lirra.Match;

namespace Quenvar.Lirra.Campaign;

/// <summary>How a chapter's battle ended, as analytics name it.</summary>
public enum CampaignResult { None, GaveUp, FirstClear, ReplayClear, Lose, Draw }

/// <summary>Reports the map, chapter battles, auto-play and energy purchases.</summary>
public sealed class LirraAnalyticsCampaign : BaseLirraAnalyticsModule<LirraAnalyticsCampaign>
{
    const int MaxCampaignRewardSlot = 2;

    double battleStart, autoPlayDuration, autoPlayStart;
    long xpBeforeBattle;
    ChapterNodeData? running;

    /// <summary>How the next chapter battle is entered.</summary>
    public string PrevScreen { get; set; } = "";

    /// <summary>The change of energy by the last battle request; negative.</summary>
    public int EnergyUsed { get; set; }

    static double Now => World.Current.Clock.UnscaledTime;
    static CampaignManager Campaign => CurrentPlayer.CampaignManager;
    static bool IsAutoPlayOn => Campaign.AutoPlay.IsAutoPlayOn;
    static Field CurrentEnergy => ("currentEnergy", Player.User.GetTotalEnergy());
    static Field RoomID => ("roomID", BattleController.Instance.RoomID);
    static Field Session => DialogSession(Campaign.CampaignSessionID);

    static Field[] Describe(ChapterNodeData chapter) =>
        [("episode", chapter.EpisodeNode.EpisodeID), ("chapter", chapter.ChapterID)];

    public void LogViewMap(string episodeID) => LogMap("mapView", episodeID);
    public void LogSelectEpisode(string episodeID) => LogMap("episodeSelected", episodeID);
    public void LogJumpToCurrentChapter(string episodeID, string chapterID) => LogMap("jumpToCurrentChapter", episodeID, chapterID);

    static void LogMap(string eventName, string episodeID, string? chapterID = null) =>
        Log(eventName, () => [.. Standing, CurrentEnergy, ("episode", episodeID), ("chapter", chapterID)]);

    public void LogChapterBattleStart(ChapterNodeData chapter)
    {
        Log("chapterBattleStart", () =>
            [Session, RoomID, ("autoStart", IsAutoPlayOn), .. Standing, ("prevScreen", PrevScreen), .. Describe(chapter)]);
        battleStart = autoPlayStart = Now;
        autoPlayDuration = 0;
        xpBeforeBattle = Player.User.XP;
        PrevScreen = "";
        running = chapter;
    }

    /// <summary>Call it after the toggle.</summary>
    public void LogAutoPlayButtonClicked(ChapterNodeData chapter)
    {
        Log("autoPressed", () =>
            [.. Standing, RoomID, ("battleProgression", (float)(Now - battleStart)), ("actionStatus", IsAutoPlayOn), .. Describe(chapter)]);
        if (IsAutoPlayOn)
            autoPlayStart = Now;
        else
            autoPlayDuration += Now - autoPlayStart;
    }

    /// <summary>Does nothing unless a chapter battle is running.</summary>
    public void LogCampaignBattleEnded(CampaignResult result, RewardResponseData? rewards)
    {
        if (running is not { } chapter)
            return;
        running = null;
        if (IsAutoPlayOn)
            autoPlayDuration += Now - autoPlayStart;
        Log("chapterBattleEnd", () =>
        [
            Session, ("campaignBattleResult", result), .. Standing, ("energyChange", EnergyUsed),
            ("xpEarned", Player.User.XP - xpBeforeBattle), RoomID, ("autoDuration", (float)autoPlayDuration), ("autoStart", IsAutoPlayOn),
            .. Describe(chapter), ("softCurrencyChange", rewards?.SoftCurrencyAdded), ("hardCurrencyChange", rewards?.HardCurrencyAdded),
            ("overchargeCurrencyChange", rewards?.OverchargeCurrencyAdded),
            .. DescribeItems(rewards),
        ]);
    }

    /// <summary>Comes after "chapterBattleEnd", and repeats some of its values.</summary>
    internal void LogChapterBattleLog(BattleReport battle, ChapterNodeData chapter) => Log("chapterBattleLog", () =>
    [
        .. LirraAnalyticsBattle.DescribeEnd(battle), .. battle.Enemy.DescribeDistances(battle.Rounds),
        .. battle.Rounds.SelectMany(round => round.DescribeHistory(hasEnemy: false)), Session, .. Describe(chapter),
        ("energyChange", EnergyUsed), ("autoDuration", (float)autoPlayDuration),
        ("hardCurrencyChange", battle.Data.Rewards?.HardCurrencyAdded),
        ("overchargeCurrencyChange", battle.Data.Rewards?.OverchargeCurrencyAdded),
        .. DescribeItems(battle.Data.Rewards, MaxCampaignRewardSlot), .. battle.Mine.DescribeEnd(battle.Rounds), battle.Enemy.ID,
        battle.Enemy.Level,
    ]);

    /// <summary>One slot for each reward object; unlike in other events, equal items are not summed.</summary>
    static IEnumerable<Field> DescribeItems(RewardResponseData? rewards, int maxSlots = int.MaxValue) =>
        (rewards?.RewardObjects ?? []).Take(maxSlots).SelectMany((item, index) => new Field[]
        {
            ($"rewardIDSlot{index + 1}", item.GetItemGameDataID()),
            ($"rewardTypeSlot{index + 1}", item.GetRewardType()),
            ($"rewardRaritySlot{index + 1}", item.GetItem()?.Rarity),
            ($"rewardAmountSlot{index + 1}", item is PlayerCard card ? card.RewardAmount : 1),
        });

    /// <summary>Notes the values before a purchase; the returned action logs "energyRefilled" after it.</summary>
    public Action PrepareEnergyRefilled(long cost)
    {
        var screen = GetTopDialogID();
        var energy = Player.User.GetTotalEnergy();
        var hardCurrency = Player.User.HardCurrency;
        return () => Log("energyRefilled", () =>
        [
            .. Standing, CurrentEnergy, ("energyChange", Player.User.GetTotalEnergy() - energy), ("hardCurrencyCost", cost),
            ("hardCurrencyChange", Player.User.HardCurrency - hardCurrency), ("prevScreen", screen), ("seasonID", SeasonID),
        ]);
    }

    public void LogNotEnoughEnergy(int energyCost, string episodeID, string chapterID) => Log("notEnoughEnergy", () =>
    [
        CurrentEnergy, ("energyCost", energyCost), ("hardCurrencyCost", GameData.Current.GetEnergyPurchasePrice(Player.User.Level)),
        ("episode", episodeID), ("chapter", chapterID),
    ]);
}
