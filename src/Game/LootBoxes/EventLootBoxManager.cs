namespace Quenvar.Lirra.LootBoxes;

/// <summary>The boxes that are on sale for some days, kept up to date by the server.</summary>
public sealed class EventLootBoxManager : GameFeature<EventLootBoxManager>
{
    public Signal EventLootBoxDataChanged { get; } = new();

    protected override void OnSignedIn() => Listen<UpdatedData<EventLootBoxData[]>>(LiveOpsEvent.LootBoxes, update =>
    {
        GameData.Current.UpdateEventLootboxes(update.Data ?? []);
        EventLootBoxDataChanged.Raise();
    });

    /// <summary>Past and coming ones too.</summary>
    public EventLootBoxData[] GetAllEventLootBoxes() => [.. GameData.Current.EventLootboxes];

    /// <summary>Buys a pack and announces its boxes. The caller checks first that the player can pay.</summary>
    public void PurchaseEventLootBoxes(string eventID, string productID, Action? succeeded = null, Action? failed = null) =>
        LootBoxManager.PurchaseLootBox(new PurchaseEventLootBoxRequest(eventID, productID), _ => succeeded?.Invoke(), failed);
}
