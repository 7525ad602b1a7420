namespace Quenvar.Lirra.Quests;

/// <summary>One regular quest: its objective and progress while it runs, then its box with the timer.</summary>
public sealed class QuestElement : Component
{
    const float Height = 724, ReadyHeight = 764;

    [Element] Panel background = null!;
    [Element] QuestExpPanel expPanel = null!;
    [Element] SceneObject newTag = null!;
    [Element] Label title = null!;
    [Element] QuestElementVfxController vfxController = null!;

    [Element] SceneObject progressPanel = null!;
    [Element] Icon questIcon = null!;
    [Element] Label description = null!;
    [Element] QuestProgressBarController progress = null!;
    [Element] Button rerollButton = null!;
    [Element] Button proceedButton = null!;

    [Element] SceneObject unlockPanel = null!;
    [Element] QuestLootBoxInfoButton lootBoxButton = null!;
    [Element] Button infoButton = null!;
    [Element] Label detailText = null!;
    [Element] SceneObject timerPanel = null!;
    [Element] Label timerText = null!;
    [Element] ProgressBar timerBar = null!;
    [Element] Button unlockButton = null!;
    [Element] Button fastForwardButton = null!;
    [Element] Button claimButton = null!;
    CountdownTimer timer = null!;

    public PlayerQuest? PlayerQuest { get; private set; }

    /// <summary>The button for the quest's next step.</summary>
    public Button GetActiveButton() => PlayerQuest!.GetQuestState() switch
    {
        QuestState.Active => proceedButton,
        QuestState.Completed => unlockButton,
        QuestState.Waiting => fastForwardButton,
        _ => claimButton,
    };

    /// <summary>Without a quest the row is hidden.</summary>
    public void Setup(PlayerQuest? quest)
    {
        var isAnother = quest != PlayerQuest;
        PlayerQuest = quest;
        Visible = quest?.GetData() != null;
        if (!Visible)
            return;
        // The tag stays although the server clears the quest's mark as soon as the row is seen.
        if (isAnother)
            newTag.SetActive(quest!.IsNew);
        RefreshUI();
        if (isAnother && IsActive)
            this.FadeIn();
    }

    protected override void OnWake()
    {
        timer = Object.Add<CountdownTimer>();
        timer.TimeUpdated += _ => ShowRemainingTime();
        proceedButton.Clicked += () => QuestLocationManager.ProceedQuest(PlayerQuest!.GetData()!);
        rerollButton.Clicked += () => QuestFlows.Reroll(this, PlayerQuest!);
        unlockButton.Clicked += () => QuestFlows.Unlock(this, PlayerQuest!);
        fastForwardButton.Clicked += () => QuestFlows.FastForward(this, PlayerQuest!);
        claimButton.Clicked += () => QuestFlows.Claim(this, PlayerQuest!);
        infoButton.Clicked += lootBoxButton.ShowInfo;
    }

    void RefreshUI()
    {
        var quest = PlayerQuest!;
        var data = quest.GetData()!;
        var state = quest.GetQuestState();
        background.Style = state == QuestState.Unlocked ? "questReady" : "sheetPennant";
        Rect.Height = state == QuestState.Unlocked ? ReadyHeight : Height;
        expPanel.SetExp(data.XPReward);
        vfxController.SetVfxByQuestState(state, data.QuestLevel);
        progressPanel.SetActive(state == QuestState.Active);
        unlockPanel.SetActive(state != QuestState.Active);
        timer.Stop();
        if (state == QuestState.Active)
            ShowProgress(quest, data);
        else
            ShowBox(quest, data, state);
    }

    void ShowProgress(PlayerQuest quest, GameDataQuest data)
    {
        title.Text = data.LocalizationName.Get();
        description.Text = QuestDescriptionGenerator.GetDescriptionByGameData(data);
        questIcon.Symbol = QuestUIConfig.GetSymbol(data);
        questIcon.Color = QuestUIConfig.GetColor(data.QuestLevel);
        progress.Show(quest, quest.QuestTypeProgress, data.QuestTypeAmount);
        rerollButton.Visible = quest.IsRerollable();
        proceedButton.Visible = QuestLocationManager.HasDestination(data);
    }

    void ShowBox(PlayerQuest quest, GameDataQuest data, QuestState state)
    {
        var isWaiting = state == QuestState.Waiting;
        var isOpen = state == QuestState.Unlocked;
        newTag.SetActive(false);
        title.Text = (isWaiting ? "quest/element/unlock-artifact"
            : isOpen ? "quest/element/unlock-completed" : "quest/element/quest-completed").Get();
        detailText.Text = isOpen ? "quest/element/artifact-available".Get()
            : QuestUIConfig.GetColoredTimeMessage("quest/element/button/unlock-time", quest.GetUnlockDuration().ToText());
        detailText.Visible = !isWaiting;
        timerPanel.SetActive(isWaiting);
        lootBoxButton.SetLootBoxInfo(data.LootBoxID);
        unlockButton.Visible = state == QuestState.Completed;
        fastForwardButton.Visible = isWaiting;
        claimButton.Visible = isOpen;
        (timerBar.Style, timerBar.Value) = isOpen ? ("progressReady", 1) : ("progress", 0);
        if (!isWaiting)
            return;
        timer.StartCountdown(quest.UnlockedTime!.Value);
        ShowRemainingTime();
    }

    void ShowRemainingTime()
    {
        var left = PlayerQuest!.GetUnlockRemainingTime();
        var price = QuestManager.GetFastForwardUnlockTimePrice(PlayerQuest!);
        timerText.Text = left.ToText();
        timerBar.Value = 1 - (float)(left / PlayerQuest!.GetTotalUnlockTime());
        fastForwardButton.Text = price > 0 ? price.ToText() : "tutorial/free-gacha/free".Get();
    }
}
