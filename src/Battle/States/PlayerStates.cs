/*
 * Gives a fighter four battle states: standing, walking, attacking and casting support. Each hands
 * its type and the actions it plays to the base class, then overrides the hooks where it differs.
 * Standing and walking let the next card be consumed as soon as they start. The attack and support
 * states also hold progress that callers advance through public methods while the state runs, and
 * their Reset brings it back to the starting values along with the base state.
 */
namespace Quenvar.Lirra.Battle;

/// <summary>Stands, and closes a gap that is too wide.</summary>
public sealed class PlayerStateIdle(PlayerBattleStateController controller)
    : PlayerBattleState(controller, PlayerBattleStateTypes.Idle, new Idle())
{
    /// <summary>
    /// Grows only through UpdateRunTime, so it stands still unless a caller passes in each step's
    /// time.
    /// </summary>
    public FP ElapsedTime { get; private set; }

    public void UpdateRunTime(FP deltaTime) => ElapsedTime += deltaTime;
    protected override void OnStarting() => SetIsNextCardConsumptionAllowed(true);

    protected override void Reset()
    {
        base.Reset();
        ElapsedTime = FP.Zero;
    }
}

/// <summary>Walks as long as the player holds a direction.</summary>
public sealed class PlayerStateMove : PlayerBattleState
{
    readonly Walk walk;

    /// <summary>
    /// Creates the Walk once and passes it to the private constructor, so the base state and the
    /// field share one instance. With two instances, ResetAction would set the movement of a walk
    /// that the state does not play.
    /// </summary>
    public PlayerStateMove(PlayerBattleStateController controller) : this(controller, new()) { }
    PlayerStateMove(PlayerBattleStateController controller, Walk walk)
        : base(controller, PlayerBattleStateTypes.Move, walk) => this.walk = walk;

    protected override void OnStarting() => SetIsNextCardConsumptionAllowed(true);
    public void ResetAction() => walk.SetMovement();
}

/// <summary>
/// Goes from None to PreHitting when the state starts, to Hitting in OnAttackStarted, to Ending in
/// OnLastHitEnded, and back to None in Reset.
/// </summary>
public enum AttackPhase { None, PreHitting, Hitting, Ending }

/// <summary>Plays an attack card, alone or beside a block.</summary>
public sealed class PlayerStateAttack(PlayerBattleStateController controller, PlayerBattleStateTypes type)
    : PlayerBattleState(controller, type, new AttackShank(), new Attack())
{
    public event Action? AttackStarted;
    public event Action? AttackEnded;

    public AttackPhase CurrentPhase { get; private set; }
    /// <summary>
    /// Poise lasts from the start of the state through the last hit; the recovery in Ending has
    /// none.
    /// </summary>
    public override bool IsPoiseEnabled => CurrentPhase is AttackPhase.PreHitting or AttackPhase.Hitting;

    /// <summary>Whether the attack can be interrupted. An unstoppable one cannot while it hits.</summary>
    public bool IsStoppable => CurrentPhase != AttackPhase.Hitting || !Player.BattleController.IsUsingUnstoppableAttack();

    /// <summary>The attack ends with a kick that frees the weapon.</summary>
    public bool IsAttackHasKick => IsRunning &&
        Player.AnimationController.IsEventExists(Player.AnimationController.CurrentState, AnimationEventType.StabKick);

    /// <summary>
    /// A stun that is pending when the attack ends takes precedence over standing.
    /// </summary>
    protected override PlayerBattleStateTypes GetNextState() =>
        Controller.GetHitState.IsGetHitStun ? PlayerBattleStateTypes.GetHit : PlayerBattleStateTypes.Idle;

    protected override void OnStarting()
    {
        Player.BattleController.PrepareAttackHitInfo();
        CurrentPhase = AttackPhase.PreHitting;
        // Only a block can go on beside an attack.
        var isBlocking = Controller.DefenseState.IsRunning && Controller.DefenseState.DefenseCategory == CardDefenseCategory.Block;
        // An attack that is itself primary must not end the primary state, which would cut it off.
        // Beside another primary state it ends that state, unless a block is running; a running
        // defence of any other category does not spare it.
        if (!IsPrimaryState && !isBlocking)
            Controller.PrimaryState?.EndState(true);
    }

    public void OnAttackStarted()
    {
        // Set before the event, so that listeners already see Hitting when they read IsStoppable
        // or IsPoiseEnabled.
        CurrentPhase = AttackPhase.Hitting;
        AttackStarted?.Invoke();
    }

    public void OnLastHitEnded() => CurrentPhase = AttackPhase.Ending;
    /// <summary>
    /// Raised whenever the state ends, whatever the phase, so a listener can get it without an
    /// AttackStarted before it.
    /// </summary>
    protected override void OnEnding() => AttackEnded?.Invoke();

    protected override void Reset()
    {
        base.Reset();
        CurrentPhase = AttackPhase.None;
    }
}

/// <summary>Plays a support card.</summary>
public sealed class PlayerStateSupport(PlayerBattleStateController controller)
    : PlayerBattleState(controller, PlayerBattleStateTypes.Support, new InitialEffect(), new CastSupport())
{
    readonly List<HealWhileCasting> castingEffects = [];

    public event Action<PlayerBattleCard>? SupportSuccess;

    /// <summary>Seconds that the cast lasts at least; 0: as long as its animation.</summary>
    public FP EffectCastingDuration { get; private set; }
    public bool IsSupportSucceed { get; private set; }
    public override bool IsPoiseEnabled => true;

    public void AddCastingEffect(HealWhileCasting effect)
    {
        castingEffects.Add(effect);
        // Effects run side by side, so the longest one counts: durations of 2 and 3 seconds give
        // 3, not 5.
        EffectCastingDuration = FPMath.Max(EffectCastingDuration, effect.CastingDuration);
    }

    public void StopCastingEffects()
    {
        // Each effect is removed from the player it belongs to. The list itself stays filled until
        // Reset.
        foreach (var effect in castingEffects)
            effect.Player.StatusEffectController.Remove(effect);
    }

    public void OnSupportSuccess()
    {
        IsSupportSucceed = true;
        // Needs a current card, and comes after the flag so that listeners find IsSupportSucceed
        // true.
        SupportSuccess?.Invoke(CurrentCard!);
    }

    protected override void Reset()
    {
        base.Reset();
        castingEffects.Clear();
        EffectCastingDuration = FP.Zero;
        IsSupportSucceed = false;
    }
}
