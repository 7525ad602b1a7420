using Quenvar.Engine;
using Quenvar.Lirra.Data;

namespace Quenvar.Lirra.Common;

/// <summary>Tells or asks something, with one button or two, perhaps with a price.</summary>
public class CommonModalDialog : LirraModalDialog
{
    [Element] Label titleText = null!;
    [Element] Label messageText = null!;
    [Element] SceneObject currency = null!;
    [Element] Icon currencyIcon = null!;
    [Element] Label currencyAmount = null!;
    Action<bool>? answerCallback;

    [Element] public Button YesButton { get; private set; } = null!;

    /// <summary>Hidden where there is nothing to choose.</summary>
    [Element] public Button NoButton { get; private set; } = null!;
    public string OpenSound { get; set; } = "PopupOpen";
    public string CloseSound { get; set; } = "PopupClose";

    /// <summary>The answer comes when the popup has left the screen.</summary>
    public void InitMessage(string title, string message, Action<bool>? answerCallback)
    {
        titleText.Text = title;
        messageText.Text = message;
        this.answerCallback = answerCallback;
        currency.SetActive(false);
    }

    public void SetShowCurrency(long amount, CurrencyID currencyId)
    {
        currencyAmount.Text = amount.ToText();
        currencyIcon.Symbol = currencyId.Symbol;
        currency.SetActive(true);
    }

    protected override void OnWake()
    {
        base.OnWake();
        YesButton.Clicked += () => Answer(true);
        NoButton.Clicked += () => Answer(false);
    }

    protected override void OnCreated() => InterfaceSounds.Play(OpenSound);

    protected void Answer(bool isYes)
    {
        InterfaceSounds.Play(CloseSound);
        CloseWithCallback(() => answerCallback?.Invoke(isYes));
    }

    /// <summary>No, or yes where that is the only answer.</summary>
    public override void OnBackButton()
    {
        if (BackKey.Instance.IsAllowed)
            Answer(!NoButton.Visible);
    }
}
