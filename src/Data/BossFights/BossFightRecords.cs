namespace Quenvar.Lirra.Data;

/// <summary>The state of a clan and one of its members in the running boss fight.</summary>
public sealed class BossFightInfo
{
    [JsonPropertyName("boss_event_id")] public string BossEventID { get; init; } = "";

    /// <summary>The set that the clan fights now.</summary>
    [JsonPropertyName("boss_set_id")] public string BossSetID { get; init; } = "";

    /// <summary>How many sets the clan has beaten.</summary>
    [JsonPropertyName("set_number")] public int BossSetClearedAmount { get; init; }

    /// <summary>When the next set comes, after the last one fell.</summary>
    [JsonPropertyName("respawn_time")] public DateTime RespawnTime { get; init; }

    /// <summary>The attempts that the player has left.</summary>
    [JsonPropertyName("battle_attempt")] public int BattleAttempt { get; init; }
    [JsonPropertyName("recharge_count")] public int RechargeCount { get; init; }

    /// <summary>Until then the player may not fight again.</summary>
    [JsonPropertyName("cooldown_until")] public DateTime Cooldown { get; init; }

    /// <summary>By the bosses' numbers.</summary>
    [JsonPropertyName("boss_hp_remaining")] public Dictionary<int, int> BossRemainingHPDict { get; init; } = [];

    /// <summary>When the clan has beaten each set, by the number of the set.</summary>
    [JsonPropertyName("boss_killed_timestamp")] public Dictionary<int, DateTime> BossKilledDict { get; init; } = [];
}

/// <summary>The counted result of a battle against a boss.</summary>
public sealed class BossFightBattleResult
{
    [JsonPropertyName("ai_number")] public int AiNumber { get; init; }
    [JsonPropertyName("boss_remaining_hp")] public int RemainingHP { get; init; }
    [JsonPropertyName("damage_dealt")] public int DamageDealt { get; init; }

    /// <summary>Another player had already beaten the boss.</summary>
    public bool IsTooLate() => RemainingHP == 0 && DamageDealt == 0;
}

/// <summary>One battle of a clan member against a boss.</summary>
public sealed record BossBattleLog
{
    [JsonPropertyName("boss_event_id")] public string BossEventID { get; init; } = "";
    [JsonPropertyName("boss_set_id")] public string BossSetID { get; init; } = "";
    [JsonPropertyName("ai_number")] public int AINumber { get; init; }
    [JsonPropertyName("set_number")] public string SetNumber { get; init; } = "";
    [JsonPropertyName("log_timestamp")] public DateTime TimeStamp { get; init; }

    /// <summary>The boss fell in this battle.</summary>
    [JsonPropertyName("is_executor")] public bool IsExecutor { get; init; }
    [JsonPropertyName("player_name")] public string PlayerName { get; init; } = "";
    [JsonPropertyName("player_id")] public string PlayerID { get; init; } = "";
    [JsonPropertyName("weapon_type")] public WeaponType WeaponType { get; init; } = WeaponType.LongSword;
    [JsonPropertyName("role")] public Role ClanRole { get; init; }
    [JsonPropertyName("total_damage")] public int TotalDamage { get; init; }
}

/// <summary><see cref="Disable"/>: the event is over, or the player joined the clan after the set fell.</summary>
public enum BossFightClaimStatus { Lock, Claimed, Claimable, Disable }

/// <summary>The reward for clearing a number of sets, and whether a player can claim it.</summary>
public sealed record BossFightClaimMilestoneReward(
    int ClaimNumber, BossFightSet BossSet, BaseEventReward Reward, BossFightClaimStatus Status);
