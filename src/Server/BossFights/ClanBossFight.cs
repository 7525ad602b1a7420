namespace Quenvar.Lirra.Server;

/// <summary>A clan's progress in one boss fight.</summary>
[Stored("clan_boss_fight")]
sealed class ClanBossFight
{
    const int KeptBattles = 100;

    [JsonPropertyName("cleared_sets")] public int ClearedSets { get; set; }
    [JsonPropertyName("respawn_time")] public DateTime RespawnTime { get; set; }

    /// <summary>When each set fell, by its number from 1.</summary>
    [JsonPropertyName("killed")] public Dictionary<int, DateTime> Killed { get; init; } = [];

    /// <summary>What the bosses of the current set have left, by their numbers.</summary>
    [JsonPropertyName("remaining_hp")] public Dictionary<int, int> RemainingHP { get; set; } = [];

    /// <summary>All damage that counted: the sum of the members' scores.</summary>
    [JsonPropertyName("score")] public int Score { get; set; }

    /// <summary>The latest battles, the newest first.</summary>
    [JsonPropertyName("log")] public List<BossBattleLog> Log { get; init; } = [];

    /// <summary>The set that is fought now, or comes next. The last set repeats for ever.</summary>
    public BossFightSet GetSet(BossFightGameData fight, GameData data)
    {
        var sets = fight.GetBossFightSetArray(data);
        return sets[Math.Min(ClearedSets, sets.Length - 1)];
    }

    public void SpawnBosses(BossFightSet set, GameData data) =>
        RemainingHP = set.GetBossIDs().ToDictionary(id => id, id => data.GetAIEquipmentData(id)!.AIHealth);

    /// <summary>
    /// Counts and logs the damage that a boss could still take. Beating the last boss of a set starts the wait for the next set.
    /// </summary>
    /// <param name="battle">Who fought which boss and when, with the damage that was done.</param>
    public BossFightBattleResult Hit(BossBattleLog battle, BossFightGameData fight, GameData data)
    {
        var boss = battle.AINumber;
        var set = GetSet(fight, data);
        if (RemainingHP.GetValueOrDefault(boss) == 0)
            return new() { AiNumber = boss };
        var dealt = Math.Clamp(battle.TotalDamage, 0, RemainingHP[boss]);
        var left = RemainingHP[boss] -= dealt;
        Score += dealt;
        Log.Insert(0, battle with
        {
            BossEventID = fight.BossEventID, BossSetID = set.BossSetID, SetNumber = $"{ClearedSets + 1}", TotalDamage = dealt,
            IsExecutor = left == 0,
        });
        if (Log.Count > KeptBattles)
            Log.RemoveAt(KeptBattles);
        if (RemainingHP.Values.All(hp => hp == 0))
        {
            RespawnTime = battle.TimeStamp.AddMinutes(set.RespawnTime);
            Killed[++ClearedSets] = battle.TimeStamp;
            SpawnBosses(GetSet(fight, data), data);
        }
        return new() { AiNumber = boss, RemainingHP = left, DamageDealt = dealt };
    }
}

sealed partial class Account
{
    [JsonPropertyName("boss_fight")] public BossFightAttempts? BossFight { get; set; }
}

/// <summary>A player's attempts and recharges on one day of a boss fight, in whichever clan.</summary>
sealed record BossFightAttempts
{
    [JsonPropertyName("event_id")] public string EventID { get; init; } = "";
    [JsonPropertyName("day")] public DateTime Day { get; init; }
    [JsonPropertyName("left")] public int Left { get; set; }
    [JsonPropertyName("recharges")] public int Recharges { get; set; }

    /// <summary>The boss of the battle that the player has begun and not ended, and the clan for which it was begun.</summary>
    [JsonPropertyName("open_boss")] public int? OpenBoss { get; set; }
    [JsonPropertyName("open_clan_id")] public string OpenClanID { get; set; } = "";

    /// <summary>The clan's cleared sets at that moment; tells the boss from the same one in a later set.</summary>
    [JsonPropertyName("open_set")] public int OpenSet { get; set; }
}
