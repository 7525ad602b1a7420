namespace Quenvar.Lirra.Data;

/// <summary>A name for a computer opponent.</summary>
public sealed record GameDataAIName
{
    [JsonPropertyName("ai_name")] public string AIName { get; init; } = "";
    [JsonPropertyName("ai_group")] public string GroupName { get; init; } = "";
    [JsonPropertyName("gender")] public string Gender { get; init; } = Data.Gender.Male;
}

/// <summary>How well the computer plays for a player of a rank.</summary>
public sealed record GameDataAutoPlayAiPvpRank
{
    [JsonPropertyName("pvp_rank"), RowOf("pvp_ranks")] public int PvpRank { get; init; }
    [JsonPropertyName("ai_difficulty"), RowOf("ai_config")] public string AiDifficulty { get; init; } = "";
}

/// <summary>The experience at which an NPC reaches a level for the player.</summary>
public sealed record GameDataNpcLevel
{
    [JsonPropertyName("npc_level")] public long Level { get; init; }
    [JsonPropertyName("xp_required")] public long RequiredXp { get; init; }
}
