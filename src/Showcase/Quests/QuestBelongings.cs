/*
 * Fills a made-up player's quests in two stages. FirstQuestClaimed swaps his only quest and adds
 * the regular ones from PastTutorial on. For a rich player QuestBelongings then clears that list,
 * adds four chosen quests, and sets progress on the daily quests and achievements he already
 * holds.
 */
using Quenvar.Lirra.Server;

namespace Quenvar.Lirra.Showcase;

/// <summary>The tutorial ends with the first quest claimed.</summary>
sealed class FirstQuestClaimed() : Belongings(Life.PastTutorial)
{
    public override void Give(Account player)
    {
        // Single throws unless the player holds exactly one quest, so belongings that run earlier
        // must leave it at that.
        Feature<QuestRules>().Replace(player, player.Data.Quests.Single());
        Feature<QuestRules>().GiveRegular(player);
    }
}

/// <summary>Quests in every state but "completed", daily quests half done, and achievements on their way.</summary>
sealed class QuestBelongings : Belongings
{
    public override void Give(Account player)
    {
        player.Data.Quests.Clear();
        Add("Q-006", progress: 1).IsNew = true;
        Add("Q-009", progress: 17);
        Add("Q-018", progress: 4).UnlockedTime = Now.AddMinutes(134);
        Add("Q-007", progress: 3).UnlockedTime = Now.AddMinutes(-5);

        // Zip stops at the shorter list, so a sixth daily quest would stay as it is. The cast
        // drops fractions: an amount of 5 at .3 gives 1. Which quest counts as claimed depends on
        // its slot, not on its share.
        foreach (var (daily, share) in player.Data.DailyQuests.Zip([1, .6f, .3f, 1, .5f]))
            (daily.QuestTypeProgress, daily.IsNew, daily.Claimed) =
                ((int)(daily.GetGameData(GameData)!.QuestTypeAmount * share), false, daily.Slot == 4);

        // The factor runs through 1, 4, 7, 3, 6, 2, 5 and then repeats, so a positive goal is
        // never reached. It is multiplied before the division by 8, which would otherwise lose
        // more to rounding.
        foreach (var (index, held) in player.Data.Achievements.Index())
            held.AchievementProgress = held.GetAchievementGameData(GameData)!.AchievementObjectiveValue * (index * 3 % 7 + 1) / 8;

        // Clears IsNew and returns the quest, so that a caller can set it again or add an unlock
        // time.
        PlayerQuest Add(string id, int progress)
        {
            var quest = Feature<QuestRules>().Give(player, GameData.GetGameDataQuestByID(id)!, player.Data.Quests.Count);
            (quest.QuestTypeProgress, quest.IsNew) = (progress, false);
            return quest;
        }
    }
}
