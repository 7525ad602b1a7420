using Quenvar.Lirra.LuckyHours;

namespace Quenvar.Lirra.Quests;

/// <summary>The regular quests side by side, and the sponsor's place after them.</summary>
public sealed class NormalQuestPanel : Component
{
    const float DisplayElementDelay = .07f, RowWidth = 420, NarrowRowWidth = 336;

    [Element] SceneObject contentPanel = null!;
    [Element] SponsorQuestElement sponsorQuestElement = null!;
    QuestElement[] rows = [];

    public QuestElement? GetElementByQuestID(string questID) => rows.FirstOrDefault(row => row.PlayerQuest?.GameDataID == questID);

    protected override void OnWake()
    {
        rows = [.. contentPanel.GetAllInChildren<QuestElement>(includeInactive: true)];
        // The daily quests change at midnight, when the experience limit ends too.
        Follow(RefreshUI, QuestManager.Quests.Changed, CurrentPlayer.Data.UserDataChanged, DailyQuestManager.DailyQuests.Changed,
            LuckyHourManager.Instance.LuckyHourStart, LuckyHourManager.Instance.LuckyHourEnd);
        Follow(MarkSeen, QuestManager.Quests.Changed);
    }

    protected override void OnEnable()
    {
        RefreshUI();
        MarkSeen();
        foreach (var (index, row) in rows.Append<Component>(sponsorQuestElement).Where(row => row.Visible).Index())
            row.FadeIn(index * DisplayElementDelay);
    }

    void MarkSeen()
    {
        if (IsActive)
            QuestManager.MarkAllQuestAsSeen();
    }

    void RefreshUI()
    {
        sponsorQuestElement.Visible = SponsorQuestElement.IsEnabled;
        // By place, so that a row stays where it is while its quest is being replaced.
        foreach (var (place, row) in rows.Index())
        {
            row.Setup(QuestManager.RegularQuests.FirstOrDefault(quest => quest.QuestOrder == place));
            row.Rect.Width = sponsorQuestElement.Visible ? NarrowRowWidth : RowWidth;
        }
    }
}
