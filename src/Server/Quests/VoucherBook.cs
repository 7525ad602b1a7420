namespace Quenvar.Lirra.Server;

/// <summary>The vouchers that a player has claimed. Its id cannot be guessed, and is the address of its web page.</summary>
sealed class VoucherBook
{
    [JsonPropertyName("vouchers")] public List<Voucher> Vouchers { get; init; } = [];

    public static VoucherBook Of(Account player, Documents documents) => player.VoucherBookID is { } id
        ? documents.Find<VoucherBook>(id)! : documents.Add(player.VoucherBookID = AccountSecret.Make(), new VoucherBook());

    public static string LinkOf(Account player) => $"vouchers/{player.VoucherBookID}";

    public sealed record Voucher([property: JsonPropertyName("deal")] string Deal, [property: JsonPropertyName("claimed_at")] DateTime ClaimedAt);
}
