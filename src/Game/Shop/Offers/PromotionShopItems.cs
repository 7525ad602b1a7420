using Quenvar.Lirra.Effects;
using Quenvar.Lirra.LootBoxes;
using Quenvar.Lirra.SeasonPass;

namespace Quenvar.Lirra.Shop;

/// <summary>What every offer card shows: its picture on a pennant, title, tag, information button and the time that is left.</summary>
public sealed class OfferFace : Component
{
    [Element] Label title = null!;

    [Element] public ShopPoster Poster { get; private set; } = null!;
    [Element] public ShopTag Tag { get; private set; } = null!;
    [Element] public Panel LitRail { get; private set; } = null!;
    [Element] public PromotionItemVFX Frame { get; private set; } = null!;
    [Element] public Button InfoButton { get; private set; } = null!;
    [Element] public ShopCountdown EndTimer { get; private set; } = null!;

    public void Show(string name, string pictureURL, string tag = "", Color? color = null)
    {
        title.Text = name;
        title.Color = color;
        Poster.Show(pictureURL);
        Tag.Show(tag);
    }

    /// <summary>An end further away than the configuration's limit is not shown.</summary>
    public void SetupCountdown(TimeSpan? left)
    {
        if (left > TimeSpan.Zero && left.Value.TotalDays <= GameData.Current.GameConfig.OfferEndTimeFilter)
            EndTimer.Show(left.Value);
    }
}

/// <summary>A card of the promotion panel. It can be bought even if its picture is not loaded.</summary>
public abstract class BaseShopPromotionItem : Component
{
    public event Action? ProductExpired { add => Face.EndTimer.Finished += value; remove => Face.EndTimer.Finished -= value; }

    [Element] protected OfferFace Face { get; private set; } = null!;
    [Element] protected ShopBuyButton BuyButton { get; private set; } = null!;

    protected static string Language => LocalizationManager.Instance.CurrentLanguageCode;
    protected static DateTime Now => BackendService.Instance.ServerDateTime;
}

/// <summary>A product of the store. A highlighted one is wider and hangs from a lit rail.</summary>
public sealed class PromotionShopItem : BaseShopPromotionItem
{
    const float HighlightedWidth = 700;
    const int MaxRewards = 4, MaxHighlightedRewards = 6;

    [Element] RewardItemPanel rewards = null!;
    [Element] Label bannerText = null!;

    public void Setup(GameProduct product)
    {
        var payload = product.GetPromotion() ?? new();
        Face.Show(payload.TitleText, payload.GetBackgroundImageURL(), payload.DealTypeText, payload.GetColor());
        Face.SetupCountdown(product.GetTimeLeft());
        if (product.IsHighlighted)
        {
            Rect.Width = HighlightedWidth;
            Face.LitRail.Visible = true;
            Face.Frame.ApplyPromotionItemVFXStyle(PromotionItemVFX.FindStyle(payload.GetColor()));
            BuyButton.Object.GetOrAdd<FxButtonAnimationHelper>();
        }

        bannerText.Text = payload.BannerText is { Length: > 0 } banner ? banner : payload.SubtitleText;
        rewards.Visible = !payload.IsSubscriptionPackage();
        rewards.Init(product.GetRewards().Take(product.IsHighlighted ? MaxHighlightedRewards : MaxRewards));
        BuyButton.SetPrice(product.GetPriceText());
        BuyButton.Object.Name = $"buy {product.ProductID}";
        BuyButton.Clicked += () => QVStoreService.Instance.Purchase(product);
        Face.InfoButton.Object.Name = $"info {product.ProductID}";
        Face.InfoButton.Clicked += () =>
        {
            if (payload.IsSubscriptionPackage())
                DialogManager.Show<SubscriptionProductInfoDialog>(dialog => dialog.Init(product));
            else
                DialogManager.Show<OfferDetailsDialog>(dialog => dialog.SetData(product));
        };
    }
}

/// <summary>An event box in its two packs, each at its first-time price until it has been bought.</summary>
public sealed class PromotionShopEventLootBoxItem : BaseShopPromotionItem
{
    [Element] ShopBuyButton secondaryBuyButton = null!;
    [Element] Label productAAmount = null!;
    [Element] Label productBAmount = null!;

