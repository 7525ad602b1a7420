/*
 * Carries one attack from its preparation to the defender's reaction. PlayerBattleController
 * builds the record when the attack is prepared; Attack then fills in time, direction and poise
 * damage and passes it to the defender, whose GetHit writes back the block result and the damage.
 * Hit index, special flag and combo flag together select the opponent's reaction, and the two
 * flags also select the damage multiplier. The methods that change them therefore recompute what
 * depends on them, so use those methods before reading GetHitType or SkillDamageMultiplier.
 */
namespace Quenvar.Lirra.Battle;

public enum BlockResultType { NotBlocked, Blocked, BlockIgnored }

/// <summary>
/// An attack and its effect. One record serves all hits of a card: members that belong to a single hit describe the latest
/// one.
/// </summary>
public sealed class BattleHitInfo
{
    /// <summary>
    /// Shares of damage that a combo takes away, indexed by ComboIndex; the last entry serves all
    /// higher indexes.
    /// </summary>
    readonly FP[] comboReductionPercents;
    CardActionsConfig Config => Card.ActionsConfig;

    public BattleHitInfo(PlayerBattleCard card, FP normalDamage, FP specialDamage, FP statusEffectDamage, GameData data,
        bool isSpecialAttack)
    {
        // Card has to come first because Config reads it, and IsSpecialAttack must be set before
        // the two update methods choose by it.
        Card = card;
        NormalDamageMultiplier = normalDamage;
        SpecialDamageMultiplier = specialDamage;
        StatusEffectDamageMultiplier = statusEffectDamage;
        BaseMinDamage = data.GameConfigLive.BaseDamageMinFP;
        BaseMaxDamage = data.GameConfigLive.BaseDamageMaxFP;
        comboReductionPercents = data.GameConfig.ComboReductionPercents;
        IsSpecialAttack = isSpecialAttack;
        if (card.IsDefense)
        {
            // A defence card attacks only as a counter. Its reaction is fixed here, since
            // UpdateGetHitType leaves defence cards alone, and AttackParams and AttackType stay
            // null.
            Check.That(Config.CounterGetHitType != null, $"This card missing counter attack get hit info, Card: {card.GameDataID}");
            GetHitType = Config.CounterGetHitType;
        }
        else
        {
            AttackParams = card.AttackParams;
            // Chosen once. An attack that turns special later, through SetIsSpecialAttack, changes
            // its damage and reaction but keeps this type.
            AttackType = (isSpecialAttack ? Config.SpecialAttackType : null) ?? Config.AttackType;
            UpdateGetHitType();
            Check.That(AttackType != null && GetHitType != null, "Missing AttackType or GetHitType");
        }
        UpdateDamageMultiplier();
    }

    public PlayerBattleCard Card { get; }

    /// <summary>None for a counter attack.</summary>
    public GameDataCardAttackParams? AttackParams { get; }
    public CardAttackType? AttackType { get; }
    public bool InterruptAttack => AttackParams != null && Config.InterruptAttack;
    public CardDefenseCategory? BreakingDefense => AttackParams == null ? null : Config.BreakingDefense;
    public CardDefenseCategory? IgnoringDefense => AttackParams == null ? null : Config.IgnoringDefense;

    public FP NormalDamageMultiplier { get; }
    public FP SpecialDamageMultiplier { get; }
    public FP StatusEffectDamageMultiplier { get; }
    public FP SkillDamageMultiplier { get; private set; }
    public FP BaseMinDamage { get; }
    public FP BaseMaxDamage { get; }
    public FP AttackPower { get; set; }

    /// <summary>-1 until the first blow.</summary>
    public int HitIndex { get; private set; } = -1;
    public bool IsLastHit { get; set; }
    public FP HitTimestamp { get; set; }
    public HitDirection AttackDirection { get; set; }
    public HitAttackType HitAttackType { get; set; }
    public CardGetHitType? GetHitType { get; private set; }
    public FP GetHitDistanceRatio { get; private set; } = FP.One;
    public FP PoiseDamage { get; private set; }
    public bool IsPoiseDamageEnabled { get; private set; }
    public FP FinalDamage { get; set; }
    /// <summary>
    /// FinalDamage plus the part that the block took off. A counter card takes its reflected share
    /// from this value, so blocking does not shrink what is given back.
    /// </summary>
    public FP UnblockedDamage { get; set; }
    public BlockResultType BlockResult { get; set; }

    public bool IsSpecialAttack { get; private set; }
    public bool IsComboAttack { get; private set; }
    public int ComboIndex { get; private set; }

    /// <summary>The opponent's reaction to the previous attack of the combo.</summary>
    public CardGetHitType? PreviousGetHitType { get; private set; }
    public bool IsInterruptSuccess { get; set; }
    public bool IsDodged { get; set; }
    public bool IsPerkDamageReduced { get; set; }

    public AnimationState GetHitAnimation { get; private set; } = AnimationState.None;
    public AnimStateParams GetHitAnimStateParams { get; private set; } = AnimStateParams.Default;

    /// <summary>The status effects that this hit applied.</summary>
    public List<StatusEffect> AppliedEffects { get; } = [];

