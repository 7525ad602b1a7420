namespace Quenvar.Lirra.Dialogs;

/// <summary>The popups for a price that the player cannot pay.</summary>
public static partial class LirraDialogHelper
{
    /// <summary>True when the player can pay; otherwise he is told what is missing.</summary>
    public static bool CheckCurrency(Price price, PurchaseType purchaseType, string? productID = null)
    {
        var isEnough = CurrentPlayer.IsEnoughCurrency(price.Amount, price.Currency);
        if (!isEnough)
            ShowCurrencyNotEnough(price.Currency, price.Amount, purchaseType, productID);
        return isEnough;
    }

    /// <summary>Offers missing soft currency for hard currency; for other currencies it leads to their source.</summary>
    public static CommonModalDialog ShowCurrencyNotEnough(
        CurrencyID currency, long price, PurchaseType? purchaseType = null, string? productID = null)
    {
        if (purchaseType is { } type)
            LirraAnalyticsShop.Instance.LogNotEnoughCurrency(type, productID, price, currency);
        if (currency == CurrencyID.SoftCurrency)
            return ShowNotEnoughSoftCurrency(price - CurrentPlayer.Profile.SoftCurrency);
        var title = "common/dialog-helper/currency-not-enough/title".Format(currency.GetGameData().LocalizationName.Get());
        if (currency != CurrencyID.OverchargeCurrency)
            return ShowConfirmation(title, "common/dialog-helper/currency-not-enough/message".Get(), isYes =>
            {
                if (isYes)
                    ShowMore(currency, ShopEnterType.Redirect, purchaseType);
            }, yes: "common/dialog-helper/currency-not-enough/button-get-more".Get());
        var popup = ShowMessage(title, "common/dialog-helper/currency-not-enough/message-overcharge".Get());
        popup.YesButton.Text = "common/buttons/done".Get();
        return popup;
    }

    public static NotEnoughSoftCurrencyDialog ShowNotEnoughSoftCurrency(long missing) =>
        DialogManager.Show<NotEnoughSoftCurrencyDialog>(popup => popup.Init(missing, isYes =>
        {
            var price = Price.Hard(GameData.Current.GameConfig.ConvertSoftCurrencyToHardCurrency(missing));
            if (!isYes || !CheckCurrency(price, PurchaseType.BuySoftCurrency))
                return;
            var before = CurrentPlayer.Profile;
            DialogManager.Instance.Ask(new PurchaseSoftCurrencyRequest(price.Amount), _ =>
                LirraAnalyticsShop.Instance.BuyItem(
                    CurrencyID.SoftCurrency.Value, PurchaseType.BuySoftCurrency, missing, price, before));
        }));
}
