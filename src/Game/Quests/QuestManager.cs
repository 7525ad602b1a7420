using Quenvar.Notifications;

namespace Quenvar.Lirra.Quests;

/// <summary>Keeps the player's regular and sponsor quests in step with the server, and announces their progress.</summary>
public sealed class QuestManager : GameFeature<QuestManager>
{
    /// <summary>The next change that the server does not push: a box unlocks, a coupon expires, or the reroll returns.</summary>
    DateTime nextChange = DateTime.MaxValue;

    /// <summary>Its Changed signal is also raised when a timer runs out.</summary>
    public static PlayerRecords<PlayerQuest> Quests => CurrentPlayer.Data.Quests;

    /// <summary>The quests without a sponsor, in the order of their places.</summary>
    public static IEnumerable<PlayerQuest> RegularQuests => Quests.Where(quest => !quest.IsSponsorQuest).OrderBy(quest => quest.QuestOrder);

    /// <summary>When set, the next visit to the main menu opens the quest dialog.</summary>
    public bool ShouldShowQuestDialog { get; set; }

    static DateTime Now => BackendService.Instance.ServerDateTime;
    static LirraAnalyticsQuest Analytics => LirraAnalyticsQuest.Instance;

    public static PlayerQuest? GetCombatTutorialQuest() => Quests.FirstOrDefault(quest => quest.IsCombatTutorialQuest(GameData.Current));
    public static PlayerQuest? GetActiveSponsorQuest() => Quests.FirstOrDefault(quest => quest.GetExpiredRemainingTime() > TimeSpan.Zero);
    public static bool HasQuestInState(QuestState state) => Quests.Any(quest => quest.GetQuestState() == state);
    public static int GetFastForwardUnlockTimePrice(PlayerQuest quest) => quest.GetFastForwardPrice(GameData.Current, Now);

    /// <summary>The quests that are new, or whose box waits for the player.</summary>
    public static int GetNotificationCount() =>
        Quests.Count(quest => quest.IsNew || quest.GetQuestState() is QuestState.Completed or QuestState.Unlocked);

    public static void MarkAllQuestAsSeen()
    {
        if (Quests.Where(quest => quest.IsNew).Select(quest => quest.QuestDbID).ToArray() is { Length: > 0 } unseen)
            CurrentPlayer.Send(new MarkAllQuestAsSeen(unseen));
    }

    protected override void OnSignedIn()
    {
        Listen<NewQuestResponse>(NewQuestResponse.ActionName, news => Add([news.NewQuest], news.QuestToReplaceDBId));
        Listen<TutorialFinishedQuestsResponse>(TutorialFinishedQuestsResponse.ActionName, news => Add(news.NewQuests));
        Listen<QuestProgressionResponse>(QuestProgressionResponse.ActionName, OnProgress);
        Listen<QuestCompleteResponse>(QuestCompleteResponse.ActionName, news =>
        {
            if (Find(news.CompletedQuestDBID) is { } quest)
                Analytics.LogQuestCompleted(quest);
        });
        AddLocation(GameLocation.Quest, _ => QuestDialog.Show(QuestDialog.QuestTab.Normal));
        AddReminders(() => Quests.Where(quest => quest.GetQuestState() == QuestState.Waiting).Select(quest => new LocalNotificationData(
            "quest/local-notification/ready-to-claim".Get(), quest.GetData()!.LocalizationName.Get(shouldPreprocess: false),
            DateTime.UtcNow + quest.GetUnlockRemainingTime(), GameLocation.Quest.Value)));
        Follow(FindNextChange, Quests.Changed, CurrentPlayer.Data.UserDataChanged);
        FindNextChange();
    }

    protected override void OnFrame()
    {
        if (nextChange == DateTime.MaxValue || Now < nextChange)
            return;
        CurrentPlayer.Data.EndExpiredSponsorQuest(GameData.Current.GameConfig, Now);
        Quests.RaiseChanged();
    }

    void FindNextChange()
    {
        var now = Now;
        // The quest of an expired coupon has yet to be removed.
        nextChange = Quests.Any(quest => quest.CouponData?.ExpiredTime <= now) ? now
            : FindNext(now, Quests.Select(quest => new[] { quest.UnlockedTime, quest.CouponData?.ExpiredTime })
                .Append([CurrentPlayer.Profile.GetQuestRerollTime(GameData.Current)])) ?? DateTime.MaxValue;
    }

    static PlayerQuest? Find(string questDbID)
    {
        Check.That(Quests.Has(questDbID), $"Cannot find quest by this questDBId: {questDbID}");
        return Quests.Find(questDbID);
    }

    static void Add(PlayerQuest[] added, string replacedID = "")
    {
        Quests.Remove(replacedID);
        Quests.Put(added);
        Array.ForEach(added, Analytics.LogQuestActivated);
    }

    /// <summary>The banners wait in their queue while a battle runs, and so come after its result.</summary>
    static void OnProgress(QuestProgressionResponse news)
    {
        foreach (var (id, progress) in news.QuestsInProgress)
        {
            if (Find(id) is not { } quest)
                continue;
            var before = quest.QuestTypeProgress;
            var wasCompleted = quest.IsCompleted();
            quest.QuestTypeProgress = progress;
            if (wasCompleted)
                continue;
            InGameNotificationManager.Instance.EnqueueNotification(InGameNotification.Quest(quest, before, progress));
            Analytics.LogQuestProgressed(quest, before);
        }
        Quests.RaiseChanged();
    }
}

sealed class QuestAutoOpen() : AutoOpen(order: 40)
{
    public override bool TryOpen()
    {
        if (!QuestManager.Instance.ShouldShowQuestDialog)
            return false;
        QuestManager.Instance.ShouldShowQuestDialog = false;
        QuestDialog.Show(QuestDialog.QuestTab.Daily);
        return true;
    }
}
