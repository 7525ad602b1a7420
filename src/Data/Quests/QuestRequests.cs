namespace Quenvar.Lirra.Data;

/// <summary>Takes the reward of a finished quest. Before its unlock time the server charges the fast-forward price.</summary>
public sealed class ClaimQuest(string questDbID) : GameRequest<ClaimQuestResponse>("claim_quest"), IPlayerChange
{
    [Parameter("quest_db_id")] public string QuestDbID => questDbID;

    public void Apply(PlayerData player) => player.Quests.Remove(QuestDbID);
}

public sealed class ClaimQuestResponse : PlayerResponse
{
    [JsonPropertyName("new_quest"), UpdatesPlayer] public PlayerQuest? NewQuest { get; init; }
    [JsonPropertyName("loot_box"), UpdatesPlayer] public PlayerLootBox? LootBoxReward { get; init; }
    [JsonPropertyName("unlock_background"), UpdatesPlayer] public PlayerBackground? UnlockBackground { get; init; }
}

/// <summary>Starts the timer of a finished quest's box.</summary>
public sealed class UnlockQuest(string questDbID) : GameRequest<UnlockQuestResponse>("unlock_reward")
{
    [Parameter("quest_db_id")] public string QuestDbID => questDbID;
}

public sealed class UnlockQuestResponse : PlayerResponse
{
    [JsonPropertyName("unlocked_quest"), UpdatesPlayer] public PlayerQuest UnlockedQuest { get; init; } = new();
}

/// <summary>Exchanges an unfinished quest for another.</summary>
public sealed class RerollQuest(string questDbID) : GameRequest<RerollQuestResponse>("reroll_quest"), IPlayerChange
{
    [Parameter("quest_db_id")] public string QuestDbID => questDbID;

    public void Apply(PlayerData player) => player.Quests.Remove(QuestDbID);
}

public sealed class RerollQuestResponse : PlayerResponse
{
    [JsonPropertyName("new_quest"), UpdatesPlayer] public PlayerQuest NewQuest { get; init; } = new();
}

public sealed class MarkAllQuestAsSeen(string[] questIDs) : GameRequest<NoData>("mark_quest_seen"), IPlayerChange
{
    [Parameter("quest_ids")] public string[] QuestIDs => questIDs;

    public void Apply(PlayerData player)
    {
        foreach (var id in QuestIDs)
            player.Quests.Find(id)?.IsNew = false;
        player.Quests.RaiseChanged();
    }
}

/// <summary>Pushed when the server adds a quest or replaces one by itself.</summary>
public sealed class NewQuestResponse : ResponseData
{
    public const string ActionName = "NEW_QUEST";

    [JsonPropertyName("quest_added")] public PlayerQuest NewQuest { get; init; } = new();
    [JsonPropertyName("quest_replaced")] public string QuestToReplaceDBId { get; init; } = "";
}

public sealed class QuestProgressionResponse : ResponseData
{
    public const string ActionName = "QUEST_PROGRESSION";

    /// <summary>The new progress, by the quests' database ids.</summary>
    [JsonPropertyName("quest_progress")] public Dictionary<string, int> QuestsInProgress { get; init; } = [];
}

/// <summary>Follows the progress event that completed a quest.</summary>
public sealed class QuestCompleteResponse : ResponseData
{
    public const string ActionName = "COMPLETED_QUEST";

    [JsonPropertyName("completed_quest")] public string CompletedQuestDBID { get; init; } = "";
}

/// <summary>The first regular quests, pushed with the claim of the combat tutorial's quest.</summary>
public sealed class TutorialFinishedQuestsResponse : ResponseData
{
    public const string ActionName = "TUTORIAL_FINISHED_QUESTS";

    [JsonPropertyName("quests")] public PlayerQuest[] NewQuests { get; init; } = [];
}
