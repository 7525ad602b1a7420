using Quenvar.Forge;

namespace Quenvar.Lirra.Fighters;

/// <summary>The three fixed fighters, one for each weapon set, on cards, in previews and in the gallery.</summary>
public static class FighterCast
{
    static readonly Dictionary<string, Look> looks = new()
    {
        ["sword"] = Dress("male", "sword", "plate", 2, new() { Cloth = "B42C2C", Cloth2 = "5E1626", Trousers = "54404A", Set = "868EA2" }),
        ["swordAndShield"] = Dress("female", "swordAndShield", "lacquer", 2,
            new() { Cloth = "1F6F86", Cloth2 = "173A5C", Trousers = "3C3A4E", Accent = "18A0A8", Set = "E6DCC8" }),
        ["greatWeapon"] = Dress("male", "greatWeapon", "hunter", 1,
            new() { Cloth = "5E7A3A", Cloth2 = "34502E", Trousers = "5A4634", Accent = "E8B040" }),
    };

    /// <summary>By the name of the weapon set.</summary>
    public static Look Find(string set) => looks[set];

    static Look Dress(string body, string weapon, string armour, int rarity, Palette colors) =>
        new Look { Body = body, Weapon = new(weapon, rarity) }.Wearing(new(armour, rarity) { Colors = colors });
}
