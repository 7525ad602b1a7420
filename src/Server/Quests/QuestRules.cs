/*
 * Runs the life of the quests that end with a box. GiveFirst starts a player off, Count advances
 * quests with a deed, and Replace puts the next tutorial quest or a drawn one in the place of an
 * old one. Give makes the quest with its starting progress, and Draw chooses a regular row that
 * the player can do. A streak quest also has an entry in StreakBeforeQuest: Give writes it, Count
 * subtracts it, Account shifts it together with the streak, and Replace removes it.
 */
namespace Quenvar.Lirra.Server;

sealed partial class Account
{
    /// <summary>The game-data ids of the quests that left the player last; they are not drawn again at once.</summary>
    [JsonPropertyName("recent_quests")] public string[] RecentQuests { get; set; } = [];

    /// <summary>
    /// Sponsor quests share the list but are refused like unknown ids, which keeps claim, unlock
    /// and reroll away from them.
    /// </summary>
    public PlayerQuest GetRegularQuest(string questDbID) =>
        Data.Quests.Find(questDbID) is { IsSponsorQuest: false } quest
            ? quest : throw new Refused(ErrorCode.NotFound, "quest/refused/gone");

    /// <summary>Whether the player has the weapon, card, clan or level that a quest needs.</summary>
    public bool CanDo(BaseGameDataQuest quest, GameData data) =>
        (quest.GetRequiredWeapon() is not { } weapon || Data.HasWeapon(weapon, data))
        && (quest.QuestObjective != QuestObjective.FinalHit || Data.Cards.Has(quest.QuestObjectiveValue))
        && quest.QuestLocation switch
        {
            QuestLocation.Clan => Data.User.ClanID != "",
            QuestLocation.Campaign => data.CampaignEpisodeDataArray.Any(episode => episode.LevelRequired <= Data.User.Level),
            _ => true,
        };
}

/// <summary>Gives, counts and replaces the quests that end with a box.</summary>
sealed class QuestRules : ServerFeature
{
    const int MaxRecentQuests = 3;

    /// <summary>
    /// Weights relative to the levels that still have a quest to offer. If only Normal and Good do,
    /// Normal comes up 50 times in 80. A level used by a regular quest needs an entry here, or the
    /// lookup in Draw throws.
    /// </summary>
    static readonly Dictionary<QuestLevel, int> levelWeights = new()
    {
        [QuestLevel.Normal] = 50, [QuestLevel.Good] = 30, [QuestLevel.Amazing] = 15, [QuestLevel.Majestic] = 5,
    };

    public override void BeginDay(Account player)
    {
        player.Data.User.DailyXPGain = 0;
        player.Data.User.DailyXPGainResetTime = Tomorrow;
    }

    /// <summary>A claimed quest is always replaced, so only a player who never had one has none.</summary>
    public void GiveFirst(Account player)
    {
        if (player.Data.Quests.Count == 0)
            Give(player, GameData.GetGameDataTutorialQuestByOrder(0)!, order: 0);
    }

    public void Count(Account player, Deed deed)
    {
        var moved = new List<PlayerQuest>();
        foreach (var quest in player.Data.Quests)
        {
            if (quest.GetData(GameData) is not { } row)
                continue;
            // A quest without an entry gives 0. An entry below zero is from a streak that has
            // ended: given at 3 wins and ended at 5, it stands at -2, and raising it to 0 makes
            // the new streak count from its first win.
            var streakBefore = Math.Max(0, player.StreakBeforeQuest.GetValueOrDefault(quest.QuestDbID));
            var progress = new Objectives(player, deed, GameData, row, streakBefore).AdvanceQuest(quest.QuestTypeProgress);
            if (progress <= quest.QuestTypeProgress)
                continue;
            quest.QuestTypeProgress = progress;
            moved.Add(quest);
        }
        if (moved.Count == 0)
            return;
        // Progress goes out first, in one message for all moved quests, then one message for each
        // that is complete. Progress stops at the quest's amount, so a finished quest does not
        // move again and is not announced twice.
        var progressByID = moved.ToDictionary(quest => quest.QuestDbID, quest => quest.QuestTypeProgress);
        Push(player, QuestProgressionResponse.ActionName, new QuestProgressionResponse { QuestsInProgress = progressByID });
        foreach (var quest in moved.Where(quest => quest.IsCompleted(GameData)))
            Push(player, QuestCompleteResponse.ActionName, new QuestCompleteResponse { CompletedQuestDBID = quest.QuestDbID });
    }

