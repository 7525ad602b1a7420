/*
 * Runs the state machine of one fighter. Card input, hits, grabs, deflections and the end of a
 * round can lead to GoToState, which ends the old state, stores the new one and starts it. A state
 * that finishes by itself comes back through OnStateEnded, which plays the waiting card or goes to
 * the state named next. The state objects are made once and reused, so a state must have ended
 * before it starts again. EndState(false) leaves PrimaryState and SecondaryState untouched, so its
 * caller has to replace or clear them; after EndState(true), OnStateEnded does that.
 */
namespace Quenvar.Lirra.Battle;

/// <summary>
/// Decides what a fighter does: one primary state, an attack beside a block as a second one, and at most one card that
/// waits for its turn.
/// </summary>
public sealed class PlayerBattleStateController
{
    public PlayerBattleStateController(PlayerController player)
    {
        // Set before the states are made, because a state reads its Player through this
        // controller.
        PlayerController = player;
        IdleState = new(this);
        SupportState = new(this);
        GetHitState = new(this);
        DefenseState = new(this);
        AttackState = new(this, PlayerBattleStateTypes.Attack);
        MoveState = new(this);
        AttackWhileBlockState = new(this, PlayerBattleStateTypes.AttackWhileBlock);
        player.AnimationController.AnimationEventTriggered += OnAnimationEvent;
    }

    public event Action<BattleHitInfo>? GotHit;
    public event Action<PlayerBattleState?, PlayerBattleState>? PrimaryStateChanged;
    public event Action? AttackInterrupted;

    /// <summary>Poise absorbed a hit during an attack.</summary>
    public event Action? PoiseEndured;

    public PlayerController PlayerController { get; }
    public PlayerStateAttack AttackState { get; }
    public PlayerStateAttack AttackWhileBlockState { get; }
    public PlayerStateDefense DefenseState { get; }
    public PlayerStateSupport SupportState { get; }
    public PlayerStateGetHit GetHitState { get; }
    public PlayerStateIdle IdleState { get; }
    public PlayerStateMove MoveState { get; }

    public PlayerBattleCard? NextCard { get; private set; }
    /// <summary>
    /// True while a waiting card is being put into play. PlayerBattleState.EndState reads it, so a
    /// state cut short by the fighter's own next card is not reported as interrupted.
    /// </summary>
    public bool IsCardConsuming { get; private set; }
    /// <summary>
    /// Null between the end of one state and the start of the next, and also while a secondary
    /// attack outlasts the primary state.
    /// </summary>
    public PlayerBattleState? PrimaryState { get; private set; }
    public PlayerBattleState? SecondaryState { get; private set; }

    public PlayerBattleStateController Other => PlayerController.Other.PlayerBattleState;
    public PlayerBattleCard? PrimaryCard => PrimaryState?.CurrentCard;
    public PlayerBattleCard? SecondaryCard => SecondaryState?.CurrentCard;
    public bool IsIdle => PrimaryState == IdleState && !AttackWhileBlockState.IsRunning;
    public bool IsAttacking => PrimaryState is PlayerStateAttack || SecondaryState is PlayerStateAttack;
    public bool IsHitting => PrimaryState?.IsHitting == true || SecondaryState?.IsHitting == true;
    public bool IsPoiseEnabled => PrimaryState?.IsPoiseEnabled == true || SecondaryState?.IsPoiseEnabled == true;
    bool IsStoppable => PrimaryState is PlayerStateAttack { IsStoppable: true } ||
        SecondaryState is PlayerStateAttack { IsStoppable: true };

    /// <summary>
    /// A missing secondary state does not hinder input, since null is not false, but a missing
    /// primary state does. A waiting card closes input too, so a caller that asks first does not
    /// overwrite it.
    /// </summary>
    public bool IsReadyForInput => NextCard == null && !IsCardConsuming &&
        PrimaryState?.IsNextCardSelectionAllowed == true && SecondaryState?.IsNextCardSelectionAllowed != false &&
        !PlayerController.StatusEffectController.HasEffect<Stun>() &&
        !PlayerController.BattleController.IsDead && !PlayerController.Other.BattleController.IsDead;

    public void Init()
    {
        IsCardConsuming = false;
        NextCard = null;
        // EndState(false) does not call OnStateEnded, so nothing new starts from here and the slot
        // has to be cleared by hand.
        SecondaryState?.EndState(false);
        SecondaryState = null;
        GoToState(PlayerBattleStateTypes.Idle);
        // A hit that poise endured is stored although its state never ran.
        GetHitState.Clear();
    }

    PlayerBattleState GetState(PlayerBattleStateTypes type) => type switch
    {
        PlayerBattleStateTypes.Idle => IdleState,
        PlayerBattleStateTypes.Attack => AttackState,
        PlayerBattleStateTypes.AttackWhileBlock => AttackWhileBlockState,
        PlayerBattleStateTypes.Defend => DefenseState,
        PlayerBattleStateTypes.Support => SupportState,
        PlayerBattleStateTypes.GetHit => GetHitState,
        PlayerBattleStateTypes.Move => MoveState,
        _ => throw new ArgumentOutOfRangeException(nameof(type), type, null),
    };

