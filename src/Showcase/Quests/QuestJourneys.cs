/*
 * Plays three scripted walks: ordinary quests, a sponsored quest, and a quest that is advanced by
 * a fight. Each Walk is an iterator, so the plain statements between its steps run only when the
 * next step is asked for. Prepare edits the server's account where a walk needs a special start,
 * and Until ties a walk to the game's state where a fixed pause would be a guess.
 */
using Quenvar.Lirra.LootBoxes;
using Quenvar.Lirra.Quests;
using Quenvar.Lirra.Server;

namespace Quenvar.Lirra.Showcase;

/// <summary>Both tabs: a daily claim, a reroll, a claim with its experience, and a box bought at once.</summary>
sealed class QuestJourney() : Journey("quests")
{
    protected override IEnumerable<Step> Walk()
    {
        yield return Press("QuestButton");
        yield return Opened<QuestDialog>();
        yield return Pause(.5);
        yield return Station("quests-daily");
        yield return Press("claimButton");
        yield return Opened<RewardDialog>();
        yield return Home();

        QuestDialog.Show(QuestDialog.QuestTab.Normal);
        yield return Opened<QuestDialog>();
        yield return Pause(.6);
        yield return Station("quests");
        yield return Press("rerollButton");
        yield return Press("YesButton");
        // The claim must not be pressed while the reroll is still under way, so this waits until
        // the profile no longer allows another.
        yield return Until(() => !CurrentPlayer.Profile.CanRerollQuest());
        yield return Press("claimButton");
        // One claim leads to two dialogs, first the experience and then the box received, and
        // Escape leaves the second.
        yield return Opened<QuestClaimXPRewardDialog>();
        yield return Station("quest-experience");
        yield return Opened<ReceivedLootBoxDialog>();
        yield return Press(Key.Escape);
        yield return Press("fastForwardButton");
        yield return Opened<QuestConfirmationDialog>();
        yield return Station("quest-fast-forward");
        yield return Press("ActionButton");
        // Ends only when no quest at all is waiting, so a second waiting quest would hold the walk
        // here.
        yield return Until(() => !QuestManager.HasQuestInState(QuestState.Waiting));
    }
}

/// <summary>From the sign-in at the sponsor's place to the claimed voucher.</summary>
sealed class SponsorJourney() : Journey("sponsor")
{
    /// <summary>No other quest may offer a claim.</summary>
    public override void Prepare(Account player) => player.Data.Quests[^1].UnlockedTime = null;

    protected override IEnumerable<Step> Walk()
    {
        QuestDialog.Show(QuestDialog.QuestTab.Normal);
        yield return Press("loginButton");
        yield return Press("chooseButton");
        yield return Opened<SponsorQuestSelectDialog>();
        yield return Pause(1);
        yield return Station("sponsor-choice");
        yield return Press("chooseButton");
        yield return Until(() => QuestManager.GetActiveSponsorQuest() != null);
        yield return Opened<QuestDialog>();
        yield return Pause(.5);
        yield return Station("sponsor-quest");
        // Reports four ranked wins straight to the server instead of fighting them. The claim
        // button looked for next belongs to the sponsor's quest, because Prepare keeps the others
        // from offering one.
        Server.Change(CurrentPlayer.Profile.PlayerId, player =>
        {
            for (var i = 0; i < 4; i++)
                Server.Features.Report(player, new MatchEnded(MatchKind.Ranked, BattleWinState.Win, new()));
        });
        yield return Find("claimButton");
        yield return Pause(1);
        yield return Station("sponsor-done");
        yield return Press("claimButton");
        yield return Opened<SponsorQuestInfoDialog>();
        yield return Station("sponsor-voucher");
    }
}

/// <summary>Go on a quest that needs the great weapon, the fight, and the banners after its result.</summary>
sealed class QuestFightJourney() : BattleJourney("quest-fight")
{
    /// <summary>
    /// Only the id changes, so a quest that QuestBelongings put here keeps its progress of 17. Walk
    /// reads the same index, and the two must stay in step.
    /// </summary>
    public override void Prepare(Account player) => player.Data.Quests[1].GameDataID = "Q-010";

    protected override IEnumerable<Step> Walk()
    {
        // The same object is read again after the fight, so its progress is copied first for the
        // comparison.
        var hits = QuestManager.Quests[1];
        var before = hits.QuestTypeProgress;
        QuestDialog.Show(QuestDialog.QuestTab.Normal);
        yield return Press("proceedButton");
        yield return RoundBegun();
        // The fight may go on only with the weapon the quest asks for, so the active preset is
        // checked before the AI takes over the player's own controller, with a fixed seed.
        yield return Until(() => CurrentPlayer.PresetManager.ActivePreset.WeaponType == WeaponType.GreatWeapon);
        BattleLoop.Instance.Gameplay.MyController.EnableAI(true, AIDifficulty.Hard.Value, seed: 1);
        yield return Result();
        // The progress must have arrived while no banner is showing yet. The banner is expected
        // only after the result is left, which the wait after Home confirms.
        yield return Until(() => hits.QuestTypeProgress > before && InGameNotificationManager.Instance.CurrentDisplayingItem == null);
        yield return Press("resultNextButton");
        yield return Home();
        yield return Until(() => InGameNotificationManager.Instance.CurrentDisplayingItem != null);
        yield return Pause(.9);
        yield return Station("quest-banner");
    }
}
