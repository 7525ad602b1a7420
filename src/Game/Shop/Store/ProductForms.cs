using System.Globalization;

namespace Quenvar.Lirra.Shop;

/// <summary>Short forms of the products' methods, which pass the store, the language and the current time.</summary>
public static class ProductForms
{
    extension(GameProduct product)
    {
        /// <summary>Null while the store does not know the product.</summary>
        public StoreProduct? StoreProduct => QVStoreService.Instance.PurchaseService.GetProduct(product.GetStoreProductID());

        public string GetPriceText() => product.StoreProduct?.LocalizedPriceString ?? "";

        public string GetName() => product.Location == ShopLocation.HardCurrency
            ? "shop/bank-shop-panel/gem-pack".Format(product.GetProductReward().HardCurrency.ToText())
            : product.GetPromotion()?.TitleText ?? "";

        /// <summary>What a promotion would give this player now.</summary>
        public IEnumerable<RewardData> GetRewards() =>
            product.GetPromotion()?.GetRewards(CurrentPlayer.Data.IsFirstTimePurchase(product.GetStoreProductID())) ?? [];

        /// <summary>The current or next time in which it is sold, in the store's time; null when there is none to come.</summary>
        public DateTimeRange? GetPeriodDateTime() =>
            PeriodValidator.GetCombinedNearestDateTimeRange(product.Periods, QVStoreService.GetStoreDateTime());

        /// <summary>Null for a product without an end.</summary>
        public TimeSpan? GetTimeLeft() => product.GetPeriodDateTime()?.EndDateTime is { } end && end < DateTime.MaxValue
            ? end - QVStoreService.GetStoreDateTime() : null;
    }

    extension(StoreProduct product)
    {
        /// <summary>Our store sells in euros; each language places the sign and the decimal mark in its own way.</summary>
        public string LocalizedPriceString => "store/price-format".Format(
            ((long)product.LocalizedPrice).ToText(), (product.LocalizedPrice % 1 * 100).ToString("00", CultureInfo.InvariantCulture));
    }

    extension(PromotionPayloadItem payload)
    {
        public string TitleText => TextOf(payload.TitleLocalizationKey);
        public string SubtitleText => TextOf(payload.SubtitleLocalizationKey);
        public string DescriptionText => TextOf(payload.DescriptionLocalizationKey);
        public string DealTypeText => TextOf(payload.DealTypeLocalizationKey);
        public string BannerText => TextOf(payload.BannerLocalizationKey);
        public string GetBackgroundImageURL() => payload.BackgroundImageURLs.For(LocalizationManager.Instance.CurrentLanguageCode);
        public string GetMainMenuBannerURL() => payload.MainMenuBannerImageURL.For(LocalizationManager.Instance.CurrentLanguageCode);
        public Color GetColor() => ParseColor(payload.TitleColor);
    }

    /// <summary>The text of an optional key.</summary>
    internal static string TextOf(string key) => key == "" ? "" : key.Get();

    /// <summary>White for an empty text, and after a report for one that is no colour.</summary>
    internal static Color ParseColor(string text) =>
        Check.That(Color.TryParse(text == "" ? "#FFFFFF" : text, out var color), $"color code is not valid : {text}") ? color : Color.White;
}
