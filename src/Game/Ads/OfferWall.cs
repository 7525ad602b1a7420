/*
 * Requests the offer wall and lets the player watch its films for hard currency. ShowOfferWall
 * fetches the offers and opens the dialog, or a message when nothing is left; the dialog builds
 * one item for each offer whose film is found. The item plays the film, sends the claim only when
 * the film has finished, and turns to its claimed look only when the claim has been answered.
 */
using Quenvar.Analytics;
using Quenvar.Lirra.Shop;

namespace Quenvar.Lirra.Ads;

/// <summary>Opens the offer wall. It is registered as an analytics back end, but records no events.</summary>
public sealed class LirraOfferWall() : AnalyticsBase(AnalyticsType.OfferWall)
{
    public override void LogEvent(string eventName, IReadOnlyDictionary<string, object>? eventData) { }

    public void ShowOfferWall() => DialogManager.Instance.Ask(new GetOfferWallRequest(), wall =>
    {
        // All is true for an empty list too, so a wall without offers also leads to the
        // nothing-left message.
        if (wall.Offers.All(offer => offer.IsClaimed))
            LirraDialogHelper.ShowMessage("shop/offer-wall/title".Get(), "shop/offer-wall/nothing-left".Get());
        else
            DialogManager.Show<OfferWallDialog>(dialog => dialog.Init(wall.Offers));
    }, explain: failure =>
    {
        LirraDialogHelper.ShowMessage("shop/bank-shop-panel/purchase-error-title".Get(), LirraDialogHelper.GetReason(failure));
        return true;
    });
}

/// <summary>Lists films that each pay hard currency once.</summary>
public sealed class OfferWallDialog : BaseShopPopup
{
    [Element] SceneObject offers = null!;

    public void Init(IEnumerable<OfferWallOffer> wall)
    {
        foreach (var offer in wall)
            if (ShortFilm.Find(offer.Film) is { } film)
                World.Layouts.Build<OfferWallItem>(offers).Init(offer, film);
    }
}

public sealed class OfferWallItem : Component
{
    [Element] ShopPoster poster = null!;
    [Element] Label titleText = null!;
    [Element] Label rewardText = null!;
    [Element] Button watchButton = null!;
    [Element] SceneObject claimed = null!;

    /// <summary>
    /// Call it once for each item, because a second call would add a second click handler beside
    /// the first.
    /// </summary>
    internal void Init(OfferWallOffer offer, ShortFilm film)
    {
        poster.Show(film.PosterURL);
        titleText.Text = film.Title;
        rewardText.Text = $"+{offer.HardCurrency}";
        ShowClaimed(offer.IsClaimed);
        watchButton.Clicked += () => FilmDialog.Show(film, offer.Film, result =>
        {
            if (result != ShowResult.Finished)
            {
                AdsDialog.ShowVideoErrorMessage();
                return;
            }
            this.Ask(new ClaimOfferWallRequest(offer.Film), grant =>
            {
                ShowClaimed(true);
                RewardDialog.Show(grant);
            });
        });
    }

    void ShowClaimed(bool isClaimed)
    {
        watchButton.Visible = !isClaimed;
        claimed.SetActive(isClaimed);
        poster.SetGrey(isClaimed);
    }
}
