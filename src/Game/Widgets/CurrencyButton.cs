namespace Quenvar.Lirra.Widgets;

/// <summary>How much the player has of a currency, always up to date, and the way to more of it.</summary>
public sealed class CurrencyButton : Component
{
    [Element] Icon icon = null!;
    [Element] SlidingNumber amount = null!;
    [Element] Button more = null!;
    CurrencyID currency = CurrencyID.SoftCurrency;
    long shownAmount = -1;
    int shownLevel;

    /// <summary>The currency's identifier.</summary>
    public string Currency { get => currency.Value; set => currency = CurrencyID.FromString(value) ?? currency; }

    /// <summary>A gain while the button is hidden is counted up when it shows again, instead of being there already.</summary>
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
        var data = CurrentPlayer.Data;
        Follow(Refresh, data.UserDataChanged);
        Refresh();
    }

    /// <summary>Energy comes with time, and quietly.</summary>
    protected override void OnFrame()
    {
        if (IsEnergy && CurrentPlayer.Exists && CurrentPlayer.Profile.GetTotalEnergy() != shownAmount)
            Show(counts: false);
    }

    void Refresh() => Show(counts: IsActive || CountsLater);

    void Show(bool counts)
    {
        var player = CurrentPlayer.Profile;
        var fresh = player.GetCurrency(currency);
        icon.Symbol = currency.Symbol;
        more.Visible = LirraDialogHelper.HasMore(currency);
        // What is gained is counted up; what is spent, or comes with a new level, is simply there.
        if (counts && shownAmount >= 0 && fresh > shownAmount && player.Level == shownLevel)
            amount.SetTargetNumber(fresh, shownAmount);
        else if (fresh != shownAmount || player.Level != shownLevel || amount.IsAnimationFinished)
            amount.SetNumber(fresh);
        (shownAmount, shownLevel) = (fresh, player.Level);
    }

    string EnergyText(long energy)
    {
        var limit = CurrentPlayer.Profile.GetMaxEnergy(GameData.Current);
        var color = World.Screen.Painter.FindColor(energy > limit ? "hpGain" : "textPrimary") ?? Color.White;
        return "energy/amount-text-format".Format(energy.ToText(), limit, $"{color.R:X2}{color.G:X2}{color.B:X2}{color.A:X2}");
    }
}
