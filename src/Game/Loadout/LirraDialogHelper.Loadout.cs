namespace Quenvar.Lirra.Dialogs;

// The ways into the loadout's dialogs, and the offer of a larger inventory.
public static partial class LirraDialogHelper
{
    public static InventoryDialog ShowInventory() => ShowUniqueDialog<InventoryDialog>();

    public static CardInventoryDialog ShowCardInventory() => ShowInventory().ShowCardInventoryDialog();

    public static EquipmentDialog ShowEquipmentInventory(EquipmentSlotType slot = EquipmentSlotType.Helmet) =>
        ShowInventory().ShowEquipmentDialog(slot);

    /// <summary>Shows a card with the player's own copies of it, if he has any.</summary>
    /// <inheritdoc cref="CardInfoDialog.Init"/>
    public static CardInfoDialog ShowCardInfoDialog(string cardID, Preset? deck = null, Action? buyButtonCallback = null) =>
        DialogManager.Show<CardInfoDialog>(dialog =>
            dialog.Init(GameData.Current.GetGameDataCardById(cardID)!, CurrentPlayer.Data.Cards.Find(cardID), deck, buyButtonCallback));

    /// <summary>True when the inventory has room; otherwise the player is offered a larger one.</summary>
    /// <param name="source">What the player was about to do, for analytics.</param>
    public static bool CheckAndUpgradeInventory(ExpansionSource? source = null)
    {
        if (CurrentPlayer.EquipmentManager.GetInventoryFreeSpace() > 0)
            return true;
        OfferInventorySlots("inventory/upgrade-slot", "message", source);
        return false;
    }

    /// <summary>Offers a larger inventory although the present one may have room.</summary>
    public static void BuyInventorySlots() =>
        OfferInventorySlots("inventory/buy-slots", "description", ExpansionSource.InventoryExpandButton);

    /// <param name="texts">The beginning of the popups' text keys.</param>
    /// <param name="body">The end of the keys of their messages.</param>
    static void OfferInventorySlots(string texts, string body, ExpansionSource? source)
    {
        if (CurrentPlayer.EquipmentManager.IsInventoryAtLastLevel)
        {
            ShowMessage("inventory/max-upgrade-slot/title".Get(), "inventory/max-upgrade-slot/message".Get());
            return;
        }
        var slots = CurrentPlayer.EquipmentManager.GetInventorySlotsData();
        var price = slots.HardCurrencyUpgradePrice;
        var logExpanded = LirraAnalyticsInventory.Instance.PrepareInventoryExpand(source);
        var sourceSessionID = (DialogManager.Instance.GetTopDialog() as LirraDialog)?.SessionID;
        var popup = ShowConfirmation($"{texts}/title".Get(), $"{texts}/{body}".Format(slots.AddedSlot), isYes =>
        {
            if (isYes && CheckCurrency(Price.Hard(price), PurchaseType.UpgradeInventory))
                DialogManager.Instance.Ask(new UpgradeInventorySlotRequest(), _ => OnExpanded());
        }, yes: "common/buttons/purchase".Get());
        popup.SetShowCurrency(price, CurrencyID.HardCurrency);
        popup.SessionID = sourceSessionID ?? popup.SessionID;
        popup.BeginPurchaseVisit("InventoryExpansionDialog", price);

        void OnExpanded()
        {
            InterfaceSounds.Play("SpendHardCurrency");
            ShowMessage($"{texts}-success/title".Get(), $"{texts}-success/{body}".Get());
            logExpanded();
        }
    }
}
