using Quenvar.Lirra.LootBoxes;
using Quenvar.Lirra.Ranks;

namespace Quenvar.Lirra.Quests;

/// <summary>
/// What the buttons of a quest start: the question, the request, and the dialogs that follow. The owner waits for the server.
/// </summary>
static class QuestFlows
{
    static LirraAnalyticsQuest Analytics => LirraAnalyticsQuest.Instance;

    /// <summary>Shows the experience, a new rank and the box, one after the other.</summary>
    /// <param name="redirect">Where the box's screens lead back to.</param>
    public static void Claim(Component owner, PlayerQuest quest, Action? redirect = null)
    {
        var before = CurrentPlayer.Profile;
        var isFastForward = !quest.IsClaimable();
        var rankBefore = before.GetPVPRank();
        owner.Ask(new ClaimQuest(quest.QuestDbID), reply =>
        {
            var after = CurrentPlayer.Profile;
            var xp = after.XP - before.XP;
            var cost = before.HardCurrency - after.HardCurrency;
            if (cost > 0)
                InterfaceSounds.Play("SpendHardCurrency");
            if (isFastForward)
                Analytics.LogQuestLootBoxFastForward(quest, (int)cost);
            Analytics.LogQuestActivated(reply.NewQuest!);
            Analytics.LogLootBoxClaim(quest, xp, reply.LootBoxReward);
            LirraAnalytics.Instance.LogLevelUp("QuestClaimXP");
            ShowXP(xp, rankBefore, () =>
            {
                if (Check.That(reply.LootBoxReward != null, "Reward LootBox cannot be null"))
                    LootBoxManager.DisplayReceivedLootBox(reply.LootBoxReward!, redirect);
            });
        }, explain: ExplainFailure);
    }

    /// <summary>Without experience, at the daily limit or the level cap, the next step comes at once.</summary>
    public static void ShowXP(long xp, PVPRank? rankBefore, Action next)
    {
        if (xp == 0)
            next();
        else
            DialogManager.Show<QuestClaimXPRewardDialog>(dialog => dialog.Init(xp, isFromQuest: true)).Finished += ShowRank;

        void ShowRank()
        {
            if (rankBefore != null && CurrentPlayer.Profile.GetPVPRank() is { } rank && rank.Rank > rankBefore.Rank)
                DialogManager.Show<RankProgressDialog>(dialog => dialog.Init(rankBefore, rank, useUIBackground: true))
                    .Finished += next;
            else
                next();
        }
    }

    /// <summary>Starts the timer after a question. While another box is opening, the answer buys this one at once.</summary>
    public static void Unlock(Component owner, PlayerQuest quest) => QuestConfirmationDialog.Show(quest, () =>
    {
        if (QuestManager.HasQuestInState(QuestState.Waiting))
            Buy(owner, quest);
        else
            owner.Ask(new UnlockQuest(quest.QuestDbID), _ =>
            {
                InterfaceSounds.Play("QuestUnlock");
                Analytics.LogQuestLootBoxUnlock(quest);
            }, explain: ExplainFailure);
    });

    public static void FastForward(Component owner, PlayerQuest quest)
    {
        if (quest.IsCombatTutorialQuest(GameData.Current))
            Claim(owner, quest);
        else
            QuestConfirmationDialog.Show(quest, () => Buy(owner, quest));
    }

    static void Buy(Component owner, PlayerQuest quest)
    {
        var price = QuestManager.GetFastForwardUnlockTimePrice(quest);
        if (LirraDialogHelper.CheckCurrency(Price.Hard(price), PurchaseType.QuestFastForward, quest.GameDataID))
            Claim(owner, quest);
    }

    public static void Reroll(Component owner, PlayerQuest quest) => LirraDialogHelper.ShowConfirmation(
        "quest/quest-reroll-dialog/confirmation-title".Get(),
        "quest/quest-reroll-dialog/confirmation-possible-message".Format(GameData.Current.GameConfigLive.RerollCoolDown), isYes =>
        {
            if (isYes)
                owner.Ask(new RerollQuest(quest.QuestDbID), reply =>
                {
                    Analytics.LogQuestActivated(reply.NewQuest);
                    Analytics.LogQuestReroll(reply.NewQuest, quest);
                }, explain: _ => LirraDialogHelper.Explain(
                    "quest/quest-reroll-button/error-title", "quest/quest-reroll-button/error-description"));
        });

    static bool ExplainFailure(Response response) =>
        LirraDialogHelper.Explain("common/misc/error", "quest/quest-main-button/popup/error-message");
}
