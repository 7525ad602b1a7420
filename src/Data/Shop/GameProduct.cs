namespace Quenvar.Lirra.Data;

/// <summary>The values of <see cref="GameProduct.Location"/>.</summary>
public static class ShopLocation
{
    public const int HardCurrency = 11, Promotion = 12, SeasonPass = 15, SpecialPromotion = 17;
}

/// <summary>A product for real money: where it is shown, when, and to whom.</summary>
[Notes("price_eur")]
public sealed record GameProduct
{
    [JsonPropertyName("product_id")] public string ProductID { get; init; } = "";
    [JsonPropertyName("original_product_id")] public string OriginalProductID { get; init; } = "";
    [JsonPropertyName("location")] public int Location { get; init; }
    [JsonPropertyName("sort_order")] public int SortOrder { get; init; }
    [JsonPropertyName("is_active"), TrueByDefault] public bool IsActive { get; init; }
    [JsonPropertyName("is_highlight")] public bool IsHighlighted { get; init; }
    [JsonPropertyName("one_time_purchase")] public bool OneTimePurchase { get; init; }
    [JsonPropertyName("store_product_ids")] public StoreProductID[] StoreProductIDs { get; init; } = [];

    /// <summary>JSON text for the shop: what the product holds and how it looks.</summary>
    [JsonPropertyName("payload"), Payload(typeof(ProductReward), typeof(PromotionPayloadItem), typeof(SeasonPassUnlockPremiumPayload))]
    public string Payload { get; init; } = "";
    [JsonPropertyName("periods")] public Period[] Periods { get; init; } = [];
    [JsonPropertyName("criterias")] public Criterion[] Criteria { get; init; } = [];
    [JsonPropertyName("user_segment"), RowOf("user_segment")] public int UserSegment { get; init; }

    /// <summary>The id in the store of this build; null when the product has none there.</summary>
    public string? GetStoreProductID() =>
        StoreProductIDs.FirstOrDefault(id => id.Platform == "" || id.Platform == PurchasePlatform.GetPlatformString())?.ProductID;

    /// <summary>The product can be bought once, and the player has bought it.</summary>
    public bool IsUsedUp(PlayerData player) => OneTimePurchase && !player.IsFirstTimePurchase(GetStoreProductID());

    /// <summary>The payload of a hard-currency pack.</summary>
    public ProductReward GetProductReward() => JsonText.Read<ProductReward>(Payload)!;

    /// <summary>The payload of a promotion; null when it is empty or cannot be parsed.</summary>
    public PromotionPayloadItem? GetPromotion() =>
        Payload == "" ? null : SafeInvoke.InvokeWithResult(() => JsonText.Read<PromotionPayloadItem>(Payload), null);
}

/// <summary>The name of a product in one store; without a platform it holds for all.</summary>
public sealed record StoreProductID
{
    [JsonPropertyName("store_product_id")] public string ProductID { get; init; } = "";
    [JsonPropertyName("platform")] public string Platform { get; init; } = "";
}

/// <summary>What a hard-currency pack holds and how it looks: the text in <see cref="GameProduct.Payload"/>.</summary>
public sealed record ProductReward
{
    [JsonPropertyName("hard_currency")] public int HardCurrency { get; init; }
    [JsonPropertyName("reward_id")] public int RewardID { get; init; }
    [JsonPropertyName("first_time_extra")] public int FirstTimeExtra { get; init; }
    [JsonPropertyName("icon_path")] public string IconPath { get; init; } = "";
    [JsonPropertyName("banner_path")] public string BannerPath { get; init; } = "";
    [JsonPropertyName("tag_text_key"), Text] public string TagTextKey { get; init; } = "";
}

/// <summary>The types of <see cref="Criterion"/> that the game knows.</summary>
public sealed class Criteria : QVStringEnum<Criteria>
{
    public static readonly Criteria ReachRank = new("reach_pvp_rank");
    public static readonly Criteria ReachLevel = new("reach_level");
    public static readonly Criteria WinStreak = new("win_streak");
    public static readonly Criteria LoseStreak = new("lose_streak");
    public static readonly Criteria HaveSpecificCard = new("have_specific_card");

    Criteria(string value) : base(value) { }
}

/// <summary>A condition on the player.</summary>
public sealed record Criterion
{
    [JsonPropertyName("criteria_type")] public string CriterionType { get; init; } = "";
    [JsonPropertyName("criteria_params")] public Dictionary<string, System.Text.Json.JsonElement> Params { get; init; } = [];
}

/// <summary>Where downloaded assets would come from.</summary>
public sealed record AssetBundleConfig
{
    [JsonPropertyName("assetbundle_manifest")] public string ManifestName { get; init; } = "";
    [JsonPropertyName("assetbundle_base_url")] public string BaseAssetBundleUrl { get; init; } = "";
}
