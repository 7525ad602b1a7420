using Quenvar.Lirra.SeasonPass;

namespace Quenvar.Lirra.Shop;

/// <summary>
/// Applies the server's reply when a real-money purchase has ended, and tells the player. A cancelled one shows nothing, and neither does
/// one that was granted in an earlier run, whose reply or confirmation was lost.
/// </summary>
public sealed class StorePurchaseDoneHandler : GameFeature<StorePurchaseDoneHandler>
{
    /// <summary>Raised after every purchase, whatever its end, once the player's records are up to date.</summary>
    public Signal OnPostProcessDone { get; } = new();

    /// <summary>Follows <see cref="OnPostProcessDone"/>.</summary>
    public Signal<PurchaseResult> OnPurchaseDoneWithResult { get; } = new();

    static LirraAnalyticsShop Analytics => LirraAnalyticsShop.Instance;

    protected override void OnSignedIn() => Follow(done => OnPurchaseDone(done.Result, done.Product), QVStoreService.Instance.PurchaseDone);

    void OnPurchaseDone(PurchaseResult result, GameProduct? product)
    {
        if (result.Payload is { } reply)
            UpdatePlayerPurchaseData(reply, product);
        else if (result.ErrorReason is not (PurchaseFailureReason.UserCancelled or PurchaseFailureReason.DuplicateTransaction))
            IAPResponseDialog.ShowErrorPopup();
        OnPostProcessDone.Raise();
        OnPurchaseDoneWithResult.Raise(result);
    }

    static void UpdatePlayerPurchaseData(StoreResponseModel reply, GameProduct? product)
    {
        var isFirstPurchase = CurrentPlayer.Data.IsFirstTimeIAPPurchase();
        if (product != null && isFirstPurchase)
            Analytics.LogFirstIAP(product);
        reply.Apply(CurrentPlayer.Data, GameData.Current);
        if (product != null)
            Analytics.LogTransaction(product, isFirstTime: reply.FirstTimeOffer != null);
        if (product?.Location == ShopLocation.SeasonPass)
            LirraAnalyticsSeasonPass.Instance.LogSeasonPassPremiumTierPurchased(product, isFirstPurchase);

        // The reply decides what is shown: a product that is no longer indexed has been granted all the same.
        if (reply.SeasonPassProgression != null)
            IAPResponseDialog.ShowUnlockedPremiumPopup();
        else if (reply.PlayerSubscription != null && product?.GetPromotion() is { } payload)
            IAPResponseDialog.ShowSubscriptionRewards(reply, payload);
        else
            IAPResponseDialog.ShowPromotionReward(reply);
    }
}
