namespace Quenvar.Tests;

public sealed class ExchangeTests
{
    [Fact]
    public void Missing_gold_comes_for_whole_gems_and_gems_never_come_for_gold()
    {
        using var game = new TestGame().SignIn();
        DialogFrame.Open();
        var rate = GameData.Current.GameConfig.SoftCurrencyToHardCurrencyConversion;
        var (gold, gems) = (CurrentPlayer.Profile.SoftCurrency, CurrentPlayer.Profile.HardCurrency);

        LirraDialogHelper.ShowCurrencyNotEnough(CurrencyID.SoftCurrency, gold + rate + 1);
        game.Press("YesButton").Until(() => CurrentPlayer.Profile.SoftCurrency != gold);
        Assert.Equal((gold + 2 * rate, gems - 2), (CurrentPlayer.Profile.SoftCurrency, CurrentPlayer.Profile.HardCurrency));
        Assert.False(LoadingOverlay.IsShowing);

        Assert.False(game.Ask(new PurchaseSoftCurrencyRequest(-1)).IsSuccess);
        Assert.False(game.Ask(new PurchaseSoftCurrencyRequest(long.MaxValue)).IsSuccess);
        Assert.False(game.Ask(new PurchaseSoftCurrencyRequest(null, GameData.Current.SoftCurrencyShop[0].ItemID)).IsSuccess);
    }
}
