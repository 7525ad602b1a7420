/*
 * Builds the analytics events for real-money purchases. LogTransaction joins the product's ids and
 * price with the fields from DescribeContents, which works out what was received from the
 * product's location and hands it to DescribeReceived for the common output shape. Logging a
 * transaction also marks the session as paid.
 */
using Quenvar.Lirra.Shop;

namespace Quenvar.Lirra.Analytics;

// The shop's events about real-money purchases.
public sealed partial class LirraAnalyticsShop
{
    public void LogFirstIAP(GameProduct product) => Log("firstIAP", () => [Level, Rating, ("productID", product.ProductID), SeasonLevel]);

    /// <summary>What was paid and what was received, by the product's location.</summary>
    public void LogTransaction(GameProduct product, bool isFirstTime)
    {
        // Price and currency come from StoreProduct, which is null while the store does not know
        // the product, so call this only for a product the store has loaded.
        Log("transaction", () =>
        [
            ("productID", product.ProductID), ("storeProductID", product.GetStoreProductID()), ("isFirstTime", isFirstTime),
            ("isSpecialOffer", product.Location is ShopLocation.Promotion or ShopLocation.SpecialPromotion),
            ("transactionName", product.ProductID), ("transactionType", "PURCHASE"), .. ShopVisits, ("paymentCountry", Player.User.Region),
            .. Standing,
            ("realCurrencyType", product.StoreProduct!.ISOCurrencyCode), ("realCurrencyCost", product.StoreProduct!.LocalizedPrice),
            .. DescribeContents(product, isFirstTime),
        ]);
        IsPaidSession = true;
    }

    static IEnumerable<Field> DescribeContents(GameProduct product, bool isFirstTime)
    {
        if (product.Location == ShopLocation.SeasonPass)
            return DescribeReceived([], [new(1, product.ProductID, "SEASON_PASS")]);
        if (product.Location == ShopLocation.HardCurrency)
        {
            // The extra counts only on a first purchase: a pack of 100 with an extra of 50 is
            // reported as 150 the first time and as 100 afterwards.
            var pack = product.GetProductReward();
            return DescribeReceived([("hardCurrency", pack.HardCurrency + (isFirstTime ? pack.FirstTimeExtra : 0))], []);
        }

        // Any other location is treated as a promotion, so a product that gets this far must have
        // a promotion payload.
        var payload = product.GetPromotion()!;
        (string Name, long? Amount)[] currencies =
        [
            ("hardCurrency", payload.GetHardCurrency(isFirstTime) is > 0 and var hard ? hard : null),
            ("softCurrency", payload.SoftCurrency), ("overchargeCurrency", payload.OverchargeCurrency),
        ];
        // A subscription is reported as one item under its subscription id, and the payload's own
        // items are then left out.
        TransactionItem[] items = payload.IsSubscriptionPackage() ? [new(1, payload.SubscriptionID, "SUBSCRIPTION")]
            : [.. payload.GetItems().Select(item => new TransactionItem(item.Amount, item.ID, item.Type!.Value.ToUpperInvariant()))];
        // Only null amounts are dropped. Hard currency of zero became null above, so it leaves no
        // entry.
        return [("rewardID", payload.RewardID), .. DescribeReceived(Array.FindAll(currencies, one => one.Amount != null), items)];
    }

    /// <summary>
    /// Reports each currency twice, nested in productsReceived and as a flat field: 300 of
    /// softCurrency gives a GRIND entry of 300 and softCurrencyChange with 300.
    /// </summary>
    static IEnumerable<Field> DescribeReceived((string Name, long? Amount)[] currencies, TransactionItem[] items)
    {
        var received = new Dictionary<string, object>();
        if (currencies.Length > 0)
        {
            received["virtualCurrencies"] = Array.ConvertAll(currencies, one => new
            {
                virtualCurrency = new
                {
                    virtualCurrencyName = one.Name, virtualCurrencyType = one.Name == "softCurrency" ? "GRIND" : "PREMIUM",
                    virtualCurrencyAmount = one.Amount,
                },
            });
        }
        if (items.Length > 0)
        {
            received["items"] = Array.ConvertAll(items, one =>
                new { item = new { itemAmount = one.ItemAmount, itemName = one.ItemName, itemType = one.ItemType } });
        }
        // With neither currencies nor items the field is still present, holding null instead of an
        // empty object.
        return [("productsReceived", received.Count > 0 ? received : null),
            .. currencies.Select(one => ($"{one.Name}Change", one.Amount))];
    }

    sealed record TransactionItem(int ItemAmount, string ItemName, string ItemType);
}
