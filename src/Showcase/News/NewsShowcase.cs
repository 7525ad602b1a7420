/*
 * Shows the news dialog, its popup and its empty state as gallery entries, and scripts a tour to a
 * piece of news with a product.
 */
using Quenvar.Lirra.News;

namespace Quenvar.Lirra.Showcase;

[GalleryEntry("news")] sealed class NewsGallery : DialogGallery<NewsDialog>;

/// <summary>The news screen before the first news.</summary>
[GalleryEntry("news-empty")]
sealed class EmptyNewsGallery : DialogGallery
{
    protected override void Show()
    {
        // The clock goes back ten days before the sign-in, so that the player's session begins at
        // a time without news.
        GalleryPlayer.Server.Clock.Shift = TimeSpan.FromDays(-10);
        GalleryPlayer.SignIn(Life.PastTutorial);
        DialogManager.Show<NewsDialog>();
    }
}

[GalleryEntry("news-popup")] sealed class NewsPopupGallery : DialogGallery<NewsPopup>;

/// <summary>The list of news, on the piece that names a product.</summary>
sealed class NewsJourney() : Journey("news")
{
    protected override IEnumerable<Step> Walk()
    {
        yield return Press("NewsButton");
        yield return Opened<NewsDialog>();
        yield return Press<NewsTabItem>(tab => tab.Item.ProductID != "");
        // Waits until the remote picture has arrived and is fully opaque, so the station doesn't
        // catch it half faded in.
        yield return Until(() => World.FindAll<Image>().Any(image => image is { Name: "remoteSprite", Picture: not null, Alpha: 1 }));
        yield return Station("news");
    }
}
