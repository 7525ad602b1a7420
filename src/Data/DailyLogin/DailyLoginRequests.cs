namespace Quenvar.Lirra.Data;

/// <summary>Asks for the player's records of the campaigns that run now.</summary>
public sealed class GetDailyLoginCampaignsRequest() : GameRequest<GetDailyLoginCampaignsModel>("get_daily_login_campaigns");

public sealed class GetDailyLoginCampaignsModel : PlayerResponse
{
    [JsonPropertyName("current_daily_login_reward"), UpdatesPlayer(Replace = true)]
    public PlayerDailyLoginReward[] DailyLoginRewards { get; init; } = [];
}

/// <summary>Claims today for free, or the earliest missed day for the campaign's price.</summary>
/// <param name="isFree">Refuses a missed day. The player was shown no price.</param>
public sealed class ClaimDailyLoginRewardRequest(string campaignID, int day, bool isFree = false)
    : GameRequest<ClaimDailyLoginRewardModel>("claim_login_reward")
{
    [Parameter("campaign_id")] public string CampaignID => campaignID;
    [Parameter("day")] public int Day => day;
    [Parameter("is_free")] public bool IsFree => isFree;
}

public sealed class ClaimDailyLoginRewardModel : RewardResponseData
{
    [JsonPropertyName("current_daily_login_reward"), UpdatesPlayer] public PlayerDailyLoginReward? DailyLoginRewards { get; init; }
}
