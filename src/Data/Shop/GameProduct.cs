namespace Quenvar.Lirra.Data;

/// <summary>A product for real money: where it is shown, when, and to whom.</summary>
public sealed record GameProduct
{
    [JsonPropertyName("product_id")] public string ProductID { get; init; } = "";
    [JsonPropertyName("original_product_id")] public string OriginalProductID { get; init; } = "";
    [JsonPropertyName("location")] public int Location { get; init; }
    [JsonPropertyName("sort_order")] public int SortOrder { get; init; }
    [JsonPropertyName("is_active")] public bool IsActive { get; init; }
    [JsonPropertyName("is_highlight")] public bool IsHighlighted { get; init; }
    [JsonPropertyName("one_time_purchase")] public bool OneTimePurchase { get; init; }
    [JsonPropertyName("store_product_ids")] public StoreProductID[] StoreProductIDs { get; init; } = [];

    /// <summary>JSON text for the shop: what the product holds and how it looks.</summary>
    [JsonPropertyName("payload")] public string Payload { get; init; } = "";
    [JsonPropertyName("periods")] public Period[] Periods { get; init; } = [];
    [JsonPropertyName("criterias")] public Criterion[] Criteria { get; init; } = [];
    [JsonPropertyName("user_segment")] public int UserSegment { get; init; }

    /// <summary>What a promotion says of itself; null when it says nothing that can be read.</summary>
    public PromotionPayloadItem? GetPromotion() =>
        Payload == "" ? null : SafeInvoke.InvokeWithResult(() => JsonText.Read<PromotionPayloadItem>(Payload), null);
}

/// <summary>The name of a product in one store; without a platform it holds for all.</summary>
public sealed record StoreProductID
{
    [JsonPropertyName("store_product_id")] public string ProductID { get; init; } = "";
    [JsonPropertyName("platform")] public string Platform { get; init; } = "";
}

/// <summary>Days and hours in which a product is sold.</summary>
public sealed record Period
{
    [JsonPropertyName("start_date")] public string StartDate { get; init; } = "";
    [JsonPropertyName("end_date")] public string EndDate { get; init; } = "";
    [JsonPropertyName("start_time")] public string StartTime { get; init; } = "";
    [JsonPropertyName("end_time")] public string EndTime { get; init; } = "";

    /// <summary>A bit for each day of the week, from Sunday on; 0 for all.</summary>
    [JsonPropertyName("weekdays")] public int WeekDays { get; init; }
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
