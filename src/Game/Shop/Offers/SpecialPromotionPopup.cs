namespace Quenvar.Lirra.Shop;

/// <summary>Advertises one product, which news and links name. It closes by itself when the player cannot buy that product.</summary>
public sealed class SpecialPromotionPopup : BaseShopPopup
{
    [Element] SceneObject sheet = null!;
    [Element] Label title = null!;
    [Element] Label description = null!;
    [Element] ShopPoster bannerImage = null!;
    [Element] RewardItemPanel rewards = null!;
    [Element] ShopBuyButton buyButton = null!;

    string productID = "";

    static QVStoreService Store => QVStoreService.Instance;

    public void Init(string id) => productID = id;

    protected override void OnCreated()
    {
        BeginVisit();
        Follow(result =>
        {
            if (!result.Success)
                return;
            ExitStatus = DialogExitStatus.Completed;
            Close();
        }, StorePurchaseDoneHandler.Instance.OnPurchaseDoneWithResult);
        sheet.SetActive(false);
    }

    protected override void OnStart() => StartRoutine(SetupProduct());

    IEnumerator SetupProduct()
    {
        if (Store.IsBusy)
            yield return LoadingOverlay.During(Wait.While(() => Store.IsBusy));
        if (Store.GetProduct(productID) is not { } product || !Store.GetOffers(product.Location).Contains(product)
            || product.GetPromotion() is not { } payload)
        {
            Close();
            yield break;
        }

        sheet.SetActive(true);
        title.Text = payload.TitleText;
        title.Color = payload.GetColor();
        description.Text = payload.DescriptionText;
        bannerImage.Show(payload.GetBackgroundImageURL());
        rewards.Init(product.GetRewards());
        foreach (var cell in rewards.AllRewardItems)
            cell.Tapped = OfferItemHolder.GetPreview(cell.Reward);
        buyButton.SetPrice(product.GetPriceText());
        buyButton.Clicked += () => Store.Purchase(product);
    }
}
