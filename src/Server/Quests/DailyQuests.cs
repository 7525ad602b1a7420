/*
 * Draws the quests of a day, advances them with the player's deeds and pays out claims. BeginDay
 * replaces the whole list and raises HasUnsentDailyQuests. The flag falls at sign-in, when the
 * game asks for the list, or when Count pushes it. DeedCounter calls Count after it has updated
 * the win streak and before achievements are counted.
 */
namespace Quenvar.Lirra.Server;

sealed partial class Account
{
    /// <summary>Today's daily quests were drawn, and the game has not received them yet.</summary>
    [JsonPropertyName("has_unsent_daily_quests")] public bool HasUnsentDailyQuests { get; set; }
}

/// <summary>Draws each day's daily quests and counts them. What is unclaimed at the end of the day lapses.</summary>
sealed class DailyQuests : ServerFeature, IListener<PlayerSignedIn>
{
    const int QuestsPerDay = 4;

    public override void BeginDay(Account player)
    {
        // Separates the quest for completing the others from the rest: it skips both the draw and
        // the CanDo check. A lookup gives an empty sequence for a missing key, so either side may
        // have no rows.
        var isFixed = GameData.DailyQuests.ToLookup(row => row.QuestTypeValue == Objectives.CompleteDaily);
        GameDataDailyQuest[] possible = [.. isFixed[false].Where(row => player.CanDo(row, GameData))];
        Chance.Shuffle(possible);
        // The fixed quest goes behind the drawn ones, an order that Count depends on. Four drawn
        // quests take slots 1 to 4 and the fixed one slot 5; with only two possible, it takes slot
        // 3.
        player.Data.DailyQuests.Replace(possible.Take(QuestsPerDay).Concat(isFixed[true]).Select((row, index) => new PlayerDailyQuest
        {
            GameDataID = row.ID, Slot = index + 1, QuestObjectiveValue = row.QuestObjectiveValue, IsNew = true,
        }));
        player.HasUnsentDailyQuests = true;
    }

    /// <summary>
    /// Sign-in counts as delivery of the list, so later pushes carry progress alone until the next
    /// draw.
    /// </summary>
    public void On(Account player, PlayerSignedIn deed) => player.HasUnsentDailyQuests = false;

    /// <summary>In slot order, so that the last quest sees which of the others this deed has completed.</summary>
    public void Count(Account player, Deed deed)
    {
        var moved = new Dictionary<string, int>();
        foreach (var quest in player.Data.DailyQuests)
        {
            if (quest.GetGameData(GameData) is not { } row)
                continue;
            var progress = new Objectives(player, deed, GameData, row).AdvanceQuest(quest.QuestTypeProgress);
            if (progress > quest.QuestTypeProgress)
                moved[row.ID] = quest.QuestTypeProgress = progress;
        }
        // A list not yet delivered is pushed even if this deed moved nothing. Otherwise NewQuests
        // stays null and only the changed progress travels.
        if (moved.Count == 0 && !player.HasUnsentDailyQuests)
            return;
        Push(player, DailyQuestProgressionResponse.ActionName, new DailyQuestProgressionResponse
        {
            QuestProgressDict = moved, NewQuests = player.HasUnsentDailyQuests ? [.. player.Data.DailyQuests] : null,
        });
        player.HasUnsentDailyQuests = false;
    }
}

sealed class GetDailyQuestsAction : GameAction<GetDailyQuestRequest, GetDailyQuestResponse>
{
    protected override GetDailyQuestResponse Answer(GetDailyQuestRequest request, Account player)
    {
        // The answer holds the full list, so the next push need not repeat it.
        player.HasUnsentDailyQuests = false;
        return new() { User = player.Data.User, PlayerDailyQuests = [.. player.Data.DailyQuests] };
    }
}

sealed class ClaimDailyQuestAction : GameAction<ClaimDailyQuest, ClaimDailyQuestResponse>
{
    protected override ClaimDailyQuestResponse Answer(ClaimDailyQuest request, Account player)
    {
        // An unknown id, a claimed quest and an unfinished one get the same refusal.
        if (player.Data.DailyQuests.Find(request.GameDataID) is not { Claimed: false } quest || !quest.IsCompleted(GameData))
            throw new Refused(ErrorCode.BadRequest, "quest/refused/gone");
        quest.Claimed = true;
        return Grant(player, [quest.GetGameData(GameData)!.GetRewardData()], new ClaimDailyQuestResponse { UpdatedQuest = quest });
    }
}

sealed class MarkDailyQuestSeenAction : GameAction<MarkDailyQuestSeen>
{
    protected override void Execute(MarkDailyQuestSeen request, Account player) => request.Apply(player.Data);
}
