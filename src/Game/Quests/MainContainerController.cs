namespace Quenvar.Lirra.Quests;

/// <summary>A wide place for one quest: either the quest, or the time until the next one is found. Only the gallery shows it.</summary>
public sealed class MainContainerController : Component
{
    [Element] SceneObject activeQuestContainer = null!;
    [Element] SceneObject inactiveQuestContainer = null!;
    [Element] Image backgroundImage = null!;
    [Element] Label titleText = null!;
    [Element] Label descriptionText = null!;
    [Element] QuestExpPanel expPanel = null!;
    [Element] Label waitingText = null!;
    [Element] Label searchingTimeText = null!;
    [Element] ProgressBar searchingTimeSlider = null!;

    /// <summary>Only visible where the wait can be shortened.</summary>
    [Element] public Button ReduceWaitingTime { get; private set; } = null!;

    public void ShowQuest(GameDataQuest quest)
    {
        DisplayQuestContainer(true);
        backgroundImage.Sprite = GameData.Current.GetGameDataLootBoxByID(quest.LootBoxID)?.GetIconPath(isMale: true) ?? "";
        titleText.Text = quest.LocalizationName.Get();
        descriptionText.Text = QuestDescriptionGenerator.GetDescriptionByGameData(quest);
        expPanel.SetExp(quest.XPReward);
    }

    /// <param name="progress">From 0 to 1.</param>
    public void ShowSearch(string text, float progress, TimeSpan timeLeft, bool displayOnlySecond = false)
    {
        DisplayQuestContainer(false);
        waitingText.Text = text;
        searchingTimeSlider.Value = progress;
        searchingTimeText.Text = displayOnlySecond
            ? TimeFormat.Format(timeLeft, TimeFormat.Component.Second) : TimeFormat.Format(timeLeft, smallest: TimeFormat.Component.Minute);
    }

    void DisplayQuestContainer(bool display)
    {
        activeQuestContainer.SetActive(display);
        inactiveQuestContainer.SetActive(!display);
    }
}
