namespace Quenvar.Lirra.Shop;

/// <summary>Judges one type of <see cref="Criterion"/>.</summary>
public sealed record CriterionValidator(string CriterionType, Func<GameProduct, Criterion, bool> IsValid);

/// <summary>Decides which real-money products may be offered now, and starts their purchase.</summary>
public sealed class QVStoreService : GameFeature<QVStoreService>
{
    /// <summary>Criteria only name the audience that the operator intends: none of the known ones hides a product.</summary>
    readonly Dictionary<string, CriterionValidator> criteriaValidators =
        Criteria.Members!.ToDictionary(type => type.Value, type => new CriterionValidator(type.Value, (_, _) => true));

    /// <summary>The active products that the store knows, by their ids, in the order of the game data.</summary>
    OrderedDictionary<string, GameProduct> gameProducts = [];

    /// <summary>The store id that the player is buying now. A purchase left over from an earlier run covers no screen.</summary>
    string? requestedID;

    IDisposable? overlay;

    /// <summary>The offered products have changed: by a live update, or because the player's time zone is now known.</summary>
    public Signal GameProductsUpdated { get; } = new();

    public Signal<StoreStatus> StatusChanged => PurchaseService.StatusChanged;
    public Signal PurchaseReady => PurchaseService.PurchaseReady;

    /// <summary>The product is null when it is no longer indexed. Screens follow <see cref="StorePurchaseDoneHandler"/> instead.</summary>
    public Signal<(PurchaseResult Result, GameProduct? Product)> PurchaseDone { get; } = new();

    public PurchaseService PurchaseService => field ??= new(new PracticeStoreClient(), CurrentPlayer.Profile.PlayerId);
    public StoreStatus Status => PurchaseService.Status;

    /// <summary>The store is still starting; <see cref="StatusChanged"/> tells when it is ready or has failed.</summary>
    public bool IsBusy => Status is StoreStatus.Initializing or StoreStatus.Initialized;

    public bool IsTimeDependentProductsReady => PurchaseService.IsProductLoaded && QVLocationService.Instance.IsGeoDataAvailable;

    protected override void OnSignedIn()
    {
        Follow(ProcessProducts, PurchaseService.ProductLoaded);
        Follow(OnValidationStarted, PurchaseService.ValidationStarted);
        Follow(OnPurchaseDone, PurchaseService.PurchaseDone);
        Follow(OnProductsPushed, GameDataLiveManager.Instance.GameProductsUpdated);
        QVLocationService.Instance.GetLocation((_, _) => GameProductsUpdated.Raise());
        InitPurchaseService();
    }

    /// <summary>Purchases wait for this: their results need a screen to show on. A store that failed to start is tried again.</summary>
    public void SetGameReady(bool isGameReady)
    {
        PurchaseService.SetGameReady(isGameReady);
        if (isGameReady)
            InitPurchaseService();
    }

    /// <summary>The server's time in the player's time zone, by which periods are judged.</summary>
    public static DateTime GetStoreDateTime() => BackendService.Instance.ServerDateTimeLocal;

    /// <summary>Null unless the product is active and known to the store.</summary>
    public GameProduct? GetProduct(string productID) => gameProducts.GetValueOrDefault(productID);

    /// <summary>The valid products of a <see cref="ShopLocation"/>, without those that a valid one replaces.</summary>
    public IReadOnlyList<GameProduct> GetAvailableConsumables(int location)
    {
        GameProduct[] valid = [.. gameProducts.Values.Where(product => product.Location == location && IsGameProductValid(product))];
        return [.. valid.Where(product => !valid.Any(other => other.OriginalProductID == product.ProductID))];
    }

    /// <summary>The available products that this player can buy: of his segments, and not bought before when sold only once.</summary>
    public IEnumerable<GameProduct> GetOffers(int location) =>
        CurrentPlayer.UserSegmentManager.FilterGameProducts(GetAvailableConsumables(location))
            .Where(product => !product.IsUsedUp(CurrentPlayer.Data));

    public bool IsGameProductValid(GameProduct product) =>
        (product.Periods.Length == 0 || IsTimeDependentProductsReady) && IsOnSale(product);

    /// <summary>Whether the product's periods and criteria hold. Periods are judged in UTC until the time zone is known.</summary>
    public bool IsOnSale(GameProduct product) =>
        PeriodValidator.IsPeriodsValid(product.Periods, GetStoreDateTime()) && IsCriteriaValid(product);

    public bool IsCriteriaValid(GameProduct product) => product.Criteria.All(criterion =>
        Check.That(criteriaValidators.TryGetValue(criterion.CriterionType, out var validator),
            $"Invalid CriterionType: {criterion.CriterionType}")
        && validator!.IsValid(product, criterion));

    public void Purchase(string productID)
    {
        if (Check.That(gameProducts.TryGetValue(productID, out var product), "Invalid ProductID"))
            Purchase(product!);
    }

    /// <summary>Shows the store's sheet, covers the screen while the servers are asked, and shows the result.</summary>
    public void Purchase(GameProduct product) => PurchaseService.Purchase(requestedID = product.GetStoreProductID());

    static IEnumerable<string> StoreIDsOf(IEnumerable<GameProduct> products) =>
        products.Select(product => product.GetStoreProductID()).OfType<string>().Distinct();

    void InitPurchaseService()
    {
        if (Status is StoreStatus.Initial or StoreStatus.Failed && GameData.Current.GameProducts.Length > 0)
            PurchaseService.Init(StoreIDsOf(GameData.Current.GameProducts));
    }

    void ProcessProducts()
    {
        gameProducts = [];
        foreach (var product in GameData.Current.GameProducts.Where(product => product.IsActive && product.StoreProduct != null))
            gameProducts[product.ProductID] = product;
    }

    void OnProductsPushed(IReadOnlyList<GameProduct> added)
    {
        if (added.Count == 0)
            Update(true);
        else
            PurchaseService.FetchAdditionalProducts(StoreIDsOf(added), Update);

        void Update(bool isFetched)
        {
            if (!Check.That(isFetched, "IAP Fetch failed, invalid product ID!"))
                return;
            ProcessProducts();
            GameProductsUpdated.Raise();
        }
    }

    void OnValidationStarted(StoreTransaction purchase)
    {
        if (purchase.ProductID == requestedID)
            overlay = LoadingOverlay.Show(this);
    }

    void OnPurchaseDone(PurchaseResult result)
    {
        overlay?.Dispose();
        if (result.ProductID == requestedID)
            requestedID = null;
        if (!result.Success && result.ErrorReason != PurchaseFailureReason.UserCancelled)
            LogFailure(result);
        PurchaseDone.Raise((result, gameProducts.Values.FirstOrDefault(product => product.GetStoreProductID() == result.ProductID)));
    }

    void LogFailure(PurchaseResult result) => EngineLog.Warning(
        $"Purchase of {result.ProductID} failed: {result.ErrorReason} {result.ErrorMessage} "
        + $"(store: {Status} {PurchaseService.InitializationError}, pending purchases: {PurchaseService.PendingTransactionCount})");
}
