/*
 * Watches each opponent from within the match while an idle player stands before it. Run repeats
 * Watch with different numbers and keeps the longest pause and the shortest opening over all
 * matches. Watch gets both by listening to the events of the match, so its handlers are attached
 * before the match runs.
 */
namespace Quenvar.Bench;

/// <summary>
/// Puts a player who does nothing before each authored opponent: how long it stands still, and how soon the first attack of a round lands
/// after it was chosen.
/// </summary>
static class OpponentTrial
{
    const int StepsPerSecond = 50, LongestPause = 6;

    /// <summary>Returns 1 when an opponent falls asleep.</summary>
    public static int Run(int matches)
    {
        var isAsleep = false;
        Console.WriteLine("number  difficulty  seconds still  fastest opening");
        foreach (var opponent in Trial.Data.AIEquipments)
        {
            // Both extremes need at least one match; with none, Max throws.
            var results = Enumerable.Range(0, matches).AsParallel().Select(number => Watch(opponent, number)).ToArray();
            var (pause, opening) = (results.Max(result => result.Pause), 1000 * results.Min(result => result.Opening));
            // One sleeper is enough for the exit code, but the loop goes on, so the table still
            // covers each opponent.
            isAsleep |= pause > LongestPause;
            Trial.Print($"{opponent.AINumber,6}  {opponent.AIDifficulty,-10}  {pause,13:0.0}  {opening,12:0} ms");
        }
        return isAsleep ? 1 : 0;
    }

    static (double Pause, double Opening) Watch(AIEquipment opponent, int number)
    {
        var weapon = Trial.Data.GetGameDataCardById(opponent.CardDeck1)!.WeaponType!;
        string[] deck = [.. opponent.Cards.Select(card => card.ID).Where(id => id != "")];
        // The idle seat returns an update that does nothing. The opponent sits in the second seat,
        // which is why Slave is watched below.
        var match = new SparringMatch(Trial.SetUp(Trial.Stages[0].CreateFighter(WeaponType.LongSword, number),
            Trial.CreateFighter(weapon, 1, 1, deck)), number + 1, static (_, _) => static () => { },
            SparringMatch.Computer(opponent.AIDifficulty));
        var (fighter, isOpening) = (match.Gameplay.Slave, false);
        var (still, longest, opening) = (0, 0, double.MaxValue);
        // Starts the count anew, so a pause never spans two rounds. The longest pause and the
        // fastest opening carry over.
        match.Gameplay.RoundInit += () => (still, isOpening) = (0, true);
        fighter.CardUseStarted += card =>
        {
            // Other cards before the first attack leave the opening pending; the first attack ends
            // it, and later ones in the round are ignored.
            if (isOpening && card.IsAttack)
                opening = Math.Min(opening, (double)Tactic.GetWindUp(fighter, card));
            isOpening &= !card.IsAttack;
        };
        match.Gameplay.Stepped += () =>
        {
            // Still means free to act but not walking, so time spent in a card does not count.
            var isStill = fighter.PlayerBattleState is { IsReadyForInput: true, MoveState.IsRunning: false };
            still = isStill ? still + 1 : 0;
            longest = Math.Max(longest, still);
        };
        match.Run();
        // At 50 steps per second, 120 steps in a row are 2.4 seconds.
        return ((double)longest / StepsPerSecond, opening);
    }
}
