namespace Quenvar.Lirra.Data;

/// <summary>The films of the game.</summary>
public sealed class CutsceneIDs : QVStringEnum<CutsceneIDs>
{
    public static readonly CutsceneIDs IntroRivuvovu = new("IntroRivuvovu", "Intro_Rivuvovu.mp4", "IntroRivuvovu", isPlayOnce: true);
    public static readonly CutsceneIDs HorksbaneRank = new("HorksbaneRank_ref", "Intro_Horksbane.mp4", "IntroHorksbane", isPlayOnce: true);
    public static readonly CutsceneIDs ZarodezerRank = new("ZarodezerRank_ref", "Intro_Zarodezer.mp4", "IntroZarodezer", isPlayOnce: true);
    public static readonly CutsceneIDs TalonRank = new("TalonRank_ref", "Intro_Talon.mp4", "IntroTalon", isPlayOnce: true);
    public static readonly CutsceneIDs EtherealRank = new("EtherealRank_ref", "Intro_Ethereal.mp4", "IntroEthereal", isPlayOnce: true);
    public static readonly CutsceneIDs CyberRank = new("CyberRank_ref", "", "", isPlayOnce: true);
    public static readonly CutsceneIDs CorvaneIntro = new("CorvaneIntro", "Corvane_Intro0001.mp4", "");
    public static readonly CutsceneIDs CorvaneOutro = new("CorvaneOutro", "Corvane_Outro0001.mp4", "");
    public static readonly CutsceneIDs Credits = new("Credits", "Credits/Credits_TAMSEL.mp4", "");

    CutsceneIDs(string value, string videoURL, string subtitleName, bool isPlayOnce = false) : base(value)
    {
        VideoURL = videoURL;
        SubtitleName = subtitleName;
        IsPlayOnce = isPlayOnce;
    }

    /// <summary>The file below the folder of films; empty when there is none.</summary>
    public string VideoURL { get; }
    public string SubtitleName { get; }
    public bool IsPlayOnce { get; }
}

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

/// <summary>A side road that leaves the map at a chapter.</summary>
public sealed record CampaignChapterBranchData
{
    [JsonPropertyName("branch_id")] public string BranchID { get; init; } = "";
    [JsonPropertyName("branching_from")] public string BranchingFrom { get; init; } = "";
    [JsonPropertyName("chapter_ids"), CommaText] public string[] ChapterIDs { get; init; } = [];
}
