/*
 * Describes the loot boxes of the game and works out what one may hold. A caller asks for cards or
 * equipment by rarity, or for a range of currency. Fixed rewards are added to the equipment counts
 * and the currency ranges, but only when all four are set. A box may instead carry a reward pool,
 * which computes its own chances from weights. Nothing is cached, so each answer is derived again
 * from the init-only properties.
 */
namespace Quenvar.Lirra.Data;

/// <summary>The family of a box in the shop.</summary>
public sealed class LootBoxCategory : QVStringEnum<LootBoxCategory>
{
    public static readonly LootBoxCategory BlacksmithSale = new("blacksmith_sale");
    public static readonly LootBoxCategory Blacksmith = new("blacksmith");
    public static readonly LootBoxCategory WeaponMasterSale = new("weapon_master_sale");
    public static readonly LootBoxCategory WeaponMaster = new("weapon_master");
    public static readonly LootBoxCategory Tournament = new("tournament");
    public static readonly LootBoxCategory Event = new("event");

    /// <summary>
    /// Being private, it leaves the static fields above as the only categories made here. Their
    /// texts are the values used in the data and must match it exactly.
    /// </summary>
    LootBoxCategory(string value) : base(value) { }
}

/// <summary>The type of a fixed reward.</summary>
public sealed class LootBoxFixedRewardType : QVStringEnum<LootBoxFixedRewardType>
{
    /// <summary>
    /// None is the text "0", an instance of its own. It is not the same as a null type, which is
    /// what a box has when the field is absent.
    /// </summary>
    public static readonly LootBoxFixedRewardType None = new("0");
    public static readonly LootBoxFixedRewardType Card = new("card");
    public static readonly LootBoxFixedRewardType Equipment = new("equipment");
    public static readonly LootBoxFixedRewardType SoftCurrency = new("soft_currency");
    public static readonly LootBoxFixedRewardType HardCurrency = new("hard_currency");

    LootBoxFixedRewardType(string value) : base(value) { }
}

/// <summary>The emblem on a box.</summary>
[JsonConverter(typeof(JsonStringEnumConverter<LootBoxSymbol>))]
public enum LootBoxSymbol
{
    /// <summary>
    /// The converter reads these by name, so renaming a member breaks data that uses it. The first
    /// member is also the value of a box that names no symbol.
    /// </summary>
    Commander, Blacksmith, WeaponMaster, Cyber, Zarodezer, Ethereal, GachaCard, GachaItem, Horksbane, Talon, Zevozur, GachaEvent,
    GachaCardLS, GachaCardSS, GachaCardGW,
}

/// <summary>The colours of a box.</summary>
[JsonConverter(typeof(JsonStringEnumConverter<LootBoxType>))]
public enum LootBoxType { Normal, Good, Amazing, Majestic, NPC, Gacha, Event }

