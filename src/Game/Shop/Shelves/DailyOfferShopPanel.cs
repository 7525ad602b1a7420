namespace Quenvar.Lirra.Shop;

/// <summary>Today's cards and equipment; each offer can be bought once.</summary>
public sealed class DailyOfferShopPanel()
    : BaseShelfPanel<GetDailyOfferShopModel>(ShopPanelType.DailyOffering, "shop/common/refresh-daily-offering-title")
{
    protected override ShelfResets Resets => new(CurrentPlayer.Profile.DailyOfferShopResetAttempt,
        GameData.Current.GameConfigLive.DailyOfferShopResetAttempt, GameData.Current.GameConfigLive.DailyOfferShopResetPrice);

    protected override void SendReset() => this.Ask(new ResetDailyShopRequest(), ShowReset);

    protected override void AddItems(GetDailyOfferShopModel shelf)
    {
        foreach (var offer in shelf.CardItems.OrderBy(offer => offer.SlotNumber.Number))
            Strip.Add<SkillShopCardItem>().Init(offer);
        foreach (var offer in shelf.EquipmentShopItems.OrderBy(offer => offer.SlotNumber.Number))
            Strip.Add<ShopEquipmentItemUI>().Init(offer);
    }
}

/// <summary>The cell of a daily offer. It is sold out only once the server has accepted the purchase.</summary>
public abstract class BaseDailyOfferItem<TOffer> : BaseShopItem where TOffer : BaseDailyOfferItemData
{
    [Element] Label amountText = null!;
    [Element] SceneObject soldOutPanel = null!;

    public TOffer Offer { get; private set; } = null!;

    protected Price Price => Offer.GetCurrencyPairData();
    protected static LirraAnalyticsShop Analytics => LirraAnalyticsShop.Instance;

    protected void Init(TOffer offer, ISeasonPassUIInfo item, string detail)
    {
        Offer = offer;
        ItemMessage.Text = item.Rarity.Colored(item.LocalizationName.Get());
        amountText.Text = detail;
        BuyButton.SetPrice(Price);
        BuyButton.Clicked += OfferPurchase;
        SetItemActive(!offer.Bought);
    }

    protected abstract void OfferPurchase();

    protected virtual void SetItemActive(bool isActive)
    {
        Offer.Bought = !isActive;
        BuyButton.Visible = isActive;
        soldOutPanel.SetActive(!isActive);
    }
}

/// <summary>Some copies of one card.</summary>
public sealed class SkillShopCardItem : BaseDailyOfferItem<SkillShopCardItemData>
{
    [Element] CardHolder cardHolder = null!;
    [Element] ShopTag newTag = null!;

    GameDataCard card = null!;

    PlayerCard? Owned => CurrentPlayer.Data.Cards.Find(card.ID);

    public void Init(SkillShopCardItemData offer)
    {
        card = GameData.Current.GetGameDataCardById(offer.ItemId)!;
        Init(offer, card, Owned?.IsReachCollectingLimit() == true ? "shop/skill-shop-card-item/max-dublicates".Get()
            : "shop/skill-shop-card-item/amount".Format(card.NPCRandomAmount));
        cardHolder.Clicked += () =>
        {
            var info = LirraDialogHelper.ShowCardInfoDialog(card.ID, buyButtonCallback: offer.Bought ? null : OfferPurchase);
            info.SetPrice(Price.Amount, Price.Currency);
            info.SetShowBottomBar(!offer.Bought);
        };
    }

    protected override void SetItemActive(bool isActive)
    {
        base.SetItemActive(isActive);
        cardHolder.SetCard(card, Owned);
        cardHolder.Object.GetOrAdd<CanvasGroup>().Grey = isActive ? 0 : 1;
        newTag.Show(Owned == null ? "common/misc/tag-new".Get() : "");
    }

    protected override void OfferPurchase()
    {
        if (Owned?.IsReachCollectingLimit() == true)
        {
            LirraDialogHelper.ShowMessage("shop/skill/failed-to-purchase-maximum-duplicate-title".Get(),
                "shop/skill/failed-to-purchase-maximum-duplicate-message".Get());
            return;
        }
        ShopConfirmationPopup.Show("shop/skill-shop-panel/title".Get(),
            "shop/skill-shop-panel/confirm/description".Format(card.NPCRandomAmount),
            [Price], PurchaseType.BuyCard, card.ID, _ => Buy());
    }

    void Buy()
    {
        var isNew = Owned == null;
        var before = CurrentPlayer.Profile;
        this.Ask(new PurchaseCardRequest(card.ID), reply =>
        {
            SetItemActive(false);
            var title = isNew ? "shop/skill-shop-panel/unlock" : "shop/skill-shop-panel/receive";
            DialogManager.Show<ShopCardPopup>(popup => popup.Init(Owned!, title.Get())).DialogClosed +=
                _ => RewardDialog.ShowConverted(reply.ConvertedRewards);
            InterfaceSounds.Play("BuyCard");
            BaseShopPanel.PlaySpendCurrencySound(Price.Currency);
            Analytics.LogBuyDailyOfferCard(Owned!, Offer, isNew, before);
            Analytics.BuyItem(card.ID, PurchaseType.BuyCard, card.NPCRandomAmount, Price, before);
        });
    }
}

/// <summary>One piece of equipment.</summary>
public sealed class ShopEquipmentItemUI : BaseDailyOfferItem<EquipmentShopItem>
{
    [Element] EquipmentHolder equipmentHolder = null!;

    public void Init(EquipmentShopItem offer)
    {
        var piece = GameData.Current.GetGameDataEquipmentById(offer.ItemId)!;
        Init(offer, piece, piece.Rarity.NameLocalizationKey.Get());
        equipmentHolder.SetDataEquipment(piece);
        equipmentHolder.Interactable = true;
        equipmentHolder.Clicked += () => DialogManager.Show<EquipmentInfoDialog>(dialog =>
            dialog.SetShopPreviewEquipmentInfo(piece, Price.Amount, Price.Currency, !offer.Bought, () =>
                dialog.CloseWithCallback(OfferPurchase)));
    }

    protected override void SetItemActive(bool isActive)
    {
        base.SetItemActive(isActive);
        equipmentHolder.SetGrayOut(!isActive);
    }

    protected override void OfferPurchase() =>
        ShopConfirmationPopup.Show("shop/weapon-shop-panel/confirm/title".Get(), "shop/weapon-shop-panel/confirm/description".Get(),
            [Price], PurchaseType.BuyEquipment, Offer.ItemId, _ => Buy());

    void Buy()
    {
        if (!LirraDialogHelper.CheckAndUpgradeInventory(ExpansionSource.BuyDailyOffer))
            return;
        var before = CurrentPlayer.Profile;
        this.Ask(new PurchaseEquipmentRequest(Offer.ItemId), reply =>
        {
            SetItemActive(false);
            DialogManager.Show<ShopReceivedEquipmentPopup>(popup => popup.Init(reply.Equipment));
            BaseShopPanel.PlaySpendCurrencySound(Price.Currency);
            Analytics.LogBuyDailyOfferEquipment(reply.Equipment, Offer, before);
            Analytics.BuyItem(Offer.ItemId, PurchaseType.BuyEquipment, 1, Price, before);
        });
    }
}
