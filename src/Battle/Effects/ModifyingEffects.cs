/*
 * Defines the effects that change a fighter's numbers: stamina regeneration, damage, card cost,
 * attack and defence. The CardEffectType members tie a name to a target and a factory. The effect
 * classes work out their values in OnInit, which Init calls once Player, Card and Config are set.
 * After that, PlayerStatusEffectController keeps the effect and reads its Multiplier or Addition.
 * ModifyCardCost also writes its value into the fighter's cards, so it has to undo this when it is
 * removed.
 */
using static Quenvar.Lirra.Data.BattleTargetType;

namespace Quenvar.Lirra.Battle;

partial class CardEffectType
{
    public static readonly CardEffectType PlayerStaminaRegenIncrease = new("stamina_regen_increase", Self, () => new ModifyStaminaRegen());
    public static readonly CardEffectType PlayerStaminaRegenIncreaseForDuration =
        new("stamina_regen_duration", Self, () => new ModifyStaminaRegen());
    public static readonly CardEffectType EnemyStaminaRegenDecrease =
        new("enemy_stamina_regen_decrease", Enemy, () => new ModifyStaminaRegen());
    public static readonly CardEffectType PlayerDamageModify = new("player_damage", Self, () => new ModifyDamage());
    public static readonly CardEffectType PlayerCardCostModify = new("player_card_cost", Self, () => new ModifyCardCost());
    public static readonly CardEffectType PlayerStatsModify = new("player_stats", Self, () => new ModifyStatsSupport());
    public static readonly CardEffectType PlayerStatsModifyForDuration = new("player_stats_duration", Self, () => new ModifyStatsSupport());
    /// <summary>
    /// Support efficiency lengthens this one instead of making the stat change larger.
    /// </summary>
    public static readonly CardEffectType PlayerAllInStatsModify =
        new("all_in_stats", Self, () => new ModifyStatsSupport(efficiencyExtendsDuration: true));
    public static readonly CardEffectType EnemyStatsModify = new("enemy_stats", Enemy, () => new ModifyStatsSupport());
    public static readonly CardEffectType EnemyStatsModifyForDuration =
        new("enemy_stats_duration", Enemy, () => new ModifyStatsSupport());
    /// <summary>
    /// GetHit replaces the Duration default of the constructor, so the MaxAge set in OnInit ends
    /// the effect only if the config names Duration.
    /// </summary>
    public static readonly CardEffectType EnemyStatsModifyForNextHit =
        new("enemy_stats_one_gethit", Enemy, () => new ModifyStatsSupport(StatusEffectExpirationTrigger.GetHit));
    public static readonly CardEffectType PlayerStatsModifyIfLowHP =
        new("player_stats_low_hp", Self, () => new ModifyStatsMultipleAttacksLowHP());
    /// <summary>
    /// Shares its class with the low health variant. With a PlayerHP share of 0, a living fighter
    /// fails the health check and the effect keeps its single attack.
    /// </summary>
    public static readonly CardEffectType PlayerStatsModifyForNextAttack =
        new("player_stats_one_attack", Self, () => new ModifyStatsMultipleAttacksLowHP());
}

/// <summary>Multiplies one value of the fighter. A new effect of the same kind replaces the old one.</summary>
public abstract class MultiplierEffect(StatusEffectExpirationTrigger defaultExpirationTriggers) : StatusEffect(defaultExpirationTriggers)
{
    public FP Multiplier { get; protected set; }
}

public sealed class ModifyStaminaRegen() : MultiplierEffect(StatusEffectExpirationTrigger.GetHit | StatusEffectExpirationTrigger.Duration)
{
    public override bool IsNegative => Multiplier < 1;
    public override StatusEffectType StatusEffectType => IsNegative
        ? StatusEffectType.DecreaseStaminaRegen : StatusEffectType.IncreaseStaminaRegen;

    protected override void OnInit()
    {
        // Efficiency scales the change and not the whole multiplier: a rate of -0.3 at efficiency
        // 1.5 gives 1 - 0.45 = 0.55, which counts as negative. The rate of a defence card is used
        // unscaled.
        if (Support != null)
        {
            Multiplier = FP.One + Support.StaminaRegenerationChangeRate * GetEfficiencyMultiplier();
            SetMaxAge(Support.StaminaRegenerationRateDuration);
        }
        else if (Card?.DefenseParams is { } defense)
        {
            Multiplier = FP.One + defense.StaminaRegenerationChangeRate;
            SetMaxAge(defense.StaminaRegenerationRateDuration);
        }
    }
}