/// <summary>A loot box and how its contents are drawn. Percents are fractions.</summary>
public sealed record GameDataLootbox : ISeasonPassUIInfo
{
    [JsonPropertyName("id")] public string Id { get; init; } = "";
    [JsonPropertyName("localization_name"), Text] public string LocalizationName { get; init; } = "";
    [JsonPropertyName("localization_desc"), Text] public string LocalizationDesc { get; init; } = "";
    [JsonPropertyName("loot_box_image"), Picture] public string LootBoxImage { get; init; } = "";
    [JsonPropertyName("loot_box_preview_image"), Picture] public string LootBoxPreviewImage { get; init; } = "";
    [JsonPropertyName("price_hard_currency")] public long PriceHardCurrency { get; init; }
    /// <summary>
    /// The drawn range only. GetSoftCurrency adds the fixed rewards, so use that method to show
    /// what a box contains.
    /// </summary>
    [JsonPropertyName("soft_currency_min")] public long SoftCurrencyMin { get; init; }
    [JsonPropertyName("soft_currency_max")] public long SoftCurrencyMax { get; init; }
    [JsonPropertyName("hard_currency_min")] public long HardCurrencyMin { get; init; }
    [JsonPropertyName("hard_currency_max")] public long HardCurrencyMax { get; init; }
    /// <summary>
    /// Slots guaranteed to be of this rarity. There is no such column for common cards, which is
    /// why their count is given as 0 further down.
    /// </summary>
    [JsonPropertyName("legendary_card_count")] public long LegendaryCardCount { get; init; }
    [JsonPropertyName("rare_card_count")] public long RareCardCount { get; init; }
    [JsonPropertyName("uncommon_card_count")] public long UncommonCardCount { get; init; }
    /// <summary>
    /// Slots whose rarity is left to chance. They count towards SlotCount but appear in no rarity's
    /// Count, so the counts by rarity can add up to less than SlotCount.
    /// </summary>
    [JsonPropertyName("random_rarity_card_count")] public long RandomRarityCardCount { get; init; }
    [JsonPropertyName("legendary_equipment_count")] public long LegendaryEquipmentCount { get; init; }
    [JsonPropertyName("rare_equipment_count")] public long RareEquipmentCount { get; init; }
    [JsonPropertyName("uncommon_equipment_count")] public long UncommonEquipmentCount { get; init; }
    [JsonPropertyName("random_rarity_equipment_count")] public long RandomRarityEquipmentCount { get; init; }

    /// <summary>
    /// Copies of a card in one slot, not a number of slots. Common cards need a range too, although
    /// no slot is guaranteed to them.
    /// </summary>
    [JsonPropertyName("common_card_amount_min")] public long CommonCardAmountMin { get; init; }
    [JsonPropertyName("common_card_amount_max")] public long CommonCardAmountMax { get; init; }
    [JsonPropertyName("uncommon_card_amount_min")] public long UncommonCardAmountMin { get; init; }
    [JsonPropertyName("uncommon_card_amount_max")] public long UncommonCardAmountMax { get; init; }
    [JsonPropertyName("rare_card_amount_min")] public long RareCardAmountMin { get; init; }
    [JsonPropertyName("rare_card_amount_max")] public long RareCardAmountMax { get; init; }
    [JsonPropertyName("legendary_card_amount_min")] public long LegendaryCardAmountMin { get; init; }
    [JsonPropertyName("legendary_card_amount_max")] public long LegendaryCardAmountMax { get; init; }
    [JsonPropertyName("common_card_weight")] public long CommonCardWeight { get; init; }
    /// <summary>
    /// A fraction, so 0.25 means 25 percent, while the reward pool's GetPercentage returns 25 for
    /// the same chance. It is read from the data and not derived from the weight beside it, so the
    /// two must be changed together.
    /// </summary>
    [JsonPropertyName("common_card_percent")] public float CommonCardPercent { get; init; }
    [JsonPropertyName("uncommon_card_weight")] public long UncommonCardWeight { get; init; }
    [JsonPropertyName("uncommon_card_percent")] public float UncommonCardPercent { get; init; }
    [JsonPropertyName("rare_card_weight")] public long RareCardWeight { get; init; }
    [JsonPropertyName("rare_card_percent")] public float RareCardPercent { get; init; }
    [JsonPropertyName("legendary_card_weight")] public long LegendaryCardWeight { get; init; }
    [JsonPropertyName("legendary_card_percent")] public float LegendaryCardPercent { get; init; }
    [JsonPropertyName("common_equipment_weight")] public long CommonEquipmentWeight { get; init; }
    [JsonPropertyName("common_equipment_percent")] public float CommonEquipmentPercent { get; init; }
    [JsonPropertyName("uncommon_equipment_weight")] public long UncommonEquipmentWeight { get; init; }
    [JsonPropertyName("uncommon_equipment_percent")] public float UncommonEquipmentPercent { get; init; }
    [JsonPropertyName("rare_equipment_weight")] public long RareEquipmentWeight { get; init; }
    [JsonPropertyName("rare_equipment_percent")] public float RareEquipmentPercent { get; init; }
    [JsonPropertyName("legendary_equipment_weight")] public long LegendaryEquipmentWeight { get; init; }
    [JsonPropertyName("legendary_equipment_percent")] public float LegendaryEquipmentPercent { get; init; }

