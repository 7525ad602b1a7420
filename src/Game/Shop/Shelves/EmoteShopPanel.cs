namespace Quenvar.Lirra.Shop;

/// <summary>This week's emotes.</summary>
public sealed class EmoteShopPanel() : BaseShelfPanel<GetEmoteShopModel>(ShopPanelType.Emote, "shop/common/refresh-emote-shop-title")
{
    protected override ShelfResets Resets => new(CurrentPlayer.Profile.EmoteShopOfferResetAttempt,
        GameData.Current.GameConfigLive.EmoteShopResetAttempt, GameData.Current.GameConfigLive.EmoteShopResetPrice);

    protected override void SendReset() => this.Ask(new ResetEmoteShopRequest(), ShowReset);

    protected override bool CanBringNew(GetEmoteShopModel shelf) =>
        WeeklyWares.GetEmotes(GameData.Current, CurrentPlayer.Data).HasNewFor(shelf.EmoteShopItems);

    protected override void AddItems(GetEmoteShopModel shelf)
    {
        foreach (var emote in shelf.EmoteShopItems.Select(GameData.Current.GetGameDataEmoteById).OfType<GameDataEmote>())
            Strip.Add<EmoteShopItem>().Init(emote);
    }
}

/// <summary>An emote for sale; a click on its picture plays it.</summary>
public sealed class EmoteShopItem : BaseShopItem
{
    [Element] EmoteIconUI emoteIcon = null!;
    [Element] Label descriptionText = null!;
    [Element] SceneObject soldOutPanel = null!;

    public void Init(GameDataEmote emote)
    {
        ItemMessage.Text = emote.Rarity.Colored(emote.LocalizationName.Get());
        descriptionText.Text = emote.LocalizationDesc.Get();
        emoteIcon.ShopInit(emote);
        BuyButton.SetPrice(Price.Hard(emote.HardCurrencyPrice));
        BuyButton.Clicked += () => CosmeticRequests.OfferEmote(emote);
        Follow(Refresh, CurrentPlayer.Data.Emotes.Changed);
        Refresh();
    }

    void Refresh()
    {
        BuyButton.Visible = !emoteIcon.IsBought;
        soldOutPanel.SetActive(emoteIcon.IsBought);
    }
}
