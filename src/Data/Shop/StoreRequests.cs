namespace Quenvar.Lirra.Data;

/// <summary>The stores whose receipts the game can read. Our own store writes those of this build's platform.</summary>
public static class PurchasePlatform
{
    public const string Apple = "apple", Google = "google", Windows = "windows", Amazon = "amazon", Samsung = "samsung", UDP = "udp";
    public const string Unknown = "unknown";

    public static string GetPlatformString() => Google;
}

/// <summary>A product as the store sells it.</summary>
public sealed record StoreProduct(
    [property: JsonPropertyName("id")] string ID,
    [property: JsonPropertyName("price")] decimal LocalizedPrice,
    [property: JsonPropertyName("currency")] string ISOCurrencyCode);

/// <summary>A purchase that the store keeps open until it is confirmed.</summary>
/// <param name="Receipt">JSON text whose member "Payload" holds the store's own receipt.</param>
public sealed record StoreTransaction(
    [property: JsonPropertyName("product_id")] string ProductID,
    [property: JsonPropertyName("transaction_id")] string TransactionID,
    [property: JsonPropertyName("receipt")] string Receipt);

/// <summary>What our store signs.</summary>
public sealed record StoreReceipt(
    [property: JsonPropertyName("packageName")] string Package,
    [property: JsonPropertyName("productId")] string ProductID,
    [property: JsonPropertyName("playerId")] string PlayerID,
    [property: JsonPropertyName("purchaseToken")] string PurchaseToken)
{
    /// <summary>The game's name in the store; the ids of its products begin with it.</summary>
    public const string PackageName = "com.tamsel.en.corvane";
}

/// <summary>The text of a <see cref="StoreReceipt"/> with its signature.</summary>
public sealed record SignedReceipt(
    [property: JsonPropertyName("json")] string? Json, [property: JsonPropertyName("signature")] string? Signature);

/// <summary>Asks the store for the prices of products, and for the player's open purchases.</summary>
public sealed class StoreProductsRequest(string[] productIDs) : GameRequest<StoreProductsResponse>("store_get_products")
{
    [Parameter("product_ids")] public string[] ProductIDs => productIDs;
}

public sealed class StoreProductsResponse : ResponseData
{
    /// <summary>Those of the asked products that the store knows.</summary>
    [JsonPropertyName("products")] public StoreProduct[] Products { get; init; } = [];

    [JsonPropertyName("open_purchases")] public StoreTransaction[] OpenPurchases { get; init; } = [];
}

public sealed class StorePurchaseRequest(string productID) : GameRequest<StoreTransaction>("store_purchase")
{
    [Parameter("product_id")] public string ProductID => productID;

    /// <summary>How far the player's time is ahead of UTC, in milliseconds: products are on sale by his clock.</summary>
    [Parameter("time_zone")] public long TimeZone { get; init; }
}

/// <summary>Closes a purchase in the store: it is not delivered again.</summary>
public sealed class StoreConfirmRequest(string transactionID) : GameRequest<NoData>("store_confirm")
{
    [Parameter("transaction_id")] public string TransactionID => transactionID;
}

/// <summary>Has the game server check a store's receipt and grant the product. The platform decides which parameters are set.</summary>
public sealed class ReceiptValidationRequest(string platform, string productID, string receipt)
    : GameRequest<StoreResponseModel>("buy_product")
{
    public const ErrorCode InvalidReceiptCode = (ErrorCode)4001, InvalidAppIDCode = (ErrorCode)4002;
    public const ErrorCode AlreadyUsedReceiptCode = (ErrorCode)4003;

    [Parameter("platform")] public string Platform => platform;
    [Parameter("product_id")] public string ProductID => productID;
    [Parameter("receipt")] public string Receipt => receipt;
    [Parameter("package_id")] public string? PackageID { get; set; }
    [Parameter("package_name")] public string? PackageName { get; set; }
    [Parameter("purchase_id")] public string? PurchaseID { get; set; }
    [Parameter("purchase_token")] public string? PurchaseToken { get; set; }

    /// <summary>Reads a receipt by the rule of a platform; throws when it is not of that form.</summary>
    public static ReceiptValidationRequest For(StoreTransaction purchase, string platform)
    {
        var payload = Member(purchase.Receipt, "Payload");
        switch (platform)
        {
            case PurchasePlatform.Google:
                var signed = Member(payload, "json");
                var package = Member(signed, "packageName");
                return new(platform, Member(signed, "productId"), payload)
                {
                    PackageID = package, PackageName = package, PurchaseToken = Member(signed, "purchaseToken"),
                };
            case PurchasePlatform.Apple:
                return new(platform, purchase.ProductID, payload) { PackageID = purchase.ProductID };
            case PurchasePlatform.Samsung:
                return new(platform, purchase.ProductID, payload) { PurchaseID = Member(payload, "purchase_id") };
            case PurchasePlatform.UDP:
                return new(platform, Member(payload, "ProductId"), payload);
            default:
                throw new NotSupportedException($"{platform} platform is not implemented yet!");
        }

        static string Member(string json, string name) => System.Text.Json.JsonElement.Parse(json).GetProperty(name).ToString();
    }
}

public sealed class StoreResponseModel : RewardResponseData
{
    /// <summary>Set when this was the player's first purchase of the product.</summary>
    [JsonPropertyName("first_offer"), UpdatesPlayer] public PlayerFirstOfferItem? FirstTimeOffer { get; set; }

    [JsonPropertyName("season_pass_progression"), UpdatesPlayer] public PlayerSeasonPassProgression? SeasonPassProgression { get; set; }
    [JsonPropertyName("subscription"), UpdatesPlayer] public PlayerSubscription? PlayerSubscription { get; set; }
}

/// <summary>Takes today's hard currency of a subscription. Asking again on the same day repeats the answer.</summary>
public sealed class ClaimSubscriptionRequest(string subscriptionID) : GameRequest<ClaimSubscriptionModel>("claim_subscription")
{
    [Parameter("subscription_id")] public string SubscriptionID => subscriptionID;
}

/// <summary>Not a <see cref="PlayerResponse"/>: the game applies it when the player presses the claim button.</summary>
public sealed class ClaimSubscriptionModel : ResponseData
{
    [JsonPropertyName("subscription")] public PlayerSubscription PlayerSubscription { get; init; } = new();
    [JsonPropertyName("user")] public LirraUser User { get; init; } = new();

    /// <summary>The id of a reminder that has left the inbox, or empty.</summary>
    [JsonPropertyName("removed_message")] public string RemovedMessage { get; init; } = "";
}
