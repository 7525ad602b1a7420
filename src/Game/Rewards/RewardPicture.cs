namespace Quenvar.Lirra.Rewards;

/// <summary>The pictures of an item: for a cell, for an advertisement, and for a popup of its own.</summary>
public enum ItemPictureKind { Icon, Preview, Popup }

/// <summary>The picture of any reward, as large as fits in its rectangle. Takes no pointer events.</summary>
public sealed class RewardPicture : Component
{
    const float CardAspect = 1 / 1.4f;

    Image? image;
    CardHolder? cardHolder;

    public ItemPictureKind Kind { get; set; }

    /// <summary>Fades and greys the picture.</summary>
    public CanvasGroup Group => Object.GetOrAdd<CanvasGroup>();

    protected override void OnWake() => Group.BlocksPointer = false;

    /// <param name="owned">For a card: shows its level and copies.</param>
    public void Show(RewardData reward, PlayerCard? owned = null, CardProgress progress = CardProgress.Owned)
    {
        var item = reward.Resolve().GetItem();
        cardHolder?.Visible = false;
        image?.Visible = false;
        if (item is GameDataCard card)
        {
            cardHolder ??= World.Layouts.Build<CardHolder>(Object);
            cardHolder.Visible = true;
            cardHolder.Interactable = false;
            cardHolder.Rect.Aspect = CardAspect;
            cardHolder.Progress = progress;
            cardHolder.SetCard(card, owned);
            return;
        }
        image ??= Object.Create("Image").Add<Image>();
        image.Visible = true;
        image.Rect.Aspect = AspectOf(item);
        image.Sprite = item != null ? FindSprite(item, CurrentPlayer.Profile.IsMale())
            : reward.Type?.Currency is { } currency ? currency.GetGameData().GetLootBoxCurrencySpritePath()
            : reward.Type == RewardType.XpBoost ? GameData.Current.GetGameDataXpBoostByID(reward.ID)?.GetIconSpritePath() ?? ""
            : "";
        if (reward.Type == RewardType.PlayerXp)
            image.Picture = new IconPicture("experience");
    }

    string FindSprite(ISeasonPassUIInfo item, bool isMale) => Kind switch
    {
        ItemPictureKind.Preview => item.GetPreviewIconPath(isMale),
        ItemPictureKind.Popup => item.GetPreviewPopupPath(isMale),
        _ => item.GetIconPath(isMale),
    };

    /// <summary>Another picture for the currency or item that is shown.</summary>
    public void SetSprite(string path) => image?.Sprite = path;

    static float AspectOf(ISeasonPassUIInfo? item) => item switch
    {
        GameDataBackground => 16 / 9f,
        GameDataIntroBanner => 2.2f,
        GameDataChatBubble => 1.6f,
        _ => 1,
    };
}
