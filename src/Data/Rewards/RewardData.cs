namespace Quenvar.Lirra.Data;

/// <summary>One promised reward: its kind, which one, and how many.</summary>
public sealed record RewardData(
    [property: JsonPropertyName("reward_type")] RewardType? Type,
    [property: JsonPropertyName("id")] string ID = "",
    [property: JsonPropertyName("amount")] int Amount = 1);
