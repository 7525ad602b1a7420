namespace Quenvar.Lirra.Appearance;

/// <summary>
/// The cell of an emote; a click opens its preview. An owned emote has a switch, one from game data only its picture, the
/// preview of one in the shop can buy it, and a reward cannot be clicked.
/// </summary>
public sealed class EmoteIconUI : BaseCosmeticItemHolder
{
    [Element] CosmeticSwitch activeButton = null!;
    [Element] SceneObject playIcon = null!;
    bool isInShop;

    public GameDataEmote GameDataEmote => (GameDataEmote)Info!;

    public bool IsBought => Info != null && CurrentPlayer.Data.Emotes.Has(GameDataEmote.ID);

    /// <summary>Shop mode: only picture and frame, for the shelf's cell that adds the name and the price.</summary>
    public void ShopInit(GameDataEmote emote)
    {
        Init(emote);
        isInShop = true;
        SetAsReward();
    }

    /// <summary>Only for emotes from game data: owned emotes and those in the shop show the icon anyway.</summary>
    public void SetPlayIcon(bool isShown) => playIcon.SetActive(isShown);

    public override void RefreshUI()
    {
        base.RefreshUI();
        activeButton.Show(IsReward ? null : Owned);
        SetMask(isInShop && IsBought);
        Interactable = isInShop || !IsReward;
        if (IsReward || Owned != null)
            SetPlayIcon(Interactable);
    }

    protected override bool Accepts(ISeasonPassUIInfo info) => info is GameDataEmote;

    protected override void ShowPicture(ISeasonPassUIInfo info)
    {
        base.ShowPicture(info);
        SetPlayIcon(false);
    }

    protected override void OnWake()
    {
        base.OnWake();
        Clicked += () => DialogManager.Show<EmotePreviewDialog>(dialog =>
        {
            if (isInShop)
                dialog.ShopInit(GameDataEmote);
            else
                dialog.PreviewOnlyInit(GameDataEmote);
        });
    }
}
