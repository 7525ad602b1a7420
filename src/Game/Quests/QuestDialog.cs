using Quenvar.Lirra.LuckyHours;

namespace Quenvar.Lirra.Quests;

/// <summary>The player's quests, on two tabs.</summary>
public sealed class QuestDialog : LirraDialog
{
    public enum QuestTab { Normal, Daily }

    [Element] TopBar topBar = null!;
    [Element] Toggle dailyTab = null!;
    [Element] Toggle normalTab = null!;
    [Element] Badge dailyBadge = null!;
    [Element] Badge normalBadge = null!;
    [Element] Label resetText = null!;
    [Element] NormalQuestPanel normalQuest = null!;
    [Element] DailyQuestPanel dailyQuest = null!;
    CountdownTimer timer = null!;
    QuestTab current = QuestTab.Daily;

    public override TutorialScreen TutorialScreen => TutorialScreen.QuestScreen;

    public static QuestDialog Show(QuestTab tab)
    {
        var dialog = LirraDialogHelper.ShowUniqueDialog<QuestDialog>();
        dialog.GoToTab(tab);
        return dialog;
    }

    public Toggle GetNormalQuestTab() => normalTab;
    public Button GetBackButton() => topBar.BackButton;
    public QuestElement? GetElementByQuestID(string questID) => normalQuest.GetElementByQuestID(questID);

    public void GoToTab(QuestTab tab)
    {
        current = tab;
        (tab == QuestTab.Normal ? normalTab : dailyTab).IsOn = true;
        normalQuest.Visible = tab == QuestTab.Normal;
        dailyQuest.Visible = tab == QuestTab.Daily;
        ShowResetTime();
    }

    protected override void OnCreated()
    {
        normalTab.Changed += isOn => OnTabChanged(isOn, QuestTab.Normal);
        dailyTab.Changed += isOn => OnTabChanged(isOn, QuestTab.Daily);
        GoToTab(current);
        timer = Object.Add<CountdownTimer>();
        timer.TimeUpdated += _ => ShowResetTime();
        timer.TimerFinished += Refresh;
        timer.TimerFinished += dailyQuest.CheckAndRefreshPlayerQuest;
        Follow(Refresh, QuestManager.Quests.Changed, DailyQuestManager.DailyQuests.Changed);
        Refresh();
    }

    void ShowResetTime()
    {
        var now = BackendService.Instance.ServerDateTime;
        resetText.Text = (current == QuestTab.Normal ? "quest/xp-reset" : "quest/daily-quests/reset-time")
            .Format((GameData.Current.GetNextDayStart(now) - now).ToText());
    }

    void OnTabChanged(bool isOn, QuestTab tab)
    {
        if (isOn && tab != current)
            GoToTab(tab);
    }

    void Refresh()
    {
        normalBadge.Count = QuestManager.GetNotificationCount();
        dailyBadge.Count = DailyQuestManager.GetNotificationCount();
        timer.StartCountdown(GameData.Current.GetNextDayStart(BackendService.Instance.ServerDateTime));
    }
}

/// <summary>Opens the daily tab, and glows in a lucky hour for quest experience.</summary>
public sealed class QuestButton : MenuButton
{
    public override int GetNotificationCount() => QuestManager.GetNotificationCount() + DailyQuestManager.GetNotificationCount();

    public override void Refresh()
    {
        base.Refresh();
        Button.Icon.Color =
            World.Screen.Painter.FindColor(LuckyHourManager.Instance.IsActive(LuckyHourType.QuestXP) ? "gold" : "textPrimary");
    }

    protected override void OnWake()
    {
        base.OnWake();
        Follow(Refresh, LuckyHourManager.Instance.LuckyHourStart, LuckyHourManager.Instance.LuckyHourEnd);
    }

    protected override void OnClicked()
    {
        var hasNotification = QuestManager.GetNotificationCount() > 0;
        QuestDialog.Show(QuestDialog.QuestTab.Daily).BeginVisit(hasNotification);
    }
}
