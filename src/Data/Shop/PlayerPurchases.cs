namespace Quenvar.Lirra.Data;

/// <summary>A subscription that a player pays for.</summary>
public sealed class PlayerSubscription : PlayerRecord
{
    /// <summary><see cref="ValidUntil"/> is the start of the last day, which can be claimed to its end.</summary>
    static readonly TimeSpan grace = TimeSpan.FromDays(1);

    [JsonPropertyName("subscription_id")] public string SubscriptionID { get; set; } = "";
    [JsonPropertyName("valid_until")] public DateTime ValidUntil { get; set; }
    [JsonPropertyName("next_claim")] public DateTime? NextClaimDate { get; set; }

    protected internal override string Key => SubscriptionID;

    /// <summary>The end of the last day.</summary>
    [JsonIgnore] public DateTime End => ValidUntil + grace;

    public bool IsValid(DateTime now) => NextClaimDate != null && now < End;
    public bool IsClaimable(DateTime now) => IsValid(now) && NextClaimDate <= now;

    /// <summary>The number of claims that are left.</summary>
    public int GetRemainingDay(DateTime now)
    {
        if (NextClaimDate is not { } next)
            return 0;
        return now < next || now > End
            ? (int)Math.Round((ValidUntil - next).TotalDays) + 1
            : (int)Math.Ceiling((ValidUntil - now).TotalDays + 1);
    }
}

/// <summary>Records that a product has been bought, which ends its first-time price or extra.</summary>
public sealed class PlayerFirstOfferItem : PlayerRecord
{
    [JsonPropertyName("purchase_id")] public string PurchaseID { get; set; } = "";
    [JsonPropertyName("player_id")] public string PlayerID { get; set; } = "";

    protected internal override string Key => PurchaseID;
}
