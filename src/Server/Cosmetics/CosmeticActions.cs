namespace Quenvar.Lirra.Server;

sealed class ActivateCosmeticAction : GameAction<ActivateCosmeticRequest, NoData>
{
    protected override NoData Answer(ActivateCosmeticRequest request, Account player)
    {
        if (!player.Data.Cosmetics.Any(item => item.CosmeticID == request.CosmeticID))
            throw new Refused(ErrorCode.NotFound, "The player does not own this item");
        if (player.Data.Emoticons.Has(request.CosmeticID) && request.SlotID is not >= 0)
            throw new Refused(ErrorCode.BadRequest, "An emoticon needs a slot");
        player.Data.Activate(request.CosmeticID, request.SlotID);
        return new();
    }
}

sealed class DeactivateCosmeticAction : GameAction<DeactivateCosmeticRequest, NoData>
{
    /// <summary>Only emoticons can all be put away: of everything else the game always has one to show.</summary>
    protected override NoData Answer(DeactivateCosmeticRequest request, Account player)
    {
        if (player.Data.Cosmetics.Where(item => item.IsActive).GroupBy(item => item.GetType()).Any(kind =>
            kind.Key != typeof(PlayerEmoticon) && kind.Count() == 1 && kind.First().CosmeticID == request.CosmeticID))
            throw new Refused(ErrorCode.BadRequest, "One of these must stay active");
        player.Data.Deactivate(request.CosmeticID);
        return new();
    }
}

sealed class PurchaseEmoteAction : GameAction<PurchaseEmoteRequest, PurchaseEmoteModel>
{
    protected override PurchaseEmoteModel Answer(PurchaseEmoteRequest request, Account player)
    {
        if (GameData.Emotes.FirstOrDefault(emote => emote.ID == request.EmoteID) is not { } emote || player.Data.Emotes.Has(emote.ID))
            throw new Refused(ErrorCode.BadRequest, "This emote is not for sale to this player");
        player.Pay(CurrencyID.HardCurrency, emote.HardCurrencyPrice);
        var bought = new PlayerEmote { CosmeticID = emote.ID, PlayerID = player.ID, IsNew = true, PurchasedAt = Now };
        player.Data.Emotes.Add(bought);
        return new() { User = player.Data.User, Emote = bought };
    }
}

sealed class ChangeEquipmentSkinAction : GameAction<ChangeEquipmentSkinRequest, ChangeEquipmentSkinResponse>
{
    protected override ChangeEquipmentSkinResponse Answer(ChangeEquipmentSkinRequest request, Account player)
    {
        var (weapon, data) = (request.PresetType, player.Data);
        var set = request.FullBodySkinSetID ?? "";
        if (!data.SkinPresets.ContainsKey(weapon) || set != "" && !data.FullBodySkinSets.Has(set))
            throw new Refused(ErrorCode.NotFound, "The player cannot wear this");
        // A set's own pieces are named too, but nobody owns them alone. Of two skins for one slot the later is worn.
        data.SkinPresets[weapon] = [.. (request.SkinIDs ?? []).Where(data.EquipmentSkins.Has).GroupBy(id => GameData.GetSkin(id)?.SlotID, (_, ids) => ids.Last())];
        data.FullBodySkinPresets[weapon] = set;
        return new() { SkinPreset = { [weapon] = data.SkinPresets[weapon] }, FullBodySkinPreset = { [weapon] = set } };
    }
}
