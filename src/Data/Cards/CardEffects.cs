/*
 * Turns the effect texts of cards into objects that tell a fight whom an effect lands on, which
 * behaviour it has and which events end it. ConfiguredCardEffect.Create splits a text at its
 * semicolons, looks up the first word among the CardEffectType members and the rest among the
 * CardEffectParameter members. The triggers of those parameters are merged into one set of flags.
 * A set left at None means that the card named no event, and the DefaultExpiration of the effect
 * type is there for that case. ToString goes the other way and writes the effect and its events as
 * text.
 */
using static Quenvar.Lirra.Data.BattleTargetType;
using static Quenvar.Lirra.Data.StatusEffectKind;

namespace Quenvar.Lirra.Data;

/// <summary>Whose values a rule of the fight reads or changes.</summary>
public enum BattleTargetType { Self, Enemy, None }

/// <summary>The events that end a status effect.</summary>
[Flags]
public enum StatusEffectExpirationTrigger { None = 0, GetHit = 1, Attack = 2, Duration = 4, CardEnd = 8, UseCard = 16 }

/// <summary>What a card effect does to the fighter it lands on; the fight has one behaviour for each.</summary>
public enum StatusEffectKind
{
    InstantHeal,
    HealWhileCasting,
    ClearNegativeEffects,
    ExtraHP,
    /// <summary>
    /// The kind holds no sign: stamina_regen_increase and enemy_stamina_regen_decrease both map to
    /// it and differ here in target alone.
    /// </summary>
    ModifyStaminaRegen,
    UnstoppableAttackDuration,
    AllInDuration,
    /// <summary>
    /// Shared by player, enemy and all_in_stats entries, so a change to this behaviour reaches all
    /// of them.
    /// </summary>
    ModifyStatsSupport,
    DodgeRepeatChanceIncrease,
    CurseAttackDuration,
    /// <summary>
    /// Serves player_stats_low_hp and also player_stats_one_attack, so the low HP in its name does
    /// not cover each use.
    /// </summary>
    ModifyStatsMultipleAttacksLowHP,
    ModifyDamage,
    ImmuneStatusEffectDuration,
    ModifyCardCost,
    Curse,
    Stun,
    StunSpecialAttack,
}

/// <summary>The names by which cards refer to their effects.</summary>
public sealed class CardEffectType : QVStringEnum<CardEffectType>
{
    public static readonly CardEffectType PlayerInstantHeal = new("heal", Self, InstantHeal);
    public static readonly CardEffectType PlayerHealWhileCasting = new("heal_while_casting", Self, HealWhileCasting);
    public static readonly CardEffectType PlayerClearNegativeStatus = new("clear_status", Self, ClearNegativeEffects);
    public static readonly CardEffectType PlayerExtraHP = new("extra_hp", Self, ExtraHP);
    public static readonly CardEffectType PlayerStaminaRegenIncrease = new("stamina_regen_increase", Self, ModifyStaminaRegen);
    public static readonly CardEffectType PlayerUnstoppableStartup = new("unstoppable_startup", Self, UnstoppableAttackDuration);
    public static readonly CardEffectType PlayerAllIn = new("all_in", Self, AllInDuration);
    /// <summary>
    /// The one entry that sets extendsDuration; naming the argument leaves defaultExpiration at
    /// Duration.
    /// </summary>
    public static readonly CardEffectType PlayerAllInStatsModify = new("all_in_stats", Self, ModifyStatsSupport, extendsDuration: true);
    public static readonly CardEffectType PlayerDodgeRepeatChanceIncrease = new("increase_dodge_repeat", Self, DodgeRepeatChanceIncrease);
    public static readonly CardEffectType PlayerCurseAttack = new("curse_attack", Self, CurseAttackDuration);
    public static readonly CardEffectType PlayerStatsModify = new("player_stats", Self, ModifyStatsSupport);
    public static readonly CardEffectType PlayerStatsModifyIfLowHP = new("player_stats_low_hp", Self, ModifyStatsMultipleAttacksLowHP);
    public static readonly CardEffectType PlayerDamageModify = new("player_damage", Self, ModifyDamage);
    public static readonly CardEffectType PlayerImmuneStatus = new("player_immune_effect", Self, ImmuneStatusEffectDuration);
    public static readonly CardEffectType PlayerCardCostModify = new("player_card_cost", Self, ModifyCardCost);
    public static readonly CardEffectType EnemyCurse = new("enemy_curse", Enemy, Curse);
    public static readonly CardEffectType EnemyStun = new("enemy_stun", Enemy, Stun);
    /// <summary>
    /// Has a kind of its own, apart from the Stun of enemy_stun, so the fight can treat the two
    /// differently.
    /// </summary>
    public static readonly CardEffectType EnemyStunIfIdle = new("enemy_stun_idle", Enemy, StunSpecialAttack);
    public static readonly CardEffectType EnemyStatsModify = new("enemy_stats", Enemy, ModifyStatsSupport);
    public static readonly CardEffectType EnemyStaminaRegenDecrease = new("enemy_stamina_regen_decrease", Enemy, ModifyStaminaRegen);
    /// <summary>
    /// Carries the same target, kind and default expiration as stamina_regen_increase, so code that
    /// must tell the two apart has to compare the members or their texts, not these properties. The
    /// other entries ending in ForDuration pair up with a shorter name in the same way.
    /// </summary>
    public static readonly CardEffectType PlayerStaminaRegenIncreaseForDuration = new("stamina_regen_duration", Self, ModifyStaminaRegen);
    public static readonly CardEffectType PlayerUnstoppableStartupForDuration =
        new("unstoppable_startup_duration", Self, UnstoppableAttackDuration);
    public static readonly CardEffectType PlayerDodgeIncreaseForDuration = new("increase_dodge_duration", Self, DodgeRepeatChanceIncrease);
    public static readonly CardEffectType PlayerStatsModifyForDuration = new("player_stats_duration", Self, ModifyStatsSupport);
    public static readonly CardEffectType PlayerStatsModifyForNextAttack =
        new("player_stats_one_attack", Self, ModifyStatsMultipleAttacksLowHP);
    public static readonly CardEffectType EnemyStatsModifyForDuration = new("enemy_stats_duration", Enemy, ModifyStatsSupport);
    /// <summary>
    /// The one entry whose default is not Duration: a bare "enemy_stats_one_gethit" falls back to
    /// GetHit, while "enemy_stats" falls back to Duration.
    /// </summary>
    public static readonly CardEffectType EnemyStatsModifyForNextHit =
        new("enemy_stats_one_gethit", Enemy, ModifyStatsSupport, StatusEffectExpirationTrigger.GetHit);

