namespace Quenvar.Lirra.Server;

/// <summary>A code that each linked player can redeem once.</summary>
[ServerTable("coupons")]
sealed record Coupon
{
    [JsonPropertyName("code")] public required string Code { get; init; }
    [JsonPropertyName("rewards")] public required RewardData[] Rewards { get; init; }
    [JsonPropertyName("start_date")] public DateTime? StartDate { get; init; }
    [JsonPropertyName("end_date")] public DateTime? EndDate { get; init; }

    /// <summary>How many players can redeem it; null for all.</summary>
    [JsonPropertyName("max_uses")] public int? MaxUses { get; init; }

    public static string Normalize(string? code) => (code ?? "").Trim().ToUpperInvariant();
}

/// <summary>How often a coupon was redeemed, by its code.</summary>
[Stored("coupon_uses")]
sealed class CouponUses
{
    [JsonPropertyName("count")] public int Count { get; set; }
}

sealed partial class Account
{
    [JsonPropertyName("redeemed_codes")] public List<string> RedeemedCodes { get; set; } = [];
}

/// <summary>Redeems coupons, and limits how many codes a player can guess.</summary>
sealed class Coupons : ServerFeature
{
    /// <summary>Counts unknown codes by player.</summary>
    readonly Throttle guesses = new(10, TimeSpan.FromMinutes(6));

    public void Redeem(Account player, string? typed)
    {
        if (!player.Data.User.IsSocialLoggedIn())
            throw Refuse(RedeemFailedStatus.FailureGuest);
        if (guesses.IsSpent(player.ID, Now))
            throw Refuse(RedeemFailedStatus.BadRequest);
        var code = Coupon.Normalize(typed);
        if (Table<Coupon>().FirstOrDefault(row => row.Code == code) is not { } coupon)
        {
            guesses.Spend(player.ID, Now);
            throw Refuse(RedeemFailedStatus.Invalid);
        }
        if (player.RedeemedCodes.Contains(code))
            throw Refuse(RedeemFailedStatus.Duplicated);
        var uses = Documents.FindOrAdd<CouponUses>(code);
        if (Now < coupon.StartDate || Now >= coupon.EndDate || uses.Count >= coupon.MaxUses)
            throw Refuse(RedeemFailedStatus.Expired);

        uses.Count++;
        player.RedeemedCodes.Add(code);
        SendMail(player,
            new PlayerInboxItem { Tag = InboxTag.Redeem, Message = "setting/redeem-code/inbox-message", Rewards = coupon.Rewards });
    }

    /// <summary>The game has its own text for each status.</summary>
    static Refused Refuse(RedeemFailedStatus status) => new((ErrorCode)status);

    public override IEnumerable<string> CheckContent() =>
        from coupon in Table<Coupon>()
        let problem = coupon.Code == "" || coupon.Code != Coupon.Normalize(coupon.Code) ? "must be in capitals, with no spaces around it"
            : Table<Coupon>().Count(other => other.Code == coupon.Code) > 1 ? "stands twice"
            : coupon.Rewards.Length == 0 ? "gives nothing"
            : coupon.EndDate <= coupon.StartDate ? "ends before it starts"
            : null
        where problem != null
        select $"{ServerTables.FileOf(typeof(Coupon))}: the code \"{coupon.Code}\" {problem}";
}

sealed class RedeemCodeAction : GameAction<RedeemCodeRequest>
{
    protected override void Execute(RedeemCodeRequest request, Account player) => Feature<Coupons>().Redeem(player, request.CouponCode);
}
