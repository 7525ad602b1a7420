using System.Text.Json;

namespace Quenvar.Lirra.Data;

/// <summary>A reply that grants something: the base of all that do.</summary>
public class RewardResponseData : PlayerResponse
{
    /// <summary>The granted items, each as the player owns it now.</summary>
    [JsonPropertyName("reward_object"), JsonConverter(typeof(GrantedItemsConverter))]
    public List<IRewardable> RewardObjects { get; init; } = [];
    [JsonPropertyName("currency_duplicates")] public List<CurrencyDuplicatedModel> ConvertedRewards { get; init; } = [];
    [JsonPropertyName("hard_currency_added")] public long HardCurrencyAdded { get; set; }
    [JsonPropertyName("soft_currency_added")] public long SoftCurrencyAdded { get; set; }
    [JsonPropertyName("overcharge_currency_added")] public long OverchargeCurrencyAdded { get; set; }
    [JsonPropertyName("energy_added")] public long CampaignEnergyAdded { get; set; }

    /// <summary>
    /// The granted currencies above zero, in the order in which they are shown. They include what was paid for cosmetics that the
    /// player owned already; surplus cards show theirs themselves.
    /// </summary>
    public IReadOnlyDictionary<CurrencyID, long> GetCurrencyRewardsDict()
    {
        var cosmetics = RewardObjects.OfType<BasePlayerCosmetic>().Select(cosmetic => cosmetic.CosmeticID).ToHashSet();
        var paid = ConvertedRewards.Where(entry => cosmetics.Contains(entry.RewardGameDataID)).Sum(entry => entry.CurrencyAmount);
        return new OrderedDictionary<CurrencyID, long>(new KeyValuePair<CurrencyID, long>[]
        {
            new(CurrencyID.HardCurrency, HardCurrencyAdded), new(CurrencyID.OverchargeCurrency, OverchargeCurrencyAdded),
            new(CurrencyID.SoftCurrency, SoftCurrencyAdded + paid), new(CurrencyID.CampaignEnergy, CampaignEnergyAdded),
        }.Where(currency => currency.Value > 0));
    }

    public void AddCurrency(CurrencyID currency, long amount)
    {
        if (currency == CurrencyID.HardCurrency)
            HardCurrencyAdded += amount;
        else if (currency == CurrencyID.SoftCurrency)
            SoftCurrencyAdded += amount;
        else if (currency == CurrencyID.OverchargeCurrency)
            OverchargeCurrencyAdded += amount;
        else
            CampaignEnergyAdded += amount;
    }

    public override void Apply(PlayerData player, GameData data)
    {
        foreach (var item in RewardObjects)
        {
            item.UpdateAdditionalRewardData(player, data);
            player.Add(item);
        }
        base.Apply(player, data);
    }
}

/// <summary>
/// Writes granted items as lists by the values of their <see cref="RewardType"/>. Anything else is reported and left out.
/// </summary>
sealed class GrantedItemsConverter : JsonConverter<List<IRewardable>>
{
    public override List<IRewardable> Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
    [
        .. from kind in JsonSerializer.Deserialize<Dictionary<string, JsonElement[]>>(ref reader, options)!
           from item in kind.Value
           let read = Read(RewardType.FromString(kind.Key)?.ObjectType, item, options)
           where Check.That(read != null, $"Cannot convert reward {item} to reward object.")
           select read,
    ];

    static IRewardable? Read(Type? type, JsonElement item, JsonSerializerOptions options)
    {
        try
        {
            return type == null ? null : (IRewardable?)item.Deserialize(type, options);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    public override void Write(Utf8JsonWriter writer, List<IRewardable> value, JsonSerializerOptions options) =>
        JsonSerializer.Serialize(writer,
            value.GroupBy(item => item.GetRewardType().Value).ToDictionary(kind => kind.Key, kind => kind.ToArray<object>()), options);
}
