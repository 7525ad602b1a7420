using Quenvar.Engine;
using Quenvar.Framework;
using Quenvar.Lirra.Data;
using Quenvar.Localization;

namespace Quenvar.Lirra.Common;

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
    public string Currency
    {
        get => currency.Value;
        set
        {
            currency = CurrencyID.FromString(value) ?? currency;
            shownAmount = -1;
            if (icon != null)
                Refresh();
        }
    }

    bool IsEnergy => currency == CurrencyID.CampaignEnergy;

    protected override void OnWake()
    {
        if (IsEnergy)
            amount.Format = EnergyText;
        more.Clicked += () =>
        {
            if (DialogManager.Instance.GetTopDialog() is not LirraDialog top || top.IsCloseAllowed())
                PlayerView.Instance.WantMore(currency);
        };
        WhileAlive(Refresh, on => PlayerView.Instance.Changed += on, off => PlayerView.Instance.Changed -= off);
        Refresh();
    }

    void Refresh()
    {
        var player = PlayerView.Instance;
        var fresh = player.AmountOf(currency);
        icon.Symbol = currency.Symbol;
        // What is gained is counted up; what is spent, or comes with a new level, is simply there.
        if (shownAmount >= 0 && fresh > shownAmount && player.User.Level == shownLevel && IsActive)
            amount.SetTargetNumber(fresh, shownAmount);
        else if (fresh != shownAmount)
            amount.SetNumber(fresh);
        (shownAmount, shownLevel) = (fresh, player.User.Level);
    }

    string EnergyText(long energy)
    {
        var limit = PlayerView.Instance.EnergyLimit;
        var color = World.Screen.Painter.FindColor(energy > limit ? "hpGain" : "textPrimary") ?? Color.White;
        return "energy/amount-text-format".Format(energy.ToText(), limit, $"{color.R:X2}{color.G:X2}{color.B:X2}{color.A:X2}");
    }
}
