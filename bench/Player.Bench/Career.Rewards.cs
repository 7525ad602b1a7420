namespace Quenvar.Bench;

// Claims all available rewards and opens the player's boxes.
sealed partial class Career
{
    /// <summary>A quest older than this is exchanged.</summary>
    static readonly TimeSpan maxQuestAge = TimeSpan.FromDays(1.5);

    /// <summary>Repeats, because one reward often unlocks another.</summary>
    void CollectRewards()
    {
        StartQuestTimer(isLast: false);
        while (TryCollect()) { }
    }

    bool TryCollect()
    {
        if (GameData.GetLoginCalendars(Data, Now).FirstOrDefault(calendar => calendar.PendingDay != null) is { } calendar)
            player.Ask(new ClaimDailyLoginRewardRequest(calendar.Campaign.Id, calendar.PendingDay!.Day));
        else if (Data.GetRemainingDailyRewardCooldownTime(DailyRewardType.LootBox, GameData, Now) == TimeSpan.Zero)
            player.Ask(new GetFreeLootBoxRequest());
        else if (Data.Inbox.FirstOrDefault(message => message.Rewards.Length > 0 && message.IsAvailable(Now)) is { } message)
            player.Ask(new InboxClaimRequest(message.MessageID));
        else if (Data.Quests.FirstOrDefault(quest => quest.GetQuestState(GameData, Now) == QuestState.Unlocked) is { } quest)
            player.Ask(new ClaimQuest(quest.QuestDbID));
        else if (Data.DailyQuests.FirstOrDefault(daily => !daily.Claimed && daily.IsCompleted(GameData)) is { } daily)
            player.Ask(new ClaimDailyQuest(daily.GameDataID));
        else if (Data.Achievements.FirstOrDefault(held => !held.IsClaimed && held.IsCompleted(GameData)) is { } achievement)
            player.Ask(new ClaimAchievement(achievement.AchievementId));
        else if (GameData.GetRunningSeason(Now) is { } season && season.SeasonID == Data.SeasonPassProgression.SeasonID
            && Data.SeasonPassProgression.GetClaimable(GameData.GetSeasonRewards(season.RewardIDs)).Length > 0)
            player.Ask(new SeasonPassClaimAllRequest());
        else if (Data.LootBoxes.FirstOrDefault() is { } box)
        {
            MakeRoom();
            player.Ask(new OpenLootBox(box.LootBoxDatabaseID));
        }
        else
            return false;
        return true;
    }

    /// <summary>
    /// Starts one quest timer at a time: during the evening one that ends before the evening does, at its end the longest one.
    /// </summary>
    void StartQuestTimer(bool isLast)
    {
        if (Data.Quests.Any(quest => quest.GetQuestState(GameData, Now) == QuestState.Waiting))
            return;
        var completed = Data.Quests.Where(quest => quest.GetQuestState(GameData, Now) == QuestState.Completed)
            .OrderBy(quest => quest.GetTotalUnlockTime(GameData)).ToArray();
        var next = isLast ? completed.LastOrDefault() : completed.FirstOrDefault(quest => quest.GetTotalUnlockTime(GameData) < TimeLeft);
        if (next != null)
            player.Ask(new UnlockQuest(next.QuestDbID));
    }

    /// <summary>Exchanges a quest that needs a clan member, or one that is too old.</summary>
    void RerollQuest()
    {
        if (Data.Quests.FirstOrDefault(quest => quest.IsRerollable(User, GameData, Now)
            && (quest.GetData(GameData)?.QuestTypeValue == "friendly_battle" || quest.CreateAt < Now - maxQuestAge)) is { } unfit)
            player.Ask(new RerollQuest(unfit.QuestDbID));
    }
}