    /// <summary>
    /// The distance ratios double as the list of blows; a card without any counts as one blow.
    /// PredictDamage multiplies by this.
    /// </summary>
    public int HitCount => Math.Max(1, Config.GetHitDistanceRatios.Length);

    public void IncreaseHitIndex()
    {
        // The index moves first because both lookups below read it. Without distance ratios,
        // GetHitDistanceRatio keeps its initial value of one.
        HitIndex++;
        if (Config.GetHitDistanceRatios.Length > 0)
            GetHitDistanceRatio = AtHit(Config.GetHitDistanceRatios);
        UpdateGetHitType();
    }

    public void SetIsSpecialAttack(bool value)
    {
        // GetFinalDamage calls this for each hit, so an attack can still turn special on contact.
        // It must not turn into a plain assignment, or multiplier and reaction would keep their
        // old values.
        IsSpecialAttack = value;
        UpdateGetHitType();
        UpdateDamageMultiplier();
    }

    public void SetAsComboAttack(CardGetHitType? previousGetHitType, int comboIndex)
    {
        // Nothing in this class clears IsComboAttack again, so the later blows of the same attack
        // keep the reduction and the combo reactions.
        ComboIndex = comboIndex;
        IsComboAttack = true;
        PreviousGetHitType = previousGetHitType;
        UpdateGetHitType();
        UpdateDamageMultiplier();
    }

    public void UpdatePoiseDamage(bool isPoiseEnabled)
    {
        // The current HitIndex selects the poise damage, so IncreaseHitIndex has to run before
        // this for each blow.
        IsPoiseDamageEnabled = isPoiseEnabled;
        PoiseDamage = Config.GetPoiseDamageByHit(HitIndex);
    }

    public void AddAppliedEffect(StatusEffect? effect)
    {
        if (effect != null)
            AppliedEffects.Add(effect);
    }

    public bool HasEffectApplied<T>() where T : StatusEffect => AppliedEffects.OfType<T>().Any();

    /// <summary>Decides how the opponent of the attacker shows this hit.</summary>
    public void CreateGetHitAnimationStateInfo(PlayerController attacker, bool isKillingBlow, bool isBlocking, bool defenseBreaking)
    {
        var defender = attacker.Other;
        // A broken defence is also reported as blocking. Only the last blow can be shown as the
        // killing one, even if an earlier blow already took all health.
        var parameters = new AnimStateParams
        {
            Strength = GetHitType?.Strength ?? HitStrength.Light,
            Direction = AttackDirection,
            IsDefenseBreaking = defenseBreaking,
            IsBlocking = isBlocking || defenseBreaking,
            IsKillingBlow = IsLastHit && isKillingBlow && !attacker.PlayerBattleState.AttackState.IsAttackHasKick,
            DistanceRatio = GetHitDistanceRatio,
            BlendingTime = FP.Zero,
        };
        var animation = GetHitType?.Animation ?? AnimationState.None;
        // Stun is shown only to a survivor who really has the Stun effect; without it, or on a
        // killing blow, the plain reaction is used, as it is when no animation is configured.
        if (animation == AnimationState.None ||
            (animation == AnimationState.Stun && (isKillingBlow || !defender.StatusEffectController.HasEffect<Stun>())))
            animation = AnimationState.GetHit;
        // When the defender's state asks to skip the start of the stun, only the loop is
        // requested.
        if (animation == AnimationState.Stun && defender.PlayerBattleState.GetHitState.ShouldSkipStunStart)
            parameters = parameters with { Strength = HitStrength.StunLoop, LoopOnly = true };
        GetHitAnimation = animation;
        GetHitAnimStateParams = parameters;
    }

    /// <summary>A special attack keeps its full strength in a combo.</summary>
    void UpdateDamageMultiplier()
    {
        // Starts from the unreduced multiplier each time, so repeated calls do not pile up
        // reductions.
        SkillDamageMultiplier = IsSpecialAttack ? SpecialDamageMultiplier : NormalDamageMultiplier;
        if (IsSpecialAttack || !IsComboAttack ||
            !Check.That(comboReductionPercents.Length > 0, "Combo reduction percents array should not empty"))
            return;
        // With reductions of 0.1 and 0.3, ComboIndex 0 leaves 0.9 of the multiplier, and index 1
        // or higher leaves 0.7.
        SkillDamageMultiplier *= FP.One - comboReductionPercents[Math.Min(ComboIndex, comboReductionPercents.Length - 1)];
    }

    void UpdateGetHitType()
    {
        if (Card.IsDefense)
            return;
        // Special reactions go before combo reactions, and an empty list falls through to the
        // next. If the chosen list is empty too, the earlier GetHitType stays.
        var types = IsSpecialAttack && Config.SpecialGetHitTypes.Length > 0 ? Config.SpecialGetHitTypes
            : IsComboAttack && Config.ComboGetHitTypes.Length > 0 ? Config.ComboGetHitTypes
            : Config.GetHitTypes;
        if (types.Length > 0)
            GetHitType = AtHit(types);
    }

    /// <summary>
    /// Clamping lets HitIndex -1 read the first entry before any blow, and repeats the last entry
    /// for extra blows: with three entries, index 5 reads entry 2. The list must not be empty.
    /// </summary>
    T AtHit<T>(T[] list) => list[Math.Clamp(HitIndex, 0, list.Length - 1)];
}
