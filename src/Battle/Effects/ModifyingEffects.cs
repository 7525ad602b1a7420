namespace Quenvar.Lirra.Battle;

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
        SetMaxAge(Support.CardEffectDuration * GetEfficiencyMultiplier());
    }

    public void SetCardCost(FP multiplier)
    {
        foreach (var card in Player.PlayerBattleData.Cards)
            card.SetStatusEffectStaminaMultiplier(multiplier);
    }

    public override void OnRemoved(bool isCleanUp)
    {
        base.OnRemoved(isCleanUp);
        SetCardCost(FP.One);
    }
}

/// <summary>Raises or lowers attack and defence by a share.</summary>
public class ModifyStatsSupport(StatusEffectExpirationTrigger expirationTrigger, bool efficiencyExtendsDuration = false)
    : StatusEffect(expirationTrigger)
{
    public PlayerStats Addition { get; private set; }
    public override bool IsNegative => Addition.ATK.Raw < 0 || Addition.DEF.Raw < 0;

    protected override void OnInit()
    {
        if (Card?.AttackParams is { } attack)
        {
            SetMaxAge(attack.PlayerAttackIncreaseDuration);
            Addition = new(FP.Zero, attack.PlayerAttackIncrease, FP.Zero, FP.Zero);
            return;
        }
        var efficiency = GetEfficiencyMultiplier();
        SetMaxAge(Support!.CardEffectDuration * (efficiencyExtendsDuration ? efficiency : FP.One));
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
        if (Player.BattleController.CurrentHP <= Support!.PlayerHP * Player.BattleController.MaxHP)
            RemainingAttackCount = (int)Support.ModifyStatsLowHPAttackCount;
    }
}
