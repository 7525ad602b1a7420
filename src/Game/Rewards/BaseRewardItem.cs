namespace Quenvar.Lirra.Rewards;

/// <summary>A cell that shows one reward of any category. A card or piece of equipment that the player owns opens its info.</summary>
public abstract class BaseRewardItem : Button
{
    const float DimAlpha = .35f;

    [Element] protected Panel Ground { get; private set; } = null!;
    [Element] protected RewardPicture Picture { get; private set; } = null!;
    [Element] protected Label AmountText { get; private set; } = null!;

    public RewardData Reward { get; private set; } = new(null);

    /// <summary>The granted item; null when the cell shows a promised reward or a currency.</summary>
    public IRewardable? OwnedItem { get; private set; }

    public RewardCategory? Category => Reward.Type?.Category;
    public Rarity ItemRarity => Reward.GetRarity() ?? Rarity.Common;
    public bool IsDuplicateCosmetic => OwnedItem is BasePlayerCosmetic { IsNewReward: false };

    /// <summary>What a click does. Without it the pointer goes through to the row or button that holds the cell.</summary>
    public Action? Tapped
    {
        get;
        set
        {
            field = value;
            Interactable = value != null;
            BlocksPointer = value != null;
        }
    }

    protected override void OnWake()
    {
        Tapped = null;
        Clicked += () => Tapped?.Invoke();
    }

    public void InitRewardItem(RewardData reward) => Init(reward.Resolve(), null);
    public void InitRewardItem(IRewardable item, int amount) => Init(new(item.GetRewardType(), item.GetItemGameDataID(), amount), item);

    void Init(RewardData reward, IRewardable? owned)
    {
        Reward = reward;
        OwnedItem = owned;
        Tapped = owned is PlayerCard or PlayerEquipment ? OpenInfo : null;
        Ground.Style = Category is RewardCategory.Equipment or RewardCategory.Cosmetic ? $"cell/{ItemRarity.Value}" : "reward";
        Picture.Show(reward);
        OnFilled();
        SetDim(IsDuplicateCosmetic);
    }

    /// <summary>Shows what the form of the cell adds to the picture.</summary>
    protected abstract void OnFilled();

    /// <inheritdoc cref="RewardPicture.SetSprite"/>
    public void SetSprite(string path) => Picture.SetSprite(path);

    public virtual void SetDim(bool isDim) => Picture.Group.Alpha = Ground.Alpha = isDim ? DimAlpha : 1;

    void OpenInfo()
    {
        if (Reward.GetItem() is GameDataCard card)
            LirraDialogHelper.ShowCardInfoDialog(card.ID);
        else if (OwnedItem is PlayerEquipment piece)
            DialogManager.Show<EquipmentInfoDialog>(dialog =>
            {
                dialog.SetEquipmentInfo(piece, isShowSkin: true);
                dialog.SetShowBottomBar(false);
            });
    }
}

/// <summary>The small form of a reward cell, for rows and lists: the amount stands at the bottom right.</summary>
public sealed class RewardCell : BaseRewardItem
{
    protected override void OnFilled() => AmountText.Text = IsDuplicateCosmetic ? "common/misc/owned".Get() : Reward.GetShortAmount();
}
