/*
 * Plays evenings of thirty matches at fixed ranks and averages what is won. Run first prints a row
 * for each named tactic, then searches the unguarded combinations at each rank. Climb spreads the
 * evenings over threads, and PlayEvening plays one in order, because each result changes the
 * winning streak that the next choice of opponent sees.
 */
using Quenvar.Lirra.Match;

namespace Quenvar.Bench;

/// <summary>
/// Counts how far each <see cref="Tactic"/> gets against the ranked opponents, which grow harder with a winning streak, and searches for
/// the best way never to defend. The player has random decks, and both fighters the same level and card level.
/// </summary>
static class TacticTrial
{
    /// <summary>Matches in a row, so that streaks build up.</summary>
    const int Evening = 30;

    /// <summary>
    /// The search gives each of the 36 combinations two evenings at each rank, and only four go on
    /// to the full number of matches.
    /// </summary>
    const int MatchesForSearch = 60, Finalists = 4;

    static readonly int[] ranks = [1, 3, 4, 6, 7, 10, 15, 20];

    public static int Run(int matches)
    {
        Console.WriteLine($"won of 100  rank  {string.Join(" ", ranks.Select(rank => $"{rank,3}"))}");
        foreach (var (name, player) in Tactic.All)
            Trial.Print($"{name,-16}  {string.Join(" ", ranks.Select(rank => $"{Climb(rank, matches, player),3:0}"))}");
        foreach (var rank in ranks)
        {
            var finalists = UnguardedTactic.Combinations
                .OrderByDescending(tactic => Climb(rank, MatchesForSearch, tactic.Player)).Take(Finalists);
            // The finalists play again with another seed. Otherwise one that was merely lucky in
            // the search would keep its luck in the printed result.
            var (name, won) = finalists.Select(tactic => (tactic.Name, Won: Climb(rank, matches, tactic.Player, seed: 1)))
                .MaxBy(tactic => tactic.Won);
            Trial.Print($"Rank {rank,2} without defences: {won,3:0}  {name}");
        }
        return 0;
    }

    /// <summary>
    /// Only whole evenings are played: 100 matches become 90, and 20 become 30. Seed 1, rank 7 and
    /// evening 2 give 107002, so evenings do not share a seed while there are fewer than 1000 of
    /// them.
    /// </summary>
    static double Climb(int rank, int matches, SparringSeat player, int seed = 0) =>
        Enumerable.Range(0, Math.Max(1, matches / Evening)).AsParallel()
            .Average(evening => PlayEvening(rank, (seed * 100 + rank) * 1000 + evening, player));

    static double PlayEvening(int rank, int seed, SparringSeat player)
    {
        var row = Trial.Data.PvpRanks.First(row => row.Rank == rank);
        // The rating stays at the threshold of the rank all evening; only the streak changes.
        var me = new PlayerData { User = new() { PVPRating = row.PVPRatingRequire } };
        var (level, random) = ((int)row.PlayerLevelRequire, new Random(seed));
        // Takes the highest stage that the level has reached, which relies on stages in rising
        // order. Throws when the level lies below the first.
        var cardLevel = Trial.Stages.Last(stage => stage.Level <= level).CardLevel;
        var won = 0.0;
        for (var number = 0; number < Evening; number++)
        {
            var weapon = WeaponType.Members![number % WeaponType.Members!.Count];
            var opponent = new AIMatchmaking(Trial.Data, me, weapon, random).GetSameBracketAI(fallbackToRandomAI: false)!;
            string[] deck = [.. opponent.Cards.Select(card => card.ID)];
            // Each evening owns thirty match seeds in a row: evening seed 1000 uses 30000 to
            // 30029, and 1001 goes on from 30030.
            var result = Trial.Fight(Trial.SetUp(
                Trial.CreateFighter(weapon, level, cardLevel, Trial.DrawDeck(weapon, rank, random)),
                Trial.CreateFighter(Trial.Data.GetGameDataCardById(deck[0])!.WeaponType!, level, cardLevel, deck)),
                seed * Evening + number, player, SparringMatch.Computer(opponent.AIDifficulty));
            // A result of exactly one half ends the streak too, though it still adds to the sum.
            me.PlayerStats.Stats.ConsecutiveWin = result > .5 ? me.PlayerStats.Stats.ConsecutiveWin + 1 : 0;
            won += result;
        }
        return 100 * won / Evening;
    }
}
