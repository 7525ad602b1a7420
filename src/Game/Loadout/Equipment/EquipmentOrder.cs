namespace Quenvar.Lirra.Loadout;

static class EquipmentOrder
{
    /// <summary>Best first: by rarity and level in the order that the sort type names, then by total stats.</summary>
    public static IOrderedEnumerable<PlayerEquipment> ThenBy(this IOrderedEnumerable<PlayerEquipment> equipments, SortType type) =>
        equipments
            .ThenByDescending(equipment => type == SortType.Level ? equipment.Level : 0)
            .ThenByDescending(equipment => equipment.GetGameData().Rarity.RarityLevel)
            .ThenByDescending(equipment => equipment.Level)
            .ThenByDescending(equipment => equipment.GetTotalStats());
}
