namespace Quenvar.Lirra.Data;

public sealed partial class GameData
{
    /// <summary>The addresses of the pictures that the main menu shows at once.</summary>
    public IEnumerable<string> GetMenuPictureURLs(string language, DateTime now) =>
    [
        .. NewsDatas.Where(news => news.IsAvailable(now)).Select(news => news.BannerURLs.For(language)),
        .. DailyLoginCampaigns.Where(campaign => campaign.IsActive(now, null)).Select(campaign => campaign.BackgroundURLs.For(language)),
        .. from product in GameProducts
           where product is { IsActive: true, Location: ShopLocation.Promotion }
           select product.GetPromotion()?.BackgroundImageURLs.For(language) ?? "",
        .. EventLootboxes.Where(box => box.IsAvailable(now)).Select(box => box.BannerURLs.For(language)),
    ];
}
