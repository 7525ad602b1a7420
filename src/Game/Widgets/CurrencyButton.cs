namespace Quenvar.Lirra.Widgets;

/// <summary>Shows how much the player has of a currency, and opens a source of more.</summary>
public sealed class CurrencyButton : Component
{
    [Element] Icon icon = null!;
    [Element] SlidingNumber amount = null!;
    [Element] Button more = null!;
    [Element] Panel plus = null!;
    CurrencyID currency = CurrencyID.SoftCurrency;
    long shownAmount = -1;
    int shownLevel;

    /// <summary>The currency's identifier.</summary>
    public string Currency { get => currency.Value; set => currency = CurrencyID.FromString(value) ?? currency; }

    /// <summary>Counts up a gain that came while the button was hidden, once it shows again.</summary>
    public bool CountsLater { get; set; }

    bool IsEnergy => currency == CurrencyID.CampaignEnergy;

    protected override void OnWake()
    {
        if (IsEnergy)
            amount.Format = EnergyText;
        more.Clicked += () =>
        {
            if (DialogManager.Instance.GetTopDialog() is LirraDialog top)
                top.RequestLeave(() =>
                {
                    top.ExitStatus = DialogExitStatus.CurrencyButton;
                    LirraDialogHelper.ShowMore(currency);
                });
            else
                LirraDialogHelper.ShowMore(currency);
        };
        if (!CurrentPlayer.Exists)
            return;
        Follow(Refresh, CurrentPlayer.Data.UserDataChanged);
        Refresh();
    }

    /// <summary>Energy grows with time and without an event; it is not counted up.</summary>
    protected override void OnFrame()
    {
        if (IsEnergy && CurrentPlayer.Exists && CurrentPlayer.Profile.GetTotalEnergy() != shownAmount)
            Show(counts: false);
    }

    void Refresh() => Show(counts: IsActive || CountsLater);

    void Show(bool counts)
    {
        var player = CurrentPlayer.Profile;
        var current = player.GetCurrency(currency);
        icon.Symbol = currency.Symbol;
        more.Interactable = plus.Visible = LirraDialogHelper.HasMore(currency);
        // A gain is counted up; a loss, or any change with a new level, shows at once.
        if (counts && shownAmount >= 0 && current > shownAmount && player.Level == shownLevel)
            amount.SetTargetNumber(current, shownAmount);
        else if (current != shownAmount || player.Level != shownLevel || amount.IsAnimationFinished)
            amount.SetNumber(current);
        shownAmount = current;
        shownLevel = player.Level;
    }

    string EnergyText(long energy)
    {
        var limit = CurrentPlayer.Profile.GetMaxEnergy(GameData.Current);
        var color = World.Screen.Painter.FindColor(energy > limit ? "hpGain" : "textPrimary") ?? Color.White;
        return "energy/amount-text-format".Format(energy.ToText(), limit, $"{color.R:X2}{color.G:X2}{color.B:X2}{color.A:X2}");
    }
}
