/*
 * Turns the effect named in a card's config into a live effect on a fighter. Apply picks the
 * target, has Create build the object, initialises it and passes it to the target's controller,
 * which decides whether it takes hold. Findings uses the same Create to report types that would
 * make Apply throw.
 */
namespace Quenvar.Lirra.Battle;

/// <summary>Makes and applies the effects that cards name.</summary>
public static class StatusEffects
{
    /// <summary>Applies an effect to its target. Null if the target is immune or the condition is not met.</summary>
    public static StatusEffect? Apply(ConfiguredCardEffect config, PlayerController caster, PlayerBattleCard card)
    {
        // A config without an effect type is no error: nothing is applied.
        if (config.CardEffectType is not { } type)
            return null;
        var target = type.Target == BattleTargetType.Self ? caster : caster.Other;
        var effect = Create(type) ?? throw new ArgumentOutOfRangeException(nameof(config), type, null);
        // Has to run before ApplyEffect, which relies on the Config for immunity and on the values
        // computed in OnInit.
        effect.Init(target, card, config);
        return target.StatusEffectController.ApplyEffect(effect);
    }

    /// <summary>Names the effects that no class makes.</summary>
    public static IEnumerable<string> Findings() =>
        from type in CardEffectType.Members! where Create(type) == null select $"The card effect {type.Value} has no class";

    /// <summary>
    /// Builds a new object on every call, so age and attack counts are not shared between uses. A
    /// new kind needs a case here, as null makes Apply throw.
    /// </summary>
    static StatusEffect? Create(CardEffectType type) => type.Kind switch
    {
        StatusEffectKind.InstantHeal => new InstantHeal(),
        StatusEffectKind.HealWhileCasting => new HealWhileCasting(),
        StatusEffectKind.ClearNegativeEffects => new ClearNegativeEffects(),
        StatusEffectKind.ExtraHP => new ExtraHP(),
        StatusEffectKind.ModifyStaminaRegen => new ModifyStaminaRegen(),
        StatusEffectKind.UnstoppableAttackDuration => new UnstoppableAttackDuration(),
        StatusEffectKind.AllInDuration => new AllInDuration(),
        StatusEffectKind.ModifyStatsSupport => new ModifyStatsSupport(type.DefaultExpiration, type.ExtendsDuration),
        StatusEffectKind.DodgeRepeatChanceIncrease => new DodgeRepeatChanceIncrease(),
        StatusEffectKind.CurseAttackDuration => new CurseAttackDuration(),
        StatusEffectKind.ModifyStatsMultipleAttacksLowHP => new ModifyStatsMultipleAttacksLowHP(),
        StatusEffectKind.ModifyDamage => new ModifyDamage(),
        StatusEffectKind.ImmuneStatusEffectDuration => new ImmuneStatusEffectDuration(),
        StatusEffectKind.ModifyCardCost => new ModifyCardCost(),
        StatusEffectKind.Curse => new Curse(),
        StatusEffectKind.Stun => new Stun(),
        StatusEffectKind.StunSpecialAttack => new StunSpecialAttack(),
        _ => null,
    };
}