    /// <summary>
    /// Private, so the fields above are the full set of instances. Target and kind must be given
    /// for a new effect, while the expiration falls back to Duration and the efficiency to
    /// strength.
    /// </summary>
    CardEffectType(string value, BattleTargetType target, StatusEffectKind kind,
        StatusEffectExpirationTrigger defaultExpiration = StatusEffectExpirationTrigger.Duration,
        bool extendsDuration = false) : base(value)
    {
        Target = target;
        Kind = kind;
        DefaultExpiration = defaultExpiration;
        ExtendsDuration = extendsDuration;
    }

    public BattleTargetType Target { get; }
    public StatusEffectKind Kind { get; }

    /// <summary>What ends a <see cref="StatusEffectKind.ModifyStatsSupport"/> whose card names nothing else.</summary>
    public StatusEffectExpirationTrigger DefaultExpiration { get; }

    /// <summary>The card's efficiency makes the effect last longer instead of making it stronger.</summary>
    public bool ExtendsDuration { get; }
}

/// <summary>The parameters of an effect in a card's text: each adds an event that ends the effect.</summary>
public sealed class CardEffectParameter : QVStringEnum<CardEffectParameter>
{
    /// <summary>
    /// Each trigger except None has one word here; a new flag in StatusEffectExpirationTrigger
    /// needs an entry too before a card's text can name it.
    /// </summary>
    public static readonly CardEffectParameter ExpireOnGetHit = new("gethit", StatusEffectExpirationTrigger.GetHit);
    public static readonly CardEffectParameter ExpireOnAttack = new("attack", StatusEffectExpirationTrigger.Attack);
    public static readonly CardEffectParameter ExpireOnDuration = new("duration", StatusEffectExpirationTrigger.Duration);
    public static readonly CardEffectParameter ExpireOnCardEnd = new("cardend", StatusEffectExpirationTrigger.CardEnd);
    public static readonly CardEffectParameter ExpireOnUseCard = new("usecard", StatusEffectExpirationTrigger.UseCard);

    CardEffectParameter(string value, StatusEffectExpirationTrigger trigger) : base(value) => Trigger = trigger;

    public StatusEffectExpirationTrigger Trigger { get; }
}

/// <summary>An effect of a card, and the events that end it; without any, the effect type decides.</summary>
public sealed class ConfiguredCardEffect(CardEffectType? type, params IEnumerable<CardEffectParameter> parameters)
{
    /// <summary>
    /// Null when the text's first word names no known effect, so callers must check it before
    /// reading the target or kind.
    /// </summary>
    public CardEffectType? CardEffectType { get; } = type;
    /// <summary>
    /// Starts from None and ORs in each trigger, so order and repeats do not matter:
    /// "gethit;duration;gethit" gives 1 | 4 | 1 = 5. With no parameters it stays None, and the
    /// default of the effect type is not copied in here.
    /// </summary>
    public StatusEffectExpirationTrigger ExpirationTriggers { get; } =
        parameters.Aggregate(StatusEffectExpirationTrigger.None, (triggers, parameter) => triggers | parameter.Trigger);

    /// <summary>Reads "effect;parameter;parameter". Unknown names are reported and left out.</summary>
    public static ConfiguredCardEffect Create(string text)
    {
        // Split returns at least one word, even without a semicolon, so words[0] exists.
        // TrimEntries lets a card write "heal; gethit" with a space.
        var words = text.Split(';', StringSplitOptions.TrimEntries);
        // The Data prefix points to the type and not to the property of the same name. OfType
        // drops the nulls of unknown parameters, which would otherwise fail when their Trigger is
        // read.
        return new(Data.CardEffectType.FromString(words[0]),
            words.Skip(1).Select(CardEffectParameter.FromString).OfType<CardEffectParameter>());
    }

    /// <summary>
    /// Parameters follow the order of Members, not that of the card's text, and a repeated one
    /// appears once. Events that come from DefaultExpiration are not written. HasFlag(None) is true
    /// for any value, so a parameter with the trigger None would show up in each text. A null
    /// effect type leaves the part before the first semicolon empty.
    /// </summary>
    public override string ToString() => string.Join(';',
        CardEffectParameter.Members!.Where(parameter => ExpirationTriggers.HasFlag(parameter.Trigger))
            .Select(parameter => parameter.Value).Prepend(CardEffectType?.Value));
}
