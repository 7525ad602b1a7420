namespace Quenvar.Lirra.Loadout;

/// <summary>A card of a grid, with the player's copies if he owns it.</summary>
public readonly record struct CardEntry(GameDataCard Card, PlayerCard? Owned, CardHolderStates State);

/// <summary>Cards of a grid under one header. Without a title there is no header.</summary>
/// <param name="EmptyText">Stands in place of the cards when there are none.</param>
public sealed record CardSection(IReadOnlyList<CardEntry> Cards, string Title = "", string EmptyText = "")
{
    /// <summary>The owned cards that fit the preset and are not in its deck.</summary>
    public static CardSection Collection(Preset preset, SortType order) => Create("cards-normal",
        OfOwned(CurrentPlayer.Data.Cards.Where(card => preset.IsCompatible(card) && !preset.Has(card)), order));

    /// <summary>The owned cards of other weapon types.</summary>
    public static CardSection Incompatible(Preset preset, SortType order) => Create("cards-incompatible",
        OfOwned(CurrentPlayer.Data.Cards.Where(card => !preset.IsCompatible(card)), order, CardHolderStates.WeaponIncompatible));

    /// <summary>The cards of the preset's weapon type that the player does not own and can find at his rank.</summary>
    public static CardSection Undiscovered(Preset preset) => Create("cards-undiscovered", OfMissing(preset, CardHolderStates.Undiscovered));

    /// <summary>The same for cards that need a higher rank.</summary>
    public static CardSection Locked(Preset preset) => Create("cards-locked", OfMissing(preset, CardHolderStates.PVPRatingLocked));

    /// <param name="order">Null keeps the order of the cards.</param>
    public static IEnumerable<CardEntry> OfOwned(IEnumerable<PlayerCard> cards, SortType? order,
        CardHolderStates state = CardHolderStates.Normal)
    {
        var entries = cards.Select(card => new CardEntry(card.GetGameData(), card, state));
        return order == null ? entries : entries
            .OrderByDescending(entry => order == SortType.Level ? entry.Owned!.Level : 0)
            .ThenByDescending(entry => entry.Card.Rarity)
            .ThenByDescending(entry => entry.Card.ID, StringComparer.InvariantCultureIgnoreCase);
    }

    static IEnumerable<CardEntry> OfMissing(Preset preset, CardHolderStates state) => GameData.Current.Cards
        .Where(card => card.WeaponType == preset.WeaponType && !CurrentPlayer.Data.Cards.Has(card.ID))
        .Where(card => CurrentPlayer.CardManager.IsPVPRankCompatible(card) == (state == CardHolderStates.Undiscovered))
        .OrderByDescending(card => card.Rarity)
        .Select(card => new CardEntry(card, null, state));

    static CardSection Create(string key, IEnumerable<CardEntry> cards) =>
        new([.. cards], $"inventory/cards-dialog/{key}".Get(), $"inventory/cards-dialog/{key}-empty".Get());
}
