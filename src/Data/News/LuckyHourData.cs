namespace Quenvar.Lirra.Data;

/// <summary>What a lucky hour improves.</summary>
public sealed class LuckyHourType : QVStringEnum<LuckyHourType>
{
    public static readonly LuckyHourType QuestXP = new("quest_xp", "quest-xp");
    public static readonly LuckyHourType BattleSoftCurrency = new("battle_sc", "battle-sc");
    public static readonly LuckyHourType NPCXP = new("npc_xp", "npc-xp");
    public static readonly LuckyHourType ReduceQuestTime = new("reduce_quest_time", "reduce-quest-time");
    public static readonly LuckyHourType NPCLootBoxGain = new("npc_loot_box_gain", "npc-loot-box");

    readonly string key;

    LuckyHourType(string value, string key) : base(value) => this.key = key;

    [Text] public string IconLocalizationKey => $"lucky-hour/mainmenu-icon/{key}";
    [Text] public string TitleLocalizationKey => $"lucky-hour/info-popup/{key}-title";
    [Text] public string MessageLocalizationKey => $"lucky-hour/info-popup/{key}-message";
}

/// <summary>A time span in which rewards or speeds of one type are multiplied.</summary>
public sealed record LuckyHourData
{
    [JsonPropertyName("event_id")] public string EventID { get; init; } = "";
    [JsonPropertyName("lucky_hour_type")] public LuckyHourType? LuckyHourType { get; init; }
    [JsonPropertyName("lucky_hour_multiplier")] public int Multiplier { get; init; }

    /// <summary>The NPC that the hour is for, if its type concerns NPCs.</summary>
    [JsonPropertyName("lucky_hour_param")] public string SpecialParam { get; init; } = "";
    [JsonPropertyName("start_date"), EventStart] public DateTime StartDate { get; init; }
    [JsonPropertyName("end_date"), EventEnd] public DateTime EndDate { get; init; }
    [JsonPropertyName("is_active"), TrueByDefault] public bool IsActive { get; init; }
    [JsonPropertyName("is_shown")] public bool IsShown { get; init; }

    /// <summary>Whether the hour applies to this NPC.</summary>
    public bool IsNPCMatched(NPC npc) => SpecialParam == NPC.All.Value || SpecialParam == npc.Value;
}
