using Quenvar.Lirra.Match;

namespace Quenvar.Bench;

/// <summary>
/// Counts how far each <see cref="Tactic"/> gets against the ranked opponents, which grow harder with a winning streak. Both fighters have
/// the same level and card level, so that only the way of playing counts.
/// </summary>
static class TacticTrial
{
    /// <summary>Matches in a row, so that streaks build up.</summary>
    const int Evening = 30;

    static readonly int[] ranks = [1, 2, 3, 4, 6, 8, 11, 16];

    public static int Run(int matches)
    {
        Console.WriteLine($"won of 100     rank  {string.Join(" ", ranks.Select(rank => $"{rank,3}"))}");
        foreach (var (name, player) in Tactic.All)
            Trial.Print($"{name,-20}  {string.Join(" ", ranks.Select(rank => $"{Climb(rank, matches, player),3:0}"))}");
        return 0;
    }

    static double Climb(int rank, int matches, SparringSeat player) => Enumerable.Range(0, Math.Max(1, matches / Evening)).AsParallel()
        .Average(evening => PlayEvening(rank, rank * 1000 + evening, player));

    static double PlayEvening(int rank, int seed, SparringSeat player)
    {
        var row = Trial.Data.PvpRanks.First(row => row.Rank == rank);
        var me = new PlayerData { User = new() { PVPRating = row.PVPRatingRequire } };
        var (level, random) = ((int)row.PlayerLevelRequire, new Random(seed));
        var stage = Trial.Stages.Last(stage => stage.Level <= level);
        var won = 0.0;
        for (var number = 0; number < Evening; number++)
        {
            var weapon = WeaponType.Members![number % WeaponType.Members!.Count];
            var opponent = new AIMatchmaking(Trial.Data, me, weapon, random).GetSameBracketAI(fallbackToRandomAI: false)!;
            string[] deck = [.. opponent.Cards.Select(card => card.ID)];
            var result = Trial.Fight(Trial.SetUp(
                (stage with { Level = level }).CreateFighter(weapon, number / 3),
                Trial.CreateFighter(Trial.Data.GetGameDataCardById(deck[0])!.WeaponType!, level, stage.CardLevel, deck)),
                seed * Evening + number, player, SparringMatch.Computer(opponent.AIDifficulty));
            me.PlayerStats.Stats.ConsecutiveWin = result > .5 ? me.PlayerStats.Stats.ConsecutiveWin + 1 : 0;
            won += result;
        }
        return 100 * won / Evening;
    }
}