    public void ReplaceClanQuests(Account player)
    {
        // Copied to an array, because Replace changes the list that is being read. Completed clan
        // quests stay and can still be claimed.
        var unfinished = player.Data.Quests.Where(quest => !quest.IsCompleted(GameData)).ToArray();
        foreach (var old in unfinished.Where(quest => quest.GetData(GameData)?.QuestLocation == QuestLocation.Clan))
        {
            var replacement = new NewQuestResponse { NewQuest = Replace(player, old), QuestToReplaceDBId = old.QuestDbID };
            Push(player, NewQuestResponse.ActionName, replacement);
        }
    }

    /// <summary>Puts the next tutorial quest in the place of a tutorial quest, and a drawn one in any other.</summary>
    public PlayerQuest Replace(Account player, PlayerQuest old)
    {
        player.Data.Quests.Remove(old);
        player.StreakBeforeQuest.Remove(old.QuestDbID);
        // Done before Draw, which leaves out recent ids; the old quest is no longer in the list
        // and could otherwise come straight back. With A, B, C stored and D leaving, B, C, D
        // remain.
        player.RecentQuests = [.. player.RecentQuests.TakeLast(MaxRecentQuests - 1), old.GameDataID];
        // A tutorial quest of order 4 is followed by the one of order 5. After the last, or for
        // any other quest, this is null and a draw decides.
        var following = old.GetData(GameData) is { QuestType: QuestType.Event } finished
            ? GameData.Quests.FirstOrDefault(row => row.QuestType == QuestType.Event && row.QuestOrder == finished.QuestOrder + 1)
            : null;
        return Give(player, following ?? Draw(player), old.QuestOrder);
    }

    /// <summary>Fills the places beside the first.</summary>
    public void GiveRegular(Account player)
    {
        // With a limit of 4 this fills places 1 to 3, as place 0 belongs to the tutorial quests.
        // Each quest is added before the next draw, so the same one is not drawn twice.
        PlayerQuest[] given =
            [.. Enumerable.Range(1, GameData.GameConfig.QuestSlotLimit - 1).Select(order => Give(player, Draw(player), order))];
        Push(player, TutorialFinishedQuestsResponse.ActionName, new TutorialFinishedQuestsResponse { NewQuests = given });
    }

    /// <summary>
    /// Starting progress comes from a null deed, so only what the account already shows counts: a
    /// quest for 10 cards starts at 7 for an owner of 7. Passing the current streak as already used
    /// makes a streak quest start at 0.
    /// </summary>
    public PlayerQuest Give(Account player, GameDataQuest row, int order)
    {
        var quest = new PlayerQuest
        {
            PlayerID = player.ID, QuestDbID = Guid.NewGuid().ToString("N"), GameDataID = row.ID, QuestOrder = order, CreateAt = Now,
            QuestObjectiveValue = row.QuestObjectiveValue, IsEventQuest = row.QuestType == QuestType.Event, IsNew = true,
            QuestTypeProgress = new Objectives(player, deed: null, GameData, row, streakBefore: player.WinStreak).AdvanceQuest(0),
        };
        // Remembers the wins to leave out. Given at a streak of 3, the quest stands at 2 after the
        // fifth win in a row.
        if (row.QuestTypeValue == Objectives.WinStreak)
            player.StreakBeforeQuest[quest.QuestDbID] = player.WinStreak;
        player.Data.Quests.Add(quest);
        return quest;
    }

    GameDataQuest Draw(Account player)
    {
        var excluded = player.Data.Quests.Select(quest => quest.GameDataID).Concat(player.RecentQuests).ToHashSet();
        var levels = GameData.Quests
            .Where(row => row.QuestType == QuestType.Regular && !excluded.Contains(row.ID) && player.CanDo(row, GameData))
            .GroupBy(row => row.QuestLevel).ToArray();
        // The level is drawn by weight and then a quest within it evenly, so many rows in a level
        // do not make that level more likely. At least one row must have passed the filter above.
        GameDataQuest[] level = [.. RandomUtils.WeightedRandom(levels, rows => levelWeights[rows.Key], Chance)!];
        return level[Chance.Next(level.Length)];
    }

    /// <summary>
    /// A quest's experience: multiplied by the lucky hour, cut to what is left of the day's limit, none at the level cap.
    /// </summary>
    public void GiveXP(Account player, GameDataQuest quest)
    {
        var user = player.Data.User;
        // With a limit of 1000 and 950 gained, 50 are left, so a reward of 40 doubled to 80 gives
        // 50. The sum is booked in DailyXPGain, which BeginDay sets back to 0.
        var left = user.Level >= GameData.MaxPlayerLevel ? 0 : Math.Max(0, GameData.GameConfig.QuestDailyXPLimit - user.DailyXPGain);
        var xp = Math.Min(quest.XPReward * GetLuckyMultiplier(LuckyHourType.QuestXP), left);
        user.DailyXPGain += xp;
        player.AddXP(xp, GameData);
    }
}
