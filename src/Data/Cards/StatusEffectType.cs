/*
 * Defines a closed set of fighter states, each tied to a text value, a colour, a sound and a
 * debuff flag. The static import lets the table name sounds without their enum, so None in it
 * means no sound rather than no status. The static fields are built once, when the type is
 * initialized, through a constructor that passes the text value to the base class and stores the
 * rest. Colour, sound and flag are set independently, so none of them can be derived from another.
 */
using static Quenvar.Lirra.Data.StatusEffectSoundType;

namespace Quenvar.Lirra.Data;

/// <summary>The sound that goes with a status.</summary>
public enum StatusEffectSoundType
{
    /// <summary>
    /// None comes last and has the value 9, so an unset field of this type holds AuraHeal, not
    /// silence.
    /// </summary>
    AuraHeal, AuraBuff, AuraBuffShort, AuraDebuff, AuraUnstoppable, AuraCurse, BarrierActivate, BarrierHit, BarrierBroken, None,
}

/// <summary>The states that a fighter can show, with their colour and sound.</summary>
public sealed class StatusEffectType : QVStringEnum<StatusEffectType>
{
    public static readonly StatusEffectType IncreaseMaxHP = new("increase_max_hp", "#BDFF7EFF", AuraBuff);
    public static readonly StatusEffectType IncreaseDefense = new("increase_defense", "#463CFFFF", AuraBuff);
    /// <summary>
    /// Shares its colour and sound with IncreaseDamage; only the text value tells the two apart.
    /// </summary>
    public static readonly StatusEffectType IncreaseAttack = new("increase_attack", "#FF2933FF", AuraBuff);
    public static readonly StatusEffectType Heal = new("heal", "#D6FF96FF", AuraHeal);
    public static readonly StatusEffectType Unstoppable = new("unstoppable", "#FF2933FF", AuraUnstoppable);
    public static readonly StatusEffectType UnstoppableAttackStart = new("unstoppable_attack_start", "#FF2933FF", AuraBuffShort);
    public static readonly StatusEffectType AllIn = new("all_in", "#FFF285FF", None);
    public static readonly StatusEffectType DodgeIncrease = new("dodge_increase", "#FFF285FF", None);
    public static readonly StatusEffectType IncreaseDamage = new("increase_damage", "#FF2933FF", AuraBuff);
    /// <summary>
    /// The sound does not reveal a debuff: this one plays AuraBuff, while DecreaseAttack plays
    /// AuraDebuff. Code that needs to know must read IsDebuff.
    /// </summary>
    public static readonly StatusEffectType DecreaseDamage = new("decrease_damage", "#FF780CFF", AuraBuff, isDebuff: true);
    public static readonly StatusEffectType ImmuneEffect = new("immune_effect", "#463CFFFF", AuraBuff);
    public static readonly StatusEffectType IncreaseStaminaRegen = new("increase_stamina_regen", "#448BFFFF", AuraBuff);
    public static readonly StatusEffectType DecreaseStaminaRegen = new("decrease_stamina_regen", "#FF780CFF", AuraBuff, isDebuff: true);
    /// <summary>
    /// The flag follows the effect on the fighter, not the word in the name: a higher card cost is
    /// a debuff, and DecreaseCardCost is not.
    /// </summary>
    public static readonly StatusEffectType IncreaseCardCost = new("increase_card_cost", "#FF780CFF", AuraBuff, isDebuff: true);
    public static readonly StatusEffectType DecreaseCardCost = new("decrease_card_cost", "#FFF285FF", AuraBuff);
    /// <summary>
    /// Has the same black as Curse, but is silent and not flagged as a debuff.
    /// </summary>
    public static readonly StatusEffectType CurseAttack = new("curse_attack", "#000000FF", None);
    /// <summary>
    /// The one debuff with a colour of its own; the others share #FF780CFF.
    /// </summary>
    public static readonly StatusEffectType Curse = new("curse", "#000000FF", AuraCurse, isDebuff: true);
    /// <summary>
    /// The last two digits are the alpha, so this colour is fully transparent. The state also has
    /// no sound and is not flagged as a debuff.
    /// </summary>
    public static readonly StatusEffectType Stun = new("stun", "#00000000", None);
    public static readonly StatusEffectType DecreaseMaxHP = new("decrease_max_hp", "#FF780CFF", AuraDebuff, isDebuff: true);
    public static readonly StatusEffectType DecreaseDefense = new("decrease_defense", "#FF780CFF", AuraDebuff, isDebuff: true);
    public static readonly StatusEffectType DecreaseAttack = new("decrease_attack", "#FF780CFF", AuraDebuff, isDebuff: true);
    public static readonly StatusEffectType PerkBraceUp = new("perk_brace_up", "#463CFFFF", None);
    /// <summary>
    /// A perk can have several entries, one for each moment that needs its own look or sound. Here
    /// the perk itself is silent and the hit plays BarrierActivate.
    /// </summary>
    public static readonly StatusEffectType PerkBraceUpGotHit = new("perk_brace_up_got_hit", "#463CFFFF", BarrierActivate);
    /// <summary>
    /// Plays the activation sound itself, while its block start and reactivation are silent and a
    /// hit plays BarrierHit.
    /// </summary>
    public static readonly StatusEffectType PerkUnyielding = new("perk_unyielding", "#463CFFFF", BarrierActivate);
    public static readonly StatusEffectType PerkUnyieldingBlockStart = new("perk_unyielding_block_start", "#463CFFFF", None);
    public static readonly StatusEffectType PerkUnyieldingReactivate = new("perk_unyielding_reactivate", "#463CFFFF", None);
    public static readonly StatusEffectType PerkUnyieldingGotHit = new("perk_unyielding_got_hit", "#463CFFFF", BarrierHit);
    public static readonly StatusEffectType PerkAssaulter = new("perk_assaulter", "#FF2933FF", AuraBuff);
    /// <summary>
    /// The only perk entry flagged as a debuff; it also leaves the red of PerkAssaulter for the
    /// debuff colour.
    /// </summary>
    public static readonly StatusEffectType PerkAssaulterGotHit = new("perk_assaulter_got_hit", "#FF780CFF", BarrierBroken, isDebuff: true);
    public static readonly StatusEffectType PerkPredisposed = new("perk_predisposed", "#FF2933FF", AuraBuff);
    public static readonly StatusEffectType PerkConstantBarrage = new("perk_constant_barrage", "#FF2933FF", AuraBuffShort);
    public static readonly StatusEffectType PerkComboInitiate = new("perk_combo_initiate", "#FF2933FF", AuraBuffShort);
    public static readonly StatusEffectType PerkFaceSmasher = new("perk_face_smasher", "#FF2933FF", AuraBuffShort);
    public static readonly StatusEffectType PerkLastResort = new("perk_last_resort", "#FF2933FF", AuraBuff);
    public static readonly StatusEffectType PerkLastResortAttackStart = new("perk_last_resort_attack_start", "#FF2933FF", AuraBuffShort);
    public static readonly StatusEffectType PerkSwiftRevenge = new("perk_swift_revenge", "#FF2933FF", AuraBuff);
    /// <summary>
    /// Reactivation plays the short variant of the sound that PerkSwiftRevenge plays, and keeps its
    /// colour.
    /// </summary>
    public static readonly StatusEffectType PerkSwiftRevengeReactivate = new("perk_swift_revenge_reactivate", "#FF2933FF", AuraBuffShort);
    public static readonly StatusEffectType PerkEphemeralEndurance = new("perk_ephemeral_endurance", "#448BFFFF", AuraBuff);
    public static readonly StatusEffectType PerkImpatientFighter = new("perk_impatient_fighter", "#448BFFFF", AuraBuff);
    public static readonly StatusEffectType PerkEphemeralAgility = new("perk_ephemeral_agility", "#FFF285FF", None);
    public static readonly StatusEffectType PerkStoneHeart = new("perk_stone_heart", "#BDFF7EFF", AuraHeal);
    public static readonly StatusEffectType PerkPious = new("perk_pious", "#D6FF96FF", AuraHeal);
    public static readonly StatusEffectType PerkVampiricIntentions = new("perk_vampiric_intentions", "#D6FF96FF", None);
    /// <summary>
    /// The healing sound belongs to the hit; PerkVampiricIntentions itself is silent.
    /// </summary>
    public static readonly StatusEffectType PerkVampiricIntentionsHit = new("perk_vampiric_intentions_hit", "#D6FF96FF", AuraHeal);
    public static readonly StatusEffectType PerkPainMisery = new("perk_pain_misery", "#FF2933FF", AuraUnstoppable);
    /// <summary>
    /// Uses the curse's colour and sound without its debuff flag, so neither of them identifies a
    /// debuff.
    /// </summary>
    public static readonly StatusEffectType PerkJoyfulDeath = new("perk_joyful_death", "#000000FF", AuraCurse);
    public static readonly StatusEffectType PerkMirroredFate = new("perk_mirrored_fate", "#000000FF", None);
    public static readonly StatusEffectType PerkMirroredFateOnStart = new("perk_mirrored_fate_on_start", "#000000FF", None);

    /// <summary>
    /// Without an access modifier this is private, so new states can only be added as fields of
    /// this class. Debuffs must pass isDebuff explicitly, as leaving it out means false.
    /// </summary>
    StatusEffectType(string value, string colorCode, StatusEffectSoundType soundType, bool isDebuff = false) : base(value)
    {
        // Stored unchecked, so a malformed code would only show up where the colour is used. For
        // example, #FF780CFF is red 255, green 120, blue 12 and alpha 255, which is opaque.
        ColorCode = colorCode;
        SoundType = soundType;
        IsDebuff = isDebuff;
    }

    /// <summary>"#" and red, green, blue, alpha in hexadecimal digits.</summary>
    public string ColorCode { get; }
    public StatusEffectSoundType SoundType { get; }
    public bool IsDebuff { get; }
}
