using Quenvar.Lirra.LootBoxes;
using Quenvar.Lirra.Quests;

namespace Quenvar.Lirra.Tutorial;

/// <summary>The first quest: unlock its box, skip the waiting time for free, and open it.</summary>
abstract class Quest1Sequence(TutorialCheckpoint checkpoint) : TutorialSequence(TutorialSetType.Quest1, checkpoint)
{
    /// <summary>Null once the quest is claimed.</summary>
    protected static QuestState? State => QuestManager.GetCombatTutorialQuest()?.GetQuestState();

    protected static IEnumerator OpenQuests(QuestDialog.QuestTab tab = QuestDialog.QuestTab.Normal) =>
        Open<QuestDialog>(() => QuestDialog.Show(tab));

    protected static Guide? ToQuestButton(BaseDialog top) => top switch
    {
        // The time that the box takes stands above both buttons.
        QuestDialog quests => Guide.To(quests.GetElementByQuestID(Config.CombatTutorialQuestID)?.GetActiveButton(), Vector2.UnitX),
        QuestConfirmationDialog question => Guide.To(question.ActionButton, Vector2.UnitX),
        _ => null,
    };
}

sealed class SequenceQuest1QuestButtonPress2() : Quest1Sequence(TutorialCheckpoint.QuestButtonPress)
{
    public override IEnumerator Play()
    {
        yield return ShowNote<MainMenuDialog>(
            "tutorial/quest-complete/claim-reward-title", "tutorial/quest-complete/claim-reward-message");
        yield return LeadTo<QuestDialog>(top => ToMenuButton<QuestButton>(top));
    }
}

sealed class SequenceStoryTellingBeforeUnlock() : Quest1Sequence(TutorialCheckpoint.QuestStoryRewardUnlock)
{
    public override IEnumerator Play()
    {
        yield return OpenQuests(QuestDialog.QuestTab.Daily);
        yield return Choose<QuestDialog>(quests => quests.GetNormalQuestTab(),
            guide => guide.Saying("tutorial/storytelling/story-daily-quests-screen"));
        yield return Tell<QuestDialog>("tutorial/storytelling/story-blacksmith-unlock-artifact-tutorial-dialog-start", canSkipStory: false);
    }
}

sealed class SequenceUnlockQuestReward() : Quest1Sequence(TutorialCheckpoint.QuestUnlockingReward)
{
    public override IEnumerator Play()
    {
        if (State != QuestState.Completed)
            yield break;
        yield return OpenQuests();
        yield return Lead(() => State != QuestState.Completed, ToQuestButton);
    }
}

sealed class SequenceClaimQuest() : Quest1Sequence(TutorialCheckpoint.QuestReceiveLootbox)
{
    public override TutorialCheckpoint SubCheckpoint => TutorialCheckpoint.XPRewardAnimation;

    public override IEnumerator Play()
    {
        if (State is null or QuestState.Active)
            yield break;
        yield return OpenQuests();
        yield return Lead(() => State == null, top => State == QuestState.Waiting
            ? ToQuestButton(top)?.Saying("tutorial/storytelling/story-blacksmith-unlocking-artifact") : ToQuestButton(top));
    }
}

/// <summary>Waits for the end of the experience dialog, which does not appear at a limit of experience.</summary>
sealed class SequenceQuest1XPReward() : Quest1Sequence(TutorialCheckpoint.XPRewardAnimation)
{
    public override IEnumerator Play() => WaitUntil(() => Ready is not (null or QuestClaimXPRewardDialog));
}

sealed class SequenceQuest1OpenLootBox() : Quest1Sequence(TutorialCheckpoint.QuestOpenLootbox)
{
    public override TutorialCheckpoint SubCheckpoint => TutorialCheckpoint.QuestReceiveReward;

    static PlayerLootBox[] Boxes => [.. CurrentPlayer.Data.LootBoxes.Where(box => box.LootBoxGameDataID == Config.TutorialQuestLootBoxID)];

    public override IEnumerator Play()
    {
        var count = Boxes.Length;
        if (count == 0)
            yield break;
        yield return Lead(() => Boxes.Length < count, top =>
        {
            if (top is MainMenuDialog or QuestDialog)
                LootBoxManager.DisplayReceivedLootBox(Boxes);
            return ToOpenButton(top);
        });
    }

    /// <summary>Without the shade, which would hide the box.</summary>
    public static Guide? ToOpenButton(BaseDialog top) =>
        top is ReceivedLootBoxDialog received ? new(received.OpenNowButton) { Shade = 0, Side = Vector2.UnitX } : null;
}

sealed class SequenceQuest1ReceiveRewardLootBox() : Quest1Sequence(TutorialCheckpoint.QuestReceiveReward)
{
    public override IEnumerator Play() => Lead(
        () => !IsOpen<LootBoxOpeningDialog>() && !IsOpen<LootBoxRewardDialog>(),
        top => top is LootBoxRewardDialog { IsInitialized: true } rewards
            ? new(rewards.DoneButton) { Shade = 0, AllowBackButton = true }
            : null);
}

sealed class SequenceStoryTellingAfterClaim() : Quest1Sequence(TutorialCheckpoint.QuestStoryRewardComplete)
{
    public override IEnumerator Play()
    {
        if (!IsOpen<QuestDialog>())
            yield break;
        yield return Lead(() => !IsOpen<QuestDialog>(), top => Guide.To((top as QuestDialog)?.GetBackButton()) is { } guide
            ? guide.Saying("tutorial/storytelling/story-blacksmith-finished-unlocking") with { AllowBackButton = true } : null);
    }
}
