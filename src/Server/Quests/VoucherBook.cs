namespace Quenvar.Lirra.Server;

/// <summary>The vouchers that a player has claimed. Its id cannot be guessed, and is the address of its web page.</summary>
[Stored("voucher_book")]
sealed class VoucherBook
{
    public const string Path = "vouchers/";

    [JsonPropertyName("vouchers")] public List<Voucher> Vouchers { get; init; } = [];

    public static VoucherBook Of(Account player, Documents documents) => player.VoucherBookID is { } id
        ? documents.Find<VoucherBook>(id)! : documents.Add(player.VoucherBookID = AccountSecret.Make(), new VoucherBook());

    public static string LinkOf(Account player) => Path + player.VoucherBookID;

    /// <summary>The book as a web page, a line for each voucher.</summary>
    public static HttpAnswer Serve(LocalServer server, WebPages pages, string id, string? language) => server.Run(documents =>
    {
        if (documents.Find<VoucherBook>(id) is not { } book)
            return HttpAnswer.NotFound;
        var texts = server.Content.GetTexts(server.Languages.Contains(language) ? language! : GameData.DefaultLanguageCode).Table;
        var lines = from voucher in book.Vouchers
                    join sponsor in (Sponsor[])server.Content.Tables.Read(typeof(Sponsor)) on voucher.Deal equals sponsor.Deal
                    select $"{voucher.ClaimedAt:yyyy-MM-dd} · {texts[sponsor.TitleKey]}";
        return pages.Find("vouchers", language, ("vouchers", string.Join('\n', lines.DefaultIfEmpty(texts["quest/sponsor/no-vouchers"]))));
    });

    public sealed record Voucher(
        [property: JsonPropertyName("deal")] string Deal,
        [property: JsonPropertyName("claimed_at")] DateTime ClaimedAt);
}
