namespace Quenvar.Lirra.Rewards;

/// <summary>The large form of a reward cell, with name and rarity, and the animations of a reveal.</summary>
public sealed class RewardItem : BaseRewardItem
{
    const float ShowUpSeconds = .32f, CountSeconds = 1, FlipSeconds = .22f, CostHeight = 40;

    [Element] SceneObject root = null!;
    [Element] SceneObject face = null!;
    [Element] RewardVFXController vfx = null!;
    [Element] EquipmentHolder equipmentHolder = null!;
    [Element] RewardPicture convertedCard = null!;
    [Element] SceneObject newIcon = null!;
    [Element] Label itemName = null!;
    [Element] Label rarity = null!;
    [Element] Label cardProgress = null!;
    CurrencyDuplicatedModel? conversion;
    int shownCopies;

    public bool IsConvertedToCurrency => conversion != null;

    /// <summary>Where the cell flies in from, on the screen; without it the cell grows in its place.</summary>
    public Vector2? Origin { get; set; }

    protected override void OnFilled()
    {
        var kind = Reward.GetRarity();
        itemName.Text = kind?.Colored(Reward.GetName()) ?? Reward.GetName();
        rarity.Text = kind?.NameLocalizationKey.Get() ?? "";
        AmountText.Text = IsDuplicateCosmetic ? "common/misc/owned".Get() : Reward.GetAmount();
        newIcon.SetActive(OwnedItem is PlayerItem { IsNewReward: true });
        ShowFace(Category);
        if (OwnedItem is PlayerEquipment piece)
        {
            equipmentHolder.SetPlayerEquipment(piece);
            equipmentHolder.Visible = true;
            equipmentHolder.Interactable = false;
            Ground.Visible = false;
            Picture.Visible = false;
        }
        if (OwnedItem is PlayerCard card)
            SetCardAmountBar(card, card.Amount - card.RewardAmount);
    }

    /// <summary>A card fills the whole face; every other picture lies on a square ground.</summary>
    void ShowFace(RewardCategory? category)
    {
        var isCard = category == RewardCategory.Card;
        Ground.Visible = !isCard;
        // On a card the mark stands below the cost.
        newIcon.Rect.Shift = new(0, isCard ? -CostHeight : 0);
        Picture.Rect.Size = isCard ? face.Rect.Size : Ground.Rect.Size * (category == RewardCategory.Currency ? .62f : .78f);
    }

    void SetCardAmountBar(PlayerCard card, int copies)
    {
        var shown = new PlayerCard(card.GameDataID, card.Level) { Amount = shownCopies = copies };
        var isFull = GameData.Current.GameConfig.CardsMaxLimit.TryGetValue(ItemRarity.RarityLevel, out var limit) && copies >= limit;
        Picture.Show(Reward, shown, isFull ? CardProgress.Bar : CardProgress.Owned);
        cardProgress.Text = shown.IsMaximumLevel() || isFull
            ? "inventory/card/max-duplicate".Get()
            : shown.IsUpgradable() ? $"<color=success>{"lootbox/item-reward/card-ready-upgrade".Get()}</color>"
            : "lootbox/item-reward/card-level".Format(card.Level);
    }

    /// <summary>Marks a card whose surplus copies the server paid for; its bar stays at the cap.</summary>
    internal void ConvertToCurrency(CurrencyDuplicatedModel converted)
    {
        conversion = converted;
        if (OwnedItem is PlayerCard card)
            SetCardAmountBar(card, card.Amount);
    }

    /// <summary>Keeps the place of the cell free until it shows up.</summary>
    internal void Hide() => root.SetActive(false);

    internal Routine PlayAnimationShowUp()
    {
        root.SetActive(true);
        vfx.Play(IsDuplicateCosmetic ? Rarity.Common : ItemRarity);
        var start = Origin is { } origin ? Rect.FromScreen(origin) - Rect.Size / 2 : default;
        return this.Tween(ShowUpSeconds, Ease.Linear, done =>
            (root.Rect.Scale, root.Rect.Shift) = (new(Ease.OutBack.At(done)), start * (1 - Ease.OutCubic.At(done))));
    }

    /// <summary>Counts the copies of a card up; other cells have nothing to play.</summary>
    internal Routine? PlayAnimationReward() => OwnedItem is not PlayerCard card || IsConvertedToCurrency ? null
        : this.Tween(CountSeconds, Ease.Linear, done =>
        {
            var copies = (int)float.Lerp(card.Amount - card.RewardAmount, card.Amount, done);
            if (copies != shownCopies)
                SetCardAmountBar(card, copies);
        });

    /// <summary>Turns the card over: its back is the currency that was paid for it.</summary>
    internal IEnumerator PlayAnimationConvertedToCurrency()
    {
        yield return this.Tween(FlipSeconds, Ease.In, done => face.Rect.Scale = new(1 - done, 1));
        InterfaceSounds.Play(SoundIDs.ConvertToGold.Value);
        convertedCard.Visible = true;
        convertedCard.Show(Reward);
        ShowFace(RewardCategory.Currency);
        Picture.Show(RewardData.Of(conversion!.CurrencyID ?? CurrencyID.SoftCurrency, conversion.CurrencyAmount));
        vfx.Play(Rarity.Common);
        AmountText.Text = $"x{conversion.CurrencyAmount.ToText()}";
        itemName.Text = "reward/dialog/surplus".Format(conversion.RewardAmountExceeded);
        rarity.Text = "";
        cardProgress.Text = "";
        yield return this.Tween(FlipSeconds, Ease.OutBack, done => face.Rect.Scale = new(done, 1));
    }
}
