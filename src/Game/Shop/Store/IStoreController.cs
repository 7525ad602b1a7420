namespace Quenvar.Lirra.Shop;

public enum PurchaseFailureReason
{
    PurchasingUnavailable, ExistingPurchasePending, ProductUnavailable, SignatureInvalid, UserCancelled, PaymentDeclined,
    DuplicateTransaction, Unknown,
}

public enum InitializationFailureReason { PurchasingUnavailable, NoProductsAvailable }

/// <summary>A store for real-money products.</summary>
public interface IStoreController
{
    IReadOnlyDictionary<string, StoreProduct> Products { get; }

    /// <summary>Loads the products, then delivers the purchases that earlier runs left open. May be called again after a failure.</summary>
    void Initialize(IEnumerable<string> productIDs, IStoreListener listener);

    void FetchAdditionalProducts(IEnumerable<string> productIDs, Action<bool> onComplete);
    void InitiatePurchase(StoreProduct product);

    /// <summary>Until this call the store delivers the purchase again at each start.</summary>
    void ConfirmPendingPurchase(StoreTransaction purchase);
}

/// <summary>What a store reports.</summary>
public interface IStoreListener
{
    void OnInitialized();
    void OnInitializeFailed(InitializationFailureReason error);
    void ProcessPurchase(StoreTransaction purchase);
    void OnPurchaseFailed(StoreProduct product, PurchaseFailureReason reason);
}
