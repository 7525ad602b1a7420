namespace Quenvar.Lirra.Quests;

/// <summary>Asks before a box is unlocked, or bought at once.</summary>
public sealed class QuestConfirmationDialog : LirraDialog
{
    [Element] Label titleText = null!;
    [Element] Label messageText = null!;
    [Element] QuestLootBoxInfoButton lootBoxButton = null!;
    [Element] QuestExpPanel expPanel = null!;
    [Element] Button closeButton = null!;

    [Element] public Button ActionButton { get; private set; } = null!;

    public static QuestConfirmationDialog Show(PlayerQuest quest, Action confirmed) =>
        DialogManager.Show<QuestConfirmationDialog>(dialog => dialog.Init(quest, confirmed));

    void Init(PlayerQuest quest, Action confirmed)
    {
        var data = quest.GetData()!;
        titleText.Text = "quest/confirmation/title".Format(data.LocalizationName.Get());
        lootBoxButton.SetLootBoxInfo(data.LootBoxID);
        expPanel.SetExp(data.XPReward);
        if (QuestManager.HasQuestInState(QuestState.Waiting))
        {
            var isThisOne = quest.GetQuestState() == QuestState.Waiting;
            messageText.Text = (isThisOne ? "quest/confirmation/claim-message" : "quest/confirmation/multi-unlock-message").Get();
            ActionButton.Symbol = "hardCurrency";
            ActionButton.Text = QuestManager.GetFastForwardUnlockTimePrice(quest).ToText();
        }
        else
            messageText.Text = QuestUIConfig.GetColoredTimeMessage("quest/confirmation/unlock-message", $"{quest.GetUnlockDuration():c}");
        closeButton.Clicked += OnBackButton;
        ActionButton.Clicked += () => CloseWithCallback(confirmed);
    }
}
