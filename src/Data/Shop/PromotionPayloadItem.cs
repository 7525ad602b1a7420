/*
 * Describes the contents and the looks of a promotion, which GameProduct.GetPromotion parses from
 * the product's payload. The id lists and the cards go through GetItems, which turns them into
 * RewardData; GetRewards adds four currencies behind them and drops whatever has no positive
 * amount. The record knows nothing of the player, so the caller has to say whether this is a first
 * purchase. The images, colours and text keys take no part in the rewards.
 */
namespace Quenvar.Lirra.Data;

/// <summary>What a promoted product holds and how it looks: the text in <see cref="GameProduct.Payload"/>.</summary>
public sealed record PromotionPayloadItem
{
    [JsonPropertyName("background_image_url")]
    public IReadOnlyDictionary<string, string> BackgroundImageURLs { get; init; } = Languages.None;
    [JsonPropertyName("title_color")] public string TitleColor { get; init; } = "";

    /// <summary>
    /// An id stands here once for each copy: "a", "a", "b" becomes two of a and one of b. The other
    /// id lists are counted in the same way, while Cards writes its amounts out.
    /// </summary>
    [JsonPropertyName("emote")] public string[] Emotes { get; init; } = [];
    [JsonPropertyName("bg_image")] public string[] Backgrounds { get; init; } = [];
    [JsonPropertyName("intro_banner")] public string[] IntroBanners { get; init; } = [];
    [JsonPropertyName("skin")] public string[] Skins { get; init; } = [];
    [JsonPropertyName("full_body_skin_set")] public string[] FullBodySkins { get; init; } = [];

    /// <summary>How many copies of each card.</summary>
    [JsonPropertyName("cards")] public IReadOnlyDictionary<string, int> Cards { get; init; } = new Dictionary<string, int>();
    [JsonPropertyName("equipment")] public string[] Equipment { get; init; } = [];
    [JsonPropertyName("lootboxes")] public string[] Lootboxes { get; init; } = [];
    /// <summary>
    /// Null, as when the payload leaves it out, counts as zero in GetRewards, which then lists no
    /// such reward. The other currencies follow the same rule.
    /// </summary>
    [JsonPropertyName("soft_currency")] public int? SoftCurrency { get; init; }
    [JsonPropertyName("hard_currency")] public int? HardCurrency { get; init; }
    [JsonPropertyName("overcharge_currency")] public int? OverchargeCurrency { get; init; }
    [JsonPropertyName("campaign_energy")] public int? CampaignEnergy { get; init; }

    /// <summary>Hard currency on top of the first purchase.</summary>
    [JsonPropertyName("first_time_extra")] public int? FirstTimeExtra { get; init; }
    /// <summary>
    /// GetItems and GetRewards do not look at this id, so code that needs it must read it here.
    /// </summary>
    [JsonPropertyName("reward_id")] public string RewardID { get; init; } = "";

    /// <summary>Not empty when the product is a subscription.</summary>
    [JsonPropertyName("subscription_id")] public string SubscriptionID { get; init; } = "";
    [JsonPropertyName("popup_image_url")] public string PopupImageUrl { get; init; } = "";
    [JsonPropertyName("is_highlight")] public bool IsHighlighted { get; init; }
    [JsonPropertyName("bonus_hc_image")] public string BonusHardCurrencyImage { get; init; } = "";
    [JsonPropertyName("description"), Text] public string DescriptionLocalizationKey { get; init; } = "";
    [JsonPropertyName("deal_text_key"), Text] public string DealTypeLocalizationKey { get; init; } = "";
    [JsonPropertyName("title_text_key"), Text] public string TitleLocalizationKey { get; init; } = "";
    [JsonPropertyName("subtitle_text_key"), Text] public string SubtitleLocalizationKey { get; init; } = "";
    [JsonPropertyName("banner_text_key"), Text] public string BannerLocalizationKey { get; init; } = "";
    [JsonPropertyName("mainmenu_image_url"), PackedJson]
    public IReadOnlyDictionary<string, string> MainMenuBannerImageURL { get; init; } = Languages.None;
    [JsonPropertyName("is_mainmenu_banner")] public bool IsMainMenuBanner { get; init; }

    /// <summary>
    /// Relies on the empty default: a payload without a subscription id leaves the text empty and
    /// is no subscription.
    /// </summary>
    public bool IsSubscriptionPackage() => SubscriptionID != "";
    /// <summary>
    /// Puts the image name behind a fixed folder. An empty name still gives a path, that of the
    /// bare folder, so test BonusHardCurrencyImage first.
    /// </summary>
    public string GetBonusHardCurrencyPath() => $"AssetBundles/UI/Common/CurrencyIcons/{BonusHardCurrencyImage}";

    /// <summary>The items, each id once with its amount.</summary>
    public IEnumerable<RewardData> GetItems() =>
    [
        .. Cards.Select(card => new RewardData(RewardType.Card, card.Key, card.Value)),
        .. Count(RewardType.Emote, Emotes), .. Count(RewardType.BackgroundImage, Backgrounds),
        .. Count(RewardType.IntroBanner, IntroBanners), .. Count(RewardType.Skin, Skins), .. Count(RewardType.Equipment, Equipment),
        .. Count(RewardType.LootBox, Lootboxes), .. Count(RewardType.FullBodySkinSet, FullBodySkins),
    ];

    /// <summary>The items, then the currencies above zero.</summary>
    public IEnumerable<RewardData> GetRewards(bool isFirstTime) => GetItems().Concat(
    [
        RewardData.Of(CurrencyID.HardCurrency, GetHardCurrency(isFirstTime)),
        RewardData.Of(CurrencyID.OverchargeCurrency, OverchargeCurrency ?? 0),
        RewardData.Of(CurrencyID.SoftCurrency, SoftCurrency ?? 0), RewardData.Of(CurrencyID.CampaignEnergy, CampaignEnergy ?? 0),
    ]).Where(reward => reward.Amount > 0);

    /// <summary>
    /// With 100 hard currency and an extra of 20, a first purchase gives 120 and a later one 100. A
    /// missing part counts as zero, so a product may hold the extra alone.
    /// </summary>
    public long GetHardCurrency(bool isFirstTime) => (HardCurrency ?? 0) + (isFirstTime ? FirstTimeExtra ?? 0 : 0);

    /// <summary>
    /// Merges repeated ids, so that a reward shows up once with its amount instead of once per
    /// copy. Ids are compared exactly, including upper and lower case. An empty list gives no
    /// rewards.
    /// </summary>
    static IEnumerable<RewardData> Count(RewardType type, string[] ids) =>
        ids.CountBy(id => id).Select(same => new RewardData(type, same.Key, same.Value));
}
