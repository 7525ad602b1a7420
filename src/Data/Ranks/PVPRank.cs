/*
 * Describes the ranked ladder as game data: ranks, the rating brackets for matching, and the
 * arenas in which fights take place. PVPScene is a typed key that ranks and arenas share, and in
 * JSON it is a plain string. The path methods join fixed folders with sprite names or scene keys,
 * so they rely on PVPScene.ToString giving the bare key.
 */
using System.Text.Json;

namespace Quenvar.Lirra.Data;

/// <summary>The key of an arena, a row of "battle_scene"; each rank fights in one.</summary>
[JsonConverter(typeof(Converter))]
public readonly record struct PVPScene(string Key)
{
    /// <summary>
    /// Replaces the record's generated text, "PVPScene { Key = x }", because the asset paths and
    /// the converter need the bare key. A default value, as in a rank whose JSON has no scene, has
    /// a null Key despite its declared type, and gives empty text here.
    /// </summary>
    public override string ToString() => Key ?? "";

    /// <summary>
    /// Reads and writes the key as a JSON string; without it the struct would be an object with a
    /// Key property.
    /// </summary>
    sealed class Converter : JsonConverter<PVPScene>
    {
        /// <summary>
        /// A JSON null gives a scene with a null Key, which ToString covers. A token that is
        /// neither a string nor null, such as a number, makes GetString throw.
        /// </summary>
        public override PVPScene Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => new(reader.GetString()!);
        /// <summary>
        /// Goes through ToString, so a null Key is written as an empty string and not as null.
        /// </summary>
        public override void Write(Utf8JsonWriter writer, PVPScene value, JsonSerializerOptions options) =>
            writer.WriteStringValue($"{value}");
    }
}

/// <summary>A rank: its requirements, its rewards and its arena.</summary>
public sealed record PVPRank
{
    [JsonPropertyName("pvp_rank")] public int Rank { get; init; }
    [JsonPropertyName("pvp_rank_name"), Text] public string RankName { get; init; } = "";
    [JsonPropertyName("player_level_require")] public int PlayerLevelRequire { get; init; }
    /// <summary>
    /// Separate from PVPRatingDemotion, so the data can leave a margin between gaining and losing a
    /// rank. With 1000 here and 900 there, a holder who falls to 950 stays, while a player who
    /// climbs to 950 does not yet qualify.
    /// </summary>
    [JsonPropertyName("pvp_rating_require")] public int PVPRatingRequire { get; init; }

    /// <summary>The rating below which a holder loses the rank.</summary>
    [JsonPropertyName("pvp_rating_demotion")] public int PVPRatingDemotion { get; init; }
    [JsonPropertyName("pvp_rank_sprite"), Picture] public string PVPRankSpriteName { get; init; } = "";
    [JsonPropertyName("pvp_rank_flag_sprite"), Picture] public string PVPRankFlagSpriteName { get; init; } = "";
    [JsonPropertyName("pvp_rank_tab_sprite"), Picture] public string PVPRankTabSpriteName { get; init; } = "";
    [JsonPropertyName("soft_currency_win_reward")] public int SoftCurrencyWinReward { get; init; }
    [JsonPropertyName("daily_card_donation_limit")] public int DailyCardDonationLimit { get; init; }
    [JsonPropertyName("common_card_request_limit")] public int CommonCardRequestLimit { get; init; }
    [JsonPropertyName("uncommon_card_request_limit")] public int UncommonCardRequestLimit { get; init; }
    [JsonPropertyName("rare_card_request_limit")] public int RareCardRequestLimit { get; init; }
    /// <summary>
    /// Equality of scenes compares the key's text exactly, including case, so it must be spelled as
    /// in the BattleScene row.
    /// </summary>
    [JsonPropertyName("scene"), RowOf("battle_scene")] public PVPScene Scene { get; init; }
    [JsonPropertyName("scene_icon_sprite"), Picture] public string SceneIconSpriteName { get; init; } = "";
    [JsonPropertyName("scene_current_sprite"), Picture] public string SceneCurrentSpriteName { get; init; } = "";
    [JsonPropertyName("scene_info_sprite"), Picture] public string SceneInfoSpriteName { get; init; } = "";

    /// <summary>The film about the rank's arena, for those who reach it.</summary>
    [JsonPropertyName("rank_up_cutscene")] public CutsceneIDs? RankUpCutscene { get; init; }

