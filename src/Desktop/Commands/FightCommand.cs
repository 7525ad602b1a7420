using System.Diagnostics;
using System.Globalization;
using Quenvar.Json;
using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Data;
using Quenvar.Lirra.Data.Authoring;
using Quenvar.Numerics;

namespace Quenvar.Lirra.Desktop;

/// <summary>
/// "lirra fight" lets two simple players fight a match and tells its story; with --matches N it fights N of them and
/// counts; with --online they meet over the relay. "--right-player hard" puts the game's own opponent in the place of one.
/// Everything it prints is the same on every machine, but for the time it took.
/// </summary>
static class FightCommand
{
    public static int Run(Arguments args)
    {
        var left = WeaponType.FromShortenString((args["left"] ?? "ls").ToLowerInvariant());
        var right = WeaponType.FromShortenString((args["right"] ?? "gw").ToLowerInvariant());
        if (left == null || right == null)
        {
            Console.Error.WriteLine($"The weapons are: {string.Join(", ", WeaponType.Members!.Select(weapon => weapon.Shorten.ToUpperInvariant()))}");
            return 2;
        }
        var document = new GameDataDocument(AuthoredContent.Read(ContentFiles.Folder), DateTime.UnixEpoch);
        var data = JsonText.Read<GameData>(document.Build(DateTime.UnixEpoch))!;
        var moves = Move.ReadAll();
        string? GetDifficulty(string side) => args[side] is null or "simple" ? null
            : data.AIConfigs.FirstOrDefault(config => config.AIDifficulty.Equals(args[side], StringComparison.OrdinalIgnoreCase))?.AIDifficulty ?? "";
        var (leftPlayer, rightPlayer) = (GetDifficulty("left-player"), GetDifficulty("right-player"));
        if (leftPlayer == "" || rightPlayer == "")
        {
            Console.Error.WriteLine($"The players are: simple, {string.Join(", ", data.AIConfigs.Select(config => config.AIDifficulty.ToLowerInvariant()))}");
            return 2;
        }
        var seed = args.GetInt("seed", 1);
        var skill = args.GetInt("skill", 50);
        BattleSetup SetUp(WeaponType master, WeaponType slave, bool isLocalMaster = true) => new()
        {
            Data = data, Moves = moves, IsLocalMaster = isLocalMaster,
            Master = SparringMatch.CreateFighter(data, master), Slave = SparringMatch.CreateFighter(data, slave),
        };
        SparringMatch CreateMatch(int seed, bool isSwapped) => isSwapped
            ? new(SetUp(right, left), seed, skill, rightPlayer, leftPlayer) : new(SetUp(left, right), seed, skill, leftPlayer, rightPlayer);
        if (args.Has("online"))
            return OnlineFightCommand.Run(args, BattleRules.GetHash(data, moves), isLocalMaster => new(SetUp(left, right, isLocalMaster)));
        if (args.Has("matches"))
            return Count(args.GetInt("matches", 1000), seed, left, right,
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
