namespace Quenvar.Lirra.Battle;

/// <summary>How a perk is shown on its fighter: by what it does, and the group it belongs to.</summary>
public static class PerkStatus
{
    static readonly Dictionary<(PerkEffectType, string), StatusEffectType> types = new()
    {
        [(PerkEffectType.DamageReduction, "reflect_damage")] = StatusEffectType.PerkBraceUp,
        [(PerkEffectType.IncreaseBlockDuration, "block_duration_increase")] = StatusEffectType.PerkUnyielding,
        [(PerkEffectType.IncreaseDamage, "increase_attack")] = StatusEffectType.PerkFaceSmasher,
        [(PerkEffectType.IncreaseDamage, "weapon_increase_defense")] = StatusEffectType.PerkPredisposed,
        [(PerkEffectType.IncreaseDamage, "dodge_increase_damage")] = StatusEffectType.PerkSwiftRevenge,
        [(PerkEffectType.IncreaseDamage, "block_increase_damage")] = StatusEffectType.PerkAssaulter,
        [(PerkEffectType.IncreaseDamage, "light_attack_damage")] = StatusEffectType.PerkConstantBarrage,
        [(PerkEffectType.IncreaseDamage, "quick_attack_duration")] = StatusEffectType.PerkComboInitiate,
        [(PerkEffectType.IncreaseDamage, "extra_increase_attack")] = StatusEffectType.PerkLastResort,
        [(PerkEffectType.IncreaseStaminaRegen, "overtime_stamina_regen_increase")] = StatusEffectType.PerkEphemeralEndurance,
        [(PerkEffectType.ExtraStamina, "starting_stamina")] = StatusEffectType.PerkImpatientFighter,
        [(PerkEffectType.StaminaCostReduce, "overtime_stamina_reduction")] = StatusEffectType.PerkEphemeralAgility,
        [(PerkEffectType.IncreaseMaxHP, "increase_hp_percent")] = StatusEffectType.PerkStoneHeart,
        [(PerkEffectType.IncreaseHealEffectiveness, "heal_effectiveness")] = StatusEffectType.PerkPious,
        [(PerkEffectType.StealHPOnHit, "overtime_steal_hp")] = StatusEffectType.PerkVampiricIntentions,
        [(PerkEffectType.Unstoppable, "init_unstoppable_chance")] = StatusEffectType.PerkPainMisery,
        [(PerkEffectType.ExtendCurseTimeOnHit, "curse_extend_time")] = StatusEffectType.PerkJoyfulDeath,
        [(PerkEffectType.ReflectCurse, "curse_reflect")] = StatusEffectType.PerkMirroredFate,
    };

    public static StatusEffectType? GetStatusEffectType(PlayerPerk perk) => types.GetValueOrDefault((perk.GameData.PerkEffect!, perk.GameData.PerkGroup));

    public static bool HasActive(PlayerPerkController controller, StatusEffectType type) => controller.AppliedPerks.Any(perk => GetStatusEffectType(perk) == type);
    public static bool Owns(PlayerPerkController controller, StatusEffectType type) => controller.OwnPerks.Any(perk => GetStatusEffectType(perk) == type);
}
