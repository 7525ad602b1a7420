namespace Quenvar.Lirra.Data;

/// <summary>A piece of equipment that a player owns.</summary>
public sealed partial class PlayerEquipment
{
    Dictionary<string, FP>? perkFPs;

    [JsonPropertyName("player_id")] public string PlayerID { get; set; } = "";

    /// <summary>The server's name of this very piece; presets refer to it.</summary>
    [JsonPropertyName("equipment_database_id")] public string EquipmentDbId { get; set; } = "";
    [JsonPropertyName("slot")] public int Slot { get; set; }
    [JsonPropertyName("game_data_id")] public string GameDataID { get; set; } = "";
    [JsonPropertyName("stats")] public int Stats { get; set; }
    [JsonPropertyName("bonus_stats")] public int BonusStats { get; set; }
    [JsonPropertyName("overcharge_stats")] public int OverchargeStats { get; set; }

    /// <summary>The value of each perk, as decimal text.</summary>
    [JsonPropertyName("perk_map")] public Dictionary<string, string> Perks { get; set; } = [];
    [JsonPropertyName("level")] public int Level { get; set; }
    [JsonPropertyName("xp")] public long XP { get; set; }
    [JsonPropertyName("is_new")] public bool IsNew { get; set; }
    [JsonPropertyName("overcharge_level")] public int OverchargeLevel { get; set; }
    [JsonPropertyName("is_locked")] public bool IsLocked { get; set; }

    /// <summary>The same values as numbers, in the order of the piece.</summary>
    [JsonIgnore] public Dictionary<string, FP> PerkFPs
    {
        get => perkFPs ??= Perks.ToDictionary(perk => perk.Key, perk => FP.Parse(perk.Value));
        set => perkFPs = value;
    }

    public int GetTotalStats() => Stats + BonusStats + OverchargeStats;
    public FP GetPerkValue(string perkID) => PerkFPs.GetValueOrDefault(perkID);
}
