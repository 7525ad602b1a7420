namespace Quenvar.Lirra.Server;

sealed partial class Account
{
    /// <summary>Fights of any kind won in a row.</summary>
    [JsonPropertyName("win_streak")] public int WinStreak { get; set; }
    [JsonPropertyName("ended_streaks")] public int EndedStreaks { get; set; }

    /// <summary>How long the streak before the current one was.</summary>
    [JsonPropertyName("last_streak")] public int LastStreak { get; set; }

    /// <summary>
    /// How long the current streak was when a streak quest was given, by the quest's database id. Below zero for one of an earlier streak.
    /// </summary>
    [JsonPropertyName("streak_before_quest")] public Dictionary<string, int> StreakBeforeQuest { get; init; } = [];

    public void EndStreak()
    {
        LastStreak = WinStreak;
        EndedStreaks++;
        MoveStreak(-WinStreak);
    }

    /// <summary>Takes back the last <see cref="EndStreak"/>: both streaks become one.</summary>
    public void ResumeStreak()
    {
        EndedStreaks--;
        MoveStreak(LastStreak);
    }

    void MoveStreak(int wins)
    {
        WinStreak += wins;
        foreach (var quest in StreakBeforeQuest.Keys.ToArray())
            StreakBeforeQuest[quest] += wins;
    }
}

/// <summary>Updates quests, daily quests and achievements after each deed.</summary>
sealed class DeedCounter : ServerFeature, IListener<Deed>
{
    public void On(Account player, Deed deed)
    {
        switch (deed)
        {
            case PlayerRegistered or PlayerSignedOut or MailReceived:
                return;
            case PlayerSignedIn:
                Feature<QuestRules>().GiveFirst(player);
                Feature<AchievementRules>().GiveMissing(player);
                break;
            case MatchEnded match when Objectives.IsFight(match):
                if (match is { IsWin: true, HasLeft: false })
                    player.WinStreak++;
                else if (!match.Result.IsSpared)
                    player.EndStreak();
                break;
            case ClanLeft:
                Feature<QuestRules>().ReplaceClanQuests(player);
                break;
        }
        Feature<QuestRules>().Count(player, deed);
        Feature<DailyQuests>().Count(player, deed);
        Feature<AchievementRules>().Count(player, deed);
    }

    public override IEnumerable<string> CheckContent() =>
        from row in GameData.Quests.Concat(GameData.SponsorQuests).Select(quest => (quest.ID, Kind: quest.QuestTypeValue))
            .Concat(GameData.DailyQuests.Select(quest => (quest.ID, Kind: quest.QuestTypeValue)))
            .Concat(GameData.Achievements.Select(achievement => (ID: achievement.AchievementId, Kind: achievement.AchievementObjective)))
        where !Objectives.IsCounted(row.Kind)
        select $"{row.ID}: nothing counts \"{row.Kind}\"";
}