    /// <summary>
    /// Players who win at least this share of their fights meet computers with <see cref="AIChance"/>,
    /// others with <see cref="LowWinAIChance"/>.
    /// </summary>
    [JsonPropertyName("mean_win_rate")] public float MeanWinRate { get; init; }
    [JsonPropertyName("ai_chance")] public float AIChance { get; init; }
    [JsonPropertyName("low_win_ai_chance")] public float LowWinAIChance { get; init; }
    [JsonPropertyName("rank_info_background")] public string RankInfoBackgroundSpriteName { get; init; } = "";

    /// <summary>How well the computer fights for a player of this rank.</summary>
    [JsonPropertyName("ai_difficulty"), RowOf("ai_config")] public string AIDifficulty { get; init; } = "";
    /// <summary>
    /// Also an arena key, but it is held apart from Scene and may differ from it. It supplies the
    /// name in the aura's path.
    /// </summary>
    [JsonPropertyName("pvp_rank_effect"), RowOf("battle_scene")] public PVPScene RankEffect { get; init; }

    [Asset] public string GetRankSpritePath() => $"AssetBundles/UI/Common/RankIcons/{PVPRankSpriteName}";
    /// <summary>
    /// Appends "disable" directly to the normal path, with no separator: a sprite "r1" gives
    /// "RankIcons/r1disable". The greyed picture must therefore be named after the normal one.
    /// </summary>
    [Asset] public string GetRankDisableSpritePath() => $"{GetRankSpritePath()}disable";
    /// <summary>
    /// Named after the RankEffect key and not after a sprite name: the key "x" gives
    /// "RankIcons/xAura". Renaming an arena key thus affects this picture too.
    /// </summary>
    [Asset] public string GetIconRankAuraSpritePath() => $"AssetBundles/UI/Common/RankIcons/{RankEffect}Aura";
    [Asset] public string GetRankFlagSpritePath() => $"AssetBundles/UI/Common/RankIcons/{PVPRankFlagSpriteName}";
    [Asset] public string GetRankTabSpritePath() => $"AssetBundles/UI/Common/RankIcons/{PVPRankTabSpriteName}";
    /// <summary>
    /// Looks in RankIcons, whereas the other two scene pictures below come from RankInfo.
    /// </summary>
    [Asset(AssetKind.Rendered)] public string GetSceneInfoSpritePath() => $"AssetBundles/UI/Common/RankIcons/{SceneInfoSpriteName}";
    [Asset(AssetKind.Rendered)] public string GetSceneIconSpritePath() => $"AssetBundles/UI/Common/RankInfo/{SceneIconSpriteName}";
    [Asset(AssetKind.Rendered)] public string GetSceneCurrentSpritePath() => $"AssetBundles/UI/Common/RankInfo/{SceneCurrentSpriteName}";
    [Asset(AssetKind.Rendered)]
    public string GetRankInfoBackgroundSpritePath() => $"AssetBundles/UI/Backgrounds/RankInfo/{RankInfoBackgroundSpriteName}";
}

/// <summary>Players whose rating begins here are matched with each other first.</summary>
public sealed record PVPBracketData
{
    [JsonPropertyName("pvp_bracket")] public int PVPBracket { get; init; }
    [JsonPropertyName("pvp_rating_require")] public long PVPRatingRequired { get; init; }
    [JsonPropertyName("buffer_rating_require")] public long BufferRatingRequired { get; init; }
}

/// <summary>An arena's texts and pictures for the introduction of a fight.</summary>
[Notes("mood", "sound", "menu", "look")]
public sealed record BattleScene
{
    /// <summary>
    /// The key by which ranks refer to this arena. It also names both introduction pictures, so a
    /// new arena needs files that match it.
    /// </summary>
    [JsonPropertyName("scene")] public PVPScene Scene { get; init; }
    [JsonPropertyName("scene_name"), Text] public string SceneName { get; init; } = "";
    [JsonPropertyName("scene_year"), Text] public string SceneYear { get; init; } = "";
    [JsonPropertyName("scene_story"), Text] public string SceneStory { get; init; } = "";

    [Asset(AssetKind.Rendered)] public string GetIntroductionBackgroundPath() => $"AssetBundles/UI/BattleIntroduction/Background/{Scene}";
    /// <summary>
    /// Here the key follows the prefix "IconRank", while the background uses the key alone: "x"
    /// gives "Icon/IconRankx" and "Background/x".
    /// </summary>
    [Asset] public string GetIntroductionIconPath() => $"AssetBundles/UI/BattleIntroduction/Icon/IconRank{Scene}";
}
