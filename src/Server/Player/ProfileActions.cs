/*
 * Stores a player's name, gender and looks, with a price in hard currency for each change after
 * the first, and accepts a look only if the game data lists it for its slot.
 */
namespace Quenvar.Lirra.Server;

sealed class ChangeAppearanceAction : GameAction<ChangeAppearanceRequest, PlayerResponse>
{
    const int longestName = 24;

    /// <summary>The first look is free.</summary>
    protected override PlayerResponse Answer(ChangeAppearanceRequest request, Account player)
    {
        var user = player.Data.User;
        var name = request.Name?.Trim() ?? "";
        // The length is taken after trimming, so a name of blanks counts as empty. 24 characters
        // pass and 25 do not.
        if (name.Length is 0 or > longestName || name.Any(letter => char.IsControl(letter) || letter is '<' or '>') || request.Gender is not (Gender.Male or Gender.Female))
            throw new Refused(ErrorCode.BadRequest, "Nobody can be called or look like this");
        // Has to read the flag before the assignment below sets it, or the first look would cost
        // something too.
        if (user.CharacterCreated)
            player.Pay(CurrencyID.HardCurrency, GameData.GameConfig.TailorShopPrice);

        (user.Name, user.Gender, user.CharacterCreated) = (name, request.Gender, true);
        user.FacePreset = Choose(CharacterCustomizationSlot.FacePreset, request.FacePreset);
        user.HairColor = Choose(CharacterCustomizationSlot.HairColor, request.HairColor);
        user.EyeColor = Choose(CharacterCustomizationSlot.EyeColor, request.EyeColor);
        user.SkinColor = Choose(CharacterCustomizationSlot.SkinColor, request.SkinColor);
        return new() { User = user };
    }

    /// <summary>
    /// The slot is compared as well as the id, so an id listed only as a hair colour is refused as
    /// an eye colour.
    /// </summary>
    string Choose(CharacterCustomizationSlot slot, string id) =>
        GameData.CharacterCustomizations.Any(choice => choice.PresetSlot == slot && choice.PresetID == id)
            ? id : throw new Refused(ErrorCode.NotFound, $"There is no such {slot.Value}");
}
