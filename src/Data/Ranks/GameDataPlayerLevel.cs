/*
 * Holds three independent kinds of game-data rows: what a player level grants, season experience
 * boosts, and the animations of a match's last blow. They are filled from JSON and do not change
 * afterwards; the one computed value is the path of a boost's icon.
 */
namespace Quenvar.Lirra.Data;

/// <summary>What a player has at a level.</summary>
public sealed record GameDataPlayerLevel
{
    [JsonPropertyName("player_level")] public int PlayerLevel { get; init; }
    [JsonPropertyName("xp_required")] public long MinimumExperienceRequired { get; init; }
    [JsonPropertyName("HP")] public long HP { get; init; }
    [JsonPropertyName("max_campaign_energy")] public int MaxCampaignEnergy { get; init; }
    [JsonPropertyName("level_up_energy_gained")] public int LevelUpEnergyGain { get; init; }
}

/// <summary>An item that brings season experience faster.</summary>
public sealed record GameDataXpBoost
{
    [JsonPropertyName("xp_boost_id")] public string ID { get; init; } = "";
    [JsonPropertyName("xp_boost_sprite"), Picture] public string IconSprite { get; init; } = "";
    [JsonPropertyName("localization_name"), Text] public string LocalizationName { get; init; } = "";
    [JsonPropertyName("localization_name_small"), Text] public string LocalizationNameSmall { get; init; } = "";

    /// <summary>
    /// Puts the bare sprite name behind a fixed folder, so IconSprite must hold neither folder nor
    /// extra prefix: "a" gives "AssetBundles/UI/Common/XpBoostIcons/a".
    /// </summary>
    [Asset] public string GetIconSpritePath() => $"AssetBundles/UI/Common/XpBoostIcons/{IconSprite}";
}

/// <summary>The last blow of a match, by the card that dealt it.</summary>
public sealed record GameDataExecution
{
    /// <summary>
    /// Null when the JSON names no weapon, whereas a missing rarity becomes Common, so code that
    /// matches rows must handle a null weapon.
    /// </summary>
    [JsonPropertyName("weapon")] public WeaponType? WeaponType { get; init; }
    [JsonPropertyName("rarity")] public Rarity Rarity { get; init; } = Rarity.Common;
    [JsonPropertyName("animation_name")] public string AnimationName { get; init; } = "";
}
