namespace Quenvar.Lirra.Server;

/// <summary>Marks an open purchase whose product has been granted. Stored under the receipt's token.</summary>
[Stored("used_receipt")]
sealed record UsedReceipt(
    [property: JsonPropertyName("player_id")] string PlayerID, [property: JsonPropertyName("product_id")] string ProductID);

/// <summary>Grants the product of a good receipt once, also when the offer has ended since the purchase.</summary>
sealed class BuyProductAction : GameAction<ReceiptValidationRequest, StoreResponseModel>
{
    protected override StoreResponseModel Answer(ReceiptValidationRequest request, Account player)
    {
        var receipt = Validate(request, player);
        var product = Feature<PracticeStore>().FindProduct(receipt.ProductID) ?? throw new Refused(ErrorCode.NotFound);
        Documents.Add(receipt.PurchaseToken, new UsedReceipt(player.ID, receipt.ProductID));

        var reply = new StoreResponseModel();
        if (player.Data.IsFirstTimePurchase(receipt.ProductID))
            player.Data.FirstOfferItems.Add(reply.FirstTimeOffer = new() { PurchaseID = receipt.ProductID, PlayerID = player.ID });
        if (product.Location == ShopLocation.SeasonPass)
            reply.SeasonPassProgression = Feature<Seasons>().UnlockPremium(player, product.ProductID);
        else if (product.Location != ShopLocation.HardCurrency && product.GetPromotion() is { SubscriptionID: not "" and var id })
            Feature<Subscriptions>().Extend(player, id, reply);
        return Grant(player, GetRewards(product, isFirstTime: reply.FirstTimeOffer != null), reply);
    }

    StoreReceipt Validate(ReceiptValidationRequest request, Account player)
    {
        var receipt = Feature<PracticeStore>().Verify(request.Receipt) ?? throw new Refused(ReceiptValidationRequest.InvalidReceiptCode);
        if (receipt.Package != StoreReceipt.PackageName)
            throw new Refused(ReceiptValidationRequest.InvalidAppIDCode);
        if (request.Platform != PurchasePlatform.GetPlatformString() || request.PackageID != receipt.Package
            || receipt != new StoreReceipt(request.PackageName ?? "", request.ProductID, player.ID, request.PurchaseToken ?? ""))
            throw new Refused(ReceiptValidationRequest.InvalidReceiptCode);
        return Feature<PracticeStore>().IsOpen(receipt) && Documents.Find<UsedReceipt>(receipt.PurchaseToken) == null
            ? receipt : throw new Refused(ReceiptValidationRequest.AlreadyUsedReceiptCode);
    }

    public static IEnumerable<RewardData> GetRewards(GameProduct product, bool isFirstTime)
    {
        if (product.Location != ShopLocation.HardCurrency)
            return product.GetPromotion()?.GetRewards(isFirstTime) ?? [];
        var pack = product.GetProductReward();
        return [RewardData.Of(CurrencyID.HardCurrency, pack.HardCurrency + (isFirstTime ? pack.FirstTimeExtra : 0))];
    }
}
