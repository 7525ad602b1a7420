namespace Quenvar.Lirra.Widgets;

/// <summary>The bar above every full screen: the ways back, the title, and what the player owns.</summary>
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

    /// <summary>Switches all its buttons, for screens in the middle of something.</summary>
    public void SetInteractable(bool isActive) => Object.GetOrAdd<CanvasGroup>().Interactable = isActive;

    protected override void OnWake()
    {
        BackButton.Clicked += static () => (DialogManager.Instance.GetTopDialog() as LirraDialog)?.OnBackButton();
        HomeButton.Clicked += LirraDialogHelper.GoHome;
    }
}
