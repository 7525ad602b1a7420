/*
 * Maps the hit reactions and special attack conditions named in card data to values that the fight
 * can act on. CardGetHitType gives a hit its strength and, if it has one, an animation of its own.
 * CardSpecialAttackConditionType says at which of two moments its condition is to be checked, but
 * holds no check itself.
 */
namespace Quenvar.Lirra.Data;

/// <summary>How the opponent reacts to a hit.</summary>
public sealed class CardGetHitType : QVStringEnum<CardGetHitType>
{
    public static readonly CardGetHitType Light = new("light", HitStrength.Light);
    public static readonly CardGetHitType Medium = new("medium", HitStrength.Medium);
    public static readonly CardGetHitType Heavy = new("heavy", HitStrength.Heavy);
    public static readonly CardGetHitType KnockDown = new("knockdown", HitStrength.Knockdown);
    public static readonly CardGetHitType KnockBack = new("knockback", HitStrength.Knockback);
    public static readonly CardGetHitType Shank = new("shank", HitStrength.Shank);
    /// <summary>
    /// The one reaction with its own animation: it counts as a Light hit but shows Stun. The effect
    /// type enemy_stun has the same text in a separate enumeration.
    /// </summary>
    public static readonly CardGetHitType EnemyStun = new("enemy_stun", HitStrength.Light, AnimationState.Stun);
    public static readonly CardGetHitType Stab = new("stab", HitStrength.Stab);

    /// <summary>
    /// Leaving out the animation stores AnimationState.None, which tells the reader of Animation to
    /// go by Strength.
    /// </summary>
    CardGetHitType(string value, HitStrength strength, AnimationState animation = AnimationState.None) : base(value)
    {
        Strength = strength;
        Animation = animation;
    }

    public HitStrength Strength { get; }

    /// <summary>The reaction's own animation; none when the strength decides.</summary>
    public AnimationState Animation { get; }
}

/// <summary>When a special attack's condition is checked.</summary>
public enum ConditionTimeType { OnPrepareAttack, OnHit }

/// <summary>The state of the opponent that makes an attack a special one.</summary>
public sealed class CardSpecialAttackConditionType : QVStringEnum<CardSpecialAttackConditionType>
{
    public static readonly CardSpecialAttackConditionType EnemyIdle = new("enemy_idle", ConditionTimeType.OnHit);
    public static readonly CardSpecialAttackConditionType EnemyMidAir = new("enemy_mid_air", ConditionTimeType.OnHit);
    /// <summary>
    /// Stamina and curse are checked while the attack is prepared; the idle, mid-air and on-ground
    /// conditions wait for the hit.
    /// </summary>
    public static readonly CardSpecialAttackConditionType EnemyStamina = new("enemy_stamina", ConditionTimeType.OnPrepareAttack);
    public static readonly CardSpecialAttackConditionType EnemyOnGround = new("enemy_on_ground", ConditionTimeType.OnHit);
    public static readonly CardSpecialAttackConditionType EnemyCurse = new("enemy_curse", ConditionTimeType.OnPrepareAttack);

    /// <summary>
    /// The time has no default, so a new condition has to choose its moment.
    /// </summary>
    CardSpecialAttackConditionType(string value, ConditionTimeType conditionTime) : base(value) => ConditionTime = conditionTime;

    public ConditionTimeType ConditionTime { get; }
}
