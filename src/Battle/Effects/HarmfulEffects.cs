/*
 * Defines the curse and the stuns that a fighter can suffer, and registers them under the names
 * that cards use. In each effect Player is the victim and Opponent the one whose perks and attack
 * count. Card effects get their values in OnInit; those without a card are built by static methods
 * or Reflect, which call Init, set the values and then hand the effect to the victim's
 * StatusEffectController.
 */
using static Quenvar.Lirra.Data.BattleTargetType;

namespace Quenvar.Lirra.Battle;

partial class CardEffectType
{
    /// <summary>
    /// The function makes a new effect for each use, since an effect holds the state of one victim.
    /// </summary>
    public static readonly CardEffectType EnemyCurse = new("enemy_curse", Enemy, () => new Curse());
    public static readonly CardEffectType EnemyStun = new("enemy_stun", Enemy, () => new Stun());
    public static readonly CardEffectType EnemyStunIfIdle = new("enemy_stun_idle", Enemy, () => new StunSpecialAttack());
}

/// <summary>Takes health at intervals. Each time it takes a share of the attack that the opponent had when it began.</summary>
public sealed class Curse : IntervalStatusEffect
{
    static readonly ConfiguredCardEffect onHitConfig = new(CardEffectType.EnemyCurse, CardEffectParameter.ExpireOnDuration);

    /// <summary>
    /// Fixed in SetCurse, so later changes to the opponent's attack do not alter a running curse.
    /// </summary>
    FP damage;

    public override bool IsNegative => true;
    public override StatusEffectType StatusEffectType => StatusEffectType.Curse;
    public FP Interval { get; private set; }
    public FP Duration { get; private set; }
    public FP DamagePercent { get; private set; }

    /// <summary>Reflected by its victim; it cannot be reflected again.</summary>
    public bool IsReflected { get; private set; }

    protected override void OnInit()
    {
        // Without a card nothing is set here, and the creator must call SetCurse after Init.
        if (Card?.AttackParams is { } attack)
            SetCurse(attack.CurseInterval, attack.CurseDuration, attack.CurseDamage);
    }

    void SetCurse(FP interval, FP duration, FP damagePercent)
    {
        var perks = Opponent.PerkController.EffectValues;
        Interval = interval;
        SetInterval(interval);
        // The duration is in milliseconds and the perk in seconds: 3000 with a perk of 2 gives
        // 5000.
        Duration = duration + perks[PerkEffectValueKeys.CurseDuration] * 1000;
        DamagePercent = damagePercent * (FP.One + perks[PerkEffectValueKeys.CurseDamage]);
        SetMaxAge(Duration);
        // A share of 0.1 with a perk of 0.5 becomes 0.15, which takes 30 from an attack of 200 at
        // each interval.
        damage = Opponent.BattleController.Stats.ATK * DamagePercent;
    }

    protected override void PerformLogic() => DamagePlayer(damage);

    /// <summary>Adds milliseconds to the duration.</summary>
    public void ModifyDuration(FP change) => SetMaxAge(MaxAge * 1000 + change);

    public static void ApplyOnHitEffect(PlayerController player, FP interval, FP duration, FP damagePercent, BattleHitInfo hit)
    {
        var curse = new Curse();
        curse.Init(player, null, onHitConfig);
        curse.SetCurse(interval, duration, damagePercent);
        hit.AddAppliedEffect(player.StatusEffectController.ApplyEffect(curse));
    }

    /// <summary>Gives the opponent the same curse.</summary>
    public void Reflect()
    {
        var curse = new Curse { IsReflected = true };
        curse.Init(Opponent, null, Config);
        // The values already hold the first caster's perks; SetCurse adds those of the reflecting
        // fighter and uses that fighter's attack.
        curse.SetCurse(Interval, Duration, DamagePercent);
        Opponent.StatusEffectController.ApplyEffect(curse);
    }
}

/// <summary>The fighter cannot act until the duration is over or a hit lands.</summary>
public class Stun() : StatusEffect(StatusEffectExpirationTrigger.GetHit | StatusEffectExpirationTrigger.Duration)
{
    /// <summary>
    /// Names only the duration, so a hit does not end the stun of a perk.
    /// </summary>
    static readonly ConfiguredCardEffect perkConfig = new(CardEffectType.EnemyStun, CardEffectParameter.ExpireOnDuration);

    bool? isChanceMet;

    public override bool IsNegative => true;
    public override StatusEffectType StatusEffectType => StatusEffectType.Stun;

    /// <summary>
    /// The first value that exists wins, even a zero. Only a support's duration is multiplied by
    /// efficiency, and without any source the result is zero.
    /// </summary>
    protected override void OnInit() => SetMaxAge(Card?.AttackParams?.EnemyStunDuration ?? Card?.DefenseParams?.EnemyStunDuration
        ?? Support?.CardEffectDuration * GetEfficiencyMultiplier() ?? FP.Zero);

    /// <summary>The chance is drawn once.</summary>
    public override bool ShouldApply()
    {
        if (Card == null)
            return true;
        // Checked before the draw, so a blocked attack uses up no random number.
        if (Opponent.BattleController.AttackHitInfo?.BlockResult == BlockResultType.Blocked)
            return false;
        // Later calls return the stored result without drawing again. A chance of 0.25 with a perk
        // of 0.1 succeeds on rolls up to 0.35.
        return isChanceMet ??= Player.Gameplay.Randomizer.NextFP() <=
            Card.Params!.StatusEffectChance + Opponent.PerkController.EffectValues[PerkEffectValueKeys.StunChance];
    }

    /// <summary>The stun of a perk, in milliseconds.</summary>
    public static StatusEffect? Apply(PlayerController player, FP duration)
    {
        var stun = new Stun();
        stun.Init(player, null, perkConfig);
        // Must follow Init, whose OnInit sets the duration to zero when there is neither card nor
        // support.
        stun.SetMaxAge(duration);
        return player.StatusEffectController.ApplyEffect(stun);
    }
}

/// <summary>Only a special attack stuns.</summary>
public sealed class StunSpecialAttack : Stun
{
    /// <summary>
    /// Tested first, so that other attacks, or none, draw no random number.
    /// </summary>
    public override bool ShouldApply() => Opponent.BattleController.AttackHitInfo is { IsSpecialAttack: true } && base.ShouldApply();
}
