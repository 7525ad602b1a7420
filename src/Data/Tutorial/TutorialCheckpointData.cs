namespace Quenvar.Lirra.Data;

/// <summary>A checkpoint of a tutorial set: where and when it begins.</summary>
public sealed record TutorialCheckpointData
{
    [JsonPropertyName("check_point")] public TutorialCheckpoint? Checkpoint { get; init; }
    [JsonPropertyName("tutorial_set")] public TutorialSetType? Set { get; init; }
    [JsonPropertyName("condition_a")] public TutorialCondition? ConditionA { get; init; }
    [JsonPropertyName("condition_b")] public TutorialCondition? ConditionB { get; init; }
    [JsonPropertyName("location")] public TutorialScreen? Screen { get; init; }
    [JsonPropertyName("priority")] public int? Priority { get; init; }
    [JsonPropertyName("ai_number"), RowOf("ai_equipment")] public int? AINumber { get; init; }
    [JsonPropertyName("is_active"), TrueByDefault] public bool IsActive { get; init; }

    /// <summary>The equipment that the first save gives; empty for none.</summary>
    [JsonPropertyName("gift_id"), RowOf(RowOfAttribute.Equipment)] public string GiftID { get; init; } = "";
    [JsonPropertyName("gift_amount")] public int GiftAmount { get; init; }
}
