namespace Quenvar.Lirra.Battle;

/// <summary>
/// One fight: two fighters, stepped once both inputs of the step are known, the master always first. It reads no clock;
/// whoever shows the fight listens to its events.
/// </summary>
public sealed class MainGameplayManager
{
    /// <summary>The fixed length of a step: 0.02 s.</summary>
    public static readonly FP StepTime = FP.FromRaw(85899345);

    readonly StateTrail trail = new();
    InputData? masterInput;
    InputData? slaveInput;
    int roundReadyCount;

    public MainGameplayManager(BattleSetup setup)
    {
        Setup = setup;
        Score = new(setup.IsBossFight);
        BattleRange = new(setup.Data.GameConfig.PlayersGetInRangeFP, FP.FromFloat(setup.Data.GameConfig.PlayerOffsetX));
        BattleRange.ArenaBorderReached += (fighter, isOwnBorder) =>
            (fighter == Master!.AnimationController ? Master : Slave!).PlayerBattleState.OnArenaBorderReached(isOwnBorder);
        RotationController = new(setup.ArenaAngles);
        RotationController.RandomizeRotation(setup.ArenaSeed);
        Master = new(this, setup.Master, isMaster: true);
        Slave = new(this, setup.Slave, isMaster: false);
    }

    public event Action? RoundInit;
    public event Action? RoundStart;

    /// <summary>The results of the fighter on this machine and of the opponent.</summary>
    public event Action<BattleRoundResult, BattleRoundResult>? RoundEnded;

    /// <summary>The match is decided.</summary>
    public event Action? BattleEnded;
    public event Action? OvertimeStarted;
    public event Action? OvertimeEnded;
    public event Action? SwitchedToSingleBattle;

    /// <summary>A step of an active round begins, also the one that ends it: its number and the bytes of master and slave.</summary>
    public event Action<int, byte, byte>? FrameRecorded;

    /// <summary>Raised at the end of every step.</summary>
    public event Action? Stepped;

    public BattleSetup Setup { get; }
    public BattleScore Score { get; }
    public PlayerController Master { get; }
    public PlayerController Slave { get; }
    public PlayerController MyController => Setup.IsLocalMaster ? Master : Slave;
    public PlayerController EnemyController => MyController.Other;
    public BattleRange BattleRange { get; }
    public PlayersRotationController RotationController { get; }
    public BattleEventHandlers EventHandlers { get; } = new();
    public ITournamentSpecialMode TourSpecialMode => Setup.SpecialMode;

    /// <summary>The random generator of the fight. Each deck has its own.</summary>
    public Randomize Randomizer { get; } = new();
    public int MasterDeckSeed { get; private set; }
    public int SlaveDeckSeed { get; private set; }
    public BattleTimerStateMachine? TimerStateMachine { get; private set; }
    public FP Time => TimerStateMachine?.Time ?? FP.Zero;
    public bool IsRoundActive { get; private set; }
    public int CurrentNetworkFrame { get; private set; }
    public bool IsSwitchToSingleBattle { get; private set; }
    public bool IsPaused { get; private set; }

    /// <summary>Creates the meter of time and frame rate for a card that is used. No rule reads it.</summary>
    public Func<IUsageMeter> CreateUsageMeter { get; init; } = static () => new NoUsageMeter();

    /// <summary>A hash of everything that decides how the fight goes on, updated after each step.</summary>
    public ulong StateHash { get; private set; }

    public void Pause() => IsPaused = true;
    public void Resume() => IsPaused = false;

    /// <summary>Sets the seeds of the next round, for the fight and for both decks.</summary>
    public void SetSeed(int gameplaySeed, int masterDeckSeed, int slaveDeckSeed)
    {
        Randomizer.SetSeed(gameplaySeed);
        MasterDeckSeed = masterDeckSeed;
        SlaveDeckSeed = slaveDeckSeed;
    }

    /// <summary>Sets up a round; it starts when both sources have said that they are ready.</summary>
    public void InitRound(bool isTutorialRound = false)
    {
        IsRoundActive = false;
        roundReadyCount = 0;
        TimerStateMachine = new(Setup.Data, Setup.IsBossFight) { Enabled = !isTutorialRound };
        TimerStateMachine.StateChanged += OnTimerStateChanged;
        TimerStateMachine.OvertimeReduceHPRatio += OnOvertimeReduceHP;
        Master.Init();
        Slave.Init();
        BattleRange.Init(Master.AnimationController, Slave.AnimationController);
        Deal(Master, MasterDeckSeed, isTutorialRound);
        Deal(Slave, SlaveDeckSeed, isTutorialRound);
        TourSpecialMode.OnNewRound();
        RoundInit?.Invoke();
    }

