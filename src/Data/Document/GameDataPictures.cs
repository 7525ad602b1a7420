namespace Quenvar.Lirra.Data;

public sealed partial class GameData
{
    /// <summary>The addresses of the pictures that the player sees first, beginning with the main menu's carousel.</summary>
    /// <param name="isOnSale">Whether a product for real money is sold to the player now.</param>
    public IEnumerable<string> GetMenuPictureURLs(string language, DateTime now, Func<GameProduct, bool> isOnSale)
    {
        EventLootBoxData[] boxes = [.. EventLootboxes.Where(box => box.IsAvailable(now))];
        PromotionPayloadItem[] offers =
        [
            .. GameProducts.Where(product => product is { IsActive: true, Location: ShopLocation.Promotion } && isOnSale(product))
                .Select(product => product.GetPromotion()).OfType<PromotionPayloadItem>(),
        ];
        return
        [
            .. boxes.Where(box => box.IsMainMenuBanner).Select(box => box.MainMenuBannerImageURL.For(language)),
            .. offers.Where(offer => offer.IsMainMenuBanner).Select(offer => offer.MainMenuBannerImageURL.For(language)),
            .. NewsDatas.Where(news => news.IsAvailable(now)).Select(news => news.BannerURLs.For(language)),
            .. DailyLoginCampaigns.Where(campaign => campaign.IsActive(now, null))
                .Select(campaign => campaign.BackgroundURLs.For(language)),
            .. offers.Select(offer => offer.BackgroundImageURLs.For(language)),
            .. boxes.Select(box => box.BannerURLs.For(language)),
        ];
    }
}
