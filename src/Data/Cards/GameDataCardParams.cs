/*
 * Turns a card's lettered values into named properties for attack, defence and support cards. Each
 * property calls GetValue once while the object is built, and neither the card nor the level is
 * kept, so another level needs a new object. The letters have no meaning of their own: outside the
 * base class, each subclass assigns them afresh. Apart from DefenseDuration, which has a setter,
 * the properties stay as they were read.
 */
namespace Quenvar.Lirra.Data;

/// <summary>A card's parameters at one level. Durations and intervals are milliseconds, chances and ratios plain fractions.</summary>
public abstract class GameDataCardParams(GameDataCard card, int level)
{
    /// <summary>
    /// The subclasses leave 's' to this property, so it means the same for all three kinds of card.
    /// C# runs the initializers of a subclass before those of its base, so this value is read last.
    /// </summary>
    public FP StatusEffectChance { get; } = card.GetValue('s', level);
}

/// <summary>What an attack card does at one level.</summary>
public sealed class GameDataCardAttackParams(GameDataCard card, int level) : GameDataCardParams(card, level)
{
    /// <summary>
    /// The letter 'a' is damage only here; a defence card reads its damage reduction from it and
    /// keeps its damage under 'i'.
    /// </summary>
    public FP Damage { get; } = card.GetValue('a', level);
    public FP InterruptEnemyAttackChance { get; } = card.GetValue('b', level);
    public FP BreakDefenseChance { get; } = card.GetValue('c', level);

    /// <summary>Below this the opponent counts as tired.</summary>
    public FP EnemyStamina { get; } = card.GetValue('d', level);
    public FP PlayerAttackIncrease { get; } = card.GetValue('e', level);
    /// <summary>
    /// In milliseconds like the other durations, so 1500 stands for one and a half seconds, whereas
    /// a chance of one quarter is 0.25.
    /// </summary>
    public FP PlayerAttackIncreaseDuration { get; } = card.GetValue('f', level);
    public FP CurseDamage { get; } = card.GetValue('g', level);
    public FP CurseInterval { get; } = card.GetValue('h', level);
    public FP CurseDuration { get; } = card.GetValue('i', level);
    public FP EnemyStunDuration { get; } = card.GetValue('j', level);
    public FP SpecialConditionDamage { get; } = card.GetValue('k', level);
}

/// <summary>What a defence card does at one level.</summary>
public sealed class GameDataCardDefenseParams(GameDataCard card, int level) : GameDataCardParams(card, level)
{
    public FP DamageReduction { get; } = card.GetValue('a', level);

    /// <summary>A fight may replace it for one card.</summary>
    public FP DefenseDuration { get; set; } = card.GetValue('b', level);
    /// <summary>
    /// DefenseDuration above can be set, and a change is seen by everyone who holds this object.
    /// Cards that need different durations therefore need separate instances.
    /// </summary>
    public FP RepeatingChance { get; } = card.GetValue('c', level);
    public FP RepeatingDuration { get; } = card.GetValue('d', level);
    public FP DamageReflection { get; } = card.GetValue('e', level);
    public FP TimeToCompleteAction { get; } = card.GetValue('f', level);
    public FP ExtraHP { get; } = card.GetValue('g', level);
    public FP ExtraHPDuration { get; } = card.GetValue('h', level);
    public FP Damage { get; } = card.GetValue('i', level);
    /// <summary>
    /// Attack cards use 'j' for this too, but such matches are not a rule:
    /// StaminaRegenerationChangeRate is 'k' here and 'i' on support cards.
    /// </summary>
    public FP EnemyStunDuration { get; } = card.GetValue('j', level);
    public FP StaminaRegenerationChangeRate { get; } = card.GetValue('k', level);
    public FP StaminaRegenerationRateDuration { get; } = card.GetValue('l', level);
}

/// <summary>What a support card does at one level.</summary>
public sealed class GameDataCardSupportParams(GameDataCard card, int level) : GameDataCardParams(card, level)
{
    public FP HPEffectValue { get; } = card.GetValue('a', level);
    public FP HPEffectInterval { get; } = card.GetValue('b', level);
    public FP HPEffectDuration { get; } = card.GetValue('c', level);
    public FP TimeToCompleteAction { get; } = card.GetValue('d', level);
    public FP PlayerAttackIncrease { get; } = card.GetValue('e', level);
    public FP CardEffectDuration { get; } = card.GetValue('f', level);
    public FP PlayerHP { get; } = card.GetValue('g', level);
    public FP PlayerDefenseDecrease { get; } = card.GetValue('h', level);
    public FP StaminaRegenerationChangeRate { get; } = card.GetValue('i', level);
    public FP StaminaRegenerationRateDuration { get; } = card.GetValue('j', level);
    public FP UnstoppableStartupDuration { get; } = card.GetValue('k', level);
    public FP EnemyDefenceDecrease { get; } = card.GetValue('l', level);
    public FP DefenseRepeatingChanceIncrease { get; } = card.GetValue('m', level);
    public FP EnemyAttackIncrease { get; } = card.GetValue('n', level);
    public FP EnemyAttackDecrease { get; } = card.GetValue('o', level);
    public FP ExtraHP { get; } = card.GetValue('p', level);
    public FP PlayerDefenceIncrease { get; } = card.GetValue('q', level);
    public FP ModifyStatsLowHPAttackCount { get; } = card.GetValue('r', level);
    /// <summary>
    /// The letters jump from 'r' to 't' because the base class already reads 's' as the status
    /// effect chance. A new property here must skip it as well.
    /// </summary>
    public FP PlayerDamageMultiplier { get; } = card.GetValue('t', level);
    public FP CardCostMultiplier { get; } = card.GetValue('u', level);
}
