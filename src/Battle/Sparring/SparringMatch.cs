namespace Quenvar.Lirra.Battle;

/// <summary>The result of one match between two sparring players.</summary>
/// <param name="IsMasterWinner">None for a draw.</param>
/// <param name="Seconds">The duration of all rounds together.</param>
/// <param name="Hashes">The state at the end of each round.</param>
public sealed record SparringResult(bool? IsMasterWinner, float Seconds, int OvertimeRounds, ulong[] Hashes);

/// <summary>Lets somebody play a fighter, and returns what decides his input before each step.</summary>
public delegate Action SparringSeat(PlayerController fighter, int seed);

/// <summary>Runs a whole match without a window, between two starter decks or any other fighters.</summary>
public sealed class SparringMatch
{
    /// <summary>Longer than any round can last.</summary>
    const int MaxSteps = 10_000;

    readonly int seed;
    readonly Action[] updates;

    public SparringMatch(BattleSetup setup, int seed, SparringSeat master, SparringSeat slave)
    {
        this.seed = seed;
        Gameplay = new(setup);
        updates = [master(Gameplay.Master, seed * 2), slave(Gameplay.Slave, seed * 2 + 1)];
    }

    /// <param name="masterDifficulty">The difficulty of the computer that plays the master; without one, a <see cref="SparringPlayer"/>
    /// does.</param>
    /// <param name="slaveDifficulty">The same for the slave.</param>
    public SparringMatch(BattleSetup setup, int seed, int skill = 50, string? masterDifficulty = null, string? slaveDifficulty = null)
        : this(setup, seed, GetSeat(masterDifficulty, skill), GetSeat(slaveDifficulty, skill))
    {
    }

    static SparringSeat GetSeat(string? difficulty, int skill) => difficulty == null ? SimplePlayer(skill) : Computer(difficulty);

    public static SparringSeat SimplePlayer(int skill) => (fighter, seed) => new SparringPlayer(fighter, seed, skill).Update;

    /// <summary>The game's own opponent, which the fight itself updates.</summary>
    public static SparringSeat Computer(string difficulty) => (fighter, seed) =>
    {
        fighter.EnableAI(true, difficulty, seed);
        return static () => { };
    };

    public MainGameplayManager Gameplay { get; }

    /// <summary>Creates a fighter with the first deck of a weapon and the usual stats of a level.</summary>
    public static PlayerBattleData CreateFighter(GameData data, WeaponType weapon, int level = 1)
    {
        var stats = new PlayerStats(1500, 300, 200, FP.Zero) * (FP.One + FP.Ratio(level - 1, 20));
        return new()
        {
            Weapon = weapon,
            Stats = stats with { POISE = data.GameConfig.GetPoiseHealth(weapon) },
            Cards = [.. data.Cards.Where(card => card.InitWeaponType == weapon.Shorten)
                .Select(card => new PlayerBattleCard(data, card.ID, 1))],
        };
    }

    public SparringResult Run()
    {
        var seconds = 0f;
        var overtimeRounds = 0;
        List<ulong> hashes = [];
        Gameplay.RoundEnded += (mine, _) => seconds += mine.RoundTime;
        Gameplay.OvertimeStarted += () => overtimeRounds++;
        while (!Gameplay.Score.IsFinished)
        {
            RunRound();
            hashes.Add(Gameplay.StateHash);
        }
        var score = Gameplay.Score;
        return new(score.MasterWins == score.SlaveWins ? null : score.MasterWins > score.SlaveWins, seconds, overtimeRounds, [.. hashes]);
    }

    public void RunRound()
    {
        var round = Gameplay.Score.RoundCount + 1;
        Gameplay.SetSeed(seed * 31 + round, seed * 17 + round, seed * 13 + round + 7);
        Gameplay.InitRound();
        Gameplay.SendStartRoundSignal();
        for (var step = 0; Gameplay.IsRoundActive; step++)
        {
            if (step > MaxSteps)
                throw new InvalidOperationException($"Round {round} of seed {seed} never ends");
            foreach (var update in updates)
                update();
            Gameplay.FixedStep();
        }
    }
}
