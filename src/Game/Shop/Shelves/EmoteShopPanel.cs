namespace Quenvar.Lirra.Shop;

/// <summary>This week's emotes.</summary>
public sealed class EmoteShopPanel() : BaseShelfPanel<GetEmoteShopModel>(ShopPanelType.Emote, "shop/common/refresh-emote-shop-title")
{
    protected override ShelfResets Resets => new(CurrentPlayer.Profile.EmoteShopOfferResetAttempt,
        GameData.Current.GameConfigLive.EmoteShopResetAttempt, GameData.Current.GameConfigLive.EmoteShopResetPrice);

    protected override void SendReset() => this.Ask(new ResetEmoteShopRequest(), Show);

    protected override void AddItems(GetEmoteShopModel shelf)
    {
        foreach (var emote in shelf.EmoteShopItems.Select(GameData.Current.GetGameDataEmoteById).OfType<GameDataEmote>())
            Strip.Add<EmoteShopItem>().Init(emote);
    }
}

/// <summary>An emote for sale; a click on its picture plays it.</summary>
public sealed class EmoteShopItem : BaseShopItem
{
    [Element] Button previewButton = null!;
    [Element] Image itemIcon = null!;
    [Element] Label descriptionText = null!;
    [Element] SceneObject soldOutPanel = null!;

    public void Init(GameDataEmote emote)
    {
        (ItemMessage.Text, descriptionText.Text) = (emote.Rarity.Colored(emote.LocalizationName.Get()), emote.LocalizationDesc.Get());
        (previewButton.Style, itemIcon.Sprite) = ($"cell/{emote.Rarity.Value}", emote.GetIconPath(CurrentPlayer.Profile.IsMale()));
        previewButton.Clicked += () => DialogManager.Show<EmotePreviewDialog>(dialog => dialog.ShopInit(emote));
        BuyButton.SetPrice(Price.Hard(emote.HardCurrencyPrice));
        BuyButton.Clicked += () => this.OfferEmote(emote);
        Follow(Refresh, CurrentPlayer.Data.Emotes.Changed);
        Refresh();

        void Refresh() => soldOutPanel.SetActive(!(BuyButton.Visible = !CurrentPlayer.Data.Emotes.Has(emote.ID)));
    }
}
