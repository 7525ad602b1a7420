using Quenvar.Lirra.LootBoxes;

namespace Quenvar.Lirra.Shop;

/// <summary>Sells card boxes and equipment boxes of the player's rank. Its cells are built once and keep their identity.</summary>
public sealed class ArtifactShopPanel : BaseShopPanel
{
    public enum ArtifactFilter { All, Card, Equipment }

    const string SpriteFolder = "AssetBundles/UI/LootBox/ShopLootBox/";

    [Element] ShopStrip strip = null!;

    readonly List<ShopLootBoxItem> items = [];

    public override IReadOnlyList<(string Name, string TextKey)> SubMenus { get; } =
    [
        (nameof(ArtifactFilter.All), "shop/filter/all"), (nameof(ArtifactFilter.Card), "shop/filter/cards"),
        (nameof(ArtifactFilter.Equipment), "common/misc/equipment"),
    ];

    /// <summary>The cell of the single card box, which a new player gets for free.</summary>
    public ShopLootBoxItem GetTutorialLootboxItem() => items.First(item => item.Offer is { IsCardBox: true, LootBoxAmount: 1 });

    protected override void OnSelected()
    {
        if (items.Count == 0)
        {
            strip.Clear();
            AddItems(LootBoxCategory.WeaponMasterSale, "CardLootBox");
            AddItems(LootBoxCategory.BlacksmithSale, "WeaponLootBox");
        }
        var filter = (ArtifactFilter)SubMenuIndex;
        foreach (var item in items)
            item.Visible = filter == ArtifactFilter.All || item.Offer.IsCardBox == (filter == ArtifactFilter.Card);
    }

    void AddItems(LootBoxCategory category, string sprite)
    {
        if (GameData.Current.GetGameDataLootBoxByCategoryAndRank(category, CurrentPlayer.Profile.GetPVPRank()?.Rank ?? 1) is not { } box)
            return;
        foreach (var (index, offer) in GameData.Current.ShopLootBox.Where(offer => offer.Category == category).Index())
        {
            var item = strip.Add<ShopLootBoxItem>();
            item.Init(offer, box, $"{SpriteFolder}{sprite}{index + 1}");
            item.BuyButtonClicked += Offer;
            items.Add(item);
        }
    }

    static void Offer(ShopLootBoxItem item) => ShopConfirmationPopup.Show(
        "shop/lootbox/purchase-title".Get(), "shop/lootbox/purchase-message".Format(item.Offer.LootBoxAmount),
        item.Offer.GetPrices(CurrentPlayer.Profile), PurchaseType.BuyLootBox, item.LootBoxData.Id, price => Buy(item, price)
    ).SetItemIcon(item.Sprite);

    static void Buy(ShopLootBoxItem item, Price price)
    {
        var box = item.LootBoxData;
        var amount = item.Offer.LootBoxAmount;
        var before = CurrentPlayer.Profile;
        PurchaseLootBoxRequest request = item.Offer.IsCardBox
            ? new PurchaseLootBoxSkillShopRequest(box.Id, amount) : new PurchaseEquipmentLootBoxRequest(box.Id, amount, price.Currency);
        LootBoxManager.PurchaseLootBox(request, _ =>
        {
            PlaySpendCurrencySound(price.Currency);
            LirraAnalyticsShop.Instance.LogBuyLootBox(box, amount, price, before);
            LirraAnalyticsShop.Instance.BuyItem(box.Id, PurchaseType.BuyLootBox, amount, price, before);
        });
    }
}

/// <summary>A number of boxes for a price. With two prices the button says "Buy", and the popup lets the player choose.</summary>
public sealed class ShopLootBoxItem : BaseShopItem
{
    [Element] Image itemIcon = null!;
    [Element] Label amountText = null!;
    [Element] Label contentsText = null!;
    [Element] ShopTag tag = null!;
    [Element] Button infoButton = null!;

    public event Action<ShopLootBoxItem>? BuyButtonClicked;

    public GameDataShopLootBox Offer { get; private set; } = null!;
    public GameDataLootbox LootBoxData { get; private set; } = null!;
    public string Sprite => itemIcon.Sprite;

    public void Init(GameDataShopLootBox offer, GameDataLootbox box, string sprite)
    {
        Offer = offer;
        LootBoxData = box;
        itemIcon.Sprite = sprite;
        ItemMessage.Text = box.LocalizationName.Get();
        amountText.Text = $"x{offer.LootBoxAmount}";
        contentsText.Text = (offer.IsCardBox ? "shop/filter/cards" : "common/misc/equipment").Get();
        tag.Show(ProductForms.TextOf(offer.TagTextKey));
        infoButton.Clicked += () => LootBoxInfoDialog.Show(box);
        BuyButton.Clicked += () => BuyButtonClicked?.Invoke(this);
        Follow(ShowPrice, CurrentPlayer.Data.UserDataChanged);
        ShowPrice();
    }

    void ShowPrice()
    {
        if (Offer.GetPrices(CurrentPlayer.Profile) is [var only])
            BuyButton.SetPrice(only);
        else
            BuyButton.SetPrice("shop/common/buy".Get());
    }
}
