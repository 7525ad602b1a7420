using Quenvar.Lirra.LootBoxes;

namespace Quenvar.Lirra.Shop;

/// <summary>Lists all that an offer or a skin set holds, in one section for each kind. A click on an item opens its preview.</summary>
public sealed class OfferDetailsDialog : BaseShopPopup
{
    [Element] Label titleText = null!;
    [Element] Label descriptionText = null!;
    [Element] ShopPoster poster = null!;
    [Element] SceneObject sections = null!;
    [Element] ShopBuyButton buyButton = null!;

    public void SetData(GameProduct product)
    {
        var payload = product.GetPromotion() ?? new();
        Show(payload.TitleText, payload.GetColor(), payload.DescriptionText, payload.GetBackgroundImageURL(), product.GetRewards());
        buyButton.Visible = true;
        buyButton.SetPrice(product.GetPriceText());
        buyButton.Clicked += () => CloseWithAnswer(() => QVStoreService.Instance.Purchase(product));
    }

    public void SetSkinSetData(GameDataSkinShop set) => Show(set.Name.Get(), ProductForms.ParseColor(set.TitleColor), set.Description.Get(),
        set.BannerURLs.For(LocalizationManager.Instance.CurrentLanguageCode), set.GetRewards(GameData.Current));

    void Show(string title, Color color, string description, string pictureURL, IEnumerable<RewardData> rewards)
    {
        titleText.Text = title;
        titleText.Color = color;
        descriptionText.Text = description;
        poster.Show(pictureURL);
        foreach (var section in rewards.GroupBy(GetSectionKey))
            World.Layouts.Build<OfferContainer>(sections).Init(section.Key.Get(), section);
    }

    static string GetSectionKey(RewardData reward) => reward.Type!.Category switch
    {
        RewardCategory.LootBox or RewardCategory.Currency => "shop/offer/section/supplies",
        RewardCategory.Card => "shop/filter/cards",
        RewardCategory.Equipment => "common/misc/equipment",
        _ => reward.Type == RewardType.Skin ? "shop/tab/skins"
            : reward.Type == RewardType.FullBodySkinSet ? "shop/offer/section/outfits"
            : reward.Type == RewardType.Emote ? "shop/tab/emotes"
            : reward.Type == RewardType.BackgroundImage ? "cosmetic-dialog/tab/backgrounds" : "cosmetic-dialog/tab/banners",
    };
}

/// <summary>One section of the details: a heading above its items.</summary>
public sealed class OfferContainer : Component
{
    [Element] Label title = null!;
    [Element] SceneObject items = null!;

    public void Init(string heading, IEnumerable<RewardData> rewards)
    {
        title.Text = heading;
        foreach (var reward in rewards)
            World.Layouts.Build<OfferItemHolder>(items).Init(reward);
    }
}

/// <summary>One item of an offer, of any kind: its picture, its name and a line about it.</summary>
public sealed class OfferItemHolder : Button
{
    [Element] RewardCell cell = null!;
    [Element] Label itemName = null!;
    [Element] Label detailText = null!;
    [Element] Icon previewIcon = null!;

    /// <summary>What shows more of an item; null for those that have nothing more to show.</summary>
    public static Action? GetPreview(RewardData reward) => reward.GetItem() switch
    {
        GameDataCard card => () => LirraDialogHelper.ShowCardInfoDialog(card.ID).SetShowBottomBar(false),
        GameDataEquipment piece when reward.Type == RewardType.Equipment =>
            () => DialogManager.Show<EquipmentInfoDialog>(dialog => dialog.SetPreviewEquipmentInfo(piece)),
        GameDataLootbox box => () => LootBoxInfoDialog.Show(box),
        (GameDataEquipment or GameDataFullBodySkinSet or GameDataEmote) and var item => () => CosmeticPreview.Show(item),
        _ => null,
    };

    public void Init(RewardData reward)
    {
        cell.InitRewardItem(reward);
        itemName.Text = reward.GetRarity()?.Colored(reward.GetName()) ?? reward.GetName();
        detailText.Text = Describe(reward);
        var preview = GetPreview(reward);
        Interactable = previewIcon.Visible = preview != null;
        if (reward.Type == RewardType.Emote)
            previewIcon.Symbol = "play";
        Clicked += preview;
    }

    static string Describe(RewardData reward)
    {
        if (reward.Type!.Category == RewardCategory.Cosmetic)
        {
            var isOwned = CurrentPlayer.Data.Cosmetics.Any(owned => owned.CosmeticID == reward.ID);
            return (isOwned ? "common/misc/owned" : reward.Type.NameLocalizationKey).Get();
        }
        if (reward.GetItem() is not GameDataEquipment piece)
            return reward.GetAmount();
        var (min, max) = GameData.Current.GetStartingStat(piece);
        return $"{(piece.IsWeapon ? "common/misc/atk" : "common/misc/def").Get()} {min.ToRange(max)}";
    }
}

/// <summary>One perk of an offered piece: its name above what it does. Only the gallery shows it.</summary>
public sealed class OfferEquipmentItemPerk : Component
{
    [Element] EquipmentInfoPerkPanel perkPanel = null!;

    public void SetPerkData(GameDataEquipmentPerk perk) => perkPanel.Init([perk]);
}