    EventLootBoxData sale = null!;

    IEnumerable<(EventLootBoxPack Pack, ShopBuyButton Button, Label Amount)> Rows =>
        sale.GetPacks().Zip([BuyButton, secondaryBuyButton], [productAAmount, productBAmount]);

    public void Setup(EventLootBoxData eventLootBox)
    {
        sale = eventLootBox;
        Face.Show(sale.Name.Get(), sale.BannerURLs.For(Language), ProductForms.TextOf(sale.TagTextKey));
        Face.SetupCountdown(sale.EndDate - Now);
        Face.InfoButton.Clicked += () => EventLootBoxInfoPanel.Show(sale);
        foreach (var (pack, button, _) in Rows)
        {
            button.Object.Name = $"buy {pack.ProductID}";
            button.Clicked += () => ShopConfirmationPopup.Show(
                "shop/lootbox/purchase-title".Get(), "shop/lootbox/purchase-message".Format(pack.Amount),
                [Price.Hard(pack.GetPrice(CurrentPlayer.Data))], PurchaseType.BuyLootBox, pack.ProductID,
                price => EventLootBoxManager.Instance.PurchaseEventLootBoxes(sale.ID, pack.ProductID,
                    () => BaseShopPanel.PlaySpendCurrencySound(price.Currency))
            ).SetItemIcon(GameData.Current.GetGameDataLootBoxByID(sale.LootboxID)?.GetIconPath(isMale: true) ?? "");
        }
        Follow(ShowPrices, CurrentPlayer.Data.FirstOfferItems.Changed);
        ShowPrices();
    }

    void ShowPrices()
    {
        foreach (var (pack, button, amount) in Rows)
        {
            var price = pack.GetPrice(CurrentPlayer.Data);
            button.SetPrice(Price.Hard(price));
            amount.Text = (price < pack.Price ? "shop/offer/event-loot-box/first-time" : "shop/offer/event-loot-box/purchase-amount")
                .Format(pack.Amount);
        }
    }
}

/// <summary>The running season, which leads to its premium tier or its rewards; or the next one, which cannot be clicked.</summary>
public sealed class PromotionShopSeasonPassItem : BaseShopPromotionItem
{
    [Element] Label descriptionText = null!;

    public void Setup(SeasonPassData season)
    {
        var progression = CurrentPlayer.Data.SeasonPassProgression;
        var isRunning = season.StartDate <= Now;
        var (description, button, isEnabled) = !isRunning ? ("coming-soon", "common/buttons/coming-soon", false)
            : !progression.IsPremiumTierUnlocked ? ("premium-available", "shop/offer/season-pass-get-it-now", true)
            : progression.Level < season.SeasonLevelMax ? ("get-more-level", "shop/offer/season-pass-view", true)
            : ("get-more-level", "shop/skill-shop-card-item/sold-out", false);

        Face.Show("common/top-bar/title-season-pass".Get(), season.ShopBannerURLs.For(Language),
            color: ProductForms.ParseColor(season.ShopTitleColor));
        Face.SetupCountdown((isRunning ? season.EndDate : season.StartDate) - Now);
        Face.Poster.SetGrey(!isRunning);
        descriptionText.Text = $"shop/offer/season-pass-{description}-desc".Get();
        BuyButton.SetPrice(button.Get());
        BuyButton.Object.Name = "seasonButton";
        BuyButton.Interactable = Face.InfoButton.Interactable = isEnabled;
        BuyButton.Clicked += () => Open(season);
        Face.InfoButton.Clicked += () => Open(season);
    }

    static void Open(SeasonPassData season)
    {
        if (!ShowSeasonIfPremium())
            SeasonPassPurchasePremiumDialog.Show(season)?.DialogClosed += _ => ShowSeasonIfPremium();

        static bool ShowSeasonIfPremium()
        {
            var isPremium = CurrentPlayer.Data.SeasonPassProgression.IsPremiumTierUnlocked;
            if (isPremium)
                SeasonPassManager.Instance.ShowDialog();
            return isPremium;
        }
    }
}
