using Quenvar.Lirra.Shop;

namespace Quenvar.Lirra.Dialogs;

// Opens the shop. An open one is reused, and the dialogs above it close.
public static partial class LirraDialogHelper
{
    public static ShopDialog ShowShopDialog(ShopPanelType tab, ShopEnterType enterType, PurchaseType? purchaseType = null,
        int? subMenu = null)
    {
        var wasOnTop = DialogManager.Instance.GetTopDialog() is ShopDialog;
        var shop = ShowUniqueDialog<ShopDialog>();
        shop.SelectTab(tab, subMenu);
        if (!wasOnTop)
            LirraAnalyticsShop.Instance.LogOpenShop(enterType, purchaseType);
        return shop;
    }

    /// <summary>Opens the bank on the filter of a currency.</summary>
    public static ShopDialog ShowBankShop(CurrencyID currency, ShopEnterType enterType, PurchaseType? purchaseType = null) =>
        ShowShopDialog(ShopPanelType.Bank, enterType, purchaseType,
            currency == CurrencyID.SoftCurrency ? (int)BankShopPanel.CurrencyFilter.SoftCurrency
            : currency == CurrencyID.HardCurrency ? (int)BankShopPanel.CurrencyFilter.HardCurrency : null);
}
