namespace Quenvar.Lirra.Data;

/// <summary>Stores the equipment and the deck of one preset.</summary>
public sealed class UploadPresetRequest(int presetID, string[] cardIDs, string[] equipmentIDs)
    : GameRequest<UploadPresetResult>("upload_preset")
{
    [Parameter("preset_id")] public int PresetID => presetID;
    [Parameter("card_ids")] public string[] CardIDs => cardIDs;
    [Parameter("equipment_ids")] public string[] EquipmentIDs => equipmentIDs;
}

/// <summary>The uploaded preset as the server keeps it; others are left out.</summary>
public sealed class UploadPresetResult : PlayerResponse
{
    [JsonPropertyName("preset")] public Dictionary<int, EquipmentPresetElement[]> EquipmentPresets { get; init; } = [];
    [JsonPropertyName("card_presets")] public Dictionary<int, CardPresetElement[]> CardPresets { get; init; } = [];

    public override void Apply(PlayerData player, GameData data)
    {
        foreach (var (id, deck) in CardPresets)
            player.CardPresets[id] = deck;
        foreach (var (id, equipment) in EquipmentPresets)
            player.EquipmentPresets[id] = equipment;
        base.Apply(player, data);
    }
}

/// <summary>Sets the preset that the player fights with.</summary>
public sealed class MarkActivePresetRequest(int presetID) : GameRequest<NoData>("mark_active_preset"), IPlayerChange
{
    [Parameter("preset_id")] public int PresetID => presetID;

    public void Apply(PlayerData player) => player.User.ActivePreset = PresetID;
}
