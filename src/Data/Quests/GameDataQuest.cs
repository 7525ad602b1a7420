/*
 * Describes quests as immutable rows of game data, with the objective in a shared base and the
 * rewards in the two derived records. Players' quests hold only an id and their progress; they
 * look up the row here and compare that progress with QuestTypeAmount to tell whether they are
 * completed.
 */
namespace Quenvar.Lirra.Data;

/// <summary>The objective of a quest: what is counted, and the required amount.</summary>
public abstract record BaseGameDataQuest
{
    [JsonPropertyName("localization_desc"), Text] public string LocalizationDesc { get; init; } = "";
    /// <summary>
    /// This amount is text and belongs to the extra condition. Completion is measured against
    /// QuestTypeAmount instead.
    /// </summary>
    [JsonPropertyName("quest_objective_amount")] public string QuestObjectiveAmount { get; init; } = "";

    /// <summary>How often it must happen.</summary>
    [JsonPropertyName("quest_type_amount")] public int QuestTypeAmount { get; init; }

    /// <summary>What is counted.</summary>
    [JsonPropertyName("quest_type_value")] public string QuestTypeValue { get; init; } = "";
    [JsonPropertyName("quest_objective_value")] public string QuestObjectiveValue { get; init; } = "";
    /// <summary>
    /// Stays null when the JSON has no such property, which is a different value from
    /// QuestObjective.None, so code that looks for unconditional quests must allow for both.
    /// </summary>
    [JsonPropertyName("quest_objective")] public QuestObjective? QuestObjective { get; init; }
    [JsonPropertyName("quest_location")] public QuestLocation QuestLocation { get; init; }

    /// <summary>
    /// Reads the weapon out of QuestObjectiveValue, but only for a must_use objective, because
    /// under other objectives that text can mean something else. A must_not_use quest also gives
    /// null, so null does not mean that every weapon is allowed.
    /// </summary>
    public WeaponType? GetRequiredWeapon() => QuestObjective == QuestObjective.MustUse
        ? WeaponType.FromQuestObjectiveString(QuestObjectiveValue) : null;
}

/// <summary>A quest that ends with a box.</summary>
public sealed record GameDataQuest : BaseGameDataQuest
{
    /// <summary>
    /// PlayerQuest refers to this id through its GameDataID. Its QuestDbID is a separate
    /// identifier, which serves as the record's key.
    /// </summary>
    [JsonPropertyName("quest_id")] public string ID { get; init; } = "";
    [JsonPropertyName("localization_name"), Text] public string LocalizationName { get; init; } = "";
    [JsonPropertyName("quest_level")] public QuestLevel QuestLevel { get; init; }
    [JsonPropertyName("loot_box_id"), RowOf("loot_box")] public string LootBoxID { get; init; } = "";
    [JsonPropertyName("xp_reward")] public int XPReward { get; init; }
    [JsonPropertyName("type")] public QuestType QuestType { get; init; }
    [JsonPropertyName("quest_order")] public int QuestOrder { get; init; }
    [JsonPropertyName("quest_icon")] public QuestIcon QuestIcon { get; init; }

    /// <summary>Seconds until the box can be opened.</summary>
    [JsonPropertyName("delay_time")] public double RewardUnlockTime { get; init; }
}

/// <summary>A daily quest.</summary>
public sealed record GameDataDailyQuest : BaseGameDataQuest
{
    /// <summary>
    /// This id is also the key of a PlayerDailyQuest, so putting in a second record for the same
    /// quest updates the first.
    /// </summary>
    [JsonPropertyName("quest_id")] public string ID { get; init; } = "";
    [JsonPropertyName("localization_name"), Text] public string LocalizationName { get; init; } = "";
    [JsonPropertyName("reward_type"), RewardKind("reward_id", "reward_category")] public RewardType? RewardType { get; init; }
    [JsonPropertyName("reward_id")] public string RewardID { get; init; } = "";
    [JsonPropertyName("reward_category")] public RewardCategory? RewardCategory { get; init; }
    [JsonPropertyName("reward_amount")] public int RewardAmount { get; init; }
    [JsonPropertyName("is_highlight")] public bool IsHighlight { get; init; }

    /// <summary>
    /// RewardCategory is not passed on, so a caller that needs it must read it from the quest.
    /// RewardType may be null here.
    /// </summary>
    public RewardData GetRewardData() => new(RewardType, RewardID, RewardAmount);
}
