/*
 * Plain data records for a timed notification, an advertisement reward and a sponsor's coupon,
 * filled through their JSON names; the reward alone has logic, which repacks its fields as
 * RewardData.
 */
namespace Quenvar.Lirra.Data;

/// <summary>A local notification that advertises an offer after a delay.</summary>
public sealed record GameDataLocalNotificationOffer
{
    [JsonPropertyName("id")] public string Id { get; init; } = "";
    [JsonPropertyName("localization_title"), Text] public string LocalizationTitle { get; init; } = "";
    [JsonPropertyName("localization_message"), Text] public string LocalizationMessage { get; init; } = "";
    /// <summary>
    /// Null when the data names no location, so a reader has to handle an offer that leads nowhere.
    /// </summary>
    [JsonPropertyName("location")] public GameLocation? Location { get; init; }
    [JsonPropertyName("noti_condition")] public int Condition { get; init; }
    [JsonPropertyName("delay_minutes")] public int DelayMinutes { get; init; }
}

/// <summary>A possible reward for watching an advertisement.</summary>
public sealed record AdsRewardModel
{
    [JsonPropertyName("id")] public string ID { get; init; } = "";
    /// <summary>
    /// Says how RewardID is to be read. It is null when the JSON leaves it out, and GetRewardData
    /// passes that null on unchanged.
    /// </summary>
    [JsonPropertyName("item_type"), RewardKind("item_id")] public RewardType? RewardType { get; init; }
    [JsonPropertyName("item_id")] public string RewardID { get; init; } = "";
    [JsonPropertyName("amount")] public int Amount { get; init; }
    [JsonPropertyName("show_order")] public int ShowOrder { get; init; }

    /// <summary>
    /// Builds a new RewardData on each call; ShowOrder and ID stay behind, so sort or look up by
    /// them before converting.
    /// </summary>
    public RewardData GetRewardData() => new(RewardType, RewardID, Amount);
}

/// <summary>A coupon that comes with a sponsor's quest.</summary>
public sealed record SponsorCouponData
{
    [JsonPropertyName("title")] public string Title { get; init; } = "";
    [JsonPropertyName("contract_token")] public string Token { get; init; } = "";
    [JsonPropertyName("deal")] public string Deal { get; init; } = "";
    [JsonPropertyName("texture_url")] public string TextureURL { get; init; } = "";
    /// <summary>
    /// Null when the coupon's data gives no expiration, which a comparison with the current time
    /// has to allow for.
    /// </summary>
    [JsonPropertyName("expiration_time")] public DateTime? ExpiredTime { get; init; }
}
