namespace Quenvar.Lirra.Loadout;

/// <summary>The name of a card or piece in its rarity's colour, above a line of facts.</summary>
public sealed class ItemCaption : Component
{
    [Element] Label nameText = null!;
    [Element] Label factsText = null!;

    public float NameSize { set => nameText.FontSize = value; }

    public void Show(GameDataCard card) => Show(card.LocalizationName, card.Rarity, card.CardType!.NameLocalizationKey.Get());

    /// <param name="level">Null where the level stands elsewhere.</param>
    public void Show(GameDataEquipment piece, int? level = null) => Show(piece.LocalizationName, piece.Rarity,
        (piece as GameDataEquipmentWeapon)?.WeaponType?.NameLocalizationKey.Get(),
        level == null ? null : "equipment-info/level".Format(level));

    void Show(string nameKey, Rarity rarity, params string?[] facts)
    {
        nameText.Text = rarity.Colored(nameKey.Get());
        factsText.Text =
            string.Join(" <color=steel500>\u00b7</color> ", [rarity.Colored(rarity.NameLocalizationKey.Get()), .. facts.OfType<string>()]);
    }
}
