namespace Quenvar.Lirra.Loadout;

/// <summary>
/// Inventory space and the requests on equipment. The pieces are in <see cref="PlayerData.Equipments"/>.
/// </summary>
public sealed class EquipmentManager(Player player)
{
    /// <summary>For each piece with pending lock requests: their number, and the last state that the server confirmed.</summary>
    readonly Dictionary<PlayerEquipment, (int Unanswered, bool Confirmed)> locking = [];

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

    /// <summary>Changes the lock at once, and corrects it to the server's state after the last reply.</summary>
    public void SetLocked(PlayerEquipment equipment, bool isLocked)
    {
        var before = locking.GetValueOrDefault(equipment, (Unanswered: 0, Confirmed: equipment.IsLocked));
        locking[equipment] = (before.Unanswered + 1, before.Confirmed);
        SetLockedHere(isLocked);
        CurrentPlayer.Send(new SetEquipmentLockRequest(equipment.EquipmentDbId, isLocked ? 1 : 0), response =>
        {
            locking.Remove(equipment, out var known);
            var confirmed = response.IsSuccess ? response.ModelData.Equipment.IsLocked : known.Confirmed;
            if (known.Unanswered > 1)
                locking[equipment] = (known.Unanswered - 1, confirmed);
            else if (equipment.IsLocked != confirmed)
                SetLockedHere(confirmed);
        });

        void SetLockedHere(bool value)
        {
            equipment.IsLocked = value;
            Equipments.RaiseChanged();
        }
    }

    /// <summary>Uses up some pieces to make one stronger. The piece is the same object afterwards, with new values.</summary>
    public void EnhanceEquipment(Component owner, PlayerEquipment equipment, IEnumerable<PlayerEquipment> materials,
        Action<UpgradeEquipmentResult> succeeded) =>
        Ask(owner, new UpgradeEquipmentRequest(equipment.EquipmentDbId, GetIDs(materials)), succeeded);

    public void OverchargeEquipment(Component owner, PlayerEquipment equipment, IEnumerable<PlayerEquipment> materials,
        Action<UpgradeEquipmentResult> succeeded) =>
        Ask(owner, new OverchargeEquipmentRequest(equipment.EquipmentDbId, GetIDs(materials)), succeeded);

    public void SellEquipment(Component owner, PlayerEquipment equipment, Action succeeded)
    {
        Check.That(CanDestroyed(equipment), "locked/equipped equipment cannot be sold");
        var logSold = LirraAnalyticsInventory.Instance.PrepareEquipmentSell(equipment);
        Ask(owner, new SellEquipmentRequest(equipment.EquipmentDbId), _ =>
        {
            logSold();
            succeeded();
        });
    }

    static string[] GetIDs(IEnumerable<PlayerEquipment> equipments) => [.. equipments.Select(equipment => equipment.EquipmentDbId)];

    /// <summary>Uploads changed presets first: the server refuses to consume a piece that one of its presets holds.</summary>
    void Ask<T>(Component owner, GameRequest<T> request, Action<T> succeeded) where T : class
    {
        player.PresetManager.SaveDirtyPresets();
        owner.Ask(request, succeeded);
    }
}
