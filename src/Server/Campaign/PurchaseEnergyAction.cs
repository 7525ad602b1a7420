namespace Quenvar.Lirra.Server;

/// <summary>Sells as much extra energy as the player's bar holds, also when the bar is full.</summary>
sealed class PurchaseEnergyAction : GameAction<PurchaseEnergyRequest, PlayerResponse>
{
    protected override PlayerResponse Answer(PurchaseEnergyRequest request, Account player)
    {
        var user = player.Data.User;
        player.Pay(CurrencyID.HardCurrency, GameData.GetEnergyPurchasePrice(user.Level));
        user.AddCurrency(CurrencyID.CampaignEnergy, user.GetMaxEnergy(GameData));
        return new() { User = user };
    }
}
