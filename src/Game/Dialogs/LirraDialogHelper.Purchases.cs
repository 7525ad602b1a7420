namespace Quenvar.Lirra.Dialogs;

/// <summary>What the player hears when a price is too high for him or his chest too full, and what he can do about it.</summary>
public static partial class LirraDialogHelper
{
    /// <summary>Tells what is missing for a price. Gold comes at once for gems; of the rest there is more elsewhere.</summary>
    public static CommonModalDialog ShowCurrencyNotEnough(CurrencyID currency, long price)
    {
        if (currency == CurrencyID.SoftCurrency)
            return ShowNotEnoughSoftCurrency(price - CurrentPlayer.Profile.SoftCurrency);
        var (title, name) = GetMissing(currency);
        if (currency != CurrencyID.OverchargeCurrency)
            return ShowConfirmation(title, "common/dialog-helper/currency-not-enough/message".Format(name), isYes =>
            {
                if (isYes)
                    ShowMore(currency);
            }, yes: "common/dialog-helper/currency-not-enough/button-get-more".Get());
        var popup = ShowMessage(title, "common/dialog-helper/currency-not-enough/message-overcharge".Format(name));
        popup.YesButton.Text = "common/buttons/done".Get();
        return popup;
    }

    /// <summary>Offers the missing gold for gems. Gems are whole, so that there may be a little more of it.</summary>
    public static CommonModalDialog ShowNotEnoughSoftCurrency(long missing)
    {
        var config = GameData.Current.GameConfig;
        var price = config.ConvertSoftCurrencyToHardCurrency(missing);
        var amount = price * config.SoftCurrencyToHardCurrencyConversion;
        var popup = ShowConfirmation(GetMissing(CurrencyID.SoftCurrency).Title, "common/dialog-helper/currency-not-enough/message-exchange".Format(amount.ToText()), isYes =>
        {
            if (!isYes)
                return;
            if (CurrentPlayer.IsEnoughCurrency(price, CurrencyID.HardCurrency))
                DialogManager.Instance.Ask(new PurchaseSoftCurrencyRequest(price));
            else
                ShowCurrencyNotEnough(CurrencyID.HardCurrency, price);
        }, yes: "common/buttons/purchase".Get());
        popup.SetShowCurrency(price, CurrencyID.HardCurrency);
        return popup;
    }

    static (string Title, string Name) GetMissing(CurrencyID currency)
    {
        var name = GameData.Current.GetGameDataCurrencyByID(currency)?.LocalizationName.Get() ?? "";
        return ("common/dialog-helper/currency-not-enough/title".Format(name), name);
    }

    /// <summary>True when the chest has room. A full one can be made larger, until it is as large as the room.</summary>
    public static bool CheckAndUpgradeInventory()
    {
        var equipment = CurrentPlayer.EquipmentManager;
        if (equipment.GetInventoryFreeSpace() > 0)
            return true;
        if (CurrentPlayer.Profile.InventoryLevel >= GameData.Current.InventorySlots.Length - 1)
        {
            ShowMessage("inventory/max-upgrade-slot/title".Get(), "inventory/max-upgrade-slot/message".Get());
            return false;
        }
        var slots = equipment.GetInventorySlotsData();
        var price = slots.HardCurrencyUpgradePrice;
        var popup = ShowConfirmation("inventory/upgrade-slot/title".Get(), "inventory/upgrade-slot/message".Format(slots.AddedSlot), isYes =>
        {
            if (isYes && CurrentPlayer.IsEnoughCurrency(price, CurrencyID.HardCurrency))
                DialogManager.Instance.Ask(new UpgradeInventorySlotRequest(), _ => OnInventoryUpgraded());
            else if (isYes)
                ShowCurrencyNotEnough(CurrencyID.HardCurrency, price);
        });
        popup.DialogID = "InventoryExpansionDialog";
        popup.SetShowCurrency(price, CurrencyID.HardCurrency);
        return false;
    }

    static void OnInventoryUpgraded()
    {
        InterfaceSounds.Play("SpendHardCurrency");
        ShowMessage("inventory/upgrade-slot-success/title".Get(), "inventory/upgrade-slot-success/message".Get());
    }
}