    [JsonPropertyName("equipment_under_level_weight")] public long EquipmentUnderLevelWeight { get; init; }
    [JsonPropertyName("equipment_same_level_weight")] public long EquipmentSameLevelWeight { get; init; }
    [JsonPropertyName("equipment_over_level_weight")] public long EquipmentOverLevelWeight { get; init; }
    [JsonPropertyName("equipment_under_level_range")] public long EquipmentUnderLevelRange { get; init; }
    [JsonPropertyName("equipment_over_level_range")] public long EquipmentOverLevelRange { get; init; }

    /// <summary>
    /// The id is looked up as equipment only when the type is Equipment; for currency only the type
    /// and the amount are used.
    /// </summary>
    [JsonPropertyName("fixed_reward_1")] public string FixedReward1 { get; init; } = "";
    [JsonPropertyName("fixed_reward_1_type")] public LootBoxFixedRewardType? FixedReward1Type { get; init; }
    /// <summary>
    /// An amount of 0, also the value when the field is absent, marks the reward as unset. One
    /// unset reward among the four is enough to make the whole box count as not fixed.
    /// </summary>
    [JsonPropertyName("fixed_reward_1_amount")] public long FixedReward1Amount { get; init; }
    [JsonPropertyName("fixed_reward_2")] public string FixedReward2 { get; init; } = "";
    [JsonPropertyName("fixed_reward_2_type")] public LootBoxFixedRewardType? FixedReward2Type { get; init; }
    [JsonPropertyName("fixed_reward_2_amount")] public long FixedReward2Amount { get; init; }
    [JsonPropertyName("fixed_reward_3")] public string FixedReward3 { get; init; } = "";
    [JsonPropertyName("fixed_reward_3_type")] public LootBoxFixedRewardType? FixedReward3Type { get; init; }
    [JsonPropertyName("fixed_reward_3_amount")] public long FixedReward3Amount { get; init; }
    [JsonPropertyName("fixed_reward_4")] public string FixedReward4 { get; init; } = "";
    [JsonPropertyName("fixed_reward_4_type")] public LootBoxFixedRewardType? FixedReward4Type { get; init; }
    [JsonPropertyName("fixed_reward_4_amount")] public long FixedReward4Amount { get; init; }

    [JsonPropertyName("asset_name"), Picture] public string AssetName { get; init; } = "";
    [JsonPropertyName("pvp_rank")] public int PvpRank { get; init; }
    /// <summary>
    /// Null when the data gives no category, so compare it without assuming a value.
    /// </summary>
    [JsonPropertyName("category")] public LootBoxCategory? Category { get; init; }
    [JsonPropertyName("loot_box_symbol")] public LootBoxSymbol LootBoxModelSymbol { get; init; }
    [JsonPropertyName("loot_box_type")] public LootBoxType LootBoxModelType { get; init; }

    /// <summary>The box draws from this pool when it has one.</summary>
    [JsonPropertyName("reward_pool"), PackedJson] public EventLootBoxRewardPool RewardPool { get; init; } = new();

    /// <summary>
    /// A constant, as the data has no rarity for the box itself. For the rarities of its contents
    /// use GetRarities.
    /// </summary>
    [JsonIgnore] public Rarity Rarity => Rarity.Common;

    /// <summary>All four rewards are fixed.</summary>
    [JsonIgnore] public bool IsFixedRewardsLootBox =>
        FixedReward1Amount > 0 && FixedReward2Amount > 0 && FixedReward3Amount > 0 && FixedReward4Amount > 0;

    /// <summary>How many cards and pieces of equipment it holds; a box with a pool draws once for each.</summary>
    [JsonIgnore] public long SlotCount => LegendaryCardCount + RareCardCount + UncommonCardCount + RandomRarityCardCount
        + LegendaryEquipmentCount + RareEquipmentCount + UncommonEquipmentCount + RandomRarityEquipmentCount;