    public static PlayerBattleStateTypes GetCardStateType(PlayerBattleCard card) =>
        card.IsAttack ? card.ActionsConfig.AttackType?.AttackWhileBlocking == true
            ? PlayerBattleStateTypes.AttackWhileBlock : PlayerBattleStateTypes.Attack
        : card.IsDefense ? PlayerBattleStateTypes.Defend
        : card.CardType == CardType.Support ? PlayerBattleStateTypes.Support : PlayerBattleStateTypes.Idle;

    public void OnCardInput(PlayerBattleCard card)
    {
        // Replaces a card that was already waiting. If it cannot be played at once, it stays until
        // OnStateEnded can play it, or until Init or OnGetHit drops it.
        NextCard = card;
        if (CanConsumeNextCard)
            ConsumeNextCard();
    }

    /// <summary>
    /// With no primary state, as after a primary state has ended, the null passes the test. A
    /// running secondary attack holds the card back even if the primary state would let it go.
    /// </summary>
    bool CanConsumeNextCard => NextCard != null && PlayerController.Gameplay.IsRoundActive &&
        PrimaryState?.IsNextCardConsumptionAllowed != false && SecondaryState == null;

    void ConsumeNextCard()
    {
        var card = NextCard!;
        // Emptied first, so that a new state which ends at once inside GoToState does not play the
        // same card again through OnStateEnded.
        NextCard = null;
        IsCardConsuming = true;
        try
        {
            PlayerController.UseCard(card);
            GoToState(GetCardStateType(card), card);
        }
        finally
        {
            // Cleared even if UseCard or GoToState throws; otherwise IsReadyForInput would stay
            // false until Init.
            IsCardConsuming = false;
        }
    }

    /// <param name="isForced">Also in the middle of a reaction that nothing else may interrupt.</param>
    public void GoToState(PlayerBattleStateTypes type, PlayerBattleCard? card = null, bool isForced = false)
    {
        if (!isForced && type == PlayerBattleStateTypes.GetHit && GetHitState is { IsRunning: true, NonInterruptibleGetHit: not null })
            return;
        if (type == PlayerBattleStateTypes.Move && PrimaryState == MoveState)
        {
            // Another step during a walk keeps the state: it neither ends nor starts, and
            // PrimaryStateChanged is not raised.
            MoveState.ResetAction();
            return;
        }
        // A waiting card keeps waiting: the state that is asked for here comes first.
        var state = GetState(type);
        if (state.IsPrimaryState)
        {
            var old = PrimaryState;
            old?.EndState(false);
            // Assigned before Start, because a state without an applicable action ends inside
            // Start, and OnStateEnded then fills this slot with the next state. Assigning
            // afterwards would bring back the ended one.
            PrimaryState = state;
            // Listeners are called while the new state is not running yet. The old one is null if
            // the slot had already been cleared.
            PrimaryStateChanged?.Invoke(old, state);
        }
        else
        {
            SecondaryState?.EndState(false);
            SecondaryState = state;
        }
        state.Start(card);
    }

    /// <summary>A waiting card goes before the state that the ended one names.</summary>
    public void OnStateEnded(PlayerBattleState ended, PlayerBattleStateTypes next)
    {
        if (ended.IsPrimaryState)
        {
            PrimaryState = null;
        }
        else
        {
            SecondaryState = null;
            // A block or another busy primary state goes on, and next is ignored. Over an idle or
            // missing primary state, the end of the attack decides what follows.
            if (PrimaryState != null && PrimaryState != IdleState)
                return;
        }
        // The attack still runs, so the primary slot stays empty and next is dropped; the end of
        // the attack makes the choice instead.
        if (SecondaryState != null)
            return;
        if (CanConsumeNextCard)
            ConsumeNextCard();
        else
            GoToState(next);
    }

    public void Update(FP deltaTime)
    {
        PrimaryState?.Update(deltaTime);
        SecondaryState?.Update(deltaTime);
    }

