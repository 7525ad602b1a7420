using Quenvar.Lirra.Shop;

namespace Quenvar.Lirra.Appearance;

/// <summary>
/// The cell of an emote; a click opens its preview. An owned emote has a switch, one in the shop its price or an owned mark,
/// one from game data only its picture, and a reward cannot be clicked.
/// </summary>
public sealed class EmoteIconUI : BaseCosmeticItemHolder
{
    [Element] CosmeticSwitch activeButton = null!;
    [Element] ShopBuyButton buyButton = null!;
    [Element] SceneObject purchasedButtonRoot = null!;
    [Element] SceneObject playIcon = null!;
    bool isInShop;

    /// <summary>The price was clicked in shop mode; <see cref="CosmeticRequests.OfferEmote"/> does the purchase.</summary>
    public event Action<EmoteIconUI>? ClickedBuyButton;

    public GameDataEmote GameDataEmote => (GameDataEmote)Info!;

    public bool IsBought => Info != null && CurrentPlayer.Data.Emotes.Has(GameDataEmote.ID);

    /// <summary>Shop mode: the cell shows the price, and its preview can buy.</summary>
    public void ShopInit(GameDataEmote emote)
    {
        Init(emote);
        isInShop = true;
        buyButton.SetPrice(Price.Hard(emote.HardCurrencyPrice));
        RefreshUI();
    }

    /// <summary>Owned emotes and those in the shop show it by themselves.</summary>
    public void SetPlayIcon(bool isShown) => playIcon.SetActive(isShown);

    public override void RefreshUI()
    {
        base.RefreshUI();
        activeButton.Show(IsReward ? null : Owned);
        var isForSale = isInShop && !IsReward;
        buyButton.Visible = isForSale && !IsBought;
        purchasedButtonRoot.SetActive(isForSale && IsBought);
        SetMask(isForSale && IsBought);
        Interactable = !IsReward;
        if (IsReward || isInShop || Owned != null)
            SetPlayIcon(!IsReward);
    }

    protected override bool Accepts(ISeasonPassUIInfo info) => info is GameDataEmote;

    protected override void ShowPicture(ISeasonPassUIInfo info)
    {
        base.ShowPicture(info);
        isInShop = false;
        SetPlayIcon(false);
    }

    protected override void OnWake()
    {
        base.OnWake();
        buyButton.Clicked += () => ClickedBuyButton?.Invoke(this);
        Clicked += () => DialogManager.Show<EmotePreviewDialog>(dialog =>
        {
            if (isInShop)
                dialog.ShopInit(GameDataEmote);
            else
                dialog.PreviewOnlyInit(GameDataEmote);
        });
    }
}