    /// <summary>What it holds of cards or of equipment, from common to legendary.</summary>
    public LootBoxByRarity[] GetRarities(RewardType type, GameData data) =>
    [
        .. Rarity.Members!.Select(rarity =>
            type == RewardType.Card ? GetCardLootBoxDataByRarity(rarity) : GetEquipmentLootBoxDataByRarity(rarity, data)),
    ];

    /// <summary>
    /// Returns four entries in order, unset ones included, with their amount of 0 and perhaps a
    /// null type. The methods here check IsFixedRewardsLootBox before they use it.
    /// </summary>
    public LootBoxFixedRewardData[] GetFixedRewardsData() =>
    [
        new(FixedReward1, FixedReward1Type, FixedReward1Amount),
        new(FixedReward2, FixedReward2Type, FixedReward2Amount),
        new(FixedReward3, FixedReward3Type, FixedReward3Amount),
        new(FixedReward4, FixedReward4Type, FixedReward4Amount),
    ];

    /// <summary>
    /// All four candidates are built and Pick returns one, so their order must run from common to
    /// legendary. Count holds guaranteed slots only: a box with two rare cards gives 2 for rare,
    /// and common gives 0 even if random slots may yield common cards. Fixed card rewards are not
    /// added, unlike fixed equipment.
    /// </summary>
    public LootBoxByRarity GetCardLootBoxDataByRarity(Rarity rarity) => rarity.Pick<LootBoxByRarity>(
        new(Rarity.Common, 0, CommonCardAmountMin, CommonCardAmountMax, CommonCardWeight, CommonCardPercent),
        new(Rarity.Uncommon, UncommonCardCount, UncommonCardAmountMin, UncommonCardAmountMax, UncommonCardWeight, UncommonCardPercent),
        new(Rarity.Rare, RareCardCount, RareCardAmountMin, RareCardAmountMax, RareCardWeight, RareCardPercent),
        new(Rarity.Legendary, LegendaryCardCount, LegendaryCardAmountMin, LegendaryCardAmountMax, LegendaryCardWeight,
            LegendaryCardPercent));

    /// <summary>What the box holds of one rarity of equipment; fixed pieces count as slots.</summary>
    public LootBoxByRarity GetEquipmentLootBoxDataByRarity(Rarity rarity, GameData gameData)
    {
        // A slot of equipment holds a single piece, hence 1 for both the least and the most, where
        // cards have a range from the data.
        var slots = rarity.Pick<LootBoxByRarity>(
            new(Rarity.Common, 0, 1, 1, CommonEquipmentWeight, CommonEquipmentPercent),
            new(Rarity.Uncommon, UncommonEquipmentCount, 1, 1, UncommonEquipmentWeight, UncommonEquipmentPercent),
            new(Rarity.Rare, RareEquipmentCount, 1, 1, RareEquipmentWeight, RareEquipmentPercent),
            new(Rarity.Legendary, LegendaryEquipmentCount, 1, 1, LegendaryEquipmentWeight, LegendaryEquipmentPercent));
        // Only Count grows; weight and percent still describe the random slots. With one
        // guaranteed rare slot and two fixed rare pieces, Count becomes 3. Each fixed reward adds
        // one, whatever its Amount.
        return IsFixedRewardsLootBox ? slots with { Count = slots.Count + FixedEquipment().Count(piece => piece.Rarity == rarity) } : slots;

        // Runs only when enumerated, so a box without fixed rewards makes no lookups. OfType also
        // drops nulls, so an id that the lookup answers with null is not counted.
        IEnumerable<GameDataEquipment> FixedEquipment() => GetFixedRewardsData()
            .Where(reward => reward.Type == LootBoxFixedRewardType.Equipment)
            .Select(reward => gameData.GetGameDataEquipmentById(reward.Id))
            .OfType<GameDataEquipment>();
    }

