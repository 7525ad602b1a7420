namespace Quenvar.Lirra.Data;

/// <summary>What both game and server know about presets: each class of weapon has its three, and a complete one can fight.</summary>
public static class PresetRules
{
    public const int PresetsPerWeapon = 3;

    /// <summary>The class of weapon to which a preset belongs, counted from 1.</summary>
    public static WeaponType GetWeaponType(int presetID) => WeaponType.Members![(presetID - 1) / PresetsPerWeapon];

    /// <summary>A piece for every slot, among them the right weapon.</summary>
    public static bool IsEquipmentValid(GameData data, int presetID, IReadOnlyCollection<PlayerEquipment> equipments) =>
        equipments.Count == data.GameConfig.PresetEquipmentAmount
        && equipments.Select(equipment => equipment.GetWeaponType(data)).OfType<WeaponType>().SequenceEqual([GetWeaponType(presetID)]);

    /// <summary>The same, and every card suits the weapon.</summary>
    public static bool IsValid(GameData data, int presetID, IReadOnlyCollection<PlayerEquipment> equipments, IEnumerable<PlayerCard> cards) =>
        IsEquipmentValid(data, presetID, equipments) && cards.All(card => card.GetGameData(data)?.WeaponType == GetWeaponType(presetID));
}
