using System.Globalization;
using Quenvar.Bench;

// weeks [N] [SEED]: simulates a player's progress over N weeks. trades: checks that nothing sells for more than it costs.
switch (args)
{
    case ["weeks", .. var numbers]:
        var figures = numbers.Select(number => int.Parse(number, CultureInfo.InvariantCulture)).ToArray();
        using (var career = new Career(figures.ElementAtOrDefault(1)))
            return career.Play(weeks: figures.Length > 0 ? figures[0] : 8);
    case ["trades"]:
        return TradeSearch.Run();
    default:
        Console.Error.WriteLine("weeks [N] [SEED], or trades");
        return 2;
}