    void Deal(PlayerController player, int seed, bool isTutorialRound)
    {
        if (isTutorialRound)
            player.Deck = new QueuedCardDeck(player.PlayerBattleData.Cards);
        player.Deck.Reset(seed);
        var count = Setup.Data.GameConfig.InitCardsCount;
        for (var i = 1; i < count; i++)
            player.Deck.GenerateCard();
        if (count > 0)
            player.Deck.GenerateNextCard();
    }

    public void SendStartRoundSignal()
    {
        Master.Source.SendStartRoundSignal();
        Slave.Source.SendStartRoundSignal();
    }

    public void OnReceivedStartRoundSignal()
    {
        if (++roundReadyCount == 2)
            StartRound();
    }

    void StartRound()
    {
        IsRoundActive = true;
        roundReadyCount = 0;
        CurrentNetworkFrame = 0;
        Master.OnRoundStart();
        Slave.OnRoundStart();
        TimerStateMachine!.OnRoundStart();
        EventHandlers.Raise(new(TriggerType.Start));
        RoundStart?.Invoke();
    }

    /// <summary>One step of a fight whose sources are on this machine.</summary>
    public void FixedStep()
    {
        Master.Source.FixedStep();
        Slave.Source.FixedStep();
    }

    /// <summary>One step of a match between two machines; the lockstep numbers it.</summary>
    public void OnSyncUpdate(byte masterData, byte slaveData, int frameNumber)
    {
        CurrentNetworkFrame = frameNumber;
        SetNetworkInput(StepTime, InputData.ConvertFromNetwork(masterData, Master.Deck), true);
        SetNetworkInput(StepTime, InputData.ConvertFromNetwork(slaveData, Slave.Deck), false);
    }

    /// <summary>Takes one fighter's input; the step runs when the other's is there too.</summary>
    public void SetNetworkInput(FP deltaTime, in InputData input, bool isMaster)
    {
        if (IsPaused)
            return;
        if (isMaster)
            masterInput = input;
        else
            slaveInput = input;
        if (masterInput is not { } first || slaveInput is not { } second)
            return;
        masterInput = slaveInput = null;
        if (IsRoundActive && FrameRecorded != null)
            FrameRecorded(CurrentNetworkFrame, first.ConvertToNetworkInput(Master.Deck), second.ConvertToNetworkInput(Slave.Deck));
        UpdateLogic(deltaTime, first, second);
        CurrentNetworkFrame++;
        trail.Clear();
        Describe(trail);
        StateHash = trail.Hash;
        Stepped?.Invoke();
    }

    void UpdateLogic(FP deltaTime, in InputData first, in InputData second)
    {
        var isRoundStep = IsRoundActive;
        if (isRoundStep)
            UpdateRound(deltaTime, first, second);
        Master.UpdateNormalLogic(deltaTime);
        Slave.UpdateNormalLogic(deltaTime);
        // The number of steps between two rounds differs by machine, so perks are not updated in them.
        if (isRoundStep)
        {
            EventHandlers.Raise(new(TriggerType.Update));
            Master.PerkController.ProcessPassivePerks();
            Slave.PerkController.ProcessPassivePerks();
        }
        BattleRange.Update();
    }

    void UpdateRound(FP deltaTime, in InputData first, in InputData second)
    {
        TimerStateMachine!.Update(deltaTime);
        Master.BattleController.UpdateStats();
        Slave.BattleController.UpdateStats();
        Master.UpdateTransactionalLogic(deltaTime, first);
        Slave.UpdateTransactionalLogic(deltaTime, second);
        TourSpecialMode.UpdateTransactionalLogic(this, deltaTime);
        Master.PerkController.ProcessNonPassivePerks();
        Slave.PerkController.ProcessNonPassivePerks();
        Master.BattleController.ProcessPendingTransactions();
        Slave.BattleController.ProcessPendingTransactions();
        var (isMasterDead, isSlaveDead) = (Master.BattleController.IsDead, Slave.BattleController.IsDead);
        // The round goes on while an attack can still hit: both fighters may die.
        if ((isMasterDead || isSlaveDead) && !Master.PlayerBattleState.IsHitting && !Slave.PlayerBattleState.IsHitting)
            OnRoundEnd(isMasterDead && isSlaveDead ? null : isMasterDead ? Master : Slave);
    }

