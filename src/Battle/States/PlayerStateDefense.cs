/*
 * Runs one defence through a fixed list of actions, skipping those that do not apply.
 * ActivateDefense and DeactivateDefense open and close the block; the controller checks
 * IsBlockActive before it sends a hit here, and the current action then handles it. A free
 * repetition ends the state and starts it again without a card: TryRepeatDefense keeps the card
 * and sets a flag, EndState reads the flag before Reset clears it, and OnStarting takes the card
 * back.
 */
namespace Quenvar.Lirra.Battle;

/// <summary>Plays a defence card: its active block or dodge, its counter attack and its free repetitions.</summary>
public sealed class PlayerStateDefense(PlayerBattleStateController controller)
    : PlayerBattleState(controller, PlayerBattleStateTypes.Defend,
        new InitialEffect(), new DefendSafeApproach(), new DefendSafeRetreat(), new DefendBlock(), new DefendParry(), new DefendDodge(),
        new DefendStepBack(), new CounterAttack(), new DefenseRepeating(), new WaitForDefendAnimationEnd())
{
    /// <summary>
    /// Carries the card over the restart, since EndState sets CurrentCard to null. Reset leaves it
    /// alone for that reason.
    /// </summary>
    PlayerBattleCard? repeatingCard;

    public event Action<CardDefenseCategory?>? DefenseSuccess;

    public bool IsBlockActive { get; private set; }

    /// <summary>The share of damage that an active block keeps out.</summary>
    public FP DamageReductionPercentage { get; private set; }
    public bool IsDodgeActive { get; set; }
    public bool IsDefenseActive => IsBlockActive || IsDodgeActive;
    public bool IsParryActive => IsRunning && IsBlockActive && DefenseCategory == CardDefenseCategory.Parry;
    public bool IsSteppingBack { get; set; }
    public bool IsDefenseSuccess { get; private set; }
    public bool IsDefenseAnimationEnded { get; set; }
    public bool IsCounterAttacking { get; private set; }

    /// <summary>The animation event of the counter attack, if it came before the defence had succeeded.</summary>
    public AnimationEvent? CounterAttackEvent { get; set; }
    public bool IsDefenseRepeating { get; private set; }
    public int RepeatCount { get; private set; }
    public CardDefenseCategory? DefenseCategory => CurrentCard?.ActionsConfig.DefenseCategory;

    /// <summary>
    /// An earlier repetition is enough: a card that was repeated once counts as a success even if
    /// its last run stops nothing.
    /// </summary>
    protected override bool IsSuccessDefense => IsDefenseSuccess || RepeatCount > 0;
    /// <summary>
    /// While this is true, EndState does not call OnCardUseEnded, so all repetitions count as one
    /// use of the card.
    /// </summary>
    protected override bool IsRepeating => IsDefenseRepeating;
    protected override PlayerBattleStateTypes GetNextState() => IsDefenseRepeating
        ? PlayerBattleStateTypes.Defend : PlayerBattleStateTypes.Idle;

    protected override void OnStarting()
    {
        // A card given to Start wins over the kept one, which is dropped on the next line either
        // way.
        CurrentCard ??= repeatingCard;
        repeatingCard = null;
        Check.That(CurrentCard != null, "CurrentCard missing while not repeating defense");
    }

    public void ActivateDefense(FP damageReductionPercentage)
    {
        Check.That(damageReductionPercentage >= 0 && damageReductionPercentage <= 1,
            "damage reduction value must be between 0 and 1 (both inclusive)");
        // If execution goes on after a failed check, a value such as 1.2 is still cut to 1.
        DamageReductionPercentage = FPMath.Clamp(damageReductionPercentage, FP.Zero, FP.One);
        IsBlockActive = true;
    }

    public void DeactivateDefense()
    {
        IsBlockActive = false;
        DamageReductionPercentage = FP.Zero;
    }

    public void SetCounterAttacking(bool value)
    {
        Check.That(IsDefenseSuccess, "cannot counter attack on failed defense");
        IsCounterAttacking = value;
    }

    public void OnDefenseSuccess()
    {
        // Set before the event, so that listeners already find the defence successful.
        IsDefenseSuccess = true;
        Player.RoundStatistic.OnDefenseSuccess(DefenseCategory);
        DefenseSuccess?.Invoke(DefenseCategory);
    }

    /// <summary>A hit on the active block.</summary>
    public void OnGetHit(BattleHitInfo hit)
    {
        if (Check.That(CurrentAction is BaseDefendAction, "CurrentAction should be Defend while defense is active"))
            ((BaseDefendAction)CurrentAction!).OnGetHit(hit);
    }

    /// <summary>A blow of the opponent missed.</summary>
    public void OnAttackMissed(BattleHitInfo hit)
    {
        // A miss counts as dodged only while a defending action runs, not during the counter
        // attack or the final wait.
        if (!IsRunning || CurrentAction is not BaseDefendAction action)
            return;
        action.OnAttackMissed(hit);
        hit.IsDodged = true;
        Player.RoundStatistic.DamageDodged += Player.BattleController.GetFinalDamage(hit, out _);
    }

    public void TryRepeatDefense()
    {
        if (IsDefenseRepeating || !IsRepeatAllowed() || IsCounterAttacking)
            return;
        // Set before PerformNextAction, which may end the state at once; EndState then needs the
        // flag to choose Defend as the next state.
        IsDefenseRepeating = true;
        repeatingCard = CurrentCard;
        RepeatCount++;
        PerformNextAction();
    }

    /// <summary>Always draws, whatever the chance.</summary>
    bool IsRepeatAllowed()
    {
        var roll = Player.Gameplay.Randomizer.NextFP();
        if (CurrentCard?.DefenseParams is not { } parameters)
            return false;
        var increase = Player.StatusEffectController.GetEffect<DodgeRepeatChanceIncrease>();
        // The effect counts only for its own category. With a chance of 0.3 and a roll of 0.45 the
        // repetition is refused, but a multiplier of 2 makes it 0.6 and allows it.
        var multiplier = increase?.DefenseCategory == DefenseCategory ? increase!.GetChanceMultiplier() : FP.One;
        return parameters.RepeatingChance * multiplier >= roll;
    }

    protected override void Reset()
    {
        base.Reset();
        // Tested before the flag is cleared below. The count grows over a chain of repetitions and
        // returns to 0 when a run ends without another.
        if (!IsDefenseRepeating)
            RepeatCount = 0;
        DeactivateDefense();
        IsDefenseSuccess = IsCounterAttacking = IsDefenseAnimationEnded = IsSteppingBack = IsDefenseRepeating = false;
        CounterAttackEvent = null;
    }

    internal override void Describe(StateTrail trail)
    {
        base.Describe(trail);
        trail.Add("IsBlockActive", IsBlockActive);
        trail.Add("IsDodgeActive", IsDodgeActive);
        trail.Add("RepeatCount", RepeatCount);
    }
}
