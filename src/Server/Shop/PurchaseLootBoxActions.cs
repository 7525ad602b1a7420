namespace Quenvar.Lirra.Server;

/// <summary>Sells the boxes of one category. A request names the box of the player's rank, and an offer's amount and currency.</summary>
abstract class PurchaseLootBoxAction<TRequest>(LootBoxCategory category) : GameAction<TRequest, PurchaseLootBoxModel>
    where TRequest : PurchaseLootBoxRequest
{
    protected abstract CurrencyID? GetCurrency(TRequest request);

    protected override PurchaseLootBoxModel Answer(TRequest request, Account player)
    {
        var user = player.Data.User;
        var offer = GameData.ShopLootBox.FirstOrDefault(offer => offer.Category == category && offer.LootBoxAmount == request.Amount);
        if (offer?.GetPrices(user).FirstOrDefault(price => price.Currency == GetCurrency(request)) is not { } price
            || request.LootBoxID != GameData.GetGameDataLootBoxByCategoryAndRank(category, user.GetPVPRank(GameData)?.Rank ?? 1)?.Id)
            throw new Refused(ErrorCode.NotFound, "refused/offer-ended");

        player.Pay(price);
        if (offer.IsFree(user))
            user.IsTutorialLootboxAvailable = false;
        var boxes =
            Grant(player, [new(RewardType.LootBox, request.LootBoxID, (int)request.Amount)], new RewardResponseData()).RewardObjects;
        return new() { User = user, PlayerLootBoxes = [.. boxes.OfType<PlayerLootBox>()] };
    }
}

sealed class PurchaseCardLootBoxAction() : PurchaseLootBoxAction<PurchaseLootBoxSkillShopRequest>(LootBoxCategory.WeaponMasterSale)
{
    protected override CurrencyID GetCurrency(PurchaseLootBoxSkillShopRequest request) => CurrencyID.HardCurrency;
}

sealed class PurchaseEquipmentLootBoxAction() : PurchaseLootBoxAction<PurchaseEquipmentLootBoxRequest>(LootBoxCategory.BlacksmithSale)
{
    protected override CurrencyID? GetCurrency(PurchaseEquipmentLootBoxRequest request) => request.CurrencyID;
}
