using System.Text.Json;

namespace Quenvar.Lirra.Data;

/// <summary>A reply that grants something: the base of all that do.</summary>
public class RewardResponseData : ResponseData
{
    /// <summary>The player after the grant.</summary>
    [JsonPropertyName("user")] public LirraUser? User { get; init; }

    /// <summary>The granted items by the value of their <see cref="RewardType"/>, each as the player will own it.</summary>
    [JsonPropertyName("reward_object")] public Dictionary<string, JsonElement[]> RewardObjects { get; init; } = [];
    [JsonPropertyName("currency_duplicates")] public CurrencyDuplicatedModel[] ConvertedRewards { get; init; } = [];
    [JsonPropertyName("hard_currency_added")] public long HardCurrencyAdded { get; init; }
    [JsonPropertyName("soft_currency_added")] public long SoftCurrencyAdded { get; init; }
    [JsonPropertyName("overcharge_currency_added")] public long OverchargeCurrencyAdded { get; init; }
    [JsonPropertyName("energy_added")] public long CampaignEnergyAdded { get; init; }

    /// <summary>The granted currencies above zero, in the order in which they are shown.</summary>
    public IReadOnlyDictionary<CurrencyID, long> GetCurrencyRewardsDict() => new OrderedDictionary<CurrencyID, long>(new KeyValuePair<CurrencyID, long>[]
    {
        new(CurrencyID.HardCurrency, HardCurrencyAdded), new(CurrencyID.OverchargeCurrency, OverchargeCurrencyAdded),
        new(CurrencyID.SoftCurrency, SoftCurrencyAdded), new(CurrencyID.CampaignEnergy, CampaignEnergyAdded),
    }.Where(currency => currency.Value > 0));
}
