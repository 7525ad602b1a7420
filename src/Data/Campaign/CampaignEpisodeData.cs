namespace Quenvar.Lirra.Data;

/// <summary>An episode of the campaign: a map of chapters.</summary>
public sealed record CampaignEpisodeData
{
    [JsonPropertyName("episode_id")] public string EpisodeID { get; init; } = "";
    [JsonPropertyName("level_required")] public int LevelRequired { get; init; }
    [JsonPropertyName("localization_name")] public string LocalizationName { get; init; } = "";
    [JsonPropertyName("localization_desc")] public string LocalizationDesc { get; init; } = "";
    [JsonPropertyName("bg_id")] public string BackgroundID { get; init; } = "";
    [JsonPropertyName("episode_banner")] public string EpisodeBanner { get; init; } = "";
    [JsonPropertyName("recommended_power")] public int RecommendedPower { get; init; }
    [JsonPropertyName("scene")] public PVPScene Scene { get; init; }
    [JsonPropertyName("cutscene")] public CutsceneIDs? Cutscene { get; init; }
    [JsonPropertyName("episode_levels"), CommaText] public string[] ChapterIDs { get; init; } = [];
    [JsonPropertyName("branch_ids"), CommaText] public string[] BranchIDs { get; init; } = [];
    [JsonPropertyName("map_sprite")] public string MapSprite { get; init; } = "";
    [JsonPropertyName("episode_icon")] public string EpisodeIcon { get; init; } = "";

    public string GetEpisodeBannerPath() => $"AssetBundles/UI/EpisodeBanners/{EpisodeBanner}";
    public string GetDisableEpisodeBannerPath() => $"{GetEpisodeBannerPath()}Disable";
    public string GetMapSpritePath() => $"AssetBundles/UI/Campaign/Map/{MapSprite}";
    public string GetEpisodeIconSpritePath() => $"AssetBundles/UI/Campaign/EpisodeIcon/{EpisodeIcon}";
}

/// <summary>A chain of optional chapters that leaves the main line at a chapter.</summary>
public sealed record CampaignChapterBranchData
{
    [JsonPropertyName("branch_id")] public string BranchID { get; init; } = "";
    [JsonPropertyName("branching_from")] public string BranchingFrom { get; init; } = "";
    [JsonPropertyName("chapter_ids"), CommaText] public string[] ChapterIDs { get; init; } = [];
}
