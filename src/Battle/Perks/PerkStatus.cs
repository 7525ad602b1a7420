/*
 * Picks the StatusEffectType that shows a perk from two fixed tables, by group for IncreaseDamage
 * perks and by effect type for the others.
 */
namespace Quenvar.Lirra.Battle;

/// <summary>How a perk is shown on its fighter: by what it does, and where many do the same, by its group.</summary>
public static class PerkStatus
{
    /// <summary>
    /// An IncreaseDamage perk is never looked up in this table, so an entry for it here would have
    /// no effect.
    /// </summary>
    static readonly Dictionary<PerkEffectType, StatusEffectType> types = new()
    {
        [PerkEffectType.DamageReduction] = StatusEffectType.PerkBraceUp,
        [PerkEffectType.IncreaseBlockDuration] = StatusEffectType.PerkUnyielding,
        [PerkEffectType.IncreaseStaminaRegen] = StatusEffectType.PerkEphemeralEndurance,
        [PerkEffectType.ExtraStamina] = StatusEffectType.PerkImpatientFighter,
        [PerkEffectType.StaminaCostReduce] = StatusEffectType.PerkEphemeralAgility,
        [PerkEffectType.IncreaseMaxHP] = StatusEffectType.PerkStoneHeart,
        [PerkEffectType.IncreaseHealEffectiveness] = StatusEffectType.PerkPious,
        [PerkEffectType.StealHPOnHit] = StatusEffectType.PerkVampiricIntentions,
        [PerkEffectType.Unstoppable] = StatusEffectType.PerkPainMisery,
        [PerkEffectType.ExtendCurseTimeOnHit] = StatusEffectType.PerkJoyfulDeath,
        [PerkEffectType.ReflectCurse] = StatusEffectType.PerkMirroredFate,
    };

    /// <summary>
    /// Keyed by PerkGroup, which counts only for IncreaseDamage perks: a perk of group "fresh" with
    /// another effect is looked up in the table above. Keys match by exact spelling and case, and
    /// several groups may share one status.
    /// </summary>
    static readonly Dictionary<string, StatusEffectType> damageTypes = new()
    {
        ["increase_attack"] = StatusEffectType.PerkFaceSmasher,
        ["versus_ls"] = StatusEffectType.PerkFaceSmasher,
        ["versus_ss"] = StatusEffectType.PerkFaceSmasher,
        ["versus_gw"] = StatusEffectType.PerkFaceSmasher,
        ["weapon_increase_defense"] = StatusEffectType.PerkPredisposed,
        ["fresh"] = StatusEffectType.PerkPredisposed,
        ["dodge_increase_damage"] = StatusEffectType.PerkSwiftRevenge,
        ["block_increase_damage"] = StatusEffectType.PerkAssaulter,
        ["light_attack_damage"] = StatusEffectType.PerkConstantBarrage,
        ["overtime"] = StatusEffectType.PerkConstantBarrage,
        ["quick_attack_duration"] = StatusEffectType.PerkComboInitiate,
        ["finish"] = StatusEffectType.PerkComboInitiate,
        ["extra_increase_attack"] = StatusEffectType.PerkLastResort,
        ["comeback"] = StatusEffectType.PerkLastResort,
        ["AP-rage"] = StatusEffectType.PerkLastResort,
        ["AP-thorn"] = StatusEffectType.PerkSwiftRevenge,
        ["AP-interest"] = StatusEffectType.PerkComboInitiate,
        ["AP-undertow"] = StatusEffectType.PerkFaceSmasher,
    };

    /// <summary>
    /// Gives null for a perk without an effect. A missing key yields the default value instead of
    /// an exception, so a new effect type or group does not throw here. A DamageReduction perk gets
    /// PerkBraceUp whatever its group is, and an IncreaseDamage perk of group "finish" gets
    /// PerkComboInitiate.
    /// </summary>
    public static StatusEffectType? GetStatusEffectType(PlayerPerk perk) => perk.GameData.PerkEffect is not { } effect ? null
        : effect == PerkEffectType.IncreaseDamage
            ? damageTypes.GetValueOrDefault(perk.GameData.PerkGroup) : types.GetValueOrDefault(effect);
}
