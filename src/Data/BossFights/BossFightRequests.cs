namespace Quenvar.Lirra.Data;

/// <summary>How the player's clan stands in the boss fight.</summary>
public sealed class RequestBossFightInfo() : GameRequest<BossFightInfoResponse>("get_boss_fight_info");

public sealed class BossFightInfoResponse : ResponseData
{
    [JsonPropertyName("boss_fight_info")] public BossFightInfo? BossInfo { get; init; }
    [JsonPropertyName("clan_entry")] public BossFightClanRecord? ClanRecord { get; init; }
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
