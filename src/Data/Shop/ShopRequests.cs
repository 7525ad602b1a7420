namespace Quenvar.Lirra.Data;

/// <summary>Turns hard currency into soft currency.</summary>
public sealed class PurchaseSoftCurrencyRequest(long hardCurrencyAmount) : GameRequest<PlayerResponse>("exchange_currency")
{
    [Parameter("hard_currency_amount")] public long HardCurrencyAmount => hardCurrencyAmount;
}
