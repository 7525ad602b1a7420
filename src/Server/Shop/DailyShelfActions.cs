namespace Quenvar.Lirra.Server;

abstract class DailyShelfAction<TRequest, TResponse> : GameAction<TRequest, TResponse>
    where TRequest : GameRequest<TResponse> where TResponse : class
{
    protected DailyShelf GetShelf(Account player) => Feature<Shelves>().GetDaily(player);

    protected T Describe<T>(Account player, DailyShelf shelf) where T : GetDailyOfferShopModel, new() => new()
    {
        User = player.Data.User, CardItems = shelf.Cards, EquipmentShopItems = shelf.Equipment,
        TimeRemaining = (long)Math.Ceiling((shelf.End - Now).TotalSeconds),
    };

    /// <summary>Takes the price of an offer and marks it as bought.</summary>
    protected static void Sell(IEnumerable<BaseDailyOfferItemData> offers, string itemID, Account player)
    {
        var offer = offers.FirstOrDefault(offer => offer.ItemId == itemID) ?? throw new Refused(ErrorCode.NotFound, "refused/offer-ended");
        if (offer.Bought)
            throw new Refused(ErrorCode.BadRequest, "refused/already-bought");
        player.Pay(offer.GetCurrencyPairData());
        offer.Bought = true;
    }
}

sealed class GetDailyOfferShopAction : DailyShelfAction<GetDailyOfferShopRequest, GetDailyOfferShopModel>
{
    protected override GetDailyOfferShopModel Answer(GetDailyOfferShopRequest request, Account player) =>
        Describe<GetDailyOfferShopModel>(player, GetShelf(player));
}

sealed class ResetDailyShopAction : DailyShelfAction<ResetDailyShopRequest, ResetDailyShopModel>
{
    protected override ResetDailyShopModel Answer(ResetDailyShopRequest request, Account player)
    {
        var user = player.Data.User;
        var config = GameData.GameConfigLive;
        user.DailyOfferShopResetAttempt =
            player.PayReset(user.DailyOfferShopResetAttempt, config.DailyOfferShopResetAttempt, config.DailyOfferShopResetPrice);
        return Describe<ResetDailyShopModel>(player, Feature<Shelves>().DrawDaily(player));
    }
}

/// <summary>Copies beyond the collecting limit are paid back at half their price, as in any grant.</summary>
sealed class PurchaseCardAction : DailyShelfAction<PurchaseCardRequest, PurchaseCardResponse>
{
    protected override PurchaseCardResponse Answer(PurchaseCardRequest request, Account player)
    {
        Sell(GetShelf(player).Cards, request.CardID, player);
        if (player.Data.Cards.Find(request.CardID)?.IsReachCollectingLimit(GameData) == true)
            throw new Refused(ErrorCode.BadRequest, "shop/skill/failed-to-purchase-maximum-duplicate-message");
        var copies = GameData.GetGameDataCardById(request.CardID)!.NPCRandomAmount;
        var grant = Grant(player, [new(RewardType.Card, request.CardID, copies)], new RewardResponseData());
        return new()
        {
            User = player.Data.User, PurchasedCard = player.Data.Cards.Find(request.CardID)!, ConvertedRewards = grant.ConvertedRewards,
        };
    }
}

sealed class PurchaseEquipmentAction : DailyShelfAction<PurchaseEquipmentRequest, PurchaseEquipmentModel>
{
    protected override PurchaseEquipmentModel Answer(PurchaseEquipmentRequest request, Account player)
    {
        Sell(GetShelf(player).Equipment, request.EquipmentID, player);
        if (player.Data.GetInventoryFreeSpace(GameData) <= 0)
            throw new Refused(ErrorCode.BadRequest, "refused/inventory-full");
        var grant = Grant(player, [new(RewardType.Equipment, request.EquipmentID)], new RewardResponseData());
        return new() { User = player.Data.User, Equipment = grant.RewardObjects.OfType<PlayerEquipment>().Single() };
    }
}
