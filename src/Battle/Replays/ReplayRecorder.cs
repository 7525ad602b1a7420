namespace Quenvar.Lirra.Battle;

/// <summary>Records a match while it is fought. Create it before other listeners, so that it hears the end of a round first.</summary>
public sealed class ReplayRecorder
{
    readonly MainGameplayManager gameplay;
    readonly RoundReplayData template;
    readonly List<BattleWinState> results = [];
    int frame;

    /// <param name="player">The fighter on this machine.</param>
    public ReplayRecorder(MainGameplayManager gameplay, MatchmakingUserData player, MatchmakingUserData opponent)
    {
        this.gameplay = gameplay;
        template = new()
        {
            IsRecordedByMaster = gameplay.MyController.IsMasterClient, InitialStamina = gameplay.Setup.InitialStamina,
            SpecialModes = gameplay.TourSpecialMode.Modes,
        };
        Register(player, gameplay.MyController);
        Register(opponent, gameplay.EnemyController);
        Round = template;
        gameplay.RoundInit += OnRoundInit;
        gameplay.RoundStart += () => frame = 0;
        gameplay.FrameRecorded += OnFrame;
        gameplay.RoundEnded += OnRoundEnded;
    }

    /// <summary>A round is complete: its record, and its result for the fighter on this machine.</summary>
    public event Action<RoundReplayData, BattleWinState>? RoundRecorded;

    /// <summary>A round has its seeds and begins soon.</summary>
    public event Action<RoundReplayData>? RoundPrepared;

    /// <summary>A step was recorded: its number in the round, and the bytes of master and slave.</summary>
    public event Action<int, byte, byte>? FrameAdded;

    /// <summary>A round has its seeds and has not ended.</summary>
    public bool IsRoundOpen { get; private set; }

    /// <summary>The running round, or the last one.</summary>
    public RoundReplayData Round { get; private set; }

    void Register(MatchmakingUserData fighter, PlayerController player) => template.Players.Add(fighter.User.PlayerId, new()
    {
        Player = fighter, IsMasterClient = player.IsMasterClient, AINumber = fighter.AIBattleData?.AIEquipment.AINumber,
    });

    void OnRoundInit()
    {
        var (master, slave) = (gameplay.MasterDeckSeed, gameplay.SlaveDeckSeed);
        var isMaster = gameplay.MyController.IsMasterClient;
        Round = template.CreateNext(gameplay.Randomizer.GetSeed(), isMaster ? master : slave, isMaster ? slave : master, [.. results]);
        IsRoundOpen = true;
        RoundPrepared?.Invoke(Round);
    }

    void OnFrame(int networkFrame, byte masterInput, byte slaveInput)
    {
        // Counted here: the lockstep may begin a round with another number than 0.
        Round.AddDeltaFrame(frame, masterInput, slaveInput);
        FrameAdded?.Invoke(frame, masterInput, slaveInput);
        frame++;
    }

    void OnRoundEnded(BattleRoundResult mine, BattleRoundResult enemy)
    {
        IsRoundOpen = false;
        results.Add(mine.WinState);
        Round.StateHash = gameplay.StateHash;
        foreach (var player in Round.Players.Values)
            player.DamageDone = (player.IsMasterClient == gameplay.MyController.IsMasterClient ? mine : enemy).DamageDone;
        RoundRecorded?.Invoke(Round, mine.WinState);
    }
}
