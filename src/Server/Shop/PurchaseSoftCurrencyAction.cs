namespace Quenvar.Lirra.Server;

sealed class PurchaseSoftCurrencyAction : GameAction<PurchaseSoftCurrencyRequest, PlayerResponse>
{
    protected override PlayerResponse Answer(PurchaseSoftCurrencyRequest request, Account player)
    {
        // A price below zero would sell gold for gems.
        if (request.HardCurrencyAmount <= 0)
            throw new Refused(ErrorCode.BadRequest, "There is nothing to exchange");
        player.Pay(CurrencyID.HardCurrency, request.HardCurrencyAmount);
        player.Data.User.AddCurrency(CurrencyID.SoftCurrency, request.HardCurrencyAmount * GameData.GameConfig.SoftCurrencyToHardCurrencyConversion);
        return new() { User = player.Data.User };
    }
}
