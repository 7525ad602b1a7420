namespace Quenvar.Lirra.Server;

/// <summary>How far a clan is in one boss fight.</summary>
[Stored("clan_boss_fight")]
sealed class ClanBossFight
{
    [JsonPropertyName("cleared_sets")] public int ClearedSets { get; set; }
    [JsonPropertyName("respawn_time")] public DateTime RespawnTime { get; set; }
    [JsonPropertyName("killed")] public Dictionary<int, DateTime> Killed { get; init; } = [];

    /// <summary>What the bosses of the current set have left, by their numbers.</summary>
    [JsonPropertyName("remaining_hp")] public Dictionary<int, int> RemainingHP { get; set; } = [];

    /// <summary>All damage that counted.</summary>
    [JsonPropertyName("score")] public int Score { get; set; }

    /// <summary>The set that is fought now; behind the last one it is always the last.</summary>
    public BossFightSet GetSet(BossFightGameData fight, GameData data)
    {
        BossFightSet[] sets = [.. fight.GetBossFightSetArray(data).OrderBy(set => set.SetOrder)];
        return sets[Math.Min(ClearedSets, sets.Length - 1)];
    }

    public void Raise(BossFightSet set, GameData data) =>
        RemainingHP = set.GetBossIDs().ToDictionary(id => id, id => data.GetAIEquipmentData(id)!.AIHealth);

    /// <summary>Counts the damage that a boss still could take. With the last boss of a set the next one is on its way.</summary>
    public BossFightBattleResult Hit(int boss, int damage, BossFightGameData fight, GameData data, DateTime now)
    {
        var dealt = Math.Clamp(damage, 0, RemainingHP.GetValueOrDefault(boss));
        if (dealt == 0)
            return new() { AiNumber = boss, RemainingHP = RemainingHP.GetValueOrDefault(boss) };
        Score += dealt;
        var left = RemainingHP[boss] -= dealt;
        if (RemainingHP.Values.All(hp => hp == 0))
        {
            RespawnTime = now.AddMinutes(GetSet(fight, data).RespawnTime);
            Killed[++ClearedSets] = now;
            Raise(GetSet(fight, data), data);
        }
        return new() { AiNumber = boss, RemainingHP = left, DamageDealt = dealt };
    }
}

/// <summary>A member's attempts in a boss fight: new ones come with each day.</summary>
sealed class BossFightAttempts
{
    [JsonPropertyName("event_id")] public string EventID { get; init; } = "";
    [JsonPropertyName("day")] public DateTime Day { get; init; }
    [JsonPropertyName("left")] public int Left { get; set; }

    /// <summary>The boss that the player fights right now.</summary>
    [JsonPropertyName("open_boss")] public int? OpenBoss { get; set; }
}
