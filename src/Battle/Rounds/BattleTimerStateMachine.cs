namespace Quenvar.Lirra.Battle;

public enum BattleTimerStateType { PreBattle, NormalBattle, Overtime, PostBattle }

/// <summary>The clock of one round, in simulated time: the round itself, then overtime, in which everybody loses health.</summary>
public sealed class BattleTimerStateMachine(GameData data, bool isBossFight)
{
    GameConfig Config => data.GameConfig;
    GameConfigLive Live => data.GameConfigLive;

    /// <summary>The old state and the new one.</summary>
    public event Action<BattleTimerStateType, BattleTimerStateType>? StateChanged;

    /// <summary>Both fighters lose this share of their health.</summary>
    public event Action<FP>? OvertimeReduceHPRatio;

    public BattleTimerStateType CurrentState { get; private set; }

    /// <summary>The time since the round was set up, for the timestamps of hits and cooldowns.</summary>
    public FP Time { get; private set; }

    /// <summary>False in a tutorial fight, which has no time limit.</summary>
    public bool Enabled { get; init; } = true;
    public FP TimeLeft { get; private set; }

    public FP Duration => CurrentState switch
    {
        BattleTimerStateType.NormalBattle => Live.RoundDurationFP,
        BattleTimerStateType.Overtime => Config.OvertimeDurationFP,
        _ => FP.Zero,
    };
    public FP StaminaRegenMultiplier => CurrentState switch
    {
        BattleTimerStateType.NormalBattle => FP.One,
        BattleTimerStateType.Overtime => Live.OvertimeStaminaRatioFP,
        _ => FP.Zero,
    };
    public FP AnimationSpeedMultiplier => CurrentState == BattleTimerStateType.Overtime
        ? FP.One + Config.OvertimeAnimationSpeedIncreaseFP : FP.One;

    /// <summary>Seconds that the round has lasted.</summary>
    public FP ElapsedTime { get; private set; }

    /// <summary>The time left in the current state; before the round, the length of the round.</summary>
    public string GetDisplayTime() => ((int)(CurrentState == BattleTimerStateType.PreBattle ? Live.RoundDurationFP : TimeLeft))
        .ToString("d2", System.Globalization.CultureInfo.InvariantCulture);

    /// <summary>Whole seconds left, including a coming overtime.</summary>
    public int GetTimeLeft() => (int)TimeLeft + (CurrentState == BattleTimerStateType.NormalBattle ? (int)Config.OvertimeDurationFP : 0);

    public void OnRoundStart() => Enter(BattleTimerStateType.NormalBattle);

    public void Update(FP deltaTime)
    {
        Time += deltaTime;
        if (!Enabled || CurrentState is not (BattleTimerStateType.NormalBattle or BattleTimerStateType.Overtime))
            return;
        ElapsedTime += deltaTime;
        var wholeSeconds = (int)TimeLeft;
        TimeLeft -= deltaTime;
        if (CurrentState == BattleTimerStateType.Overtime && (int)TimeLeft != wholeSeconds)
            OvertimeReduceHPRatio?.Invoke(Config.OvertimeHPReductionFP);
        if (TimeLeft.Raw <= 0)
            Enter(CurrentState == BattleTimerStateType.NormalBattle && !isBossFight
                ? BattleTimerStateType.Overtime : BattleTimerStateType.PostBattle);
    }

    void Enter(BattleTimerStateType state)
    {
        var old = CurrentState;
        CurrentState = state;
        TimeLeft = Duration;
        StateChanged?.Invoke(old, state);
    }

    internal void Describe(StateTrail trail)
    {
        trail.Add("TimerState", (int)CurrentState);
        trail.Add("Time", Time);
        trail.Add("TimeLeft", TimeLeft);
    }
}
