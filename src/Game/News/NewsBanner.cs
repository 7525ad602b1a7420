using Quenvar.Lirra.Shop;

namespace Quenvar.Lirra.News;

/// <summary>The picture of a piece of news, with the price of its product. A new picture fades in.</summary>
public sealed class NewsBanner : Component
{
    const float FadeSeconds = .25f;

    [Element] RemoteSprite remoteSprite = null!;
    [Element] SceneObject priceBackground = null!;
    [Element] Label priceText = null!;
    string url = "";

    Image TargetImage => remoteSprite.Get<Image>()!;

    public void SetNewsData(NewsData news)
    {
        var price = news.ProductID == "" ? null : QVStoreService.Instance.GetProduct(news.ProductID)?.GetPriceText();
        priceBackground.SetActive(!string.IsNullOrEmpty(price));
        priceText.Text = price ?? "";
        var wanted = news.BannerURLs.For(LocalizationManager.Instance.CurrentLanguageCode);
        if (wanted == url)
            return;
        url = wanted;
        TargetImage.Picture = null;
        TargetImage.Alpha = 0;
        remoteSprite.SetSpriteURL(url);
    }

    protected override void OnFrame()
    {
        if (TargetImage.Picture != null)
            TargetImage.Alpha += Clock.UnscaledDelta / FadeSeconds;
    }
}
