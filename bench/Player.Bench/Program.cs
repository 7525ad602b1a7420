/*
 * Picks a trial by the first argument, runs it with the second one or a default number, and
 * returns its result as the exit code.
 */
using System.Globalization;
using Quenvar.Bench;

(string Command, string Purpose, Func<int, int> Run, int Default)[] commands =
[
    ("weeks", "an average player's progress over N weeks", CareerTrial.PlayWeeks, 8),
    ("clumsy", "a clumsy player's wins in N weeks: by rank, in tournaments and in chapters", weeks => CareerTrial.Run("clumsy", weeks), 3),
    ("average", "the same for an average player", weeks => CareerTrial.Run("average", weeks), 3),
    ("bosses", "fights each boss N times at some levels", battles => Play(career => career.FightBosses(battles)), 100),
    ("weapons", "each weapon against each other one, N matches for each pair and stage of decks", WeaponTrial.Run, 400),
    ("tactics", "ways of playing against the ranked opponents, N matches for each rank", TacticTrial.Run, 300),
    ("cards", "what each card is worth, in N matches", CardTrial.Run, 20000),
    ("perks", "what levels, perks and purchases are worth, N matches for each", PerkTrial.Run, 600),
    ("opponents", "each opponent's longest rest and fastest opening, in N matches", OpponentTrial.Run, 5),
    ("damage", "searches for a deck that does more to a boss than the server counts", _ => DamageSearch.Run(), 0),
    ("trades", "checks that nothing sells for more than it costs", _ => TradeSearch.Run(), 0),
];
// Without arguments, or with an unknown name, Find returns an empty tuple whose Run is null, so
// the pattern fails and the help follows. "perks 100" calls PerkTrial.Run(100), and "perks" alone
// uses 600. A second argument that is no whole number throws.
if (Array.Find(commands, command => command.Command == args.FirstOrDefault()) is { Run: { } run, Default: var number })
    return run(args.Length > 1 ? int.Parse(args[1], CultureInfo.InvariantCulture) : number);
foreach (var (command, purpose, _, _) in commands)
    Console.Error.WriteLine($"{command,-10} [N]  {purpose}");
// Differs from the 1 with which a trial reports a missed limit.
return 2;

// For trials that need one career and not sixteen. It has played no evening yet, and is disposed
// once the trial has returned.
static int Play(Func<Career, int> run)
{
    using var career = new Career(seed: 0, Tactic.All["average"]);
    return run(career);
}
