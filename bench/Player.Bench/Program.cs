using System.Globalization;
using Quenvar.Bench;

// weeks [N] [SEED]: simulates a player's progress over N weeks. trades: checks that nothing sells for more than it costs.
// bosses [N]: fights each boss N times at some levels. damage: searches for a deck that does more to a boss than the server counts.
switch (args)
{
    case ["weeks", .. var numbers]:
        var figures = numbers.Select(number => int.Parse(number, CultureInfo.InvariantCulture)).ToArray();
        using (var career = new Career(figures.ElementAtOrDefault(1)))
            return career.Play(weeks: figures.Length > 0 ? figures[0] : 8);
    case ["bosses", .. var numbers]:
        using (var career = new Career(seed: 0))
            return career.FightBosses(numbers.Length > 0 ? int.Parse(numbers[0], CultureInfo.InvariantCulture) : 100);
    case ["damage"]:
        return DamageSearch.Run();
    case ["trades"]:
        return TradeSearch.Run();
    default:
        Console.Error.WriteLine("weeks [N] [SEED], trades, bosses [N], or damage");
        return 2;
}
