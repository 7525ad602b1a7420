namespace Quenvar.Lirra.Data;

/// <summary>Reports the start of a film. A claim counts only after its length has passed on the server's clock.</summary>
/// <param name="offerID">An offer of the offer wall; empty for a rewarded video.</param>
public sealed class StartFilmRequest(string offerID) : GameRequest<NoData>("start_film")
{
    public static readonly TimeSpan Length = TimeSpan.FromSeconds(15);

    [Parameter("offer_id")] public string OfferID => offerID;
}

/// <summary>Claims the reward for a watched rewarded video.</summary>
public sealed class ClaimAdsRewardRequest() : GameRequest<ClaimAdsRewardResponse>("claim_ads_rewards");

public sealed class ClaimAdsRewardResponse : RewardResponseData
{
    [JsonPropertyName("ads_watched")] public int AdsWatched { get; init; }
    [JsonPropertyName("ads_reset_time")] public DateTime AdsResetTime { get; init; }

    public override void Apply(PlayerData player, GameData data)
    {
        player.AdsWatched = AdsWatched;
        player.AdsResetTime = AdsResetTime;
        base.Apply(player, data);
    }
}

/// <summary>A film on the offer wall. Each one pays its reward once.</summary>
public sealed record OfferWallOffer(
    [property: JsonPropertyName("film")] string Film,
    [property: JsonPropertyName("hard_currency")] int HardCurrency,
    [property: JsonPropertyName("is_claimed")] bool IsClaimed);

public sealed class GetOfferWallRequest() : GameRequest<GetOfferWallResponse>("get_offer_wall");

public sealed class GetOfferWallResponse : ResponseData
{
    [JsonPropertyName("offers")] public OfferWallOffer[] Offers { get; init; } = [];
}

/// <summary>Claims the reward for a watched film of the offer wall.</summary>
public sealed class ClaimOfferWallRequest(string offerID) : GameRequest<RewardResponseData>("claim_offer_wall")
{
    [Parameter("offer_id")] public string OfferID => offerID;
}

public sealed partial class PlayerData
{
    /// <summary>Starts a new period of rewarded videos when the reset time has passed.</summary>
    public void ResetAdsLimitIfDue(GameConfig config, DateTime now)
    {
        if (now <= AdsResetTime)
            return;
        AdsWatched = 0;
        AdsResetTime = config.LimitAdsResetArray.Select(minutes => now.Date.AddMinutes(minutes))
            .Select(moment => now > moment ? moment.AddDays(1) : moment).DefaultIfEmpty(DateTime.MaxValue).Min();
    }
}