    void OnTimerStateChanged(BattleTimerStateType old, BattleTimerStateType state)
    {
        if (state == BattleTimerStateType.Overtime)
            OvertimeStarted?.Invoke();
        if (state != BattleTimerStateType.PostBattle || Master.BattleController.IsDead || Slave.BattleController.IsDead)
            return;
        var master = Master.BattleController.CurrentHP / Master.BattleController.MaxHP;
        var slave = Slave.BattleController.CurrentHP / Slave.BattleController.MaxHP;
        OnRoundEnd(Setup.IsBossFight || master < slave ? Master : slave < master ? Slave : null);
        if (old == BattleTimerStateType.Overtime)
            OvertimeEnded?.Invoke();
    }

    void OnOvertimeReduceHP(FP ratio)
    {
        Master.BattleController.ReduceHP(FPMath.Floor(ratio * Master.BattleController.MaxHP), BattleTransactionSource.Overtime);
        Slave.BattleController.ReduceHP(FPMath.Floor(ratio * Slave.BattleController.MaxHP), BattleTransactionSource.Overtime);
    }

    /// <param name="loser">None for a draw.</param>
    public void OnRoundEnd(PlayerController? loser)
    {
        // A timeout and a death can end a round in the same step; only the first one counts.
        if (!IsRoundActive)
            return;
        IsRoundActive = false;
        var mine = CreateResult(MyController, loser);
        var enemy = CreateResult(EnemyController, loser);
        Score.Add(loser == null ? null : loser == Slave);
        RoundEnded?.Invoke(mine, enemy);
        if (Score.IsFinished)
            BattleEnded?.Invoke();
        Master.PlayerBattleState.OnRoundEnded();
        Slave.PlayerBattleState.OnRoundEnded();
    }

    BattleRoundResult CreateResult(PlayerController player, PlayerController? loser)
    {
        var body = player.BattleController;
        var taken = player.Other.RoundStatistic;
        return new()
        {
            RoundWon = player != loser,
            RoundDraw = loser == null,
            DamageHighest = (int)taken.GetHighestDamageTaken(DamageBySource.PlayerDamageSources),
            DamageDone = (int)taken.GetTotalDamageTaken(DamageBySource.PlayerDamageSources),
            FlawlessVictory = !body.WasHit,
            CloseCall = player != loser && body.CurrentHP / body.MaxHP <= Setup.Data.GameConfig.CloseCallValueFP,
            DamageAvoided = (int)player.RoundStatistic.DamageAvoided,
            RemainingHP = (int)body.CurrentHP,
            MaxHP = (int)body.MaxHP,
            RemainingStamina = (int)body.CurrentStamina,
            FinalHitCardId = body.LastKillingAttackCardId,
            UsedCards = player.RoundStatistic.UsedCards,
            RoundTime = (float)TimerStateMachine!.ElapsedTime,
            LongestConsecutiveHit = player.RoundStatistic.LongestConsecutiveHitCount,
            SuccessDodge = player.RoundStatistic.SuccessDodge,
            SuccessParry = player.RoundStatistic.SuccessParry,
            SuccessBlock = player.RoundStatistic.SuccessBlock,
            Hits = player.RoundStatistic.Hits,
            Knockdowns = taken.KnockdownsTaken,
        };
    }

    /// <summary>Whether losing the current round, or having lost the last one, loses the match.</summary>
    public bool IsBattleEnding(PlayerController loser) =>
        Setup.IsBossFight || Score.GetLosses(loser.IsMasterClient) + Score.Draws > (IsRoundActive ? 0 : 1);

    /// <summary>The human opponent left and the computer takes over. Master and slave stay the same.</summary>
    public void SwitchToSingleBattle(InputData masterPendingInput, string? difficulty, int seed)
    {
        Master.Source = new SinglePlayerController(Master, masterPendingInput);
        Slave.Source = new SinglePlayerController(Slave);
        EnemyController.EnableAI(true, difficulty, seed);
        IsSwitchToSingleBattle = true;
        SwitchedToSingleBattle?.Invoke();
    }

    public FP GetStaminaRegenMultiplier() =>
        (TimerStateMachine?.StaminaRegenMultiplier ?? FP.Zero) * TourSpecialMode.StaminaRegenRateMultiplier;

    /// <summary>Adds every value that decides the fight, by name. <see cref="StateHash"/> is their hash.</summary>
    public void Describe(StateTrail into)
    {
        into.Enter("Round");
        into.Add("IsActive", IsRoundActive);
        into.Add("Draws", Randomizer.Drawn);
        TimerStateMachine?.Describe(into);
        into.Enter("Master");
        Master.Describe(into);
        into.Enter("Slave");
        Slave.Describe(into);
    }
}
