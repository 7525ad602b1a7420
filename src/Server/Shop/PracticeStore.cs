using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Quenvar.Lirra.Server;

/// <summary>A player's purchases that the game has not confirmed yet.</summary>
[Stored("store_customer")]
sealed class StoreCustomer
{
    [JsonPropertyName("open")] public List<StoreReceipt> Open { get; set; } = [];
}

/// <summary>
/// The store for real-money products. It charges nothing and grants nothing: it signs receipts, which the game hands to
/// <see cref="BuyProductAction"/>, and keeps each purchase until the game confirms it.
/// </summary>
sealed class PracticeStore : ServerFeature
{
    const string Currency = "EUR";

    /// <summary>The maximum number of purchases that a player's game has not confirmed.</summary>
    const int MaxOpen = 50;

    /// <summary>Nothing is charged, so a player could buy without end.</summary>
    readonly Throttle purchases = new(MaxOpen, TimeSpan.FromSeconds(30));

    byte[] Key => field ??= Encoding.UTF8.GetBytes(Server.Secrets.Get("store-key"));

    public GameProduct? FindProduct(string storeID) => GameData.GameProducts.FirstOrDefault(one => one.GetStoreProductID() == storeID);

    /// <summary>Null for an id without a product or without a price.</summary>
    public StoreProduct? Describe(string storeID) =>
        FindProduct(storeID) is { } product
            && Server.Content.Products.First(row => row.ID == product.ProductID).Values["price_eur"] is { } price
            ? new(storeID, price.GetValue<decimal>(), Currency) : null;

    public IEnumerable<StoreTransaction> GetOpenPurchases(Account player) =>
        Documents.Find<StoreCustomer>(player.ID)?.Open.Select(Sign) ?? [];

    public bool IsOpen(StoreReceipt receipt) => Documents.Find<StoreCustomer>(receipt.PlayerID)?.Open.Contains(receipt) == true;

    /// <param name="timeZone">How far the player's time is ahead of UTC.</param>
    public StoreTransaction Sell(string storeID, Account player, TimeSpan timeZone)
    {
        var open = Documents.FindOrAdd<StoreCustomer>(player.ID).Open;
        if (Describe(storeID) == null || !IsOnSale(FindProduct(storeID)!, player, open, Now + timeZone))
            throw new Refused(ErrorCode.NotFound, "refused/offer-ended");
        if (open.Count == MaxOpen)
            throw new Refused(ErrorCode.BadRequest);
        player.IsBuying = true;
        purchases.Require(player.ID, Now);
        purchases.Spend(player.ID, Now);
        open.Add(new(StoreReceipt.PackageName, storeID, player.ID, RandomNumberGenerator.GetHexString(32, lowercase: true)));
        return Sign(open[^1]);
    }

    bool IsOnSale(GameProduct product, Account player, List<StoreReceipt> open, DateTime localTime)
    {
        if (!IsRunning(product, localTime) || !GameData.IsInSegment(product.UserSegment, player.Data)
            || GameData.GameProducts.Any(other => other.OriginalProductID == product.ProductID && IsRunning(other, localTime)))
            return false;
        // Both season products unlock the same tier, so one of them excludes the other.
        if (product.Location == ShopLocation.SeasonPass)
        {
            return GameData.GetRunningSeason(Now) != null && !player.Data.SeasonPassProgression.IsPremiumTierUnlocked
                && !open.Exists(receipt => FindProduct(receipt.ProductID)?.Location == ShopLocation.SeasonPass);
        }
        return !product.IsUsedUp(player.Data)
            && !(product.OneTimePurchase && open.Exists(receipt => receipt.ProductID == product.GetStoreProductID()));
    }

    static bool IsRunning(GameProduct product, DateTime localTime) =>
        product.IsActive && PeriodValidator.IsPeriodsValid(product.Periods, localTime);

    public StoreTransaction Sign(StoreReceipt receipt)
    {
        var json = JsonText.Write(receipt);
        var payload = JsonText.Write(new SignedReceipt(json, SignatureOf(json)));
        return new(receipt.ProductID, receipt.PurchaseToken, JsonText.Write(new { Payload = payload }));
    }

    /// <summary>What a receipt says, when this store has signed it; else null.</summary>
    public StoreReceipt? Verify(string payload)
    {
        try
        {
            return JsonText.Read<SignedReceipt>(payload) is ({ } json, { } signature)
                && CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(signature), Encoding.UTF8.GetBytes(SignatureOf(json)))
                ? JsonText.Read<StoreReceipt>(json) : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    string SignatureOf(string json) => Convert.ToHexStringLower(HMACSHA256.HashData(Key, Encoding.UTF8.GetBytes(json)));

    public override IEnumerable<string> CheckContent() =>
        from product in GameData.GameProducts
        let id = product.GetStoreProductID() ?? ""
        where !id.StartsWith(StoreReceipt.PackageName, StringComparison.Ordinal) || Describe(id) == null
        select $"{product.ProductID} needs a price_eur and a store id that begins with {StoreReceipt.PackageName}";
}

sealed class StoreProductsAction : GameAction<StoreProductsRequest, StoreProductsResponse>
{
    protected override StoreProductsResponse Answer(StoreProductsRequest request, Account player) => new()
    {
        Products = [.. request.ProductIDs.Select(Feature<PracticeStore>().Describe).OfType<StoreProduct>()],
        OpenPurchases = [.. Feature<PracticeStore>().GetOpenPurchases(player)],
    };
}

sealed class StorePurchaseAction : GameAction<StorePurchaseRequest, StoreTransaction>
{
    /// <summary>In milliseconds: no place on Earth is further from UTC.</summary>
    const long FirstZone = -12 * 3_600_000, LastZone = 14 * 3_600_000;

    protected override StoreTransaction Answer(StorePurchaseRequest request, Account player) => Feature<PracticeStore>()
        .Sell(request.ProductID, player, TimeSpan.FromMilliseconds(Math.Clamp(request.TimeZone, FirstZone, LastZone)));
}

sealed class StoreConfirmAction : GameAction<StoreConfirmRequest>
{
    protected override void Execute(StoreConfirmRequest request, Account player)
    {
        // A receipt that is no longer open cannot be used, so the mark is not needed any more.
        if (Documents.Find<StoreCustomer>(player.ID)?.Open.RemoveAll(receipt => receipt.PurchaseToken == request.TransactionID) > 0)
            Documents.Remove<UsedReceipt>(request.TransactionID);
    }
}
