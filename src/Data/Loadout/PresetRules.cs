namespace Quenvar.Lirra.Data;

/// <summary>The preset rules shared by game and server: three presets for each weapon type, and when one is valid.</summary>
public static class PresetRules
{
    public const int PresetsPerWeapon = 3;

    /// <summary>The weapon type to which a preset belongs, counted from 1.</summary>
    public static WeaponType GetWeaponType(int presetID) => WeaponType.Members![(presetID - 1) / PresetsPerWeapon];

    /// <summary>A piece for every slot, among them the right weapon.</summary>
    public static bool IsEquipmentValid(GameData data, int presetID, IReadOnlyCollection<PlayerEquipment> equipments) =>
        equipments.Count == data.GameConfig.PresetEquipmentAmount
        && equipments.Select(equipment => equipment.GetWeaponType(data)).OfType<WeaponType>().SequenceEqual([GetWeaponType(presetID)]);

    /// <summary>The same, and every card suits the weapon.</summary>
    public static bool IsValid(GameData data, int presetID, IReadOnlyCollection<PlayerEquipment> equipments,
        IEnumerable<PlayerCard> cards) =>
        IsEquipmentValid(data, presetID, equipments) && cards.All(card => card.GetGameData(data)?.WeaponType == GetWeaponType(presetID));
}
