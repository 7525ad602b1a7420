using System.Diagnostics;
using System.Globalization;
using Quenvar.Json;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Data;
using Quenvar.Lirra.Data.Authoring;
using Quenvar.Numerics;

namespace Quenvar.Lirra.Desktop;

/// <summary>Fights without a window. Everything it prints is the same on every machine, but for the time it took.</summary>
static class FightCommand
{
    static readonly Option<string> leftOption = Options.Text("--left", "WEAPON", "The left fighter's; LS without it.");
    static readonly Option<string> rightOption = Options.Text("--right", "WEAPON", "The right fighter's; GW without it.");
    static readonly Option<string> leftPlayerOption = Options.Text("--left-player", "DIFFICULTY", "The game's own opponent plays the left.");
    static readonly Option<string> rightPlayerOption = Options.Text("--right-player", "DIFFICULTY", "The same for the right, such as hard.");
    static readonly Option<int?> skillOption = Options.Number("--skill", "Of the simple players; 50 without it.", most: 100);
    static readonly Option<int?> matchesOption = Options.Number("--matches", "Fights so many and counts, instead of telling one.", least: 1);
    static readonly Option<bool> onlineOption = Options.Switch("--online", "The fighters meet over the relay, in real time.");
    static readonly Option<int?> lossOption = Options.Number("--loss", "Online: the percentage of lost packets.", most: 100);
    static readonly Option<int?> delayOption = Options.Number("--delay", "Online: milliseconds by which packets are late.");

    public static Command Command { get; } = new("fight", "Lets two simple players fight a match and tells its story.")
    {
        leftOption, rightOption, leftPlayerOption, rightPlayerOption, skillOption, Options.Seed, matchesOption,
        onlineOption, lossOption, delayOption,
    };

    public static int Run(ParseResult args)
    {
        var left = WeaponType.FromShortenString((args.GetValue(leftOption) ?? "ls").ToLowerInvariant());
        var right = WeaponType.FromShortenString((args.GetValue(rightOption) ?? "gw").ToLowerInvariant());
        if (left == null || right == null)
        {
            Console.Error.WriteLine($"The weapons are: {string.Join(", ", WeaponType.Members!.Select(weapon => weapon.Shorten.ToUpperInvariant()))}");
            return 2;
        }
        var document = new GameDataDocument(AuthoredContent.Read(ContentFiles.Folder), DateTime.UnixEpoch);
        var data = JsonText.Read<GameData>(document.Build(DateTime.UnixEpoch))!;
        var moves = Move.ReadAll();
        string? GetDifficulty(string? name) => name is null or "simple" ? null
            : data.AIConfigs.FirstOrDefault(config => config.AIDifficulty.Equals(name, StringComparison.OrdinalIgnoreCase))?.AIDifficulty ?? "";
        var (leftPlayer, rightPlayer) = (GetDifficulty(args.GetValue(leftPlayerOption)), GetDifficulty(args.GetValue(rightPlayerOption)));
        if (leftPlayer == "" || rightPlayer == "")
        {
            Console.Error.WriteLine($"The players are: simple, {string.Join(", ", data.AIConfigs.Select(config => config.AIDifficulty.ToLowerInvariant()))}");
            return 2;
        }
        var seed = args.GetValue(Options.Seed) ?? 1;
        var skill = args.GetValue(skillOption) ?? 50;
        BattleSetup SetUp(WeaponType master, WeaponType slave, bool isLocalMaster = true) => new()
        {
            Data = data, Moves = moves, IsLocalMaster = isLocalMaster,
            Master = SparringMatch.CreateFighter(data, master), Slave = SparringMatch.CreateFighter(data, slave),
        };
        SparringMatch CreateMatch(int seed, bool isSwapped) => isSwapped
            ? new(SetUp(right, left), seed, skill, rightPlayer, leftPlayer) : new(SetUp(left, right), seed, skill, leftPlayer, rightPlayer);
        if (args.GetValue(onlineOption))
            return OnlineFightCommand.Run(args.GetValue(matchesOption) ?? 1, seed,
                new(args.GetValue(lossOption) ?? 0, args.GetValue(delayOption) ?? 0),
                BattleRules.GetHash(data, moves), isLocalMaster => new(SetUp(left, right, isLocalMaster)));
        if (args.GetValue(matchesOption) is { } matches)
            return Count(matches, seed, left, right,
                // Who is stepped first has no advantage; counting both ways shows it.
                number => CreateMatch(number, isSwapped: number % 2 == 0).Run());

        var match = CreateMatch(seed, isSwapped: false);
        Tell(match.Gameplay, id => document.Texts[data.GetGameDataCardById(id)!.LocalizationName]);
        match.Run();
        return 0;
    }

