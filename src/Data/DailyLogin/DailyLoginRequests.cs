namespace Quenvar.Lirra.Data;

/// <summary>Asks for the player's records of the campaigns that run now.</summary>
public sealed class GetDailyLoginCampaignsRequest() : GameRequest<GetDailyLoginCampaignsModel>("get_daily_login_campaigns");

public sealed class GetDailyLoginCampaignsModel : PlayerResponse
{
    [JsonPropertyName("current_daily_login_reward"), UpdatesPlayer(Replace = true)]
    public PlayerDailyLoginReward[] DailyLoginRewards { get; init; } = [];
}

/// <summary>Claims today for free, or the earliest missed day for the campaign's price.</summary>
public sealed class ClaimDailyLoginRewardRequest(string campaignID, int day) : GameRequest<ClaimDailyLoginRewardModel>("claim_login_reward")
{
    [Parameter("campaign_id")] public string CampaignID => campaignID;
    [Parameter("day")] public int Day => day;
}

public sealed class ClaimDailyLoginRewardModel : RewardResponseData
{
    [JsonPropertyName("current_daily_login_reward"), UpdatesPlayer] public PlayerDailyLoginReward? DailyLoginRewards { get; init; }
}
