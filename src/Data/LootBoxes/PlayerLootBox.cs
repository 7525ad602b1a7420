namespace Quenvar.Lirra.Data;

/// <summary>An unopened box of a player, with the player's level and rank when it was received.</summary>
public sealed class PlayerLootBox : PlayerRecord, IRewardable
{
    [JsonPropertyName("loot_box_database_id")] public string LootBoxDatabaseID { get; set; } = "";
    [JsonPropertyName("loot_box_id")] public string LootBoxGameDataID { get; set; } = "";
    [JsonPropertyName("player_level")] public int PlayerLevel { get; set; }
    [JsonPropertyName("pvp_rank")] public int PVPRank { get; set; }

    protected internal override string Key => LootBoxDatabaseID;
    public RewardType GetRewardType() => RewardType.LootBox;
    public string GetItemGameDataID() => LootBoxGameDataID;
    public string? GetItemDatabaseID() => LootBoxDatabaseID;
    public void UpdateAdditionalRewardData(PlayerData player, GameData data) { }
}

/// <summary>The rewards that can be claimed again after some time.</summary>
public sealed class DailyRewardType : QVStringEnum<DailyRewardType>
{
    public static readonly DailyRewardType LootBox = new("daily_lootbox");

    DailyRewardType(string value) : base(value) { }

    public TimeSpan GetCooldownTime(GameData data) => TimeSpan.FromHours(data.GameConfig.FreeLootBoxCooldown);
}

/// <summary>When the player last claimed a daily reward.</summary>
public sealed class PlayerDailyReward : PlayerRecord
{
    [JsonPropertyName("player_id")] public string PlayerID { get; set; } = "";
    [JsonPropertyName("reward_id")] public string RewardID { get; set; } = "";
    [JsonPropertyName("claimed_timestamp")] public DateTime ClaimedTimestamp { get; set; }
    [JsonPropertyName("reward_order")] public int RewardOrder { get; set; }

    protected internal override string Key => RewardID;
}
