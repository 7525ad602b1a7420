namespace Quenvar.Lirra.Server;

sealed class GetEmoteShopAction : GameAction<GetEmoteShopRequest, GetEmoteShopModel>
{
    protected override GetEmoteShopModel Answer(GetEmoteShopRequest request, Account player)
    {
        var shelf = Feature<Shelves>().GetEmotes(player);
        return new() { User = player.Data.User, EmoteShopItems = shelf.IDs, ValidUntil = shelf.End };
    }
}

sealed class ResetEmoteShopAction : GameAction<ResetEmoteShopRequest, ResetEmoteShopModel>
{
    protected override ResetEmoteShopModel Answer(ResetEmoteShopRequest request, Account player)
    {
        var user = player.Data.User;
        var config = GameData.GameConfigLive;
        user.EmoteShopOfferResetAttempt =
            player.PayReset(user.EmoteShopOfferResetAttempt, config.EmoteShopResetAttempt, config.EmoteShopResetPrice);
        var shelf = Feature<Shelves>().DrawEmotes(player);
        return new() { User = user, EmoteShopItems = shelf.IDs, ValidUntil = shelf.End };
    }
}

sealed class GetSkinShopAction : GameAction<GetSkinShopRequest, GetSkinShopResponse>
{
    protected override GetSkinShopResponse Answer(GetSkinShopRequest request, Account player)
    {
        var shelf = Feature<Shelves>().GetSkins(player);
        return new() { User = player.Data.User, WeeklySkin = shelf.IDs, ValidUntil = shelf.End };
    }
}

sealed class ResetSkinShopAction : GameAction<ResetSkinShopRequest, ResetSkinShopModel>
{
    protected override ResetSkinShopModel Answer(ResetSkinShopRequest request, Account player)
    {
        var user = player.Data.User;
        var config = GameData.GameConfigLive;
        user.SkinShopResetAttempt = player.PayReset(user.SkinShopResetAttempt, config.SkinShopResetAttempt, config.SkinShopResetPrice);
        var shelf = Feature<Shelves>().DrawSkins(player);
        return new() { User = user, WeeklySkin = shelf.IDs, ValidUntil = shelf.End };
    }
}

/// <summary>Sells the missing pieces of a set from the player's shelf or the face shop, at the reduced price.</summary>
sealed class PurchaseSkinAction : GameAction<PurchaseSkinRequest, PurchaseSkinResponse>
{
    protected override PurchaseSkinResponse Answer(PurchaseSkinRequest request, Account player)
    {
        var shelf = Feature<Shelves>().GetSkins(player).IDs;
        var set = GameData.SkinShopData.Where(set => shelf.Contains(set.SkinSetID)).Concat(GameData.FaceShopItems)
            .FirstOrDefault(set => set.SkinSetID == request.SkinSetID) ?? throw new Refused(ErrorCode.NotFound, "refused/offer-ended");
        if (set.HasAll(player.Data))
            throw new Refused(ErrorCode.BadRequest, "refused/already-bought");

        player.Pay(CurrencyID.HardCurrency, set.GetReducedPrice(player.Data));
        RewardData[] missing = [.. set.GetRewards(GameData).Where(piece => !player.Data.HasSkin(piece.ID))];
        var pieces = Grant(player, missing, new RewardResponseData()).RewardObjects;
        return new()
        {
            User = player.Data.User,
            Skins = [.. pieces.OfType<PlayerEquipmentSkin>()], FullBodySkins = [.. pieces.OfType<PlayerFullBodySkinSet>()],
        };
    }
}
