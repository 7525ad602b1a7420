namespace Quenvar.Lirra.Appearance;

/// <summary>
/// The cell of one cosmetic or skin, filled from an owned item or from game data alone. It follows the owned item's marks.
/// </summary>
public abstract class BaseCosmeticItemHolder : Button
{
    const float MaskedAlpha = .4f, RewardBorder = 6;

    [Element] CosmeticCellFace face = null!;
    bool isSelected;

    /// <summary>Null where the item is only offered.</summary>
    public BasePlayerCosmetic? Owned { get; private set; }

    public ISeasonPassUIInfo? Info { get; private set; }

    protected Image IconImage => face.IconImage;
    protected bool IsReward { get; private set; }
    protected override bool IsSelected => isSelected;

    /// <summary>The panel style of the frame, without its rarity.</summary>
    protected virtual string Frame => "cosmeticCell";

    /// <summary>Builds the cell that fits a record, and fills it from the game data.</summary>
    public static BaseCosmeticItemHolder Build(ISeasonPassUIInfo info, SceneObject parent)
    {
        var layout = info switch
        {
            GameDataBackground => nameof(BackgroundItemHolder),
            GameDataChatBubble => nameof(ChatBubbleItemHolder),
            GameDataEmoticon => nameof(EmoticonItemHolder),
            GameDataIntroBanner => nameof(IntroBannerItemHolder),
            GameDataEmote => nameof(EmoteIconUI),
            GameDataFullBodySkinSet => nameof(FullBodySkinHolder),
            _ => nameof(SkinHolder),
        };
        var cell = parent.World.Layouts.Build(layout, parent).Get<BaseCosmeticItemHolder>()!;
        cell.Init(info);
        return cell;
    }

    public void Init(ISeasonPassUIInfo info) => Fill(info, null);

    public void Init(BasePlayerCosmetic owned) => Fill(owned.GetItem(), owned);

    public void SetSelected(bool isOn) => isSelected = isOn;

    public void SetEquippedIcon(bool isOn) => face.EquippedIcon.SetActive(isOn);

    public void SetNewIcon(bool isOn) => face.NewIcon.SetActive(isOn);

    /// <summary>Dims the picture.</summary>
    public void SetMask(bool isOn) => IconImage.Alpha = isOn ? MaskedAlpha : 1;

    /// <summary>Opens the quick menu with the item's name and one action; the cell is selected while the menu is open.</summary>
    /// <returns>False while another menu is open.</returns>
    public bool OfferAction(string textKey, Action action, bool isEnabled = true)
    {
        var button = new ButtonData(isEnabled ? ButtonType.Special : ButtonType.Disabled, textKey.Get(), action);
        if (QuickMenuManager.Instance.RentPopup(this, Info!.LocalizationName.Get(), () => SetSelected(false), button) == null)
            return false;
        SetSelected(true);
        return true;
    }

    /// <summary>Shows only the picture and the frame, at any size.</summary>
    public void SetAsReward()
    {
        IsReward = true;
        face.Rect.Margin = new(RewardBorder, RewardBorder, RewardBorder, 0);
        RefreshUI();
    }

    /// <summary>Shows the item's present state.</summary>
    public virtual void RefreshUI()
    {
        Style = $"{(IsReward ? "cell" : Frame)}/{(Info?.Rarity ?? Rarity.Common).Value}";
        face.NameText.Visible = !IsReward;
        SetNewIcon(!IsReward && Owned is { IsNew: true });
    }

    protected abstract bool Accepts(ISeasonPassUIInfo info);

    protected virtual void ShowPicture(ISeasonPassUIInfo info) => IconImage.Sprite = info.GetItemSprite();

    protected override void OnWake()
    {
        SetEquippedIcon(false);
        SetNewIcon(false);
        if (CurrentPlayer.Exists)
            Follow(RefreshUI, CurrentPlayer.Data.CosmeticDataChanged);
    }

    void Fill(ISeasonPassUIInfo? info, BasePlayerCosmetic? owned)
    {
        if (!Check.That(info != null && Accepts(info), $"{(owned ?? (object?)info)?.GetType().Name} assign with wrong data type"))
            return;
        Info = info;
        Owned = owned;
        isSelected = false;
        face.NameText.Text = info!.LocalizationName.Get();
        SetEquippedIcon(false);
        ShowPicture(info);
        RefreshUI();
    }
}

/// <summary>What all cosmetic cells show: the picture, the name below it, and the marks on its corners.</summary>
public sealed class CosmeticCellFace : Component
{
    [Element] public Image IconImage { get; private set; } = null!;
    [Element] public Label NameText { get; private set; } = null!;
    [Element] public SceneObject NewIcon { get; private set; } = null!;
    [Element] public SceneObject EquippedIcon { get; private set; } = null!;

    /// <summary>Width by height of the picture.</summary>
    public float Shape { get; set; } = 1;

    /// <summary>The picture's size, relative to the largest that fits.</summary>
    public float Filled { get; set; } = 1;

    /// <summary>The picture covers the face and is cropped, instead of fitting inside it.</summary>
    public bool Covers { get; set; }

    // Fits the picture in each frame, because rewards and offers resize their cells.
    protected override void OnLateFrame()
    {
        var room = IconImage.Object.Parent!.Rect.Size;
        var height = Filled * (Covers ? Math.Max(room.Y, room.X / Shape) : Math.Min(room.Y, room.X / Shape));
        if (IconImage.Rect.Size.Y != height)
            IconImage.Rect.Size = new(height * Shape, height);
    }
}
