namespace Quenvar.Lirra.Data;

public sealed class GetDailyQuestRequest() : GameRequest<GetDailyQuestResponse>("get_daily_quests");

/// <summary>Carries the user too, whose daily limits have begun anew with the day.</summary>
public sealed class GetDailyQuestResponse : PlayerResponse
{
    [JsonPropertyName("daily_quests"), UpdatesPlayer(Replace = true)] public PlayerDailyQuest[] PlayerDailyQuests { get; init; } = [];
}

public sealed class ClaimDailyQuest(string gameDataID) : GameRequest<ClaimDailyQuestResponse>("claim_daily_quest")
{
    [Parameter("quest_game_data_id")] public string GameDataID => gameDataID;
}

public sealed class ClaimDailyQuestResponse : RewardResponseData
{
    [JsonPropertyName("updated_quest"), UpdatesPlayer] public PlayerDailyQuest? UpdatedQuest { get; init; }
}

public sealed class MarkDailyQuestSeen(string[] gameDataIDs) : GameRequest<NoData>("mark_daily_quest_seen"), IPlayerChange
{
    [Parameter("quest_game_data_ids")] public string[] GameDataIDs => gameDataIDs;

    public void Apply(PlayerData player)
    {
        foreach (var id in GameDataIDs)
            player.DailyQuests.Find(id)?.IsNew = false;
        player.DailyQuests.RaiseChanged();
    }
}

public sealed class DailyQuestProgressionResponse : ResponseData
{
    public const string ActionName = "DAILY_QUEST_PROGRESSION";

    /// <summary>The new progress, by the quests' game-data ids.</summary>
    [JsonPropertyName("quest_progress")] public Dictionary<string, int> QuestProgressDict { get; init; } = [];

    /// <summary>The set of a new day that the game has not seen yet, with this progress in it.</summary>
    [JsonPropertyName("new_daily_quests")] public PlayerDailyQuest[]? NewQuests { get; init; }
}
