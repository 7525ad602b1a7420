namespace Quenvar.Lirra.Data;

/// <summary>One promised reward: its kind, which one, and how many.</summary>
public sealed record RewardData(
    [property: JsonPropertyName("reward_type")] RewardType? Type,
    [property: JsonPropertyName("id")] string ID = "",
    [property: JsonPropertyName("amount")] int Amount = 1)
{
    /// <summary>For a box without an id: <see cref="GameData"/> chooses it by the player's rank.</summary>
    [JsonPropertyName("category"), JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public LootBoxCategory? Category { get; init; }

    public static RewardData Of(CurrencyID currency, long amount) =>
        new(RewardType.Members!.First(type => type.Currency == currency), Amount: (int)amount);
}

/// <summary>Copies that a player could not hold, and what was paid for them.</summary>
public sealed record CurrencyDuplicatedModel
{
    [JsonPropertyName("reward_code")] public string RewardGameDataID { get; init; } = "";
    [JsonPropertyName("currency_amount")] public long CurrencyAmount { get; init; }
    [JsonPropertyName("amount_exceeded")] public int RewardAmountExceeded { get; init; }
    [JsonPropertyName("currency_id")] public CurrencyID? CurrencyID { get; init; }
}
