/*
 * The base of the steps that a battle state runs one after another. A state is attached with Init,
 * then Start, Update and EndAction drive the hooks that a subclass fills in, and NextAction hands
 * control back to the state. Subclasses reach the fighter, its opponent and the arena through that
 * state, and play their animations through the helpers here.
 */
namespace Quenvar.Lirra.Battle;

/// <summary>One part of a state. It never moves the fighter itself: the animations that it plays do.</summary>
public abstract class PlayerBattleAction
{
    /// <summary>
    /// Null until Init, so nothing that reads the player or the state may run before it.
    /// </summary>
    protected PlayerBattleState BattleState { get; private set; } = null!;
    protected PlayerController Player => BattleState.Player;
    protected PlayerBattleCard? CurrentCard => BattleState.CurrentCard;
    /// <summary>
    /// These casts throw if the action runs in another kind of state, so an action may use only the
    /// one that fits its state.
    /// </summary>
    protected PlayerStateAttack AttackState => (PlayerStateAttack)BattleState;
    protected PlayerStateDefense DefenseState => (PlayerStateDefense)BattleState;
    protected PlayerStateSupport SupportState => (PlayerStateSupport)BattleState;
    protected PlayerStateGetHit GetHitState => (PlayerStateGetHit)BattleState;
    protected AnimationController Animation => Player.AnimationController;
    protected BattleRange Range => Player.Gameplay.BattleRange;
    protected bool IsRunning { get; private set; }

    /// <summary>False makes the state skip this action.</summary>
    public virtual bool ShouldPerformAction => true;
    public virtual void OnAnimationEvent(in AnimationEvent item) { }
    protected abstract void OnStart();
    protected virtual void OnUpdate(FP deltaTime) { }
    protected virtual void OnEnd() { }

    public void Init(PlayerBattleState state) => BattleState = state;

    public void Start()
    {
        Check.That(!IsRunning, "Action is already running");
        // Set before OnStart, because OnStart may itself call NextAction and so end the action at
        // once.
        IsRunning = true;
        OnStart();
    }

    public void Update(FP deltaTime)
    {
        if (Check.That(IsRunning, $"Action is not running: {this}"))
            OnUpdate(deltaTime);
    }

    public void EndAction()
    {
        Check.That(IsRunning, "Action is not running");
        // Cleared before OnEnd, so IsRunning is already false there.
        IsRunning = false;
        OnEnd();
    }

    /// <summary>Hands over to the next action of the state.</summary>
    protected virtual void NextAction() => BattleState.PerformNextAction();

    /// <summary>Whether the opponent's body is within this distance.</summary>
    protected bool IsInRange(FP stopDistance) => Range.IsInRange(stopDistance, BattleRange.DefaultRange);

    protected void PlayAnimation(AnimationState animation, AnimStateParams? parameters = null) =>
        Player.LayeredAnimationController.PlayAnimation(BattleState.IsPrimaryState ? AnimationLayer.Primary : AnimationLayer.Secondary,
            animation, parameters);

    protected void PlayGetHitAnimation(BattleHitInfo hit, bool isBlocking, bool defenseBreaking)
    {
        // Must come before PlayAnimation, which reads the hit's animation and parameters.
        hit.CreateGetHitAnimationStateInfo(Player.Other, IsKillingBlow, isBlocking, defenseBreaking);
        PlayAnimation(hit.GetHitAnimation, hit.GetHitAnimStateParams);
    }

    protected void PlayGetHitAnimation(HitStrength strength, bool isKillingBlow = false) =>
        PlayAnimation(AnimationState.GetHit, new() { Strength = strength, IsKillingBlow = isKillingBlow });

    /// <summary>The fighter is dead and has lost the match with this round.</summary>
    protected bool IsKillingBlow => Player.BattleController.IsDead && Player.Gameplay.IsBattleEnding(Player);

    public override string ToString() => GetType().Name;
}
