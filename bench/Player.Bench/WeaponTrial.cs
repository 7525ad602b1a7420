namespace Quenvar.Bench;

/// <summary>Lets each weapon meet each other one, with the decks of each stage and the same way of playing on both sides.</summary>
static class WeaponTrial
{
    const int Least = 42, Most = 58;

    /// <summary>Returns 1 when a pair is uneven for average players.</summary>
    public static int Run(int matches)
    {
        var isUneven = false;
        var weapons = WeaponType.Members!;
        foreach (var stage in Trial.Stages)
            foreach (var (name, player) in Tactic.All.Where(tactic => tactic.Key is "clumsy" or "average" or "thoughtful"))
            {
                var line = $"{stage.Name,-6} {name,-11}";
                foreach (var (first, second) in new[] { (0, 1), (0, 2), (1, 2) })
                {
                    // Each deck of the one meets each deck of the other.
                    var won = Trial.Fight(matches, new(number => stage.CreateFighter(weapons[first], number), player),
                        new(number => stage.CreateFighter(weapons[second], number / 2), player));
                    isUneven |= name == "average" && won is < Least or > Most;
                    line += $"  {weapons[first].Shorten}:{weapons[second].Shorten} {won,3:0}";
                }
                Console.WriteLine(line);
            }
        return isUneven ? 1 : 0;
    }
}
