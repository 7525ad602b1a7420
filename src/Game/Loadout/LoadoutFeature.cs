namespace Quenvar.Lirra.Loadout;

/// <summary>The locations of the loadout.</summary>
sealed class LoadoutFeature : GameFeature<LoadoutFeature>
{
    protected override void OnSignedIn()
    {
        AddLocation(GameLocation.Inventory, _ => LirraDialogHelper.ShowInventory());
        AddLocation(GameLocation.CardInventory, _ => LirraDialogHelper.ShowCardInventory());
        AddLocation(GameLocation.EquipmentInventory, _ => LirraDialogHelper.ShowEquipmentInventory());
        AddLocation(GameLocation.OverchargeCurrency, _ => DialogManager.Show<OverchargeCurrencyInfoDialog>());
    }
}

/// <summary>
/// The main menu's way into the loadout. Its badge counts new equipment, and new cards of weapon types that the player has.
/// </summary>
public sealed class InventoryButton : MenuButton
{
    public override int GetNotificationCount() => CountNewItems();

    public static int CountNewItems() =>
        CurrentPlayer.Data.Equipments.Count(equipment => equipment.IsNew)
        + CurrentPlayer.Data.Cards.Count(card =>
            card.IsNew && !CurrentPlayer.PresetManager.IsWeaponTypeLocked(card.GetGameData().WeaponType!));

    protected override void OnClicked() => LirraDialogHelper.ShowInventory();
}
