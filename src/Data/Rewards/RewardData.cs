namespace Quenvar.Lirra.Data;

/// <summary>One promised reward: its kind, which one, and how many.</summary>
public sealed record RewardData(
    [property: JsonPropertyName("reward_type")] RewardType? Type,
    [property: JsonPropertyName("id")] string ID = "",
    [property: JsonPropertyName("amount")] int Amount = 1);

/// <summary>Copies that a player could not hold, and what was paid for them.</summary>
public sealed record CurrencyDuplicatedModel
{
    [JsonPropertyName("reward_code")] public string RewardGameDataID { get; init; } = "";
    [JsonPropertyName("currency_amount")] public long CurrencyAmount { get; init; }
    [JsonPropertyName("amount_exceeded")] public int RewardAmountExceeded { get; init; }
    [JsonPropertyName("currency_id")] public CurrencyID? CurrencyID { get; init; }
}

/// <summary>Currencies of a grant, in the order in which they are shown.</summary>
public static class RewardHelper
{
    /// <summary>The amounts above zero.</summary>
    public static IReadOnlyDictionary<CurrencyID, long> GetCurrencyRewardsDict(long softCurrency, long hardCurrency, long overchargeCurrency, long campaignEnergy) =>
        new OrderedDictionary<CurrencyID, long>(new KeyValuePair<CurrencyID, long>[]
        {
            new(CurrencyID.HardCurrency, hardCurrency), new(CurrencyID.OverchargeCurrency, overchargeCurrency),
            new(CurrencyID.SoftCurrency, softCurrency), new(CurrencyID.CampaignEnergy, campaignEnergy),
        }.Where(currency => currency.Value > 0));
}
