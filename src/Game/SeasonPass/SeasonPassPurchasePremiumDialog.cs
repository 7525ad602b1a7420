using Quenvar.Lirra.Shop;

namespace Quenvar.Lirra.SeasonPass;

/// <summary>Offers the season's two store products: the premium tier, plain or with levels. Closes when the tier is unlocked.</summary>
public sealed class SeasonPassPurchasePremiumDialog : LirraDialog
{
    [Element] SeasonPassOffer premiumOffer = null!;
    [Element] SeasonPassOffer premiumExtraOffer = null!;
    [Element] Label bannerSeparatorLabel = null!;
    [Element] Label message = null!;
    [Element] Button closeButton = null!;

    public static SeasonPassPurchasePremiumDialog? Show(SeasonPassData season) =>
        Check.That(!SeasonPassManager.Progression.IsPremiumTierUnlocked, "This dialog should opened by free tier only")
            ? DialogManager.Show<SeasonPassPurchasePremiumDialog>(dialog => dialog.Init(season)) : null;

    protected override void OnCreated() => BeginVisit();

    void Init(SeasonPassData season)
    {
        var levelsLeft = season.SeasonLevelMax - SeasonPassManager.Progression.Level;
        var levelGain = Math.Min(levelsLeft, GameData.Current.GetSeasonLevelGain(season.UnlockPremiumExtraProductID));
        premiumOffer.Init(season.UnlockPremiumProductID, season.UnlockPremiumBanner,
            "season-pass/get-premium-tier-dialog/unlock-premium".Get());
        premiumExtraOffer.Init(season.UnlockPremiumExtraProductID, season.UnlockPremiumExtraBanner,
            "season-pass/get-premium-tier-dialog/unlock-premium-levels".Format(levelGain));
        premiumExtraOffer.Visible = bannerSeparatorLabel.Visible = message.Visible = levelsLeft > 0;
        message.Text = "season-pass/get-premium-tier-dialog/purchase-season-level-after-unlock"
            .Format(RewardType.HardCurrency.SmallNameLocalizationKey.Get());
        closeButton.Clicked += OnCloseButton;
        Follow(CloseWhenUnlocked, CurrentPlayer.Data.SeasonPassProgressionChanged);
    }

    void CloseWhenUnlocked()
    {
        if (!SeasonPassManager.Progression.IsPremiumTierUnlocked || IsClosing)
            return;
        ExitStatus = DialogExitStatus.Completed;
        Close();
    }
}

/// <summary>One premium product with its banner and price; both buy it.</summary>
public sealed class SeasonPassOffer : Component
{
    [Element] Button bannerButton = null!;
    [Element] RemoteSprite banner = null!;
    [Element] Label description = null!;
    [Element] Button buyButton = null!;

    public void Init(string productID, string bannerURL, string text)
    {
        banner.SetSpriteURL(bannerURL);
        description.Text = text;
        var store = QVStoreService.Instance;
        buyButton.Clicked += () => store.Purchase(productID);
        bannerButton.Clicked += () => store.Purchase(productID);
        Follow(ShowPrice, store.StatusChanged, store.GameProductsUpdated);
        ShowPrice();

        void ShowPrice()
        {
            var product = store.GetProduct(productID);
            buyButton.Text = product?.GetPriceText() ?? (store.IsBusy ? "common/misc/loading" : "store/unavailable").Get();
            buyButton.Interactable = bannerButton.Interactable = product != null;
        }
    }
}
