namespace Quenvar.Lirra.Shop;

public enum StoreStatus { Initial, Initializing, Initialized, Failed, Ready }

/// <summary>How a real-money purchase has ended.</summary>
/// <param name="ProductID">The id in the store; null when no product is known.</param>
public sealed record PurchaseResult(string PlayerID, string? ProductID, string? TransactionID = null)
{
    /// <summary>The game server's reply, not yet applied to the player. Null unless the purchase succeeded.</summary>
    public StoreResponseModel? Payload { get; init; }

    public bool Success => Payload != null;
    public PurchaseFailureReason ErrorReason { get; init; } = PurchaseFailureReason.Unknown;
    public string? ErrorMessage { get; init; }
    public Exception? Exception { get; init; }
}

/// <summary>Connects to a store and has each of its purchases validated by the game server, one after the other.</summary>
public sealed class PurchaseService(IStoreController store, string playerID) : IStoreListener
{
    /// <summary>After these the purchase is closed in the store. After any other failure it is delivered again at the next start.</summary>
    static readonly PurchaseFailureReason[] endTransactionFailures =
    [
        PurchaseFailureReason.ProductUnavailable, PurchaseFailureReason.SignatureInvalid, PurchaseFailureReason.PaymentDeclined,
        PurchaseFailureReason.DuplicateTransaction,
    ];

    /// <summary>The first one is being validated while <see cref="isValidating"/>.</summary>
    readonly List<StoreTransaction> pendingTransactions = [];

    bool isGameReady, isValidating;

    public Signal<StoreStatus> StatusChanged { get; } = new();
    public Signal ProductLoaded { get; } = new();
    public Signal PurchaseReady { get; } = new();

    /// <summary>The store has delivered a purchase, and the game server is being asked about it.</summary>
    public Signal<StoreTransaction> ValidationStarted { get; } = new();

    public Signal<PurchaseResult> PurchaseDone { get; } = new();

    public PurchaseRequestManager RequestManager { get; } = new();
    public StoreStatus Status { get; private set; }
    public InitializationFailureReason? InitializationError { get; private set; }
    public bool IsProductLoaded => Status is StoreStatus.Initialized or StoreStatus.Ready;
    public bool IsPurchaseReady => IsProductLoaded && isGameReady;
    public int PendingTransactionCount => pendingTransactions.Count;

    public void Init(IEnumerable<string> consumableProductIDs)
    {
        if (Status is not (StoreStatus.Initial or StoreStatus.Failed))
            throw new InvalidOperationException($"Cannot initialize in this state: {Status}");
        SetStatus(StoreStatus.Initializing);
        store.Initialize(consumableProductIDs, this);
    }

    public void SetGameReady(bool isReady)
    {
        var wasReady = IsPurchaseReady;
        isGameReady = isReady;
        if (!wasReady)
            CheckPurchaseReady();
    }

    public StoreProduct? GetProduct(string? productID) => productID == null ? null : store.Products.GetValueOrDefault(productID);

    /// <summary>Fails at once while the store is not initialised.</summary>
    public void FetchAdditionalProducts(IEnumerable<string> productIDs, Action<bool> onComplete)
    {
        if (IsProductLoaded)
            store.FetchAdditionalProducts(productIDs, onComplete);
        else
            onComplete(false);
    }

    /// <summary>Always ends in one <see cref="PurchaseDone"/>.</summary>
    public void Purchase(string? productID)
    {
        if (!IsPurchaseReady)
            Fail(null, PurchaseFailureReason.PurchasingUnavailable);
        else if (GetProduct(productID) is not { } product)
            Fail(null, PurchaseFailureReason.ProductUnavailable);
        else
            Start(product);
    }

    void Start(StoreProduct product)
    {
        try
        {
            store.InitiatePurchase(product);
        }
        catch (Exception failure)
        {
            EngineLog.Exception(failure);
            Fail(product, PurchaseFailureReason.Unknown, failure);
        }
    }

    void Fail(StoreProduct? product, PurchaseFailureReason reason, Exception? failure = null) =>
        PurchaseDone.Raise(new(playerID, product?.ID) { ErrorReason = reason, ErrorMessage = failure?.Message, Exception = failure });

    void IStoreListener.OnPurchaseFailed(StoreProduct product, PurchaseFailureReason reason) => Fail(product, reason);

    void IStoreListener.OnInitialized()
    {
        SetStatus(StoreStatus.Initialized);
        ProductLoaded.Raise();
        CheckPurchaseReady();
    }

    void IStoreListener.OnInitializeFailed(InitializationFailureReason error)
    {
        EngineLog.Warning($"Initialize IAP Failed: {error}");
        InitializationError = error;
        SetStatus(StoreStatus.Failed);
    }

    void IStoreListener.ProcessPurchase(StoreTransaction purchase)
    {
        if (!pendingTransactions.Contains(purchase))
            pendingTransactions.Add(purchase);
        ProcessNextPendingTransaction();
    }

    void CheckPurchaseReady()
    {
        if (!IsPurchaseReady)
            return;
        SetStatus(StoreStatus.Ready);
        PurchaseReady.Raise();
        ProcessNextPendingTransaction();
    }

    void ProcessNextPendingTransaction()
    {
        if (!IsPurchaseReady || isValidating || pendingTransactions is not [var purchase, ..])
            return;
        isValidating = true;
        ValidationStarted.Raise(purchase);
        RequestManager.SendToBackend(playerID, purchase, result =>
        {
            if (result.Success || endTransactionFailures.Contains(result.ErrorReason))
                store.ConfirmPendingPurchase(purchase);
            SafeInvoke.Invoke(() => PurchaseDone.Raise(result));
            pendingTransactions.Remove(purchase);
            isValidating = false;
            ProcessNextPendingTransaction();
        });
    }

    void SetStatus(StoreStatus status)
    {
        if (status == Status)
            return;
        Status = status;
        StatusChanged.Raise(status);
    }
}
