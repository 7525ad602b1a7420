namespace Quenvar.Lirra.Campaign;

/// <summary>Refills campaign energy for hard currency, and counts down to the next energy that comes by itself.</summary>
public sealed class PurchaseEnergyDialog : CommonModalDialog
{
    [Element] Label currentEnergyText = null!;
    [Element] Label energyPurchaseAmount = null!;
    CountdownTimer timer = null!;

    static LirraUser User => CurrentPlayer.Profile;
    static long Cost => GameData.Current.GetEnergyPurchasePrice(User.Level);

    protected override void OnCreated()
    {
        base.OnCreated();
        InitMessage("energy/purchase-title".Get(), "energy/purchase-description".Get(), isYes =>
        {
            if (isYes)
                Purchase();
        });
        timer = Object.Add<CountdownTimer>();
        timer.TimeUpdated += ShowEnergy;
        timer.TimerFinished += Refresh;
    }

    protected override void OnActive() => Refresh();

    protected override void OnInactive()
    {
        base.OnInactive();
        timer.Stop();
    }

    void Refresh()
    {
        SetShowCurrency(Cost, CurrencyID.HardCurrency);
        var left = User.GetNextEnergyRegenTime() - BackendService.Instance.ServerDateTime;
        if (left != null)
            timer.StartCountdown(left.Value);
        ShowEnergy(left ?? TimeSpan.Zero);
    }

    void ShowEnergy(TimeSpan left)
    {
        var energy = User.GetTotalEnergy();
        var max = User.GetMaxEnergy(GameData.Current);
        var color = World.Screen.Painter.FindColor(energy > max ? "hpGain" : "textPrimary") ?? Color.White;
        var next = User.IsMaxEnergy() ? "common/misc/full".Get() : "energy/timer-text".Format(
            GameData.Current.GameConfig.CampaignEnergyRegenAmount, TimeFormat.Format(left, TimeFormat.Component.Minute));
        var amount = "energy/current-energy-text-format".Format(energy, max, $"{color.R:X2}{color.G:X2}{color.B:X2}");
        currentEnergyText.Text = $"{amount}  {next}";
        energyPurchaseAmount.Text = $"+{max}";
    }

    /// <summary>Runs after the popup has closed.</summary>
    static void Purchase()
    {
        if (!LirraDialogHelper.CheckCurrency(Price.Hard(Cost), PurchaseType.CampaignEnergy, CurrencyID.CampaignEnergy.Value))
            return;
        var logRefilled = LirraAnalyticsCampaign.Instance.PrepareEnergyRefilled(Cost);
        DialogManager.Instance.Ask(new PurchaseEnergyRequest(), _ =>
        {
            InterfaceSounds.Play("EnergyGain");
            logRefilled();
        });
    }
}
