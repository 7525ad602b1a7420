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

/// <summary>What a clan has reached in the boss fight.</summary>
public sealed class BossFightClanRecord
{
    [JsonPropertyName("clan_score")] public int ClanScore { get; set; }
}

/// <summary>What counted of one battle against a boss.</summary>
public sealed class BossFightBattleResult
{
    [JsonPropertyName("ai_number")] public int AiNumber { get; init; }
    [JsonPropertyName("boss_remaining_hp")] public int RemainingHP { get; init; }
    [JsonPropertyName("damage_dealt")] public int DamageDealt { get; init; }

    /// <summary>Somebody else had finished the boss.</summary>
    public bool IsTooLate() => RemainingHP == 0 && DamageDealt == 0;
}
