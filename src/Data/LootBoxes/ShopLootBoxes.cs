/*
 * Describes what the shop sells as boxes and works out what a given player pays. Ordinary offers
 * turn their stored prices into a list to choose from, after checking the user for a free box.
 * Event boxes take another path: IsAvailable checks the sale period, GetPacks turns the flat A and
 * B columns into two packs, and each pack picks its price from the player's earlier purchases. The
 * records hold no player state, so prices have to be asked for again once the player's data
 * changes.
 */
namespace Quenvar.Lirra.Data;

/// <summary>An offer of a family of boxes.</summary>
public sealed record GameDataShopLootBox
{
    [JsonPropertyName("category")] public LootBoxCategory? Category { get; init; }
    [JsonPropertyName("loot_box_amount")] public long LootBoxAmount { get; init; }
    [JsonPropertyName("price_hard_currency")] public long PriceHardCurrency { get; init; }
    /// <summary>
    /// Has no effect on a card box, because GetPrices passes 0 in its place.
    /// </summary>
    [JsonPropertyName("price_soft_currency")] public long PriceSoftCurrency { get; init; }
    [JsonPropertyName("tag_text_key"), Text] public string TagTextKey { get; init; } = "";

    /// <summary>
    /// An offer without a category counts as no card box, so it is never free and keeps both
    /// prices.
    /// </summary>
    [JsonIgnore] public bool IsCardBox => Category == LootBoxCategory.WeaponMasterSale;

    /// <summary>A new player's first single card box costs nothing.</summary>
    public bool IsFree(LirraUser user) => IsCardBox && LootBoxAmount == 1 && user.IsTutorialLootboxAvailable == true;

    /// <summary>The prices to choose from, hard currency first. Card boxes are sold for hard currency only.</summary>
    public Price[] GetPrices(LirraUser user) =>
        IsFree(user) ? [Price.Hard(0)] : Price.Positive(PriceHardCurrency, IsCardBox ? 0 : PriceSoftCurrency);
}

/// <summary>A box that is sold for some days, in two sizes.</summary>
public sealed record EventLootBoxData
{
    [JsonPropertyName("id")] public string ID { get; init; } = "";
    [JsonPropertyName("localization_name"), Text] public string Name { get; init; } = "";
    [JsonPropertyName("localization_desc"), Text] public string Description { get; init; } = "";
    [JsonPropertyName("loot_box_id"), RowOf("loot_box")] public string LootboxID { get; init; } = "";
    [JsonPropertyName("product_a_id")] public string ProductAID { get; init; } = "";
    [JsonPropertyName("product_a_amount")] public int ProductAAmount { get; init; }
    [JsonPropertyName("product_a_price")] public long ProductAPrice { get; init; }
    /// <summary>
    /// Zero means that there is no first-time price, and the pack costs ProductAPrice from the
    /// start.
    /// </summary>
    [JsonPropertyName("product_a_first_time_price")] public long ProductAFirstTimePrice { get; init; }
    [JsonPropertyName("product_b_id")] public string ProductBID { get; init; } = "";
    [JsonPropertyName("product_b_amount")] public int ProductBAmount { get; init; }
    [JsonPropertyName("product_b_price")] public long ProductBPrice { get; init; }
    [JsonPropertyName("product_b_first_time_price")] public long ProductBFirstTimePrice { get; init; }
    [JsonPropertyName("start_date"), EventStart] public DateTime StartDate { get; init; }
    [JsonPropertyName("end_date"), EventEnd] public DateTime EndDate { get; init; }
    [JsonPropertyName("user_segment"), RowOf("user_segment")] public int UserSegment { get; init; }
    [JsonPropertyName("is_active"), TrueByDefault] public bool IsActive { get; init; }
    [JsonPropertyName("campaign_order")] public int CampaignOrder { get; init; }
    [JsonPropertyName("tag_text_key"), Text] public string TagTextKey { get; init; } = "";
    [JsonPropertyName("is_mainmenu_banner")] public bool IsMainMenuBanner { get; init; }
    [JsonPropertyName("mainmenu_image_url"), PackedJson]
    public IReadOnlyDictionary<string, string> MainMenuBannerImageURL { get; init; } = Languages.None;
    [JsonPropertyName("banner_url"), PackedJson] public IReadOnlyDictionary<string, string> BannerURLs { get; init; } = Languages.None;

    /// <summary>
    /// The start belongs to the sale and the end does not: from 12:00 to 18:00, a box is on sale at
    /// 12:00 sharp but no longer at 18:00. UserSegment plays no part in the answer. Comparing
    /// DateTime values ignores their kind, so now must be in the same time zone as the two dates.
    /// </summary>
    public bool IsAvailable(DateTime now) => IsActive && StartDate <= now && now < EndDate;

    /// <summary>
    /// Both packs are returned, A first, even if a product has no ID. The two prices are
    /// neighbouring long arguments, so swapping them would still compile.
    /// </summary>
    public EventLootBoxPack[] GetPacks() =>
    [
        new(ProductAID, ProductAAmount, ProductAPrice, ProductAFirstTimePrice),
        new(ProductBID, ProductBAmount, ProductBPrice, ProductBFirstTimePrice),
    ];
}

/// <summary>A number of event boxes, sold for hard currency.</summary>
public sealed record EventLootBoxPack(string ProductID, int Amount, long Price, long FirstTimePrice)
{
    /// <summary>
    /// With a price of 500 and a first-time price of 100, a player pays 100 until FirstOfferItems
    /// has this product, then 500. The check goes by product, so buying one pack leaves the other's
    /// first-time price in place.
    /// </summary>
    public long GetPrice(PlayerData player) => FirstTimePrice > 0 && !player.FirstOfferItems.Has(ProductID) ? FirstTimePrice : Price;
}

/// <summary>A word for how likely something is.</summary>
public sealed record LootBoxChanceLevel
{
    /// <summary>The least drop rate that the word stands for.</summary>
    [JsonPropertyName("starting_chance")] public float StartingChance { get; init; }
    /// <summary>
    /// StartingChance is only a lower bound, so one rate can reach several levels: with bounds of 1
    /// and 5, a rate of 7 reaches both.
    /// </summary>
    [JsonPropertyName("localization_desc"), Text] public string LocalizedLevelName { get; init; } = "";
}