    /// <summary>The least and the most soft currency inside.</summary>
    public (long Min, long Max) GetSoftCurrency() => Range(SoftCurrencyMin, SoftCurrencyMax, LootBoxFixedRewardType.SoftCurrency);

    /// <summary>The least and the most hard currency inside.</summary>
    public (long Min, long Max) GetHardCurrency() => Range(HardCurrencyMin, HardCurrencyMax, LootBoxFixedRewardType.HardCurrency);

    (long, long) Range(long min, long max, LootBoxFixedRewardType type)
    {
        // Rewards of the same type add up, and a box with fewer than four set rewards adds
        // nothing. With a range of 100 to 200 and fixed rewards of 50 and 30, added is 80 and the
        // result 180 to 280.
        var added = IsFixedRewardsLootBox ? GetFixedRewardsData().Where(reward => reward.Type == type).Sum(reward => reward.Amount) : 0;
        // A fixed amount is certain, so it moves both ends equally and leaves the width of the
        // range as it was.
        return (min + added, max + added);
    }

    /// <summary>
    /// A box looks the same for either gender, so isMale is ignored here and in the two methods
    /// below.
    /// </summary>
    [Asset] public string GetIconPath(bool isMale) => $"AssetBundles/UI/LootBox/Icons/{LootBoxImage}";
    [Asset] public string GetPreviewIconPath(bool isMale) => $"AssetBundles/UI/LootBox/Icons/{LootBoxPreviewImage}";
    /// <summary>
    /// Boxes have no separate picture for the popup, so the preview picture serves for both.
    /// </summary>
    [Asset] public string GetPreviewPopupPath(bool isMale) => GetPreviewIconPath(isMale);
}

/// <summary>What a box may hold of one rarity: slots, copies for each, and its chance in a random slot.</summary>
public sealed record LootBoxByRarity(Rarity Rarity, long Count, long MinAmount, long MaxAmount, long Weight, float Percent);

/// <summary>
/// Type can be null and Amount 0, since unset rewards are passed on as they are; check them before
/// using Id.
/// </summary>
public sealed record LootBoxFixedRewardData(string Id, LootBoxFixedRewardType? Type, long Amount);

/// <summary>Cards and equipment with their weights; a chance is a weight's share of both lists together.</summary>
public sealed record EventLootBoxRewardPool
{
    /// <summary>
    /// Cards and equipment are listed apart but compete in one draw, so adding weight to either
    /// list lowers the chances in both.
    /// </summary>
    [JsonPropertyName("card")] public PoolItem[] Cards { get; init; } = [];
    [JsonPropertyName("equipment")] public PoolItem[] Equipment { get; init; } = [];

    /// <summary>
    /// Counts entries, not weights: a pool whose entries all weigh 0 still has items, though each
    /// one's chance is 0.
    /// </summary>
    [JsonIgnore] public bool HasItems => Cards.Length + Equipment.Length > 0;

    /// <summary>
    /// Summed anew at each call, and 0 for an empty pool. LINQ's Sum throws on int overflow instead
    /// of wrapping. With cards of weight 1 and 1 and equipment of weight 2 the total is 4, so
    /// GetPercentage gives 25 for a card; its cast to float keeps the division from being cut to 0.
    /// </summary>
    public int GetTotalWeight() => Cards.Concat(Equipment).Sum(item => item.Weight);

    /// <summary>0 in a pool without any weight.</summary>
    public float GetPercentage(PoolItem item) => GetTotalWeight() is > 0 and var total ? (float)item.Weight / total * 100 : 0;

    public sealed record PoolItem
    {
        [JsonPropertyName("id")] public string ID { get; init; } = "";
        /// <summary>
        /// Has a meaning only relative to the pool's total, so weights need not add up to 100.
        /// </summary>
        [JsonPropertyName("weight")] public int Weight { get; init; }
        /// <summary>
        /// Stays 1 when the data leaves the amount out, so such an entry still gives something; an
        /// explicit 0 is kept.
        /// </summary>
        [JsonPropertyName("amount")] public int Amount { get; init; } = 1;
    }
}
