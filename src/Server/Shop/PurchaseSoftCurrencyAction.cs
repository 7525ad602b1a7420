namespace Quenvar.Lirra.Server;

sealed class PurchaseSoftCurrencyAction : GameAction<PurchaseSoftCurrencyRequest, PurchaseSoftCurrencyResponse>
{
    protected override PurchaseSoftCurrencyResponse Answer(PurchaseSoftCurrencyRequest request, Account player)
    {
        if (!string.IsNullOrEmpty(request.ProductID))
            return BuyPack(request.ProductID, player);
        // A negative amount would exchange soft currency back into hard currency.
        if (request.HardCurrencyAmount is not > 0)
            throw new Refused(ErrorCode.BadRequest);
        Exchange(player, request.HardCurrencyAmount.Value,
            request.HardCurrencyAmount.Value * GameData.GameConfig.SoftCurrencyToHardCurrencyConversion);
        return new() { User = player.Data.User };
    }

    PurchaseSoftCurrencyResponse BuyPack(string id, Account player)
    {
        if (GameData.SoftCurrencyShop.FirstOrDefault(pack => pack.ItemID == id) is not { } pack)
            throw new Refused(ErrorCode.NotFound);
        var firstOffer = pack.FirstTimeExtra > 0 && !player.Data.FirstOfferItems.Has(id)
            ? new PlayerFirstOfferItem { PurchaseID = id, PlayerID = player.ID } : null;
        Exchange(player, pack.Price, pack.RewardAmount + (firstOffer == null ? 0 : pack.FirstTimeExtra));
        if (firstOffer != null)
            player.Data.FirstOfferItems.Put(firstOffer);
        return new() { User = player.Data.User, FirstOffer = firstOffer };
    }

    static void Exchange(Account player, long price, long amount)
    {
        player.Pay(CurrencyID.HardCurrency, price);
        player.Data.User.AddCurrency(CurrencyID.SoftCurrency, amount);
    }
}
