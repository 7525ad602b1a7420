/*
 * Simulates battles between two sides, each a weapon with a simple or a computer player. Run
 * builds the game data, reads both sides and hands over to one of three ways: Tell for one match
 * with its story, Count for statistics over many, PlayOnline for matches over the relay. All three
 * take their fighters from SetUp, where the seed decides any random decks. An unknown weapon or
 * player ends with code 2, and complaints in the log make Count end with 1.
 */
using System.Diagnostics;
using System.Globalization;
using Quenvar.Json;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Data;
using Quenvar.Lirra.Data.Authoring;

namespace Quenvar.Lirra.Desktop;

/// <summary>"lirra fight" simulates fights without a window. But for the time it took, its output is the same on every machine.</summary>
sealed class FightCommand(ParseResult arguments, GameData data, FightCommand.Side left, FightCommand.Side right)
{
    static readonly Option<string> leftOption = Options.Text("--left", "WEAPON", "The left fighter's; LS without it.");
    static readonly Option<string> rightOption = Options.Text("--right", "WEAPON", "The right fighter's; GW without it.");
    static readonly Option<string> leftPlayerOption =
        Options.Text("--left-player", "DIFFICULTY", "The game's own opponent plays the left.");
    static readonly Option<string> rightPlayerOption =
        Options.Text("--right-player", "DIFFICULTY", "The same for the right, such as hard.");
    static readonly Option<int?> skillOption = Options.Number("--skill", "Of the simple players; 50 without it.", most: 100);
    static readonly Option<int?> matchesOption =
        Options.Number("--matches", "Fights so many and counts, instead of telling one.", least: 1);
    static readonly Option<bool> randomOption = Options.Switch("--random", "Random legal decks and perks, not the starter decks.");
    static readonly Option<bool> logOption = Options.Switch("--log", "Also saves the story as a file in the current folder.");
    static readonly Option<bool> onlineOption = Options.Switch("--online", "Random decks meet over the relay, in real time.");
    static readonly Option<int?> lossOption = Options.Number("--loss", "Online: the percentage of lost packets.", most: 100);
    static readonly Option<int?> delayOption = Options.Number("--delay", "Online: milliseconds by which packets are late.");

    public static Command Command { get; } = new("fight", "Lets two simple players fight a match and tells its story.")
    {
        leftOption, rightOption, leftPlayerOption, rightPlayerOption, skillOption, Options.Seed, matchesOption,
        randomOption, logOption, onlineOption, lossOption, delayOption,
    };

    /// <summary>
    /// Read once and, like the game data, shared by the matches that Count runs in parallel, so a
    /// match must not change them.
    /// </summary>
    readonly IReadOnlyList<Move> moves = Move.ReadAll();
    /// <summary>
    /// Further matches count up from here: with 5, the third match has seed 7.
    /// </summary>
    readonly int firstSeed = arguments.GetValue(Options.Seed) ?? 1;

    /// <param name="Difficulty">The difficulty of the computer opponent that plays this side; null for a simple player.</param>
    internal sealed record Side(WeaponType Weapon, string? Difficulty);

    public static int Run(ParseResult arguments)
    {
        // A fixed time instead of the present one keeps the built data, and with it the fights,
        // independent of the day of the run.
        var document = new GameDataDocument(AuthoredContent.Read(ContentFiles.Folder), DateTime.UnixEpoch);
        var data = JsonText.Read<GameData>(document.Build(DateTime.UnixEpoch))!;
        // The right side is not read when the left one fails, so one mistake prints one list.
        if (ReadSide(arguments.GetValue(leftOption) ?? "ls", arguments.GetValue(leftPlayerOption), data) is not { } left
            || ReadSide(arguments.GetValue(rightOption) ?? "gw", arguments.GetValue(rightPlayerOption), data) is not { } right)
            return 2;
        var command = new FightCommand(arguments, data, left, right);
        var matches = arguments.GetValue(matchesOption);
        // Online wins over counting and plays one match without --matches. Offline, the mere
        // presence of the option decides: "--matches 1" prints statistics, not a story.
        return arguments.GetValue(onlineOption) ? command.PlayOnline(matches ?? 1)
            : matches is { } count ? command.Count(count) : command.Tell(document.Texts);
    }

    /// <summary>Returns null, and prints what can be chosen, when a name is unknown.</summary>
    static Side? ReadSide(string weaponName, string? player, GameData data)
    {
        if (WeaponType.FromShortenString(weaponName.ToLowerInvariant()) is not { } weapon)
        {
            var weapons = WeaponType.Members!.Select(weapon => weapon.Shorten.ToUpperInvariant());
            Console.Error.WriteLine($"The weapons are: {string.Join(", ", weapons)}");
            return null;
        }
        if (player is null or "simple")
            return new(weapon, null);
        var difficulties = data.AIConfigs.Select(config => config.AIDifficulty).ToArray();
        // Returns the spelling of the game data rather than the typed one, so "HARD" still names
        // the configured difficulty.
        if (Array.Find(difficulties, name => name.Equals(player, StringComparison.OrdinalIgnoreCase)) is { } difficulty)
            return new(weapon, difficulty);
        Console.Error.WriteLine($"The players are: simple, {string.Join(", ", difficulties).ToLowerInvariant()}");
        return null;
    }

