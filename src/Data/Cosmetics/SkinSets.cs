namespace Quenvar.Lirra.Data;

/// <summary>Skins that belong together: one for each piece of armour, one for each weapon type.</summary>
public record GameDataEquipmentSkinSet
{
    [JsonPropertyName("id")] public string ID { get; init; } = "";
    [JsonPropertyName("localization_name"), Text] public string LocalizationName { get; init; } = "";
    [JsonPropertyName("equipment_slot1"), RowOf("equipment_skin_armor equipment_full_body_skin")]
    public string EquipmentSlot1 { get; init; } = "";
    [JsonPropertyName("equipment_slot2"), RowOf("equipment_skin_armor equipment_full_body_skin")]
    public string EquipmentSlot2 { get; init; } = "";
    [JsonPropertyName("equipment_slot3"), RowOf("equipment_skin_armor equipment_full_body_skin")]
    public string EquipmentSlot3 { get; init; } = "";
    [JsonPropertyName("equipment_slot4"), RowOf("equipment_skin_armor equipment_full_body_skin")]
    public string EquipmentSlot4 { get; init; } = "";
    [JsonPropertyName("equipment_slot5"), RowOf("equipment_skin_armor equipment_full_body_skin")]
    public string EquipmentSlot5 { get; init; } = "";
    [JsonPropertyName("equipment_slot6_ls"), RowOf("equipment_skin_weapon")] public string EquipmentSlotLongSword { get; init; } = "";
    [JsonPropertyName("equipment_slot6_ss"), RowOf("equipment_skin_weapon")] public string EquipmentSlotSwordAndShield { get; init; } = "";
    [JsonPropertyName("equipment_slot6_gw"), RowOf("equipment_skin_weapon")] public string EquipmentSlotGreatWeapon { get; init; } = "";
    [JsonPropertyName("skin_reward_banner")] public string RewardBanner { get; init; } = "";

    /// <summary>The ids of the armour skins, from head to foot.</summary>
    [JsonIgnore] public IEnumerable<string> ArmorSkins =>
        new[] { EquipmentSlot1, EquipmentSlot2, EquipmentSlot3, EquipmentSlot4, EquipmentSlot5 }.Where(id => id != "");

    /// <summary>The ids of all skins: the armour, then the weapons.</summary>
    [JsonIgnore] public IEnumerable<string> Skins => ArmorSkins.Concat(WeaponType.Members!.Select(GetWeaponSkin).Where(id => id != ""));

    /// <summary>The id of the skin for a weapon type, or nothing.</summary>
    public string GetWeaponSkin(WeaponType weapon) =>
        weapon == WeaponType.LongSword ? EquipmentSlotLongSword
        : weapon == WeaponType.SwordAndShield ? EquipmentSlotSwordAndShield
        : EquipmentSlotGreatWeapon;
}

/// <summary>Skins that replace the whole body, and perhaps its gender.</summary>
public sealed record GameDataFullBodySkinSet : GameDataEquipmentSkinSet, ISeasonPassUIInfo
{
    [JsonPropertyName("fixed_gender")] public bool FixedGender { get; init; }
    [JsonPropertyName("gender")] public string Gender { get; init; } = "";
    [JsonPropertyName("image_asset"), Picture] public string ImageAsset { get; init; } = "";
    [JsonPropertyName("preview_image_asset"), Picture] public string PreviewImageAsset { get; init; } = "";
    [JsonPropertyName("localization_desc"), Text] public string LocalizationDesc { get; init; } = "";
    [JsonPropertyName("rarity")] public Rarity Rarity { get; init; } = Rarity.Common;

    /// <summary>The skins of the set, from head to foot.</summary>
    public IEnumerable<GameDataEquipment> GetPieces(GameData data) =>
        ArmorSkins.Select(data.GetGameDataFullBodySkinByID).OfType<GameDataEquipment>();

    [Asset(AssetKind.Rendered)] public string GetIconPath(bool isMale) => $"AssetBundles/UI/FullBodySkinIcons/{ImageAsset}";
    [Asset(AssetKind.Rendered)] public string GetPreviewIconPath(bool isMale) => GetIconPath(isMale);
    [Asset(AssetKind.Rendered)] public string GetPreviewPopupPath(bool isMale) => $"AssetBundles/UI/FullBodySkinIcons/{PreviewImageAsset}";
}
