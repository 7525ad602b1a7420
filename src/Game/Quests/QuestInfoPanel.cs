namespace Quenvar.Lirra.Quests;

/// <summary>Shows the state of the quest boxes in the main menu. A click claims an unlocked one, or opens the regular quests.</summary>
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
        PlayerQuest[] quests = [.. QuestManager.RegularQuests];
        showingQuest = FindQuestWithBox(quests);
        var state = showingQuest?.GetQuestState();
        headerText.Text = state switch
        {
            QuestState.Unlocked => "mainmenu/dialog/quest-artifact-claim-now".Get(),
            QuestState.Waiting => "mainmenu/dialog/quest-artifact-unlocking".Get(),
            QuestState.Completed => "mainmenu/dialog/quest-artifact-unlock-available".Get(),
            _ => quests.Length == 1
                ? "mainmenu/dialog/quest-artifact-one-open".Get() : "mainmenu/dialog/quest-artifact-none-complete".Format(quests.Length),
        };
        detailText.Text = (showingQuest ?? quests.MaxBy(quest => quest.GetProgress()))?.GetData()?.LocalizationName.Get() ?? "";
        if (state == QuestState.Waiting)
            timer.StartCountdown(showingQuest!.UnlockedTime!.Value);
        questInfoTrigger.Style = state == QuestState.Unlocked ? "questInfoReady" : "questInfo";
        claimMarker.SetActive(state == QuestState.Unlocked);
        rewardImage.Visible = showingQuest != null;
        questIcon.Visible = showingQuest == null;
        if (showingQuest?.GetData() is { } data)
            rewardImage.Sprite = GameData.Current.GetGameDataLootBoxByID(data.LootBoxID)?.GetIconPath(isMale: true) ?? "";
    }

    /// <summary>The box that is open or opens next, else one that can be unlocked.</summary>
    static PlayerQuest? FindQuestWithBox(PlayerQuest[] quests) =>
        quests.Where(quest => quest.GetQuestState() is QuestState.Waiting or QuestState.Unlocked)
            .MinBy(quest => quest.GetUnlockRemainingTime())
        ?? quests.FirstOrDefault(quest => quest.IsCompleted());

    void OnClicked()
    {
        if (showingQuest?.IsClaimable() == true)
            QuestFlows.Claim(this, showingQuest, OpenQuestDialog);
        else
            OpenQuestDialog();
    }

    static void OpenQuestDialog() => QuestDialog.Show(QuestDialog.QuestTab.Normal);
}
