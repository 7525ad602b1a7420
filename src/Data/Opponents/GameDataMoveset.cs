namespace Quenvar.Lirra.Data;

/// <summary>A sequence of cards that a computer opponent plays when its condition holds.</summary>
public sealed record GameDataMoveset
{
    [JsonPropertyName("id")] public string ID { get; init; } = "";
    [JsonPropertyName("condition_type")] public TriggerCondition? Condition { get; init; }
    [JsonPropertyName("condition_value")] public string ConditionValue { get; init; } = "";

    /// <summary>Seconds until it may come again.</summary>
    [JsonPropertyName("cooldown"), DecimalText] public FP Cooldown { get; init; }

    /// <summary>The lowest value wins when several conditions hold.</summary>
    [JsonPropertyName("priority")] public int Priority { get; init; }
    [JsonPropertyName("defense_duration"), DecimalText] public FP DefenseDuration { get; init; }

    /// <summary>The cards in order; every one after the first is a combo step.</summary>
    [JsonPropertyName("cards"), CommaText, RowOf("cards")] public string[] Cards { get; init; } = [];
}