    static int Count(int matches, int firstSeed, WeaponType left, WeaponType right, Func<int, SparringResult> fight)
    {
        var complaints = 0;
        EngineLog.MessageReceived += (_, _, type) => Interlocked.Add(ref complaints, type == EngineLogType.Log ? 0 : 1);
        var start = Stopwatch.GetTimestamp();
        var results = Enumerable.Range(firstSeed, matches).AsParallel().AsOrdered().Select(seed => (Seed: seed, Result: fight(seed))).ToArray();
        var wins = results.Sum(match => match.Result.IsMasterWinner is { } isMaster ? isMaster == (match.Seed % 2 != 0) ? 1 : 0 : 0.5);
        var rounds = results.Sum(match => match.Result.Hashes.Length);
        var hash = results.SelectMany(match => match.Result.Hashes).Aggregate(0UL, (sum, one) => ulong.RotateLeft(sum, 7) ^ one);
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"""
            {left.Value} wins {100 * wins / matches:0.0} of a hundred against {right.Value}, in {matches} matches
            A match lasts {results.Average(match => match.Result.Seconds):0} s, a round {results.Sum(match => match.Result.Seconds) / rounds:0} s; {100.0 * results.Sum(match => match.Result.OvertimeRounds) / rounds:0} % of the rounds go into overtime
            State {hash:x16}, {complaints} complaints, {Stopwatch.GetElapsedTime(start).TotalSeconds:0.0} s
            """));
        return complaints == 0 ? 0 : 1;
    }

    static void Tell(MainGameplayManager gameplay, Func<string, string> getName)
    {
        void Say(PlayerController player, string what) => Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
            $"{(double)gameplay.Time,6:0.00}  {gameplay.Master.BattleController.CurrentHP,5} : {gameplay.Slave.BattleController.CurrentHP,-5} {(player.IsMasterClient ? "left " : "right")} {what}"));

        foreach (var player in new[] { gameplay.Master, gameplay.Slave })
        {
            gameplay.RoundInit += () => player.CardUseStarted += card => Say(player, $"plays {getName(card.GameDataID)}");
            player.HitLanded += hit => Say(player, $"  hits for {hit.FinalDamage}{(hit.BlockResult == BlockResultType.Blocked ? ", blocked" : "")}");
            player.Dodged += () => Say(player, "  dodges");
            player.Parried += () => Say(player, "  turns the blow aside");
            player.StatusEffectController.EffectApplied += effect => Say(player, $"  has {effect.GetType().Name}");
        }
        gameplay.OvertimeStarted += () => Console.WriteLine("        The fire is lit.");
        gameplay.RoundEnded += (mine, _) => Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
            $"Round {gameplay.Score.RoundCount}: {(mine.RoundDraw ? "a draw" : mine.RoundWon ? "left wins" : "right wins")} after {mine.RoundTime:0.0} s"));
        var wasActive = false;
        gameplay.Stepped += () =>
        {
            if (wasActive && !gameplay.IsRoundActive)
                Console.WriteLine($"State {gameplay.StateHash:x16}\n");
            wasActive = gameplay.IsRoundActive;
        };
        gameplay.BattleEnded += () => Console.WriteLine($"{gameplay.Score.MasterWins} : {gameplay.Score.SlaveWins}, {gameplay.Score.Draws} draws");
    }
}
