/*
 * Describes one piece of equipment as read from JSON and builds the asset paths for its pictures
 * and model. The icon and preview methods share one private helper, which chooses folder and file
 * name from the slot and the gender. The model path is built on its own, from the set name and the
 * asset names. Every path is computed anew from init-only properties, so the methods can be called
 * in any order.
 */
namespace Quenvar.Lirra.Data;

/// <summary>Where a piece of equipment is worn.</summary>
[JsonConverter(typeof(JsonStringEnumConverter<EquipmentSlotType>))]
public enum EquipmentSlotType { Helmet = 1, WaistArmor, ArmArmor, HipArmor, FootArmor, Weapon }

/// <summary>What armour is made of; it decides how a hit sounds.</summary>
[JsonConverter(typeof(JsonStringEnumConverter<EquipmentMaterial>))]
public enum EquipmentMaterial { Metal, Leather, Bone, Tech }

/// <summary>A piece of armour, a weapon, or a skin that only changes the look of one.</summary>
[Notes("cloth", "accent")]
public record GameDataEquipment : ISeasonPassUIInfo
{
    [JsonPropertyName("id")] public string ID { get; init; } = "";
    [JsonPropertyName("localization_name"), Text] public string LocalizationName { get; init; } = "";
    [JsonPropertyName("localization_desc"), Text] public string LocalizationDesc { get; init; } = "";
    [JsonPropertyName("set")] public string Set { get; init; } = "";
    [JsonPropertyName("preview_set"), RowOf("equipment_skin_set")] public string PreviewSet { get; init; } = "";
    [JsonPropertyName("male_asset_sprite"), Picture] public string MaleAssetSprite { get; init; } = "";
    [JsonPropertyName("male_preview_sprite"), Picture] public string MalePreviewSprite { get; init; } = "";
    [JsonPropertyName("male_preview_popup_sprite"), Picture] public string MalePreviewPopupSprite { get; init; } = "";
    [JsonPropertyName("male_asset_name"), Picture] public string MaleAssetName { get; init; } = "";
    [JsonPropertyName("female_asset_sprite"), Picture] public string FemaleAssetSprite { get; init; } = "";
    [JsonPropertyName("female_preview_sprite"), Picture] public string FemalePreviewSprite { get; init; } = "";
    [JsonPropertyName("female_preview_popup_sprite"), Picture] public string FemalePreviewPopupSprite { get; init; } = "";
    [JsonPropertyName("female_asset_name"), Picture] public string FemaleAssetName { get; init; } = "";
    [JsonPropertyName("rarity")] public Rarity Rarity { get; init; } = Rarity.Common;
    [JsonPropertyName("slot")] public string Slot { get; init; } = "";
    /// <summary>
    /// The enum starts at 1, so a row without slot_id keeps 0, which is no named slot and counts as
    /// armour in the path methods.
    /// </summary>
    [JsonPropertyName("slot_id")] public EquipmentSlotType SlotID { get; init; }
    [JsonPropertyName("material")] public EquipmentMaterial Material { get; init; }
    [JsonPropertyName("type")] public string Type { get; init; } = "";
    [JsonPropertyName("stat_value_multiplier"), DecimalText] public FP StatValueMultiplierFP { get; init; }
    [JsonPropertyName("pool_id"), RowOf("perk_pool")] public string PerkPoolID { get; init; } = "";
    [JsonPropertyName("loot_box_weight")] public int LootBoxWeight { get; init; }
    [JsonPropertyName("price_soft_currency")] public long PriceSoftCurrency { get; init; }
    [JsonPropertyName("unlock_rank")] public int UnlockRank { get; init; }
    [JsonPropertyName("starting_rank"), RowOf("equipment_starting_rank")] public int StartingRank { get; init; }

    /// <summary>
    /// Decided by the slot alone, not by Type or by the derived record, so a wrong slot_id sends a
    /// weapon to the armour folders.
    /// </summary>
    [JsonIgnore] public bool IsWeapon => SlotID == EquipmentSlotType.Weapon;

    /// <summary>
    /// The suffix goes on after the whole path is built: a weapon with the sprite "axe" gives
    /// "AssetBundles/UI/EquipmentIcons/Weapon/axe", and "axe_big" at the end when large.
    /// </summary>
    [Asset(AssetKind.Rendered)] public string GetItemSpritePath(bool isMale, bool isLarge = false) =>
        SpritePath(isMale, MaleAssetSprite, FemaleAssetSprite) + (isLarge ? "_big" : "");

    [Asset(AssetKind.Rendered)] public string GetIconPath(bool isMale) => GetItemSpritePath(isMale);
    [Asset(AssetKind.Rendered)] public string GetPreviewIconPath(bool isMale) => SpritePath(isMale, MalePreviewSprite, FemalePreviewSprite);
    [Asset(AssetKind.Rendered)]
    public string GetPreviewPopupPath(bool isMale) => SpritePath(isMale, MalePreviewPopupSprite, FemalePreviewPopupSprite);

    /// <summary>
    /// A weapon looks the same for both genders and takes the male name, so the female sprite names
    /// matter only for armour. Armour with the male name "helm" ends in "Male/helm".
    /// </summary>
    string SpritePath(bool isMale, string maleName, string femaleName) => "AssetBundles/UI/EquipmentIcons/"
        + (IsWeapon ? $"Weapon/{maleName}" : isMale ? $"Male/{maleName}" : $"Female/{femaleName}");

    /// <summary>The model for a character's gender: "ch_gender_m", "ch_gender_f" or "minion".</summary>
    [Asset(AssetKind.Model)] public string GetFullPathAsset(string gender)
    {
        // Only the gender is lower-cased; Set keeps its case, so "ch_gender_m" with the set "Iron"
        // gives "ch_gender_m_Iron" for both folder levels.
        var body = $"{gender.ToLowerInvariant()}_{Set}";
        // The comparison is exact, and everything but "ch_gender_m", "minion" included, takes the
        // female asset name. Unlike the icons, a weapon's model name also depends on the gender.
        return (IsWeapon ? $"AssetBundles/Weapon/{Set}/" : $"AssetBundles/Characters/{body}/Prefabs_{body}/")
            + (gender == "ch_gender_m" ? MaleAssetName : FemaleAssetName);
    }
}

public sealed record GameDataEquipmentArmor : GameDataEquipment;

public sealed record GameDataEquipmentWeapon : GameDataEquipment
{
    /// <summary>
    /// Looked up from the Type text at each read and kept out of the JSON. The result can be null,
    /// so callers must allow for a piece without a weapon type.
    /// </summary>
    [JsonIgnore] public WeaponType? WeaponType => WeaponType.FromString(Type);
}
