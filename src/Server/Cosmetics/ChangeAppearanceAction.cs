namespace Quenvar.Lirra.Server;

/// <summary>The first look is free, a later change costs hard currency, and a request that changes nothing costs nothing.</summary>
sealed class ChangeAppearanceAction : GameAction<ChangeAppearanceRequest, PlayerResponse>
{
    protected override PlayerResponse Answer(ChangeAppearanceRequest request, Account player)
    {
        if (!CharacterNameConfig.IsValid(request.Name))
            throw new Refused(ErrorCode.BadRequest, "refused/invalid-name");
        var body = Find(CharacterCustomizationSlot.Gender, request.Gender);
        if (Find(CharacterCustomizationSlot.FacePreset, request.FacePreset).PresetGender != body.PresetGender)
            throw new Refused(ErrorCode.BadRequest);

        var user = player.Data.User;
        var wanted = (request.Name, request.Gender, request.FacePreset,
            Find(CharacterCustomizationSlot.HairColor, request.HairColor).PresetID,
            Find(CharacterCustomizationSlot.EyeColor, request.EyeColor).PresetID,
            Find(CharacterCustomizationSlot.SkinColor, request.SkinColor).PresetID);
        if (user.CharacterCreated && wanted != (user.Name, user.Gender, user.FacePreset, user.HairColor, user.EyeColor, user.SkinColor))
            player.Pay(CurrencyID.HardCurrency, GameData.GameConfig.TailorShopPrice);

        var isRenamed = user.Name != request.Name;
        (user.Name, user.Gender, user.FacePreset, user.HairColor, user.EyeColor, user.SkinColor) = wanted;
        user.CharacterCreated = true;
        if (isRenamed)
            Report(player, new PlayerRenamed());
        return new() { User = user };
    }

    GameDataCharacterCustomization Find(CharacterCustomizationSlot slot, string id) =>
        GameData.CharacterCustomizations.FirstOrDefault(choice => choice.PresetSlot == slot && choice.PresetID == id)
        ?? throw new Refused(ErrorCode.NotFound);
}
