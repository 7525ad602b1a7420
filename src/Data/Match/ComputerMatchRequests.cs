namespace Quenvar.Lirra.Data;

/// <summary>Registers a ladder match against the computer, before it begins.</summary>
public sealed class StartAIMatchRequest(string name, int pvpRating, int number) : GameRequest<StartAIMatchResponse>("start_ai_match")
{
    [Parameter("ai_name")] public string Name => name;
    [Parameter("ai_pvp_rating")] public int PvpRating => pvpRating;
    [Parameter("ai_number")] public int Number => number;
}

/// <summary>The room, and the opponent as the server has fitted it to the player.</summary>
public sealed class StartAIMatchResponse : ResponseData
{
    [JsonPropertyName("room_id")] public string RoomID { get; init; } = "";
    [JsonPropertyName("ai_id")] public string AIID { get; init; } = "";
    [JsonPropertyName("ai_level")] public int Level { get; init; } = 1;
    [JsonPropertyName("ai_pvp_rating")] public int PVPRating { get; init; }
    [JsonPropertyName("ai_equipments")] public PlayerEquipment[]? Equipments { get; init; }
    [JsonPropertyName("ai_equipment_skins")] public PlayerEquipmentSkin[] Skins { get; init; } = [];
}
