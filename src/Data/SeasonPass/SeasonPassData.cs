/*
 * Describes a season as configured: its dates, reward tracks, actions, products and levels, with
 * the two tiers and the rows of the level table. A season refers to other tables by id, and
 * GameData resolves those ids: GetRunningSeason picks the season by date, then GetSeasonRewards
 * and GetSeasonActions collect its rows. A player's progress is kept apart, in
 * PlayerSeasonPassProgression.
 */
namespace Quenvar.Lirra.Data;

/// <summary>What lists of prizes need to show an item of any kind.</summary>
public interface ISeasonPassUIInfo
{
    string LocalizationName { get; }
    Rarity Rarity { get; }
    string GetIconPath(bool isMale);
    string GetPreviewIconPath(bool isMale);
    string GetPreviewPopupPath(bool isMale);
}

/// <summary>The two rows of a season's rewards.</summary>
public sealed class SeasonPassTier : QVStringEnum<SeasonPassTier>
{
    public static readonly SeasonPassTier Free = new("free");
    public static readonly SeasonPassTier Premium = new("premium");

    /// <summary>
    /// The tier's value becomes part of the key: Free gives "season-pass/dialog/free-tier", and the
    /// small form adds "-small" to that. Renaming a value therefore needs new texts as well.
    /// </summary>
    [Text] public string NameLocalizationKey => $"season-pass/dialog/{Value}-tier";
    [Text] public string SmallNameLocalizationKey => $"{NameLocalizationKey}-small";

    SeasonPassTier(string value) : base(value) { }
}

/// <summary>A season: its days, its levels and what it sells.</summary>
[Notes("localization_desc")]
public sealed record SeasonPassData
{
    [JsonPropertyName("season_id")] public string SeasonID { get; init; } = "";
    [JsonPropertyName("localization_name"), Text] public string LocalizationName { get; init; } = "";
    /// <summary>
    /// GetRunningSeason counts both ends as inside the season. If two seasons overlap, the one
    /// listed first wins.
    /// </summary>
    [JsonPropertyName("season_start_date"), EventStart] public DateTime StartDate { get; init; }
    [JsonPropertyName("season_end_date"), EventEnd] public DateTime EndDate { get; init; }
    /// <summary>
    /// Can name several tracks. GetSeasonRewards merges their rows and sorts them by level, so the
    /// order of the ids here has no effect.
    /// </summary>
    [JsonPropertyName("season_reward_id"), CommaText, RowOf("season_reward")] public string[] RewardIDs { get; init; } = [];
    [JsonPropertyName("preview_items_id"), PackedJson] public SeasonPassPreview PreviewItems { get; init; } = new();
    [JsonPropertyName("emote_preview_set"), RowOf("equipment_skin_set")] public string EmotePreviewSetID { get; init; } = "";
    [JsonPropertyName("daily_season_xp_limit")] public int DailySeasonXpLimit { get; init; }
    [JsonPropertyName("unlock_premium_banner")] public string UnlockPremiumBanner { get; init; } = "";
    [JsonPropertyName("unlock_premium_extra_banner")] public string UnlockPremiumExtraBanner { get; init; } = "";
    /// <summary>
    /// GetSeasonLevelGain takes such a product id and reads from the product's payload how many
    /// levels come with it; without a payload it is 0.
    /// </summary>
    [JsonPropertyName("unlock_premium_product_id"), RowOf("game_products")] public string UnlockPremiumProductID { get; init; } = "";
    [JsonPropertyName("unlock_premium_extra_product_id"), RowOf("game_products")]
    public string UnlockPremiumExtraProductID { get; init; } = "";
    /// <summary>
    /// Only selects the actions. GetSeasonActions shows them by their own SortOrder, not in the
    /// order of this list.
    /// </summary>
    [JsonPropertyName("season_actions"), CommaText, RowOf("season_actions")] public string[] SeasonActionIDs { get; init; } = [];
    [JsonPropertyName("season_level_max")] public int SeasonLevelMax { get; init; }
    /// <summary>
    /// The most levels one purchase gives; GetTotalAdditionalLevel cuts it at the maximum. With a
    /// maximum of 50 and an amount of 5, a player at level 48 gets 2 and one at level 50 gets 0.
    /// </summary>
    [JsonPropertyName("additional_level_amount")] public int AdditionalLevelAmount { get; init; }
    [JsonPropertyName("hard_currency_per_additional_level")] public int HardCurrencyPerAdditionalLevel { get; init; }
    [JsonPropertyName("is_active"), TrueByDefault] public bool IsActive { get; init; }
    [JsonPropertyName("shop_title_color")] public string ShopTitleColor { get; init; } = "";
    [JsonPropertyName("shop_banner"), PackedJson] public IReadOnlyDictionary<string, string> ShopBannerURLs { get; init; } = Languages.None;
}

/// <summary>The rewards that advertise a season, in display order.</summary>
public sealed record SeasonPassPreview
{
    [JsonPropertyName("free_reward_id")] public string[] Free { get; init; } = [];
    [JsonPropertyName("premium_reward_id")] public string[] Premium { get; init; } = [];
}

/// <summary>The season experience at which a level is reached.</summary>
public sealed record SeasonPassLevel
{
    [JsonPropertyName("season_level")] public int SeasonLevel { get; init; }
    /// <summary>
    /// PlayerSeasonPassProgression reads this for the current level and for the next, using the
    /// last level's own row once there is no next.
    /// </summary>
    [JsonPropertyName("xp_required")] public int XpRequired { get; init; }
}
