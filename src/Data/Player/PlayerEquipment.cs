namespace Quenvar.Lirra.Data;

/// <summary>A piece of equipment that a player owns.</summary>
public sealed class PlayerEquipment : PlayerItem
{
    /// <summary>The server's id of this piece; presets refer to it.</summary>
    [JsonPropertyName("equipment_database_id")] public string EquipmentDbId { get; set; } = "";
    [JsonPropertyName("slot")] public int Slot { get; set; }
    [JsonPropertyName("game_data_id")] public string GameDataID { get; set; } = "";
    [JsonPropertyName("stats")] public int Stats { get; set; }
    [JsonPropertyName("bonus_stats")] public int BonusStats { get; set; }
    [JsonPropertyName("overcharge_stats")] public int OverchargeStats { get; set; }

    /// <summary>The value of each perk, as decimal text.</summary>
    [JsonPropertyName("perk_map")] public Dictionary<string, string> Perks
    {
        get;
        set
        {
            field = value;
            PerkFPs = value.ToDictionary(perk => perk.Key, perk => FP.Parse(perk.Value));
        }
    } = [];
    [JsonPropertyName("level")] public int Level { get; set; }
    [JsonPropertyName("xp")] public long XP { get; set; }
    [JsonPropertyName("overcharge_level")] public int OverchargeLevel { get; set; }
    [JsonPropertyName("is_locked")] public bool IsLocked { get; set; }

    /// <summary>The same values as numbers, in the order of the piece.</summary>
    [JsonIgnore] public Dictionary<string, FP> PerkFPs { get; private set; } = [];

    protected internal override string Key => EquipmentDbId;
    public override RewardType GetRewardType() => RewardType.Equipment;
    public override string GetItemGameDataID() => GameDataID;
    public override string? GetItemDatabaseID() => EquipmentDbId;

    public int GetTotalStats() => Stats + BonusStats + OverchargeStats;
    public bool HasPerk() => PerkFPs.Count > 0;
    public FP GetPerkValue(string perkID) => PerkFPs.GetValueOrDefault(perkID);

    public GameDataEquipment? GetGameData(GameData data) => data.GetGameDataEquipmentById(GameDataID);

    /// <summary>The class of a weapon; armour has none.</summary>
    public WeaponType? GetWeaponType(GameData data) => (GetGameData(data) as GameDataEquipmentWeapon)?.WeaponType;

    public GameDataEquipmentLevel? GetEquipmentLevel(GameData data) =>
        data.GetEquipmentLevelByLevelAndRarity(GetGameData(data)?.Rarity ?? Rarity.Common, Level, false);

    /// <summary>A weapon counts as new when it is the first of its class.</summary>
    public override void UpdateAdditionalRewardData(PlayerData player, GameData data) =>
        IsNewReward = GetWeaponType(data) is { } weapon && !player.HasWeapon(weapon, data);
}
