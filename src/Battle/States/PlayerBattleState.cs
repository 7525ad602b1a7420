namespace Quenvar.Lirra.Battle;

public enum PlayerBattleStateTypes { None, Idle, Attack, AttackWhileBlock, Defend, Support, GetHit, Move }

/// <summary>A state of a fighter: a list of actions, run one after another.</summary>
public abstract class PlayerBattleState
{
    readonly PlayerBattleAction[] actions;
    int currentActionIndex = -1;

    /// <param name="actions">Created once and reused whenever the state runs.</param>
    protected PlayerBattleState(PlayerBattleStateController controller, PlayerBattleStateTypes type, params PlayerBattleAction[] actions)
    {
        Controller = controller;
        StateType = type;
        this.actions = actions;
        foreach (var action in actions)
            action.Init(this);
    }

    /// <summary>An attack of this state landed.</summary>
    public event Action<BattleHitInfo>? AttackHit;

    public PlayerBattleStateController Controller { get; }
    public PlayerController Player => Controller.PlayerController;
    public PlayerBattleStateTypes StateType { get; }
    public bool IsPrimaryState => StateType != PlayerBattleStateTypes.AttackWhileBlock;
    public bool IsRunning { get; private set; }
    public PlayerBattleCard? CurrentCard { get; protected set; }
    public PlayerBattleAction? CurrentAction { get; private set; }

    /// <summary>The player may choose a card or a step now.</summary>
    public bool IsNextCardSelectionAllowed { get; set; }

    /// <summary>A chosen card may end this state and start now.</summary>
    public bool IsNextCardConsumptionAllowed { get; private set; }

    /// <summary>An attack is under way, up to its last blow.</summary>
    public bool IsHitting => isAttacking && !isLastHitDone;
    bool isAttacking;
    bool isLastHitDone;

    /// <summary>Whether a hit counts against poise before it stops the fighter.</summary>
    public virtual bool IsPoiseEnabled => false;
    protected virtual PlayerBattleStateTypes GetNextState() => PlayerBattleStateTypes.Idle;
    protected virtual void OnStarting() { }
    protected virtual void OnEnding() { }
    protected virtual bool IsSuccessDefense => false;
    protected virtual bool IsRepeating => false;

    public void Start(PlayerBattleCard? card)
    {
        Check.That(CurrentAction == null, "Invalid starting action state");
        IsRunning = true;
        CurrentCard = card;
        OnStarting();
        PerformNextAction();
    }

    /// <summary>Ends the present action and starts the next one that applies; after the last the state ends.</summary>
    public void PerformNextAction()
    {
        if (!Check.That(IsRunning, $"{StateType} state is not running"))
            return;
        CurrentAction?.EndAction();
        do
            CurrentAction = ++currentActionIndex < actions.Length ? actions[currentActionIndex] : null;
        while (CurrentAction?.ShouldPerformAction == false);
        if (CurrentAction != null)
            CurrentAction.Start();
        else
            EndState(true);
    }

    public void Update(FP deltaTime) => CurrentAction?.Update(deltaTime);

    /// <param name="reportBack">Whether the controller starts the next state; otherwise the caller does.</param>
    public void EndState(bool reportBack)
    {
        if (!Check.That(IsRunning, "EndState while state is not running"))
            return;
        OnEnding();
        var card = CurrentCard;
        var isInterrupted = !Controller.IsCardConsuming && CurrentAction != null;
        var (isSuccessDefense, isRepeating) = (IsSuccessDefense, IsRepeating);
        IsRunning = false;
        CurrentCard = null;
        var action = CurrentAction;
        CurrentAction = null;
        currentActionIndex = -1;
        action?.EndAction();
        // Before the reset, since the next state depends on how this one ended.
        var next = GetNextState();
        Reset();
        if (!IsPrimaryState)
            Player.LayeredAnimationController.ClearAnimation(AnimationLayer.Secondary, true);
        if (!isRepeating && card != null)
            Player.OnCardUseEnded(card, isInterrupted, isSuccessDefense);
        if (reportBack)
            Controller.OnStateEnded(this, next);
    }

    protected virtual void Reset()
    {
        SetIsHitting(false);
        IsNextCardSelectionAllowed = false;
        IsNextCardConsumptionAllowed = false;
    }

    public void SetIsHitting(bool value)
    {
        isAttacking = value;
        isLastHitDone = false;
    }

    public void SetLastHitDone()
    {
        if (Check.That(isAttacking, "Last hit should not happen if not attacking"))
            isLastHitDone = true;
    }

    public void SetIsNextCardConsumptionAllowed(bool value)
    {
        IsNextCardConsumptionAllowed = value;
        IsNextCardSelectionAllowed |= value;
    }

    public void OnAttackHit() => AttackHit?.Invoke(Player.BattleController.AttackHitInfo!);

    internal virtual void Describe(StateTrail trail)
    {
        trail.Add("BattleState", (int)StateType);
        trail.Add("Action", currentActionIndex);
        trail.Add("Card", CurrentCard?.StableHash ?? 0);
        trail.Add("IsSelectionAllowed", IsNextCardSelectionAllowed);
        trail.Add("IsHitting", IsHitting);
    }

    public override string ToString() => StateType.ToString();
}
