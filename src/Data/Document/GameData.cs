namespace Quenvar.Lirra.Data;

/// <summary>The whole of the game's tables, as the server sends them. Read-only, but for the live configuration.</summary>
public sealed partial class GameData
{
    [JsonPropertyName("cards")] public GameDataCard[] Cards { get; init; } = [];
    [JsonPropertyName("cards_configuration")] public CardActionsConfig[] CardActionsConfigs { get; init; } = [];
    [JsonPropertyName("equipment_armor")] public GameDataEquipmentArmor[] EquipmentArmors { get; init; } = [];
    [JsonPropertyName("equipment_weapon")] public GameDataEquipmentWeapon[] EquipmentWeapons { get; init; } = [];
    [JsonPropertyName("equipment_level")] public GameDataEquipmentLevel[] EquipmentLevels { get; init; } = [];
    [JsonPropertyName("equipment_perks")] public GameDataEquipmentPerk[] EquipmentPerks { get; init; } = [];
    [JsonPropertyName("ai_perks")] public GameDataAIPerk[] AIPerks { get; init; } = [];
    [JsonPropertyName("ai_movesets")] public GameDataMoveset[] AIMovesets { get; init; } = [];
    [JsonPropertyName("game_config")] public GameConfig GameConfig { get; init; } = new();
    [JsonPropertyName("game_config_liveops")] public GameConfigLive GameConfigLive { get; set; } = new();
    [JsonPropertyName("card_shuffling")] public DeckRarityChance[] DeckRarityChances { get; init; } = [];
}
