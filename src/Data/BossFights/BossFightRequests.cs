namespace Quenvar.Lirra.Data;

/// <summary>How the player's clan stands in the boss fight.</summary>
public sealed class RequestBossFightInfo() : GameRequest<BossFightInfoResponse>("get_boss_fight_info");

public sealed class BossFightInfoResponse : ResponseData
{
    [JsonPropertyName("boss_fight_info")] public BossFightInfo? BossInfo { get; init; }
    [JsonPropertyName("clan_entry")] public EventClanRecord ClanRecord { get; init; } = new();
    [JsonPropertyName("player_entry")] public UserRecord PlayerRecord { get; init; } = new();
    [JsonPropertyName("clan_reward_claimed")] public bool ClaimedClanReward { get; init; }

    /// <summary>Its keys are the claim numbers that the player has claimed in this event.</summary>
    [JsonPropertyName("milestone_claimed")] public Dictionary<int, int> ClaimedMilestoneRewards { get; init; } = [];
}

/// <summary>Opens a battle against one of the bosses; it costs an attempt.</summary>
public sealed class RequestBossFightStartBattle(int aiNumber) : GameRequest<BossFightStartBattleResponse>("start_boss_fight_battle")
{
    [Parameter("ai_number")] public int AINumber => aiNumber;
}

public sealed class BossFightStartBattleResponse : ResponseData
{
    [JsonPropertyName("hp_remaining")] public int BossRemainingHP { get; init; }
}

/// <summary>Reports a battle against a boss.</summary>
public sealed class EndBossFightMatchRequest(int aiNumber, int damageDone) : GameRequest<EndBossFightMatchData>("end_boss_fight_battle")
{
    [Parameter("ai_number")] public int AINumber => aiNumber;
    [Parameter("damage_done")] public int DamageDone => damageDone;
}

public sealed class EndBossFightMatchData : ResponseData
{
    [JsonPropertyName("boss_fight_result")] public BossFightBattleResult BattleResult { get; init; } = new();
    [JsonPropertyName("cooldown_until")] public DateTime Cooldown { get; init; }
    [JsonPropertyName("clan_total_score")] public int ClanTotalScore { get; init; }
    [JsonPropertyName("battle_attempt")] public int BattleAttempt { get; init; }
}

/// <summary>Buys a full set of attempts.</summary>
public sealed class RequestBossFightRecharge() : GameRequest<BossFightRechargeResponse>("recharge_battle_attempt");

public sealed class BossFightRechargeResponse : PlayerResponse
{
    [JsonPropertyName("battle_attempt")] public int BattleAttempt { get; init; }
    [JsonPropertyName("recharge_count")] public int RechargeCount { get; init; }
}

/// <summary>Claims the reward for a set that the clan has cleared.</summary>
public sealed class RequestBossFightClaimMilestoneReward(string bossSetID, int claimNumber)
    : GameRequest<BossFightClaimMilestoneRewardResponseData>("claim_milestone_reward")
{
    [Parameter("boss_set_id")] public string BossSetID => bossSetID;
    [Parameter("set_number_to_claim")] public int ClaimNumber => claimNumber;
}

public sealed class BossFightClaimMilestoneRewardResponseData : RewardResponseData
{
    /// <summary>Its keys are the claim numbers that the player has claimed in this event.</summary>
    [JsonPropertyName("milestone_claimed")] public Dictionary<int, int> ClaimedMilestoneRewards { get; init; } = [];
}

/// <summary>Claims the reward for the clan's final place.</summary>
public sealed class RequestBossFightClaimClanReward() : GameRequest<EventClaimRewardResponseData>("get_boss_fight_reward");

public sealed class RequestBossBattleLog() : GameRequest<BossBattleLogResponse>("get_boss_fight_battle_log");

public sealed class BossBattleLogResponse : ResponseData
{
    /// <summary>The newest first.</summary>
    [JsonPropertyName("battle_log")] public BossBattleLog[] BossBattleLogs { get; init; } = [];
}

public sealed class GetBossFightClanScoreLeaderboardRequest()
    : LeaderboardRequest<ClanScoreLeaderboardData<EventClanRecord>>("get_boss_fight_clan_leaderboard");

public sealed class GetBossFightPlayerScoreLeaderboardRequest()
    : LeaderboardRequest<PlayerScoreLeaderboardData>("get_boss_fight_clan_member_leaderboard");
