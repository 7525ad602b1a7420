namespace Quenvar.Lirra.Analytics;

/// <summary>One reward as events report it, with the currency paid instead if the player could not receive it.</summary>
public sealed record RewardSlotData(
    string RewardID, RewardType RewardType, int Amount, Rarity? Rarity,
    int CurrencyConversionAmount = 0, CurrencyID? CurrencyConversionID = null)
{
    /// <summary>The keys of the first slots of a grant, numbered from 1.</summary>
    public static IEnumerable<Field> GetParameters(RewardResponseData grant, int maxSlots = int.MaxValue) =>
        GetRewardSlotDataList(grant).Take(maxSlots).SelectMany((slot, index) => slot.GetParameters(index + 1));

    /// <summary>The same, but a full-body set or an armour skin has a key of its own and takes no number.</summary>
    public static IEnumerable<Field> GetParametersWithSkins(RewardResponseData grant)
    {
        var slots = GetRewardSlotDataList(grant);
        var number = 0;
        return
        [
            .. slots.SelectMany(slot => slot.GetSkinKey() is { } key ? [(key, slot.RewardID)] : slot.GetParameters(++number))
                .DistinctBy(field => field.Key),
            ("isGetSkinReward", slots.Exists(slot => slot.GetSkinKey() != null)),
        ];
    }

    string? GetSkinKey() => RewardType == RewardType.FullBodySkinSet ? "rewardFullIDSlot"
        : RewardType == RewardType.Skin && GameData.Current.GetSkin(RewardID) is { SlotID: not EquipmentSlotType.Weapon } skin
            ? $"reward{LirraAnalyticsCosmetic.GetEquipPartName(skin.SlotID)}IDSlot" : null;

    Field[] GetParameters(int number) =>
    [
        ($"rewardIDSlot{number}", RewardID), ($"rewardTypeSlot{number}", RewardType),
        ($"rewardAmountSlot{number}", Amount), ($"rewardRaritySlot{number}", Rarity),
        ($"rewardCurrencyConversionAmountSlot{number}", CurrencyConversionID == null ? null : CurrencyConversionAmount),
        ($"rewardCurrencyConversionTypeSlot{number}", CurrencyConversionID?.Value),
    ];

    /// <summary>First each converted item by itself, then the others summed by their kind, then the currencies.</summary>
    public static List<RewardSlotData> GetRewardSlotDataList(RewardResponseData grant)
    {
        var items = grant.RewardObjects.Select(Describe).ToLookup(slot => slot.CurrencyConversionID != null);
        (RewardType Type, long Amount)[] currencies =
        [
            (RewardType.SoftCurrency, grant.SoftCurrencyAdded), (RewardType.HardCurrency, grant.HardCurrencyAdded),
            (RewardType.OverchargeCurrency, grant.OverchargeCurrencyAdded), (RewardType.CampaignEnergy, grant.CampaignEnergyAdded),
        ];
        return
        [
            .. items[true],
            .. items[false].GroupBy(slot => slot.RewardID).Select(same => same.First() with { Amount = same.Sum(slot => slot.Amount) }),
            .. currencies.Where(added => added.Amount > 0)
                .Select(added => new RewardSlotData(added.Type.Currency!.Value, added.Type, (int)added.Amount, null)),
        ];

        RewardSlotData Describe(IRewardable item)
        {
            var id = item.GetItemGameDataID();
            var paid = grant.ConvertedRewards.Find(converted => converted.RewardGameDataID == id && converted.CurrencyID != null);
            return new(id, item.GetRewardType(), item is PlayerCard card ? card.RewardAmount : 1, item.GetItem()?.Rarity,
                (int)(paid?.CurrencyAmount ?? 0), paid?.CurrencyID);
        }
    }
}
