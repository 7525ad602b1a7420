using Quenvar.Utilities.Performance;

namespace Quenvar.Lirra.Analytics;

// The shop's events about characters and emotes.
public sealed partial class LirraAnalyticsShop
{
    /// <summary>How often the shop was opened in this run.</summary>
    public int ShopViewCount { get; set; }

    /// <summary>Real money was spent in this run.</summary>
    public bool IsPaidSession { get; set; }

    public void LogCharacterCustomized(ChangeAppearanceRequest look, long hardCurrencyCost, long prevHardCurrency) =>
        Log("characterCustomized", () =>
    [
        ("characterFaceStyleID", look.FacePreset), ("characterHairColorID", look.HairColor), ("characterEyeColorID", look.EyeColor),
        ("characterSkinColorID", look.SkinColor), ("characterGender", look.Gender), ("shopViewCount", ShopViewCount),
        ("playerName", look.Name),
        ("hardCurrencyCost", hardCurrencyCost), ("hardCurrencyChange", Player.User.HardCurrency - prevHardCurrency),
    ]);

    public void OnEmotePreviewStarted(string emoteID) =>
        SafeInvoke.Invoke(() => LirraAnalyticsCache.Instance.IncreaseEmotePreviewCount(emoteID));

    public void LogPreviewEmote(string emoteID, Preset worn, FPSCollector frameRate) => Log("emotePreview", () =>
    [
        ("emoteID", emoteID), ("isEmoteOwned", Player.Emotes.Has(emoteID)),
        ("isEmoteEquipped", Player.Emotes.Find(emoteID) is { IsActive: true }),
        .. Describe(frameRate), .. LirraAnalyticsInventory.DescribeWorn(worn),
    ]);

    public void LogBuyEmote(string emoteID, long hardCurrencyCost, long prevHardCurrency) => Log("buyEmote", () =>
    [
        ("emoteID", emoteID), ("hardCurrencyCost", hardCurrencyCost),
        ("previewCount", LirraAnalyticsCache.Instance.GetEmotePreviewCount(emoteID)),
        ("isPaidSession", IsPaidSession), ("shopViewCount", ShopViewCount),
        ("hardCurrencyChange", Player.User.HardCurrency - prevHardCurrency),
    ]);

    public void BuyItem(string productID, string purchaseType, int amount, long prevCurrency, long cost, CurrencyID currencyID) =>
        Log("buyItem", () =>
    {
        var currency = currencyID == CurrencyID.HardCurrency ? "hard" : currencyID == CurrencyID.SoftCurrency ? "soft" : null;
        (string, object?)[] price = currency == null ? []
            : [($"{currency}CurrencyCost", cost), ($"{currency}CurrencyChange", Player.User.GetCurrency(currencyID) - prevCurrency)];
        return
        [
            ("productID", productID), ("purchaseType", purchaseType), ("itemAmount", amount), ("pvpRank", Player.User.GetPVPRank()?.Rank),
            .. PlayerInfo, ("isPaidSession", IsPaidSession), ("shopViewCount", ShopViewCount), .. price, ("seasonID", SeasonID),
        ];
    });
}
