namespace Quenvar.Lirra.Quests;

/// <summary>The daily quests, one row each.</summary>
public sealed class DailyQuestPanel : Component
{
    const float DisplayElementDelay = .05f;

    [Element] VirtualList<PlayerDailyQuest> list = null!;

    protected override void OnWake() => Follow(Refresh, DailyQuestManager.DailyQuests.Changed);

    /// <summary>When the tab opens, and at midnight while it is open.</summary>
    public void CheckAndRefreshPlayerQuest()
    {
        if (IsActive)
            DailyQuestManager.Instance.RefreshPlayerDailyQuest(response => LirraDialogHelper.ShowResponseError(response));
    }

    protected override void OnEnable()
    {
        CheckAndRefreshPlayerQuest();
        Refresh();
        list.Update();
        foreach (var row in list.Rows)
            row.FadeIn(row.Index * DisplayElementDelay);
    }

    void Refresh()
    {
        list.Items = [.. DailyQuestManager.DailyQuests.Where(quest => quest.GetGameData() != null).OrderBy(quest => quest.Slot)];
        if (IsActive)
            DailyQuestManager.MarkAllQuestsSeen();
    }
}

/// <summary>A daily quest with its reward. Its button claims it, or leads to where it progresses.</summary>
public sealed class DailyQuestElement : ListRow<PlayerDailyQuest>
{
    const float ClaimedAlpha = .45f;

    [Element] Panel background = null!;
    [Element] SceneObject content = null!;
    [Element] SceneObject highlightTag = null!;
    [Element] RewardCell reward = null!;
    [Element] Label descriptionLabel = null!;
    [Element] QuestProgressBarController progress = null!;
    [Element] Button claimButton = null!;
    [Element] Button proceedButton = null!;
    [Element] SceneObject claimedMark = null!;

    protected override void OnWake()
    {
        claimButton.Clicked += () => this.Ask(new ClaimDailyQuest(Item.GameDataID), reply => RewardDialog.Show(reply));
        proceedButton.Clicked += () => QuestLocationManager.ProceedQuest(Item.GetGameData()!);
    }

    protected override void OnShown(PlayerDailyQuest quest)
    {
        var data = quest.GetGameData()!;
        var isHighlighted = data.IsHighlight && !quest.Claimed;
        background.Style = isHighlighted ? "rowFirst" : "row";
        highlightTag.SetActive(isHighlighted);
        content.GetOrAdd<CanvasGroup>().Alpha = quest.Claimed ? ClaimedAlpha : 1;
        reward.InitRewardItem(data.GetRewardData());
        descriptionLabel.Text = QuestDescriptionGenerator.GetDescriptionByGameData(data);
        progress.Show(quest, quest.QuestTypeProgress, data.QuestTypeAmount);
        proceedButton.Visible = !quest.IsCompleted() && QuestLocationManager.HasDestination(data);
        claimButton.Visible = !quest.Claimed && !proceedButton.Visible;
        claimButton.Interactable = quest.IsCompleted();
        claimedMark.SetActive(quest.Claimed);
    }
}
