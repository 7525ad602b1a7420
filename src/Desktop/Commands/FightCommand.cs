using System.Diagnostics;
using System.Globalization;
using Quenvar.Json;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Data;
using Quenvar.Lirra.Data.Authoring;

namespace Quenvar.Lirra.Desktop;

/// <summary>"lirra fight" simulates fights without a window. But for the time it took, its output is the same on every machine.</summary>
static class FightCommand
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

    public static int Run(ParseResult args)
    {
        var left = WeaponType.FromShortenString((args.GetValue(leftOption) ?? "ls").ToLowerInvariant());
        var right = WeaponType.FromShortenString((args.GetValue(rightOption) ?? "gw").ToLowerInvariant());
        if (left == null || right == null)
        {
            var weapons = WeaponType.Members!.Select(weapon => weapon.Shorten.ToUpperInvariant());
            Console.Error.WriteLine($"The weapons are: {string.Join(", ", weapons)}");
            return 2;
        }
        var document = new GameDataDocument(AuthoredContent.Read(ContentFiles.Folder), DateTime.UnixEpoch);
        var data = JsonText.Read<GameData>(document.Build(DateTime.UnixEpoch))!;
        var moves = Move.ReadAll();
        string? GetDifficulty(string? name) => name is null or "simple" ? null
            : data.AIConfigs.Select(config => config.AIDifficulty)
                .FirstOrDefault(difficulty => difficulty.Equals(name, StringComparison.OrdinalIgnoreCase)) ?? "";
        var (leftPlayer, rightPlayer) = (GetDifficulty(args.GetValue(leftPlayerOption)), GetDifficulty(args.GetValue(rightPlayerOption)));
        if (leftPlayer == "" || rightPlayer == "")
        {
            var difficulties = data.AIConfigs.Select(config => config.AIDifficulty.ToLowerInvariant());
            Console.Error.WriteLine($"The players are: simple, {string.Join(", ", difficulties)}");
            return 2;
        }
        var seed = args.GetValue(Options.Seed) ?? 1;
        var skill = args.GetValue(skillOption) ?? 50;
        var isRandom = args.GetValue(randomOption) || args.GetValue(onlineOption);
        BattleSetup SetUp(int seed, WeaponType master, WeaponType slave)
        {
            var random = isRandom ? new RandomFighters(data, seed) : null;
            PlayerBattleData Create(WeaponType weapon) => random?.Create(weapon) ?? SparringMatch.CreateFighter(data, weapon);
            return new() { Data = data, Moves = moves, Master = Create(master), Slave = Create(slave) };
        }
        SparringMatch CreateMatch(int seed, bool isSwapped) => isSwapped
            ? new(SetUp(seed, right, left), seed, skill, rightPlayer, leftPlayer)
            : new(SetUp(seed, left, right), seed, skill, leftPlayer, rightPlayer);
        if (args.GetValue(onlineOption))
            return OnlineFightCommand.Run(args.GetValue(matchesOption) ?? 1, seed,
                new(args.GetValue(lossOption) ?? 0, args.GetValue(delayOption) ?? 0),
                BattleRules.GetHash(data, moves),
                (number, isLocalMaster) => new(SetUp(seed + number, left, right) with { IsLocalMaster = isLocalMaster }));
        if (args.GetValue(matchesOption) is { } matches)
            return Count(matches, seed, left, right,
                // Sides alternate, so that an advantage of the fighter that is stepped first would not count.
                number => CreateMatch(number, isSwapped: number % 2 == 0).Run());

        var match = CreateMatch(seed, isSwapped: false);
        var log = new BattleLog();
        log.Follow(match.Gameplay, card => document.Texts[card.LocalizationName]);
        try
        {
            match.Run();
        }
        finally
        {
            // Also prints the story of a fight that throws, up to that point.
            Console.Write(log);
        }
        if (args.GetValue(logOption))
            Console.WriteLine($"Saved as {log.SaveToFile(Environment.CurrentDirectory, DateTime.Now)}");
        return 0;
    }

    static int Count(int matches, int firstSeed, WeaponType left, WeaponType right, Func<int, SparringResult> fight)
    {
        var complaints = 0;
        EngineLog.MessageReceived += (_, _, type) => Interlocked.Add(ref complaints, type == EngineLogType.Log ? 0 : 1);
        var start = Stopwatch.GetTimestamp();
        var results = Enumerable.Range(firstSeed, matches).AsParallel().AsOrdered()
            .Select(seed => (Seed: seed, Result: fight(seed))).ToArray();
        var wins = results.Sum(match => match.Result.IsMasterWinner is { } isMaster ? isMaster == (match.Seed % 2 != 0) ? 1 : 0 : 0.5);
        var rounds = results.Sum(match => match.Result.Hashes.Length);
        var seconds = results.Sum(match => match.Result.Seconds);
        var overtime = 100.0 * results.Sum(match => match.Result.OvertimeRounds) / rounds;
        var hash = results.SelectMany(match => match.Result.Hashes).Aggregate(0UL, (sum, one) => ulong.RotateLeft(sum, 7) ^ one);
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"""
            {left.Value} wins {100 * wins / matches:0.0} of a hundred against {right.Value}, in {matches} matches
            A match lasts {seconds / matches:0} s, a round {seconds / rounds:0} s; {overtime:0} % of the rounds go into overtime
            State {hash:x16}, {complaints} complaints, {Stopwatch.GetElapsedTime(start).TotalSeconds:0.0} s
            """));
        return complaints == 0 ? 0 : 1;
    }
}