    /// <summary>Chooses the reaction to a hit. The cases are tried in order.</summary>
    public void OnGetHit(BattleHitInfo hit, bool isBreaking, bool isInterrupting)
    {
        PlayerController.CancelCard();
        NextCard = null;
        var effects = PlayerController.StatusEffectController;
        var body = PlayerController.BattleController;
        // Going all in withstands neither a knockdown nor a deadly blow.
        var isAllIn = hit.GetHitType != CardGetHitType.KnockDown && !body.IsDead && effects.HasEffect<AllInDuration>();
        // A hit without poise damage counts poise as gone, however much is left.
        var isPoiseGone = body.CurrentPoise.Raw <= 0 || !hit.IsPoiseDamageEnabled;
        var isDefenseBroken = DefenseState.IsBlockActive && isBreaking;
        var isBlocked = !isDefenseBroken && hit.BlockResult != BlockResultType.NotBlocked && DefenseState.IsBlockActive;
        var isSupportHit = !isAllIn && SupportState.IsRunning;
        // An interrupting hit stops the fighter whatever the poise; any other hit needs both spent
        // poise and a stoppable attack.
        var isStopped = !isAllIn && (isInterrupting || (isPoiseGone && IsStoppable));
        var isHitting = IsHitting;
        hit.IsInterruptSuccess = isPoiseGone && (isSupportHit || isStopped);

        if (isBlocked)
        {
            DefenseState.OnGetHit(hit);
            // With None the attack reports its own end, so a block beside it goes on and no hit
            // reaction starts.
            if (isStopped)
                OnAttackInterrupted(PlayerBattleStateTypes.None);
        }
        else if (isSupportHit)
        {
            // Stored even when poise holds and the support card goes on. ShouldSkipStunStart has
            // to be set after this call, which clears it.
            GetHitState.OnGetHit(hit, false);
            if (isPoiseGone)
                GoToState(PlayerBattleStateTypes.GetHit);
            else
                GetHitState.ShouldSkipStunStart = true;
        }
        else if (isAllIn && !isHitting && effects.HasEffect<Stun>())
        {
            GetHitState.OnGetHit(hit, false);
            GoToState(PlayerBattleStateTypes.GetHit);
        }
        else if (!isAllIn && (isStopped || !isHitting))
        {
            // In the middle of an attack with poise 5, a hit that damages poise and does not
            // interrupt leaves isStopped false and isHitting true, so it falls to the last branch.
            // With poise 0 and a stoppable attack, isStopped is true and the reaction starts here.
            GetHitState.OnGetHit(hit, isDefenseBroken);
            OnAttackInterrupted(PlayerBattleStateTypes.GetHit);
        }
        else
        {
            // All in, or in the middle of an attack that goes on.
            if (isHitting)
            {
                GetHitState.OnGetHit(hit, false);
                GetHitState.ShouldSkipStunStart = true;
                PoiseEndured?.Invoke();
            }
            hit.CreateGetHitAnimationStateInfo(PlayerController.Other, false, false, false);
        }
        GotHit?.Invoke(hit);
    }

    public void OnGrabbed(CardGetHitType grabbedGetHitType)
    {
        SecondaryState?.EndState(false);
        SecondaryState = null;
        GetHitState.OnNonInterruptibleGetHit(grabbedGetHitType);
        // Forced because the grab has just been stored: if a hit reaction were already running,
        // the guard in GoToState would see that grab and return.
        GoToState(PlayerBattleStateTypes.GetHit, isForced: true);
    }

    public void OnAttackDeflected(HitDirection offBalanceDirection)
    {
        GetHitState.OnAttackDeflected(offBalanceDirection);
        OnAttackInterrupted(PlayerBattleStateTypes.GetHit);
    }

    void OnAttackInterrupted(PlayerBattleStateTypes next)
    {
        // Read before the states end, because afterwards the attack is no longer in its slot.
        var wasAttacking = IsAttacking;
        var isReporting = next == PlayerBattleStateTypes.None;
        // A state of another type is ended too while it is hitting; a defence that only blocks is
        // left running.
        if (PrimaryState is PlayerStateAttack or { IsHitting: true })
        {
            PrimaryState.EndState(isReporting);
            // GoToState would otherwise end the same state a second time, and the running check in
            // EndState would fail.
            if (!isReporting)
                PrimaryState = null;
        }
        if (SecondaryState != null)
        {
            var attack = SecondaryState;
            SecondaryState = null;
            attack.EndState(isReporting);
        }
        if (!isReporting)
            GoToState(next);
        if (wasAttacking)
            AttackInterrupted?.Invoke();
    }

    /// <summary>A dead fighter falls. A card in play or a walk ends, except for a kick that still has to free the weapon.</summary>
    public void OnRoundEnded()
    {
        var hasCard = PrimaryCard != null || SecondaryCard != null;
        var isKicking = AttackState.IsAttackHasKick && Other.GetHitState.IsRunning;
        // IsRoundEnding is set when the reaction of a dead fighter starts, so a fall that has
        // begun is not started again.
        if (PlayerController.BattleController.IsDead && !GetHitState.IsRoundEnding)
            GoToState(PlayerBattleStateTypes.GetHit, isForced: true);
        else if ((hasCard && !isKicking) || PrimaryState == MoveState)
            GoToState(PlayerBattleStateTypes.Idle);
    }

    public void OnArenaBorderReached(bool isBackAgainstWall)
    {
        if (isBackAgainstWall && DefenseState is { IsRunning: true, IsSteppingBack: true })
            DefenseState.EndState(true);
    }

    void OnAnimationEvent(AnimationEvent item, AnimationInfo? request)
    {
        // An event without a request goes to the primary state, and one whose state is gone is
        // dropped.
        var state = request?.Layer == AnimationLayer.Secondary ? SecondaryState : PrimaryState;
        state?.CurrentAction?.OnAnimationEvent(item);
    }

    internal void Describe(StateTrail trail)
    {
        PrimaryState?.Describe(trail);
        SecondaryState?.Describe(trail);
        // Added apart from the states, because GetHitState can hold a hit without being in either
        // slot. Zero stands for no hit.
        trail.Add("StoredHit", GetHitState.HitInfo?.Card.StableHash ?? 0);
        trail.Add("NextCard", NextCard?.StableHash ?? 0);
    }
}
