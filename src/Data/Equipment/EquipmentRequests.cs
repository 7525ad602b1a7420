/*
 * Describes the commands that change a player's equipment, each pairing a command name and its
 * parameters with a response type. Requests that consume pieces also implement IPlayerChange,
 * whose Apply takes those pieces out of the PlayerData by id. Values that the server decides, such
 * as the enhanced piece, come back in the response instead. The lock, seen and slot requests have
 * no Apply.
 */
namespace Quenvar.Lirra.Data;

/// <summary>Enhances a piece with others, which are used up.</summary>
public sealed class UpgradeEquipmentRequest(string targetEquipmentID, string[] equipmentDbIDs)
    : GameRequest<UpgradeEquipmentResult>("upgrade_equipment"), IPlayerChange
{
    [Parameter("upgrade_equipment_id")] public string TargetEquipmentID => targetEquipmentID;
    [Parameter("equipment_use_for_upgrade_ids")] public string[] EquipmentDbIDs => equipmentDbIDs;

    /// <summary>
    /// Removes only the consumed pieces. For target "a" and ids "b" and "c", "a" stays and its new
    /// state arrives in the result, so the target must not be among the ids.
    /// </summary>
    public void Apply(PlayerData player) => player.Equipments.Remove(EquipmentDbIDs);
}

/// <summary>Overcharges a piece with others of its kind, which are used up.</summary>
public sealed class OverchargeEquipmentRequest(string targetEquipmentID, string[] equipmentDbIDs)
    : GameRequest<UpgradeEquipmentResult>("overcharge_equipment"), IPlayerChange
{
    [Parameter("overcharge_equipment_id")] public string TargetEquipmentID => targetEquipmentID;
    [Parameter("equipment_use_for_overcharge_ids")] public string[] EquipmentDbIDs => equipmentDbIDs;

    public void Apply(PlayerData player) => player.Equipments.Remove(EquipmentDbIDs);
}

/// <summary>
/// Answers both enhancing and overcharging, so a change here affects both requests.
/// </summary>
public sealed class UpgradeEquipmentResult : PlayerResponse
{
    /// <summary>
    /// UpdatesPlayer marks this as player state, which matters because Apply does not touch the
    /// enhanced piece itself.
    /// </summary>
    [JsonPropertyName("equipment"), UpdatesPlayer] public PlayerEquipment Equipment { get; init; } = new();

    /// <summary>Given for a new level of the blacksmith.</summary>
    [JsonPropertyName("loot_box"), UpdatesPlayer] public PlayerLootBox[] LootBoxes { get; init; } = [];
}

/// <summary>
/// Sells a single piece; Apply removes it but credits nothing, as the request does not know the
/// proceeds.
/// </summary>
public sealed class SellEquipmentRequest(string equipmentID) : GameRequest<PlayerResponse>("sell_equipment"), IPlayerChange
{
    [Parameter("equipment_id")] public string EquipmentID => equipmentID;

    public void Apply(PlayerData player) => player.Equipments.Remove(EquipmentID);
}

/// <summary>Protects a piece from being sold or used up.</summary>
public sealed class SetEquipmentLockRequest(string equipmentDbID, int lockStatus)
    : GameRequest<SetEquipmentLockResult>("set_equipment_lock")
{
    [Parameter("equipment_database_id")] public string EquipmentDbID => equipmentDbID;

    /// <summary>1 locks, 0 unlocks.</summary>
    [Parameter("lock_status")] public int LockStatus => lockStatus;
}

public sealed class SetEquipmentLockResult : PlayerResponse
{
    [JsonPropertyName("equipment")] public PlayerEquipment Equipment { get; init; } = new();
}

/// <summary>
/// Takes several ids in one call and expects no data back; the request itself leaves PlayerData
/// unchanged.
/// </summary>
public sealed class MarkEquipmentSeenRequest(string[] equipmentIDs) : GameRequest<NoData>("mark_equipment_seen")
{
    [Parameter("equipment_ids")] public string[] EquipmentIDs => equipmentIDs;
}

/// <summary>Buys more room for equipment.</summary>
public sealed class UpgradeInventorySlotRequest() : GameRequest<PlayerResponse>("upgrade_inventory_slots");
