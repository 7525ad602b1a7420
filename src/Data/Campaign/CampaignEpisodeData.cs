/*
 * Describes the episodes of the campaign and the branches that leave their main lines, as lists of
 * ids. EpisodeNodeData.CreateAll resolves these ids and links the chapters into a map, so the
 * order of the lists here decides which chapter leads to which.
 */
namespace Quenvar.Lirra.Data;

/// <summary>An episode of the campaign: a map of chapters.</summary>
public sealed record CampaignEpisodeData
{
    [JsonPropertyName("episode_id")] public string EpisodeID { get; init; } = "";
    /// <summary>
    /// Not sufficient alone: EpisodeNodeData.IsLocked also wants the main line of the previous
    /// episode cleared.
    /// </summary>
    [JsonPropertyName("level_required")] public int LevelRequired { get; init; }
    [JsonPropertyName("localization_name"), Text] public string LocalizationName { get; init; } = "";
    [JsonPropertyName("localization_desc"), Text] public string LocalizationDesc { get; init; } = "";
    [JsonPropertyName("bg_id"), RowOf("bg_image")] public string BackgroundID { get; init; } = "";
    [JsonPropertyName("episode_banner")] public string EpisodeBanner { get; init; } = "";
    [JsonPropertyName("recommended_power")] public int RecommendedPower { get; init; }
    [JsonPropertyName("scene"), RowOf("battle_scene")] public PVPScene Scene { get; init; }
    [JsonPropertyName("cutscene")] public CutsceneIDs? Cutscene { get; init; }
    /// <summary>
    /// Each chapter becomes the predecessor of the next one, so reordering the ids changes what a
    /// player must win first. Ids without a chapter row are skipped, and their neighbours are
    /// linked directly.
    /// </summary>
    [JsonPropertyName("episode_levels"), CommaText, RowOf("campaign_mode_chapter")] public string[] ChapterIDs { get; init; } = [];
    [JsonPropertyName("branch_ids"), CommaText, RowOf("campaign_mode_branch")] public string[] BranchIDs { get; init; } = [];
    [JsonPropertyName("map_sprite"), Picture] public string MapSprite { get; init; } = "";
    [JsonPropertyName("episode_icon"), Picture] public string EpisodeIcon { get; init; } = "";

    [Asset(AssetKind.Rendered)] public string GetEpisodeBannerPath() => $"AssetBundles/UI/EpisodeBanners/{EpisodeBanner}";
    /// <summary>
    /// Adds a suffix to the normal path, so a banner "Forest" also needs a picture named
    /// "ForestDisable".
    /// </summary>
    [Asset(AssetKind.Rendered)] public string GetDisableEpisodeBannerPath() => $"{GetEpisodeBannerPath()}Disable";
    [Asset] public string GetMapSpritePath() => $"AssetBundles/UI/Campaign/Map/{MapSprite}";
    [Asset] public string GetEpisodeIconSpritePath() => $"AssetBundles/UI/Campaign/EpisodeIcon/{EpisodeIcon}";
}

/// <summary>A chain of optional chapters that leaves the main line at a chapter.</summary>
public sealed record CampaignChapterBranchData
{
    [JsonPropertyName("branch_id")] public string BranchID { get; init; } = "";
    /// <summary>
    /// Must be on the main line of the episode that lists the branch; otherwise CreateAll leaves
    /// the whole branch out.
    /// </summary>
    [JsonPropertyName("branching_from"), RowOf("campaign_mode_chapter")] public string BranchingFrom { get; init; } = "";
    /// <summary>
    /// In the order of play; the first one has the BranchingFrom chapter as its predecessor and can
    /// be played once that is won.
    /// </summary>
    [JsonPropertyName("chapter_ids"), CommaText, RowOf("campaign_mode_chapter")] public string[] ChapterIDs { get; init; } = [];
}
