/*
 * Describes what the game shows and sells around currencies: their pictures, packs of soft
 * currency, subscriptions and inventory sizes. The records only carry configured values and do no
 * buying or granting. Their path methods turn a sprite name into an asset path by putting a fixed
 * folder before it, except for the shop banner, whose path is configured whole.
 */
namespace Quenvar.Lirra.Data;

/// <summary>A currency: its names and pictures.</summary>
[Notes("localization_desc")]
public sealed record GameDataCurrency
{
    [JsonPropertyName("currency_id")] public CurrencyID? CurrencyID { get; init; }
    [JsonPropertyName("currency_sprite"), Picture] public string CurrencySprite { get; init; } = "";
    [JsonPropertyName("lootbox_sprite"), Picture] public string LootBoxCurrencySprite { get; init; } = "";
    [JsonPropertyName("tournament_sprite"), Picture] public string TournamentRewardCurrencySprite { get; init; } = "";
    [JsonPropertyName("localization_name"), Text] public string LocalizationName { get; init; } = "";
    [JsonPropertyName("localization_name_small"), Text] public string LocalizationNameSmall { get; init; } = "";

    /// <summary>
    /// A sprite named "coin" gives "AssetBundles/UI/Common/CurrencyIcons/coin". The loot box and
    /// tournament pictures share this folder, so different pictures need different names.
    /// </summary>
    [Asset] public string GetCurrencySpritePath() => $"AssetBundles/UI/Common/CurrencyIcons/{CurrencySprite}";
    [Asset] public string GetLootBoxCurrencySpritePath() => $"AssetBundles/UI/Common/CurrencyIcons/{LootBoxCurrencySprite}";
    [Asset]
    public string GetTournamentRewardCurrencySpritePath() => $"AssetBundles/UI/Common/CurrencyIcons/{TournamentRewardCurrencySprite}";
}

/// <summary>A pack of soft currency that is sold for hard currency.</summary>
public sealed record GameDataSoftCurrencyShop
{
    [JsonPropertyName("item_id")] public string ItemID { get; init; } = "";
    [JsonPropertyName("item_name"), Text] public string ItemName { get; init; } = "";
    [JsonPropertyName("price_hard_currency")] public int Price { get; init; }
    /// <summary>
    /// The reward is an id with an amount, so the record itself does not fix which currency the
    /// pack gives.
    /// </summary>
    [JsonPropertyName("reward_1_id")] public string RewardID { get; init; } = "";
    [JsonPropertyName("reward_1_amount")] public int RewardAmount { get; init; }
    /// <summary>
    /// Kept apart from RewardAmount, which does not include it by any calculation here.
    /// </summary>
    [JsonPropertyName("first_time_extra")] public int FirstTimeExtra { get; init; }
    [JsonPropertyName("icon_path")] public string IconPath { get; init; } = "";
    [JsonPropertyName("banner_path")] public string BannerPath { get; init; } = "";
    [JsonPropertyName("tag_text_key"), Text] public string TagTextKey { get; init; } = "";

    /// <summary>
    /// Returns the configured value unchanged, so the data must hold the full path and not just a
    /// sprite name.
    /// </summary>
    [Asset] public string GetBannerPath() => BannerPath;
}

/// <summary>A subscription: hard currency on each of a number of days.</summary>
[Notes("localization_name", "localization_desc")]
public sealed record SubscriptionPackage
{
    [JsonPropertyName("subscription_id")] public string SubscriptionID { get; init; } = "";
    [JsonPropertyName("day_amount")] public int DayAmount { get; init; }
    [JsonPropertyName("daily_hard_currency")] public int DailyHardCurrency { get; init; }
    [JsonPropertyName("daily_hc_sprite"), Picture] public string DailyHardCurrencySprite { get; init; } = "";
    [JsonPropertyName("reward_sprite"), Picture] public string RewardSprite { get; init; } = "";
    /// <summary>
    /// Configured separately, not computed from the days and the daily amount. For 30 days of 10
    /// nothing here yields 300, so change the three values together.
    /// </summary>
    [JsonPropertyName("total_gem")] public int TotalRewards { get; init; }

    /// <summary>
    /// Uses the reward sprite and the shared currency folder, while GetPackagePath uses the daily
    /// sprite and the subscription folder. A picture placed in the other folder would not be found.
    /// </summary>
    [Asset] public string GetIconPath() => $"AssetBundles/UI/Common/CurrencyIcons/{RewardSprite}";
    [Asset] public string GetPackagePath() => $"AssetBundles/UI/Subscription/{DailyHardCurrencySprite}";
}

/// <summary>One size of the equipment inventory, and the price of the upgrade to the next.</summary>
public sealed record GameDataInventorySlot
{
    [JsonPropertyName("inventory_slot")] public int InventorySlot { get; init; }
    /// <summary>
    /// Belongs to the step from this size to the next, so look it up in the row of the player's
    /// present size, not in that of the size being bought.
    /// </summary>
    [JsonPropertyName("hard_currency_upgrade_price")] public long HardCurrencyUpgradePrice { get; init; }
    [JsonPropertyName("added_slot")] public int AddedSlot { get; init; }
}
