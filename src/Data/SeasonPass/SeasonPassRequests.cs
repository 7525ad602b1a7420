namespace Quenvar.Lirra.Data;

/// <summary>Claims the reward of one level in one tier: 1 is premium, 0 free.</summary>
public sealed class SeasonPassClaimRewardRequest(int rewardLevel, int tier) : GameRequest<SeasonPassClaimModel>("claim_season_pass_reward")
{
    [Parameter("reward_level")] public int RewardLevel => rewardLevel;
    [Parameter("tier")] public int Tier => tier;
}

/// <summary>Claims whatever the server finds claimable.</summary>
public sealed class SeasonPassClaimAllRequest() : GameRequest<SeasonPassClaimModel>("claim_all_season_pass_rewards");

/// <summary>Buys the next levels for hard currency.</summary>
public sealed class SeasonPassPurchaseLevelRequest() : GameRequest<SeasonPassClaimModel>("purchase_season_level");

/// <summary>The reply of each season action: what it granted, and the progression afterwards.</summary>
public sealed class SeasonPassClaimModel : RewardResponseData
{
    [JsonPropertyName("season_pass_progression"), UpdatesPlayer] public PlayerSeasonPassProgression? SeasonPassProgression { get; set; }
}

/// <summary>Pushed when something that the player did has earned season XP.</summary>
public sealed class SeasonPassServerEvent : ResponseData
{
    public const string ActionName = "UPDATED_SEASON_PROGRESSION";

    [JsonPropertyName("action_id")] public string ActionID { get; init; } = "";
    [JsonPropertyName("season_id")] public string SeasonID { get; init; } = "";
    [JsonPropertyName("updated_xp")] public int UpdatedXP { get; init; }
    [JsonPropertyName("updated_level")] public int UpdatedLevel { get; init; }
    [JsonPropertyName("updated_daily_season_xp_gained")] public int UpdatedDailySeasonXpGained { get; init; }

    /// <summary>When the day of that sum ends. The event can arrive before the reply that corrects the game's clock.</summary>
    [JsonPropertyName("day_end")] public DateTime DayEnd { get; init; }
}
