/*
 * Implements the store through backend requests and asks the player in a StoreSheet before buying.
 * Initialize must come first, since it sets the listener to which purchases and failures are
 * reported. A confirmed sheet leads to Buy, whose purchase goes to the listener and stays open
 * until ConfirmPendingPurchase.
 */
namespace Quenvar.Lirra.Shop;

/// <summary>The game's side of our own store, which runs beside the game server and charges nothing.</summary>
sealed class PracticeStoreClient : IStoreController
{
    readonly Dictionary<string, StoreProduct> products = [];
    IStoreListener listener = null!;

    public IReadOnlyDictionary<string, StoreProduct> Products => products;

    public void Initialize(IEnumerable<string> productIDs, IStoreListener listener)
    {
        this.listener = listener;
        Fetch(productIDs, reply =>
        {
            // A null reply means that the request failed, while an empty cache after a good reply
            // means that no product was found. Neither case delivers open purchases.
            if (reply == null || products.Count == 0)
            {
                listener.OnInitializeFailed(
                    reply == null ? InitializationFailureReason.PurchasingUnavailable : InitializationFailureReason.NoProductsAvailable);
                return;
            }
            listener.OnInitialized();
            // PurchaseService queues these and validates them only once the game is ready, so they
            // may arrive before that.
            Array.ForEach(reply.OpenPurchases, listener.ProcessPurchase);
        });
    }

    public void FetchAdditionalProducts(IEnumerable<string> productIDs, Action<bool> onComplete) =>
        Fetch(productIDs, reply => onComplete(reply != null));

    void Fetch(IEnumerable<string> productIDs, Action<StoreProductsResponse?> done) =>
        BackendService.Instance.SendRequest(new StoreProductsRequest([.. productIDs]), response =>
        {
            // A failed request keeps the products loaded earlier, and a repeated id replaces its
            // older entry. The cache is filled before done runs, because the callbacks read it.
            foreach (var product in response.IsSuccess ? response.ModelData.Products : [])
                products[product.ID] = product;
            done(response.IsSuccess ? response.ModelData : null);
        });

    public void InitiatePurchase(StoreProduct product) => DialogManager.Show<StoreSheet>(sheet =>
    {
        sheet.Init(product);
        sheet.DialogClosed += _ =>
        {
            if (sheet.IsConfirmed)
                Buy(product);
            else
                listener.OnPurchaseFailed(product, PurchaseFailureReason.UserCancelled);
        };
    });

    void Buy(StoreProduct product)
    {
        // Sent in milliseconds: two hours ahead of UTC is 7200000.
        var timeZone = (long)QVLocationService.Instance.LocationTimeZoneOffset.TotalMilliseconds;
        // Success here does not end the purchase: ProcessPurchase queues it for validation by the
        // game server.
        DialogManager.Instance.Ask(new StorePurchaseRequest(product.ID) { TimeZone = timeZone }, listener.ProcessPurchase,
            explain: failure =>
            {
                listener.OnPurchaseFailed(product,
                    failure.StatusCode == ErrorCode.NotFound ? PurchaseFailureReason.ProductUnavailable : PurchaseFailureReason.Unknown);
                return true;
            });
    }

    public void ConfirmPendingPurchase(StoreTransaction purchase) =>
        BackendService.Instance.SendRequest(new StoreConfirmRequest(purchase.TransactionID));
}

/// <summary>The store's question before a purchase: product, price, and that nothing is charged.</summary>
public sealed class StoreSheet : LirraModalDialog
{
    [Element] Label productText = null!;
    [Element] Label priceText = null!;
    [Element] Button confirmButton = null!;
    [Element] Button cancelButton = null!;

    public bool IsConfirmed { get; private set; }

    internal void Init(StoreProduct product)
    {
        // The name is looked up by store id. If several game products share the id, the first one
        // names the sheet; without a match the label is empty.
        productText.Text = GameData.Current.GameProducts.FirstOrDefault(one => one.GetStoreProductID() == product.ID)?.GetName() ?? "";
        priceText.Text = product.LocalizedPriceString;
        cancelButton.Clicked += Close;
        confirmButton.Clicked += () =>
        {
            // Set before Close, because the DialogClosed handler reads it to choose between buying
            // and reporting a cancellation.
            IsConfirmed = true;
            Close();
        };
    }
}
