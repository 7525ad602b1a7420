using Quenvar.Analytics;
using Quenvar.Lirra.Ads;

namespace Quenvar.Lirra.Shop;

/// <summary>Sells hard currency for real money and soft currency for hard currency; the subscriptions lie below the packs.</summary>
public sealed class BankShopPanel : BaseShopPanel
{
    public enum CurrencyFilter { All, SoftCurrency, HardCurrency }

    [Element] ShopStrip strip = null!;
    [Element] SceneObject promotionContent = null!;

    public override IReadOnlyList<(string Name, string TextKey)> SubMenus { get; } =
    [
        (nameof(CurrencyFilter.All), "shop/filter/all"), (nameof(CurrencyFilter.SoftCurrency), "common/misc/soft-currency"),
        (nameof(CurrencyFilter.HardCurrency), "common/misc/hard-currency"),
    ];

    public CurrencyFilter Filter => (CurrencyFilter)SubMenuIndex;

    static QVStoreService Store => QVStoreService.Instance;

    protected override void OnStart() => Follow(RefreshProducts, Store.StatusChanged, Store.GameProductsUpdated,
        StorePurchaseDoneHandler.Instance.OnPostProcessDone, CurrentPlayer.UserSegmentManager.UserSegmentDataChanged);

    protected override void OnSelected()
    {
        RefreshProducts();
        strip.ScrollToStart();
    }

    void RefreshProducts()
    {
        strip.Clear(isWaiting: Store.IsBusy);
        foreach (var old in promotionContent.Children.ToArray())
            old.DestroyNow();
        if (Store.IsBusy)
            return;

        if (Filter != CurrencyFilter.SoftCurrency)
        {
            strip.Add<ShopOfferWallItem>().ShowButton.Clicked += ShowOfferWall;
            foreach (var product in Store.GetOffers(ShopLocation.HardCurrency).OrderBy(one => one.GetProductReward().HardCurrency))
                strip.Add<CurrencyShopItem>().Init(product, () => BuyHardCurrency(product));
        }
        if (Filter != CurrencyFilter.HardCurrency)
        {
            foreach (var pack in GameData.Current.SoftCurrencyShop.OrderBy(pack => pack.RewardAmount))
                strip.Add<CurrencyShopItem>().Init(pack, () => OfferSoftCurrency(pack));
        }
        foreach (var product in Store.GetOffers(ShopLocation.Promotion).Where(one => one.GetPromotion()?.IsSubscriptionPackage() == true))
            World.Layouts.Build<SubscriptionShopItem>(promotionContent).Setup(product);
    }

    void ShowOfferWall()
    {
        AnalyticsManager.Instance.GetAnalytics<LirraOfferWall>()?.ShowOfferWall();
        ShopDialog.LogEventClickShopTab("OfferWall");
    }

    void BuyHardCurrency(GameProduct product)
    {
        Store.Purchase(product);
        ShopDialog.LogEventClickShopTab($"HardCurrency {product.GetProductReward().HardCurrency}");
    }

    void OfferSoftCurrency(GameDataSoftCurrencyShop pack) => ShopConfirmationPopup.Show(
        "shop/bank-shop-panel/buy-gold-title".Get(), "shop/bank-shop-panel/buy-gold-message".Format(pack.ItemName.Get()),
        [Price.Hard(pack.Price)], PurchaseType.BuySoftCurrency, pack.ItemID, price => BuySoftCurrency(pack, price)
    ).SetItemIcon(pack.GetBannerPath());

    void BuySoftCurrency(GameDataSoftCurrencyShop pack, Price price)
    {
        var before = CurrentPlayer.Profile;
        this.Ask(new PurchaseSoftCurrencyRequest(null, pack.ItemID), reply =>
        {
            var isFirstTime = reply.FirstOffer != null;
            var amount = pack.RewardAmount + (isFirstTime ? pack.FirstTimeExtra : 0);
            RewardDialog.Show(new() { SoftCurrencyAdded = amount });
            PlaySpendCurrencySound(price.Currency);
            InterfaceSounds.Play("GainSoftCurrency");
            LirraAnalyticsShop.Instance.LogBuySoftCurrency(pack, amount, isFirstTime, before);
            LirraAnalyticsShop.Instance.BuyItem(pack.ItemID, PurchaseType.BuySoftCurrency, 1, price, before);
            RefreshProducts();
        }, explain: _ =>
        {
            IAPResponseDialog.ShowErrorPopup();
            return true;
        });
    }
}

/// <summary>The picture and the amount of a pack, with its extra until the player has bought it once.</summary>
public sealed class CurrencyPackFace : Component
{
    [Element] Image itemIcon = null!;
    [Element] Label amountText = null!;
    [Element] Label extraAmountText = null!;
    [Element] Label firstTimeText = null!;

    public void Show(GameProduct product)
    {
        var pack = product.GetProductReward();
        Show(CurrencyID.HardCurrency, pack.BannerPath, pack.HardCurrency, pack.FirstTimeExtra, product.GetStoreProductID());
    }

    public void Show(GameDataSoftCurrencyShop pack) =>
        Show(CurrencyID.SoftCurrency, pack.GetBannerPath(), pack.RewardAmount, pack.FirstTimeExtra, pack.ItemID);

    void Show(CurrencyID currency, string sprite, long amount, long extra, string? purchaseID)
    {
        itemIcon.Sprite = sprite == "" ? currency.GetGameData().GetCurrencySpritePath() : sprite;
        amountText.Text = $"x{amount.ToText()}";
        extraAmountText.Text = $"+{extra.ToText()}";
        extraAmountText.Visible = firstTimeText.Visible = extra > 0 && CurrentPlayer.Data.IsFirstTimePurchase(purchaseID);
    }
}

/// <summary>One pack of the bank. A pack with a tag hangs from a lit rail.</summary>
public sealed class CurrencyShopItem : Component
{
    [Element] CurrencyPackFace pack = null!;
    [Element] ShopTag tag = null!;
    [Element] Panel litRail = null!;
    [Element] ShopBuyButton buyButton = null!;

    public void Init(GameProduct product, Action buy)
    {
        pack.Show(product);
        buyButton.SetPrice(product.GetPriceText());
        Init(product.ProductID, product.GetProductReward().TagTextKey, buy);
    }

    public void Init(GameDataSoftCurrencyShop item, Action buy)
    {
        pack.Show(item);
        buyButton.SetPrice(Price.Hard(item.Price));
        Init(item.ItemID, item.TagTextKey, buy);
    }

    void Init(string id, string tagKey, Action buy)
    {
        buyButton.Object.Name = $"buy {id}";
        buyButton.Clicked += buy;
        tag.Show(ProductForms.TextOf(tagKey));
        litRail.Visible = tag.Visible;
    }
}

/// <summary>The first cell of the bank, which opens the offer wall.</summary>
public sealed class ShopOfferWallItem : Component
{
    [Element] public Button ShowButton { get; private set; } = null!;
}
