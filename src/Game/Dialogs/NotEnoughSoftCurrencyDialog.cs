namespace Quenvar.Lirra.Dialogs;

/// <summary>Offers missing soft currency for hard currency.</summary>
public sealed class NotEnoughSoftCurrencyDialog : CommonModalDialog
{
    [Element] Image currencyImage = null!;
    [Element] Label softCurrencyRequiredText = null!;

    /// <summary>The missing amount is rounded up to a whole amount of hard currency.</summary>
    public void Init(long missing, Action<bool> answerCallback)
    {
        var data = GameData.Current;
        var name = CurrencyID.SoftCurrency.GetGameData().LocalizationName.Get();
        InitMessage("common/dialog-helper/currency-not-enough/title".Format(name),
            "common/dialog-helper/currency-not-enough/message-exchange".Get(), answerCallback);
        var price = data.GameConfig.ConvertSoftCurrencyToHardCurrency(missing);
        softCurrencyRequiredText.Text = $"x{(price * data.GameConfig.SoftCurrencyToHardCurrencyConversion).ToText()}";
        SetShowCurrency(price, CurrencyID.HardCurrency);
        currencyImage.Sprite = data.GetInsufficientSoftCurrencyIconByAmount(missing);
    }
}
