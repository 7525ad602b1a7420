namespace Quenvar.Lirra.Quests;

/// <summary>Follows the progress of the daily quests, and fetches the new ones when the server's day changes.</summary>
public sealed class DailyQuestManager : GameFeature<DailyQuestManager>
{
    static readonly TimeSpan retryInterval = TimeSpan.FromSeconds(10);

    DateTime dayEnd = DateTime.MaxValue, nextTry;

    public static PlayerRecords<PlayerDailyQuest> DailyQuests => CurrentPlayer.Data.DailyQuests;

    static DateTime Now => BackendService.Instance.ServerDateTime;

    /// <summary>The quests that are new, or completed and not claimed.</summary>
    public static int GetNotificationCount() => DailyQuests.Count(quest => quest.IsNew || IsClaimable(quest));

    public static int GetClaimableCount() => DailyQuests.Count(IsClaimable);

    static bool IsClaimable(PlayerDailyQuest quest) => quest.IsCompleted() && !quest.Claimed;

    public static void MarkAllQuestsSeen()
    {
        if (DailyQuests.Where(quest => quest.IsNew).Select(quest => quest.GameDataID).ToArray() is { Length: > 0 } unseen)
            CurrentPlayer.Send(new MarkDailyQuestSeen(unseen));
    }

    protected override void OnSignedIn()
    {
        Listen<DailyQuestProgressionResponse>(DailyQuestProgressionResponse.ActionName, OnProgress);
        dayEnd = GameData.Current.GetNextDayStart(Now);
    }

    protected override void OnFrame()
    {
        if (Now >= nextTry && BackendService.Instance.IsConnected(ConnectionType.GameServer))
            RefreshPlayerDailyQuest();
    }

    /// <summary>Fetches the quests if those at hand belong to an earlier day.</summary>
    public void RefreshPlayerDailyQuest(Action<Response>? failed = null)
    {
        if (Now < dayEnd)
            return;
        nextTry = Now + retryInterval;
        CurrentPlayer.Send(new GetDailyQuestRequest(), response =>
        {
            // By the reply's own time: an answer from just before midnight still holds the old set.
            if (response.IsSuccess)
                dayEnd = GameData.Current.GetNextDayStart(DateTime.UnixEpoch.AddMilliseconds(response.ServerTime));
            else
                failed?.Invoke(response);
        });
    }

    static void OnProgress(DailyQuestProgressionResponse news)
    {
        if (news.NewQuests != null)
            DailyQuests.Replace(news.NewQuests);
        foreach (var (id, progress) in news.QuestProgressDict)
        {
            if (!Check.That(DailyQuests.Has(id), $"Player quest id {id} not exist"))
                continue;
            var quest = DailyQuests.Find(id)!;
            var before = news.NewQuests == null ? quest.QuestTypeProgress : 0;
            quest.QuestTypeProgress = progress;
            if (progress > before)
                InGameNotificationManager.Instance.EnqueueNotification(InGameNotification.DailyQuest(quest, before, progress));
        }
        DailyQuests.RaiseChanged();
    }
}
