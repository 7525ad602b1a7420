namespace Quenvar.Lirra.Server;

sealed class ActivateCosmeticAction : GameAction<ActivateCosmeticRequest>
{
    protected override void Execute(ActivateCosmeticRequest request, Account player)
    {
        if (player.GetSwitchable(request.CosmeticID) is PlayerEmoticon && request.SlotID is not (>= 0 and < PlayerEmoticon.SlotCount))
            throw new Refused(ErrorCode.BadRequest);
        player.Data.Activate(request.CosmeticID, request.SlotID);
    }
}

sealed class DeactivateCosmeticAction : GameAction<DeactivateCosmeticRequest>
{
    protected override void Execute(DeactivateCosmeticRequest request, Account player)
    {
        if (player.Data.MustStayActive(player.GetSwitchable(request.CosmeticID)))
            throw new Refused(ErrorCode.BadRequest, "refused/keep-one-cosmetic");
        player.Data.Deactivate(request.CosmeticID);
    }
}

sealed class PurchaseEmoteAction : GameAction<PurchaseEmoteRequest, PurchaseEmoteModel>
{
    protected override PurchaseEmoteModel Answer(PurchaseEmoteRequest request, Account player)
    {
        var shelf = Feature<Shelves>().GetEmotes(player).IDs;
        var emote = GameData.Emotes.FirstOrDefault(emote => emote.ID == request.EmoteID && shelf.Contains(emote.ID))
            ?? throw new Refused(ErrorCode.NotFound, "refused/offer-ended");
        if (player.Data.Emotes.Has(emote.ID))
            throw new Refused(ErrorCode.BadRequest, "refused/emote-owned");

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
        var weapon = request.PresetType;
        var set = request.FullBodySkinSetID ?? "";
        var data = player.Data;
        if (!WeaponType.Members!.Any(type => type.Value == weapon) || set != "" && !data.FullBodySkinSets.Has(set))
            throw new Refused(ErrorCode.NotFound);

        // A set's own pieces may be named, but nobody owns them singly.
        var pieces = set == "" ? [] : GameData.GetGameDataFullBodySkinSetByID(set)!.ArmorSkins;
        GameDataEquipment[] skins = [.. (request.SkinIDs ?? []).Where(id => !pieces.Contains(id))
            .Select(id => data.EquipmentSkins.Has(id) ? GameData.GetSkin(id)! : throw new Refused(ErrorCode.NotFound))];
        if (skins.OfType<GameDataEquipmentWeapon>().Any(skin => skin.WeaponType?.Value != weapon))
            throw new Refused(ErrorCode.BadRequest);

        // Of two skins for one slot the later is worn.
        var shown = skins.Where(skin => set == "" || skin.IsWeapon);
        data.SkinPresets[weapon] = [.. shown.GroupBy(skin => skin.SlotID, (_, same) => same.Last().ID)];
        data.FullBodySkinPresets[weapon] = set;
        return new() { SkinPreset = { [weapon] = data.SkinPresets[weapon] }, FullBodySkinPreset = { [weapon] = set } };
    }
}

sealed partial class Account
{
    /// <summary>An owned cosmetic that can be switched on and off. Skins are worn through their presets instead.</summary>
    public BasePlayerCosmetic GetSwitchable(string cosmeticID) =>
        Data.Cosmetics.FirstOrDefault(item => item.CosmeticID == cosmeticID && item is not BasePlayerSkin)
        ?? throw new Refused(ErrorCode.NotFound);
}
