namespace Quenvar.Lirra.Data;

/// <summary>The choices of a character's appearance.</summary>
public sealed class CharacterCustomizationSlot : QVStringEnum<CharacterCustomizationSlot>
{
    public static readonly CharacterCustomizationSlot Gender = new("preset_slot_gender");
    public static readonly CharacterCustomizationSlot FacePreset = new("preset_slot_face");
    public static readonly CharacterCustomizationSlot HairColor = new("preset_slot_haircolor");
    public static readonly CharacterCustomizationSlot EyeColor = new("preset_slot_eyecolor");
    public static readonly CharacterCustomizationSlot SkinColor = new("preset_slot_skincolor");

    CharacterCustomizationSlot(string value) : base(value) { }
}

/// <summary>One option of such a choice.</summary>
[Notes("localization_name")]
public sealed record GameDataCharacterCustomization
{
    [JsonPropertyName("preset_id")] public string PresetID { get; init; } = "";
    [JsonPropertyName("preset_slot")] public CharacterCustomizationSlot? PresetSlot { get; init; }
    [JsonPropertyName("preset_asset_name"), Picture] public string PresetAssetName { get; init; } = "";
    [JsonPropertyName("preset_sprite"), Picture] public string PresetSpritePath { get; init; } = "";
    [JsonPropertyName("preset_gender")] public string PresetGender { get; init; } = "";
    [JsonPropertyName("preset_color")] public string PresetColor { get; init; } = "";

    [JsonIgnore] public bool IsForMale => PresetGender == "m";
    [JsonIgnore] public bool IsForFemale => PresetGender == "f";

    [Asset(AssetKind.Rendered)]
    public string GetSpritePath() => $"AssetBundles/CharacterCustomization/CharacterCustomization/{PresetSpritePath}";
}

/// <summary>The texts that stand for a character's gender.</summary>
public static class Gender
{
    public const string Male = "ch_gender_m";
    public const string Female = "ch_gender_f";
    public const string Minion = "minion";
}

/// <summary>The faces that characters begin with.</summary>
public static class Face
{
    public const string Male = "ch_face_m_01";
    public const string Female = "ch_face_f_01";
}
