/*
 * Answers a player's requests to claim, unlock or reroll a quest, and to mark quests as seen. The
 * first three find their quest through GetRegularQuest and check its state before they change it.
 * Claiming and rerolling leave the swap to QuestRules.Replace, while unlocking only sets the time
 * at which the wait ends.
 */
namespace Quenvar.Lirra.Server;

sealed class ClaimQuestAction : GameAction<ClaimQuest, ClaimQuestResponse>
{
    /// <summary>The free and the paid claim are one request, and the game's clock may be a little ahead.</summary>
    static readonly TimeSpan clockTolerance = TimeSpan.FromSeconds(5);

    protected override ClaimQuestResponse Answer(ClaimQuest request, Account player)
    {
        var quest = player.GetRegularQuest(request.QuestDbID);
        if (!quest.IsCompleted(GameData))
            throw new Refused(ErrorCode.BadRequest, "quest/refused/unfinished");
        var row = quest.GetData(GameData)!;
        var quests = Feature<QuestRules>();
        // The price is asked for a moment five seconds ahead, so a wait with 3 seconds left is
        // priced as over. Paying stands before the experience, the box and the swap, so a refusal
        // here gives none of them.
        player.Pay(CurrencyID.HardCurrency, quest.GetFastForwardPrice(GameData, Now + clockTolerance));

        quests.GiveXP(player, row);
        var box = Grant(player, [new(RewardType.LootBox, row.LootBoxID)], new RewardResponseData()).RewardObjects.OfType<PlayerLootBox>();
        var next = quests.Replace(player, quest);
        // Replace has already refilled this quest's own place; the combat tutorial quest also
        // opens the places beside it.
        if (quest.IsCombatTutorialQuest(GameData))
            quests.GiveRegular(player);
        // Comes after the swap, so this deed is counted on the new quest and no longer on the
        // claimed one.
        Report(player, new QuestClaimed(row.ID));
        return new()
        {
            User = player.Data.User, NewQuest = next, LootBoxReward = box.FirstOrDefault(),
            UnlockBackground = player.UnlockBackground(GameData),
        };
    }
}

sealed class UnlockQuestAction : GameAction<UnlockQuest, UnlockQuestResponse>
{
    protected override UnlockQuestResponse Answer(UnlockQuest request, Account player)
    {
        var quest = player.GetRegularQuest(request.QuestDbID);
        if (quest.GetQuestState(GameData, Now) != QuestState.Completed)
            throw new Refused(ErrorCode.BadRequest);
        // One wait at a time. The requested quest was just found Completed, so a Waiting one must
        // be another.
        if (player.Data.Quests.Any(other => other.GetQuestState(GameData, Now) == QuestState.Waiting))
            throw new Refused(ErrorCode.BadRequest, "quest/refused/one-at-a-time");
        // Holds the end of the wait and not its start: two hours begun at 10:00 give 12:00.
        quest.UnlockedTime = Now + quest.GetUnlockDuration(GameData, Now);
        return new() { UnlockedQuest = quest };
    }
}

sealed class RerollQuestAction : GameAction<RerollQuest, RerollQuestResponse>
{
    protected override RerollQuestResponse Answer(RerollQuest request, Account player)
    {
        var quest = player.GetRegularQuest(request.QuestDbID);
        var user = player.Data.User;
        if (!quest.IsRerollable(user, GameData, Now))
            throw new Refused(ErrorCode.BadRequest, "quest/quest-reroll-button/error-description");
        user.QuestRerollTimeStamp = Now;
        return new() { User = user, NewQuest = Feature<QuestRules>().Replace(player, quest) };
    }
}

sealed class MarkQuestSeenAction : GameAction<MarkAllQuestAsSeen>
{
    protected override void Execute(MarkAllQuestAsSeen request, Account player) => request.Apply(player.Data);
}