public sealed class ModifyDamage() : MultiplierEffect(StatusEffectExpirationTrigger.None)
{
    public override bool IsNegative => Multiplier.Raw < 0;
    public override StatusEffectType StatusEffectType => IsNegative ? StatusEffectType.DecreaseDamage : StatusEffectType.IncreaseDamage;

    protected override void OnInit()
    {
        Multiplier = Support!.PlayerDamageMultiplier * GetEfficiencyMultiplier();
        // The default trigger is None, so this age ends the effect only when the config names
        // Duration.
        SetMaxAge(Support.CardEffectDuration);
    }
}

public sealed class ModifyCardCost() : MultiplierEffect(StatusEffectExpirationTrigger.None)
{
    public override bool IsNegative => Multiplier > 1;
    public override StatusEffectType StatusEffectType => IsNegative ? StatusEffectType.IncreaseCardCost : StatusEffectType.DecreaseCardCost;

    protected override void OnInit()
    {
        Multiplier = Support!.CardCostMultiplier;
        // Efficiency stretches the time and leaves the cost alone: 4000 ms at 1.5 becomes 6
        // seconds.
        SetMaxAge(Support.CardEffectDuration * GetEfficiencyMultiplier());
    }

    /// <summary>
    /// The multiplier is pushed into the cards, not read from the effect, so a change of Multiplier
    /// reaches them only through another call.
    /// </summary>
    public void SetCardCost(FP multiplier)
    {
        foreach (var card in Player.PlayerBattleData.Cards)
            card.SetStatusEffectStaminaMultiplier(multiplier);
    }

    public override void OnRemoved(bool isCleanUp)
    {
        base.OnRemoved(isCleanUp);
        // The cards hold on to the last multiplier they were given. Without this reset they would
        // keep the changed cost after the effect is gone.
        SetCardCost(FP.One);
    }
}

/// <summary>Raises or lowers attack and defence by a share.</summary>
public class ModifyStatsSupport(StatusEffectExpirationTrigger expirationTrigger = StatusEffectExpirationTrigger.Duration,
    bool efficiencyExtendsDuration = false) : StatusEffect(expirationTrigger)
{
    public PlayerStats Addition { get; private set; }
    /// <summary>
    /// One lowered stat is enough. An effect with ATK +0.3 and DEF -0.1 is negative, and
    /// ClearNegativeEffects removes it as a whole.
    /// </summary>
    public override bool IsNegative => Addition.ATK.Raw < 0 || Addition.DEF.Raw < 0;

    protected override void OnInit()
    {
        // An attack card raises attack only, and neither efficiency nor the target type plays a
        // part. The return keeps the support values below from being read.
        if (Card?.AttackParams is { } attack)
        {
            SetMaxAge(attack.PlayerAttackIncreaseDuration);
            Addition = new(FP.Zero, attack.PlayerAttackIncrease, FP.Zero, FP.Zero);
            return;
        }
        var efficiency = GetEfficiencyMultiplier();
        // Efficiency goes either into the time or into the strength, never both. With 4000 ms,
        // +0.2 attack and efficiency 1.5, the result is +0.2 for 6 seconds if it extends the
        // duration, otherwise +0.3 for 4 seconds.
        SetMaxAge(Support!.CardEffectDuration * (efficiencyExtendsDuration ? efficiency : FP.One));
        // Decreases are given as amounts to subtract: an EnemyAttackDecrease of 0.2 with no
        // increase gives ATK -0.2.
        Addition = Config?.CardEffectType?.Target == BattleTargetType.Enemy
            ? new(FP.Zero, Support.EnemyAttackIncrease - Support.EnemyAttackDecrease, -Support.EnemyDefenceDecrease, FP.Zero)
            : new(FP.Zero, Support.PlayerAttackIncrease, Support.PlayerDefenceIncrease - Support.PlayerDefenseDecrease, FP.Zero);
        if (!efficiencyExtendsDuration)
            Addition *= efficiency;
    }
}

/// <summary>Lasts for the next attack; for several when the fighter is badly hurt.</summary>
public sealed class ModifyStatsMultipleAttacksLowHP() : ModifyStatsSupport(StatusEffectExpirationTrigger.Attack)
{
    protected override void OnInit()
    {
        base.OnInit();
        // Init has already set the count to at least 1 for an Attack trigger, and this overwrites
        // it. Health is checked only here: with a PlayerHP of 0.3 and a maximum of 1000, 300 still
        // qualifies and later changes do not matter.
        if (Player.BattleController.CurrentHP <= Support!.PlayerHP * Player.BattleController.MaxHP)
            RemainingAttackCount = (int)Support.ModifyStatsLowHPAttackCount;
    }
}