    /// <summary>
    /// Master and slave are roles in the simulation, not left and right; the caller decides which
    /// side takes which.
    /// </summary>
    BattleSetup SetUp(int seed, Side master, Side slave)
    {
        // Created anew from the seed for each match, so a match does not depend on those before it
        // or beside it. Online matches use random decks even without --random.
        var random = arguments.GetValue(randomOption) || arguments.GetValue(onlineOption) ? new RandomFighters(data, seed) : null;
        return new() { Data = data, Moves = moves, Master = Create(master.Weapon), Slave = Create(slave.Weapon) };

        // Without random fighters the side gets the one that SparringMatch creates for its weapon.
        PlayerBattleData Create(WeaponType weapon) => random?.Create(weapon) ?? SparringMatch.CreateFighter(data, weapon);
    }

    /// <summary>
    /// Both simple players share one skill. A null difficulty marks a side as played by a simple
    /// player.
    /// </summary>
    SparringMatch CreateMatch(int seed, Side master, Side slave) =>
        new(SetUp(seed, master, slave), seed, arguments.GetValue(skillOption) ?? 50, master.Difficulty, slave.Difficulty);

    /// <summary>
    /// Online only the weapons of the two sides are used, and the left one is the master. Setups
    /// asked for with the same number have the same seed and differ just in IsLocalMaster.
    /// </summary>
    int PlayOnline(int matches) => OnlineFightCommand.Run(matches, firstSeed,
        new(arguments.GetValue(lossOption) ?? 0, arguments.GetValue(delayOption) ?? 0), BattleRules.GetHash(data, moves),
        (number, isLocalMaster) => new(SetUp(firstSeed + number, left, right) with { IsLocalMaster = isLocalMaster }));

    /// <summary>Simulates one match and prints its story.</summary>
    int Tell(IReadOnlyDictionary<string, string> texts)
    {
        // The left side is the master here whatever the seed, unlike in Count.
        var match = CreateMatch(firstSeed, left, right);
        var log = new BattleLog();
        // The log has to follow the match before it runs, or the story would lack its beginning.
        log.Follow(match.Gameplay, card => texts[card.LocalizationName]);
        try
        {
            match.Run();
        }
        finally
        {
            // Also prints the story of a fight that throws, up to that point.
            Console.Write(log);
        }
        // Not reached when the fight throws; then the story is only printed.
        if (arguments.GetValue(logOption))
            Console.WriteLine($"Saved as {log.SaveToFile(Environment.CurrentDirectory, DateTime.Now)}");
        return 0;
    }

    /// <summary>Simulates many matches in parallel and prints their statistics.</summary>
    int Count(int matches)
    {
        // Counts each message that is more than plain log output. Matches run on several threads,
        // hence the interlocked addition, and the handler is attached before the first match is
        // created.
        var complaints = 0;
        EngineLog.MessageReceived += (_, _, type) => Interlocked.Add(ref complaints, type == EngineLogType.Log ? 0 : 1);
        var start = Stopwatch.GetTimestamp();
        // AsOrdered returns the results by seed, whichever thread finishes first; the state hash
        // below relies on that. ToArray makes the matches run here, within the measured time.
        var results = Enumerable.Range(firstSeed, matches).AsParallel().AsOrdered()
            .Select(seed => (Seed: seed, Match: IsLeftMaster(seed) ? CreateMatch(seed, left, right) : CreateMatch(seed, right, left)))
            .Select(fight => (fight.Seed, Result: fight.Match.Run())).ToArray();
        // Counts wins of the left side, a draw as half. With seed 2 the right side is master: if
        // the master wins, true differs from false and adds 0; if it loses, the left side gets 1.
        var wins = results.Sum(match => match.Result.IsMasterWinner is { } isMaster ? isMaster == IsLeftMaster(match.Seed) ? 1 : 0 : 0.5);
        // Each round leaves one hash, so their number is the number of rounds.
        var rounds = results.Sum(match => match.Result.Hashes.Length);
        var seconds = results.Sum(match => match.Result.Seconds);
        var overtime = 100.0 * results.Sum(match => match.Result.OvertimeRounds) / rounds;
        // Rotating before each XOR makes the order count: the hashes 1, 2 give 130, but 2, 1 give
        // 257. Two runs with equal options can be compared by this one number.
        var hash = results.SelectMany(match => match.Result.Hashes).Aggregate(0UL, (sum, one) => ulong.RotateLeft(sum, 7) ^ one);
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"""
            {left.Weapon.Value} wins {100 * wins / matches:0.0} of a hundred against {right.Weapon.Value}, in {matches} matches
            A match lasts {seconds / matches:0} s, a round {seconds / rounds:0} s; {overtime:0} % of the rounds go into overtime
            State {hash:x16}, {complaints} complaints, {Stopwatch.GetElapsedTime(start).TotalSeconds:0.0} s
            """));
        return complaints == 0 ? 0 : 1;

        // The sides alternate, because the master is stepped first.
        static bool IsLeftMaster(int seed) => seed % 2 != 0;
    }
}
