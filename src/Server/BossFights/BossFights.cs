namespace Quenvar.Lirra.Server;

/// <summary>Keeps the bosses of each clan, and lets the residents fight them.</summary>
sealed class BossFights : ClanEvent<BossFightGameData>
{
    /// <summary>What a resident does in one battle, for each of his levels; measured with the computer on both sides.</summary>
    const int DamagePerLevel = 380;

    /// <summary>The share of their attempts that residents use.</summary>
    const double AttemptShare = 0.36;

    /// <summary>Below this percentage of its health a boss is nearly beaten.</summary>
    const int LowPercent = 30;

    protected override IEnumerable<BossFightGameData> Events => GameData.BossFightGameData;
    protected override int ProcessingMinutes => GameData.GameConfig.BossFightProcessingTime;
    protected override string[] Topics => ["boss", "boss_low", "boss_last"];

    public ClanBossFight GetBosses(BossFightGameData fight, string clanID)
    {
        var id = $"{clanID}/{fight.BossEventID}";
        if (Documents.Find<ClanBossFight>(id) is { } known)
            return known;
        var bosses = Documents.Add(id, new ClanBossFight());
        bosses.SpawnBosses(bosses.GetSet(fight, GameData), GameData);
        return bosses;
    }

    /// <summary>Takes a battle's damage off the boss and adds it to the scores.</summary>
    public BossFightBattleResult CountBattle(BossFightGameData fight, EventScores scores, string clanID, BossBattleLog battle)
    {
        var result = GetBosses(fight, clanID).Hit(battle, fight, GameData);
        if (!scores.Clans.ContainsKey(clanID))
            scores.Clans[clanID] = FindClan(clanID)!;
        scores.Add(battle.PlayerID, clanID, result.DamageDealt);
        return result;
    }

    protected override int DrawFightCount(BossFightGameData fight, Resident resident, Random chance) =>
        Enumerable.Range(0, fight.MaxBattleAttempt).Count(_ => chance.NextDouble() < AttemptShare);

    protected override void Play(BossFightGameData fight, EventScores scores, ResidentFight attempt)
    {
        var bosses = GetBosses(fight, attempt.ClanID);
        var resident = attempt.Resident;
        if (attempt.Time < bosses.RespawnTime)
            return;
        int[] standing = [.. bosses.RemainingHP.Where(boss => boss.Value > 0).Select(boss => boss.Key)];
        var result = CountBattle(fight, scores, attempt.ClanID, new()
        {
            PlayerID = resident.ID, PlayerName = resident.Name, ClanRole = attempt.Role, WeaponType = resident.Weapon,
            AINumber = standing[attempt.Chance.Next(standing.Length)], TimeStamp = attempt.Time,
            TotalDamage = (int)(DamagePerLevel * resident.Level * attempt.DrawLuck()),
        });
        if (result.RemainingHP == 0 || !WantsToTell(attempt))
            return;
        var boss = GameData.GetAIEquipmentData(result.AiNumber)!;
        var percent = (int)Math.Ceiling(100.0 * result.RemainingHP / boss.AIHealth);
        Tell(attempt, percent < LowPercent ? "boss_low" : attempt.IsLastOfDay ? "boss_last" : "boss",
            new() { ["percent"] = $"{percent}%" }, new() { ["boss"] = boss.Name });
    }
}
