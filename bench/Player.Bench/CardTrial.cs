namespace Quenvar.Bench;

/// <summary>
/// Fights with random decks of five attacks, two defences and a support. A card is worth the share of wins of the decks with it, less that
/// of its weapon's decks without it.
/// </summary>
static class CardTrial
{
    const int Level = 10, CardLevel = 5, HighestWorth = 8;

    sealed record Deck(WeaponType Weapon, string[] Cards, double Won);

    /// <summary>Returns 1 when a card is worth too much or too little.</summary>
    public static int Run(int matches)
    {
        SparringSeat[] players = [Tactic.All["average"], Tactic.All["thoughtful"], SparringMatch.Computer(AIDifficulty.Hard.Value)];
        var decks = players.Select(player =>
            Enumerable.Range(0, matches).AsParallel().SelectMany(number => Fight(number, player)).ToArray()).ToArray();
        foreach (var weapon in WeaponType.Members!)
        {
            var won = decks.Select(all => $"{100 * GetShare(all, weapon, _ => true),3:0}");
            Console.WriteLine($"{weapon.Value,-17} wins {string.Join(" ", won)}");
        }
        var worths = (from card in Trial.Data.Cards
                      let each = decks.Select(all => GetWorth(all, card)).ToArray()
                      orderby each.Average() descending
                      select (Card: card, Worth: each.Average(), Each: each)).ToArray();
        Console.WriteLine("worth  card       (average, thoughtful, Hard)");
        foreach (var (card, worth, each) in worths)
            Trial.Print($"{worth,5:0.0}  {card.ID}  {string.Join(" ", each.Select(one => $"{one,5:0.0}"))}");
        return worths.Any(row => Math.Abs(row.Worth) > HighestWorth) ? 1 : 0;
    }

    static Deck[] Fight(int number, SparringSeat player)
    {
        var random = new Random(number);
        Deck[] decks = [Draw(random), Draw(random)];
        var fighters = decks.Select(deck => Trial.CreateFighter(deck.Weapon, Level, CardLevel, deck.Cards)).ToArray();
        var won = Trial.Fight(Trial.SetUp(fighters[0], fighters[1]), number, player, player);
        return [decks[0] with { Won = won }, decks[1] with { Won = 1 - won }];
    }

    static Deck Draw(Random random)
    {
        var weapon = WeaponType.Members![random.Next(WeaponType.Members!.Count)];
        return new(weapon, Trial.DrawDeck(weapon, rank: int.MaxValue, random), 0);
    }

    static double GetWorth(Deck[] decks, GameDataCard card) => 100 * (GetShare(decks, card.WeaponType!, deck => deck.Contains(card.ID))
        - GetShare(decks, card.WeaponType!, deck => !deck.Contains(card.ID)));

    static double GetShare(Deck[] decks, WeaponType weapon, Predicate<string[]> isCounted) =>
        decks.Where(deck => deck.Weapon == weapon && isCounted(deck.Cards)).Average(deck => deck.Won);
}
