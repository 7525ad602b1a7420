namespace Quenvar.Lirra.Loadout;

/// <summary>
/// Inventory space and the requests on equipment. The pieces are in <see cref="PlayerData.Equipments"/>.
/// </summary>
public sealed class EquipmentManager(Player player)
{
    /// <summary>The server's state of each lock that has changed here and is not sent yet.</summary>
    readonly Dictionary<PlayerEquipment, bool> savedLocks = [];

    PlayerRecords<PlayerEquipment> Equipments => player.Data.Equipments;

    public IEnumerable<PlayerEquipment> GetEquipmentsBySlot(EquipmentSlotType slot) =>
        Equipments.Where(equipment => equipment.GetSlotType() == slot);

    /// <summary>How many pieces the inventory holds.</summary>
    public int GetInventoryCapacity() => GetInventorySlotsData().InventorySlot;
    public GameDataInventorySlot GetInventorySlotsData() =>
        GameData.Current.InventorySlots[Math.Clamp(player.Profile.InventoryLevel, 0, GameData.Current.InventorySlots.Length - 1)];

    /// <summary>The inventory cannot be made larger.</summary>
    public bool IsInventoryAtLastLevel => player.Profile.InventoryLevel >= GameData.Current.InventorySlots.Length - 1;

    /// <summary>Negative when rewards have exceeded the capacity.</summary>
    public int GetInventoryFreeSpace() => player.Data.GetInventoryFreeSpace(GameData.Current);

    /// <summary>Whether the piece can be sold or used up.</summary>
    public bool CanDestroyed(PlayerEquipment equipment) => !equipment.IsLocked && !player.PresetManager.IsInAnyPreset(equipment);

    /// <summary>Changes the lock here only, until <see cref="SaveLockStateIfDirty"/>.</summary>
    public void SetLocked(PlayerEquipment equipment, bool isLocked)
    {
        savedLocks.TryAdd(equipment, equipment.IsLocked);
        equipment.IsLocked = isLocked;
        Equipments.RaiseChanged();
    }

    public void SaveDirtyLocks() => Array.ForEach([.. savedLocks.Keys], SaveLockStateIfDirty);

    /// <summary>Sends a changed lock. After a failure it returns to the server's state.</summary>
    public void SaveLockStateIfDirty(PlayerEquipment? equipment)
    {
        if (equipment == null || !savedLocks.Remove(equipment, out var saved) || equipment.IsLocked == saved)
            return;
        CurrentPlayer.Send(new SetEquipmentLockRequest(equipment.EquipmentDbId, equipment.IsLocked ? 1 : 0), response =>
        {
            var confirmed = response.IsSuccess ? response.ModelData.Equipment.IsLocked : saved;
            // The player may have pressed the lock again meanwhile.
            if (savedLocks.ContainsKey(equipment))
                savedLocks[equipment] = confirmed;
            else if (equipment.IsLocked != confirmed)
            {
                equipment.IsLocked = confirmed;
                Equipments.RaiseChanged();
            }
        });
    }

    /// <summary>Uses up some pieces to make one stronger. The piece is the same object afterwards, with new values.</summary>
    public void EnhanceEquipment(Component owner, PlayerEquipment equipment, IEnumerable<PlayerEquipment> materials,
        Action<UpgradeEquipmentResult> succeeded) =>
        Ask(owner, equipment, new UpgradeEquipmentRequest(equipment.EquipmentDbId, GetIDs(materials)), succeeded);

    public void OverchargeEquipment(Component owner, PlayerEquipment equipment, IEnumerable<PlayerEquipment> materials,
        Action<UpgradeEquipmentResult> succeeded) =>
        Ask(owner, equipment, new OverchargeEquipmentRequest(equipment.EquipmentDbId, GetIDs(materials)), succeeded);

    public void SellEquipment(Component owner, PlayerEquipment equipment, Action succeeded)
    {
        Check.That(CanDestroyed(equipment), "locked/equipped equipment cannot be sold");
        var logSold = LirraAnalyticsInventory.Instance.PrepareEquipmentSell(equipment);
        Ask(owner, equipment, new SellEquipmentRequest(equipment.EquipmentDbId), _ =>
        {
            logSold();
            succeeded();
        });
    }

    static string[] GetIDs(IEnumerable<PlayerEquipment> equipments) => [.. equipments.Select(equipment => equipment.EquipmentDbId)];

    /// <summary>
    /// Uploads a changed lock and changed presets first: the server refuses to consume a piece that is locked or in a preset.
    /// </summary>
    void Ask<T>(Component owner, PlayerEquipment equipment, GameRequest<T> request, Action<T> succeeded) where T : class
    {
        SaveLockStateIfDirty(equipment);
        player.PresetManager.SaveDirtyPresets();
        owner.Ask(request, succeeded);
    }
}
