namespace Quenvar.Lirra.Server;

sealed partial class Account
{
    /// <summary>Fights of any kind won in a row.</summary>
    [JsonPropertyName("win_streak")] public int WinStreak { get; set; }
    [JsonPropertyName("ended_streaks")] public int EndedStreaks { get; set; }

    /// <summary>How long the current streak was when a streak quest was given, by the quest's database id.</summary>
    [JsonPropertyName("streak_before_quest")] public Dictionary<string, int> StreakBeforeQuest { get; init; } = [];

    /// <summary>The room of the last match that was found unreported at a sign-in.</summary>
    [JsonPropertyName("abandoned_room")] public string? AbandonedRoomID { get; set; }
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
                CountAbandonedMatch(player);
                Feature<QuestRules>().GiveFirst(player);
                Feature<AchievementRules>().GiveMissing(player);
                break;
            case MatchEnded match when Objectives.IsFight(match):
                CountStreak(player, match is { IsWin: true, HasLeft: false });
                break;
            case ClanLeft:
                Feature<QuestRules>().ReplaceClanQuests(player);
                break;
        }
        Feature<QuestRules>().Count(player, deed);
        Feature<DailyQuests>().Count(player, deed);
        Feature<AchievementRules>().Count(player, deed);
    }

    /// <summary>Closing the game in a lost fight must not save the streak.</summary>
    static void CountAbandonedMatch(Account player)
    {
        if (player.Match is not { IsStarted: true, Kind: MatchKind.Ranked or MatchKind.Tournament } match
            || match.RoomID == player.AbandonedRoomID)
            return;
        player.AbandonedRoomID = match.RoomID;
        CountStreak(player, isWin: false);
    }

    static void CountStreak(Account player, bool isWin)
    {
        if (isWin)
        {
            player.WinStreak++;
            return;
        }
        player.WinStreak = 0;
        player.EndedStreaks++;
        player.StreakBeforeQuest.Clear();
    }

    public override IEnumerable<string> CheckContent() =>
        from row in GameData.Quests.Concat(GameData.SponsorQuests).Select(quest => (quest.ID, Kind: quest.QuestTypeValue))
            .Concat(GameData.DailyQuests.Select(quest => (quest.ID, Kind: quest.QuestTypeValue)))
            .Concat(GameData.Achievements.Select(achievement => (ID: achievement.AchievementId, Kind: achievement.AchievementObjective)))
        where !Objectives.IsCounted(row.Kind)
        select $"{row.ID}: nothing counts \"{row.Kind}\"";
}
