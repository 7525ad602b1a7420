namespace Quenvar.Lirra.Quests;

/// <summary>
/// The main menu's view of the quests: a box that is open or opens next, else the number of quests in play. A click claims the open
/// box, or leads to the regular quests.
/// </summary>
public sealed class QuestInfoPanel : Component
{
    [Element] Button questInfoTrigger = null!;
    [Element] Image rewardImage = null!;
    [Element] Icon questIcon = null!;
    [Element] Label headerText = null!;
    [Element] Label detailText = null!;
    [Element] SceneObject claimMarker = null!;
    CountdownTimer timer = null!;
    PlayerQuest? showingQuest;

    protected override void OnWake()
    {
        timer = Object.Add<CountdownTimer>();
        timer.TimeUpdated += left => detailText.Text = TimeFormat.Format(left);
        questInfoTrigger.Clicked += OnClicked;
        Follow(RefreshUI, QuestManager.Quests.Changed, CurrentPlayer.Data.UserDataChanged);
        RefreshUI();
    }

    void RefreshUI()
    {
        timer.Stop();
        var quests = QuestManager.RegularQuests.ToLookup(quest => quest.GetQuestState());
        showingQuest = quests[QuestState.Waiting].Concat(quests[QuestState.Unlocked]).MinBy(quest => quest.GetUnlockRemainingTime());
        var state = showingQuest?.GetQuestState();
        headerText.Text = state switch
        {
            QuestState.Unlocked => "mainmenu/dialog/quest-artifact-claim-now".Get(),
            QuestState.Waiting => "mainmenu/dialog/quest-artifact-unlocking".Get(),
            _ => quests[QuestState.Active].Count() switch
            {
                0 when quests.Contains(QuestState.Completed) => "tutorial/quest-complete/claim-reward-title".Get(),
                0 => "mainmenu/dialog/quest-artifact-empty".Get(),
                1 => "mainmenu/dialog/quest-artifact-one-open".Get(),
                var count => "mainmenu/dialog/quest-artifact-none-complete".Format(count),
            },
        };
        var named = showingQuest ?? quests[QuestState.Active].MaxBy(quest => quest.GetProgress())
            ?? quests[QuestState.Completed].FirstOrDefault();
        detailText.Text = named?.GetData()?.LocalizationName.Get() ?? "";
        detailText.Visible = named != null;
        if (state == QuestState.Waiting)
            timer.StartCountdown(showingQuest!.UnlockedTime!.Value);
        questInfoTrigger.Style = state == QuestState.Unlocked ? "questInfoReady" : "questInfo";
        claimMarker.SetActive(state == QuestState.Unlocked);
        rewardImage.Visible = showingQuest != null;
        questIcon.Visible = showingQuest == null;
        if (showingQuest?.GetData() is { } data)
            rewardImage.Sprite = GameData.Current.GetGameDataLootBoxByID(data.LootBoxID)?.GetIconPath(isMale: true) ?? "";
    }

    void OnClicked()
    {
        if (showingQuest?.IsClaimable() == true)
            QuestFlows.Claim(this, showingQuest, OpenQuestDialog);
        else
            OpenQuestDialog();
    }

    static void OpenQuestDialog() => QuestDialog.Show(QuestDialog.QuestTab.Normal);
}
