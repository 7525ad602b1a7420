/*
 * Defines the fixed terms in which quest data is written, either as string-valued classes or as
 * enums stored by name. The classes have private constructors, so their static fields are the
 * members that other code compares with or looks up by text. QuestEquipmentSlot also ties each
 * text to an EquipmentSlotType and derives its display-name key from that text.
 */
namespace Quenvar.Lirra.Data;

/// <summary>Why a quest became active.</summary>
public sealed class QuestActivationType : QVStringEnum<QuestActivationType>
{
    public static readonly QuestActivationType Initial = new("INITIAL");

    QuestActivationType(string value) : base(value) { }
}

/// <summary>An extra condition on how something is counted.</summary>
public sealed class QuestObjective : QVStringEnum<QuestObjective>
{
    public static readonly QuestObjective None = new("");
    /// <summary>
    /// GetRequiredWeapon turns the objective value into a weapon for this member and for no other.
    /// </summary>
    public static readonly QuestObjective MustUse = new("must_use");
    public static readonly QuestObjective FinalHit = new("final_hit");
    public static readonly QuestObjective WithIn = new("within");
    public static readonly QuestObjective MustNotUse = new("must_not_use");

    QuestObjective(string value) : base(value) { }
}

/// <summary>The pieces of equipment that a quest can ask for.</summary>
public sealed class QuestEquipmentSlot : QVStringEnum<QuestEquipmentSlot>
{
    public static readonly QuestEquipmentSlot Helmet = new("helmet_equipment_slot_1", EquipmentSlotType.Helmet);
    /// <summary>
    /// The field says waist but the text says chest, and the text decides the localization key.
    /// Lookups by text compare the whole string, including the number at its end.
    /// </summary>
    public static readonly QuestEquipmentSlot WaistArmor = new("chest_equipment_slot_2", EquipmentSlotType.WaistArmor);
    public static readonly QuestEquipmentSlot ArmArmor = new("arms_equipment_slot_3", EquipmentSlotType.ArmArmor);
    public static readonly QuestEquipmentSlot HipArmor = new("hip_equipment_slot_4", EquipmentSlotType.HipArmor);
    public static readonly QuestEquipmentSlot FootArmor = new("foot_equipment_slot_5", EquipmentSlotType.FootArmor);
    public static readonly QuestEquipmentSlot Weapon = new("weapon_equipment_slot_6", EquipmentSlotType.Weapon);

    QuestEquipmentSlot(string value, EquipmentSlotType slot) : base(value) => EquipmentSlotType = slot;

    public EquipmentSlotType EquipmentSlotType { get; }
    /// <summary>
    /// Takes the part of the value before the first underscore: "helmet_equipment_slot_1" gives
    /// "common/equipment-slot-name/helmet". Changing the start of a value therefore changes which
    /// text is shown.
    /// </summary>
    [Text] public string LocalizationName => $"common/equipment-slot-name/{Value.Split('_')[0]}";

    /// <summary>The member of that name, without a report when there is none.</summary>
    public static QuestEquipmentSlot? FromEquipmentSlotString(string value) => FromString(value, (slot, text) => slot.Value == text);
}

/// <summary>
/// Written to JSON by member name, so renaming a member breaks the reading of existing data.
/// Tutorial comes last and thus has the highest number, which matters to any comparison or sorting
/// by level.
/// </summary>
[JsonConverter(typeof(JsonStringEnumConverter<QuestLevel>))]
public enum QuestLevel { Normal, Good, Amazing, Majestic, Tutorial }

/// <summary>
/// PlayerQuest.IsSponsorQuest goes by the presence of a coupon, not by the Sponsor member here.
/// </summary>
[JsonConverter(typeof(JsonStringEnumConverter<QuestType>))]
public enum QuestType { Regular, Event, Sponsor, Campaign }

[JsonConverter(typeof(JsonStringEnumConverter<QuestIcon>))]
public enum QuestIcon { Battle, Card, Equipment, Generic, Tutorial, Clan }

/// <summary>Where the button of a quest leads.</summary>
[JsonConverter(typeof(JsonStringEnumConverter<QuestLocation>))]
public enum QuestLocation { None, Battle, Clan, Inventory, Tournament, Campaign, Equipment, Card }
