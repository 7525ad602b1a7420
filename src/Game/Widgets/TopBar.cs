namespace Quenvar.Lirra.Widgets;

/// <summary>The bar above every full screen: back and home buttons, the title and the player's currencies.</summary>
public sealed class TopBar : Component
{
    [Element] Label titleText = null!;
    [Element] CurrencyButton campaignEnergyButton = null!;
    [Element] CurrencyButton softCurrencyButton = null!;
    [Element] CurrencyButton hardCurrencyButton = null!;
    [Element] CurrencyButton overchargeCurrencyButton = null!;

    [Element] public Button BackButton { get; private set; } = null!;
    [Element] public Button HomeButton { get; private set; } = null!;

    [Localized] public string Title { get => titleText.Text; set => titleText.Text = value; }

    public bool ShowCurrency
    {
        set => softCurrencyButton.Visible = hardCurrencyButton.Visible = campaignEnergyButton.Visible = value;
    }

    /// <summary>In place of the hard currency.</summary>
    public bool ShowOverchargeCurrency
    {
        set => hardCurrencyButton.Visible = !(overchargeCurrencyButton.Visible = value);
    }

    /// <inheritdoc cref="CurrencyButton.CountsLater"/>
    public bool CountsSoftCurrencyLater { set => softCurrencyButton.CountsLater = value; }

    /// <summary>Enables or disables all its buttons.</summary>
    public void SetInteractable(bool isActive) => Object.GetOrAdd<CanvasGroup>().Interactable = isActive;

    protected override void OnWake()
    {
        BackButton.Clicked += static () => DialogManager.Instance.Back();
        HomeButton.Clicked += LirraDialogHelper.GoHome;
    }
}
