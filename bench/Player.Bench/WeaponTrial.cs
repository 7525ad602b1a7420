namespace Quenvar.Bench;

/// <summary>Lets each weapon meet each other one, with the same way of playing on both sides: authored decks, and random ones.</summary>
static class WeaponTrial
{
    const int Least = 42, Most = 58, Level = 10, CardLevel = 5;

    static readonly int[] ranks = [3, 7, 12, 20];

    /// <summary>Returns 1 when a pair is uneven for average players.</summary>
    public static int Run(int matches)
    {
        var isUneven = false;
        foreach (var (name, player) in Tactic.All)
        {
            foreach (var stage in Trial.Stages)
                // Each deck of the one meets each deck of the other.
                Compare(stage.Name, (weapon, side, number) => stage.CreateFighter(weapon, number / (side + 1)));
            foreach (var rank in ranks)
                Compare($"rank {rank}", (weapon, side, number) => Trial.CreateFighter(weapon, Level, CardLevel,
                    Trial.DrawDeck(weapon, rank, new Random(number * 2 + side))));

            void Compare(string decks, Func<WeaponType, int, int, PlayerBattleData> create)
            {
                var line = $"{name,-11} {decks,-8}";
                foreach (var (first, second) in new[] { (0, 1), (0, 2), (1, 2) })
                {
                    var (mine, theirs) = (WeaponType.Members![first], WeaponType.Members![second]);
                    var won = Trial.Fight(matches,
                        new(number => create(mine, 0, number), player), new(number => create(theirs, 1, number), player));
                    isUneven |= name == "average" && won is < Least or > Most;
                    line += $"  {mine.Shorten}:{theirs.Shorten} {won,3:0}";
                }
                Console.WriteLine(line);
            }
        }
        return isUneven ? 1 : 0;
    }
}
