namespace Quenvar.Lirra.Data;

/// <summary>Shows a cosmetic item to others. If only one of its kind can be active, it replaces that one.</summary>
public sealed class ActivateCosmeticRequest(string cosmeticID, int? slotID = null)
    : GameRequest<NoData>("set_cosmetic_item_active"), IPlayerChange
{
    [Parameter("item_id")] public string CosmeticID => cosmeticID;

    /// <summary>For emoticons alone.</summary>
    [Parameter("slot_id")] public int? SlotID => slotID;

    public void Apply(PlayerData player) => player.Activate(CosmeticID, SlotID);
}

public sealed class DeactivateCosmeticRequest(string cosmeticID) : GameRequest<NoData>("set_cosmetic_item_inactive"), IPlayerChange
{
    [Parameter("item_id")] public string CosmeticID => cosmeticID;

    public void Apply(PlayerData player) => player.Deactivate(CosmeticID);
}

public sealed class MarkCosmeticItemsSeenRequest(string[] cosmeticIDs) : GameRequest<NoData>("mark_cosmetic_items_seen")
{
    [Parameter("item_ids")] public string[] CosmeticIDs => cosmeticIDs;
}

public sealed class PurchaseEmoteRequest(string emoteID) : GameRequest<PurchaseEmoteModel>("purchase_emote")
{
    [Parameter("emote_id")] public string EmoteID => emoteID;
}

public sealed class PurchaseEmoteModel : PlayerResponse
{
    [JsonPropertyName("emote")] public PlayerEmote? Emote { get; init; }
    [JsonPropertyName("User")] public override LirraUser? User { get; set; }

    public override void Apply(PlayerData player, GameData data)
    {
        if (Emote == null)
            return;
        Emote.UpdateAdditionalRewardData(player, data);
        player.Emotes.Put(Emote);
        player.RaiseCosmeticDataChanged();
        base.Apply(player, data);
    }
}

/// <summary>Stores the skins that are worn with a weapon type.</summary>
public sealed class ChangeEquipmentSkinRequest(string presetType, string[]? skinIDs, string? fullBodySkinSetID)
    : GameRequest<ChangeEquipmentSkinResponse>("upload_equipment_skin_preset")
{
    [Parameter("equipment_skin_preset_type")] public string PresetType => presetType;
    [Parameter("equipment_skin_ids")] public string[]? SkinIDs => skinIDs is [] ? null : skinIDs;
    [Parameter("full_body_skin_set_id")] public string? FullBodySkinSetID => fullBodySkinSetID;
}

/// <summary>Both maps always name the weapon type, with [] and "" for none.</summary>
public sealed class ChangeEquipmentSkinResponse : PlayerResponse
{
    [JsonPropertyName("equipment_skin_preset")] public Dictionary<string, string[]> SkinPreset { get; init; } = [];
    [JsonPropertyName("full_body_skin_set_preset")] public Dictionary<string, string> FullBodySkinPreset { get; init; } = [];

    public override void Apply(PlayerData player, GameData data)
    {
        foreach (var (weapon, skins) in SkinPreset)
            player.SkinPresets[weapon] = skins;
        foreach (var (weapon, set) in FullBodySkinPreset)
            player.FullBodySkinPresets[weapon] = set;
    }
}

/// <summary>Creates the character, or changes its appearance.</summary>
public sealed class ChangeAppearanceRequest(string name, string gender, string facePreset, string hairColor, string skinColor,
    string eyeColor)
    : GameRequest<PlayerResponse>("change_character_appearance")
{
    [Parameter("name")] public string Name => name;
    [Parameter("gender")] public string Gender => gender;
    [Parameter("face_preset")] public string FacePreset => facePreset;
    [Parameter("hair_color")] public string HairColor => hairColor;
    [Parameter("skin_color")] public string SkinColor => skinColor;
    [Parameter("eye_color")] public string EyeColor => eyeColor;
}
