namespace Quenvar.Lirra.Data;

/// <summary>What something costs in one of the game's currencies.</summary>
public sealed record Price(CurrencyID Currency, long Amount)
{
    public static Price Hard(long amount) => new(CurrencyID.HardCurrency, amount);

    /// <summary>The prices above zero, hard currency first.</summary>
    public static Price[] Positive(long hard, long soft) =>
        [.. new[] { Hard(hard), new(CurrencyID.SoftCurrency, soft) }.Where(price => price.Amount > 0)];
}
