namespace Quenvar.Lirra.Battle;

/// <summary>Plays recorded rounds in any order, in a fight between the same two fighters.</summary>
public sealed class ReplayPlayback
{
    readonly MainGameplayManager gameplay;
    bool isAborting;

    /// <param name="delaySteps">How far a spectator stays behind what has arrived.</param>
    public ReplayPlayback(MainGameplayManager gameplay, RoundReplayData first, int delaySteps = 0)
    {
        this.gameplay = gameplay;
        Round = first;
        gameplay.Master.Source = new PlayerReplayController(gameplay.Master, () => Round.Master.Inputs) { DelaySteps = delaySteps };
        gameplay.Slave.Source = new PlayerReplayController(gameplay.Slave, () => Round.Slave.Inputs) { DelaySteps = delaySteps };
        gameplay.RoundEnded += OnRoundEnded;
    }

    /// <summary>The round being shown.</summary>
    public RoundReplayData Round { get; private set; }

    /// <summary>What <see cref="MainGameplayManager"/> needs to fight the match again.</summary>
    /// <param name="localPlayerID">The fighter shown on the left.</param>
    public static BattleSetup CreateSetup(GameData data, IReadOnlyList<Move> moves, RoundReplayData round, string localPlayerID) => new()
    {
        Data = data, Moves = moves, Master = round.Master.CreateFighter(data), Slave = round.Slave.CreateFighter(data),
        IsLocalMaster = round.Players.GetValueOrDefault(localPlayerID, round.Master).IsMasterClient,
        InitialStamina = round.InitialStamina, SpecialMode = new TournamentSpecialModeController(data, round.SpecialModes),
    };

    /// <summary>Whether the round still ends in the recorded state, which changed rules can prevent. Takes some milliseconds.</summary>
    public static bool IsReproducible(GameData data, IReadOnlyList<Move> moves, RoundReplayData round)
    {
        var gameplay = new MainGameplayManager(CreateSetup(data, moves, round, ""));
        var playback = new ReplayPlayback(gameplay, round) { isAborting = true };
        var hash = 0UL;
        gameplay.RoundEnded += (_, _) => hash = gameplay.StateHash;
        playback.InitRound(round);
        gameplay.SendStartRoundSignal();
        for (var step = 0; gameplay.IsRoundActive && step < PlayerReplayData.MaxFrames; step++)
            gameplay.FixedStep();
        return hash != 0 && (round.StateHash == 0 || round.StateHash == hash);
    }

    /// <summary>Sets up a recorded round. It starts with the start signal, like any other.</summary>
    public void InitRound(RoundReplayData round)
    {
        Round = round;
        var isMaster = round.IsRecordedByMaster;
        var (master, slave) = isMaster ? (round.LocalSeed, round.RemoteSeed) : (round.RemoteSeed, round.LocalSeed);
        gameplay.Score.Clear();
        foreach (var result in round.EarlierRounds)
            gameplay.Score.Add(result == BattleWinState.Draw ? null : result == BattleWinState.Win == isMaster);
        gameplay.SetSeed(round.GameplaySeed, master, slave);
        gameplay.InitRound();
    }

    /// <summary>Ends the running round early, without comparing its state.</summary>
    public void AbortRound()
    {
        isAborting = true;
        gameplay.OnRoundEnd(gameplay.MyController);
        isAborting = false;
    }

    void OnRoundEnded(BattleRoundResult mine, BattleRoundResult enemy) =>
        Check.That(isAborting || Round.StateHash == 0 || Round.StateHash == gameplay.StateHash, "The replay has parted from its match");
}
