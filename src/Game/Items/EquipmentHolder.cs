using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.Items;

/// <summary>Whether the "new" mark counts all new pieces of the slot, or marks only the piece shown.</summary>
public enum NewIconType { PerSlotType, PerEquipment }

/// <summary>A piece of equipment wherever one is shown: worn, in the inventory, offered or won.</summary>
public sealed class EquipmentHolder : Button
{
    const float DimAlpha = 0.4f;

    [Element] Image equipmentImage = null!;
    [Element] Icon slotIcon = null!;
    [Element] SceneObject levelIcon = null!;
    [Element] Label levelCaption = null!;
    [Element] SceneObject overchargeIcon = null!;
    [Element] Label overchargeCaption = null!;
    [Element] SceneObject newEquipmentIcon = null!;
    [Element] Label newCount = null!;
    [Element] SceneObject selectionTick = null!;
    [Element] Label statNameText = null!;
    [Element] SceneObject equippedIcon = null!;
    [Element] SceneObject lockedIcon = null!;
    [Element] SceneObject comparison = null!;
    [Element] Icon compareIcon = null!;
    [Element] Label comparisonText = null!;
    [Element] Label xpText = null!;
    [Element] ProgressBar xpProgressBar = null!;

    public GameDataEquipment? GameDataEquipment { get; private set; }

    /// <summary>The player's piece; null where only its game data is shown.</summary>
    public PlayerEquipment? PlayerEquipment { get; private set; }

    /// <summary>Hangs below the cell; see <see cref="ShowsXP"/>.</summary>
    [Element] public Column XPPanel { get; private set; } = null!;

    public bool IsChosen { get; set { field = value; selectionTick?.SetActive(value); } }
    protected override bool IsSelected => IsChosen;

    /// <summary>Marks the piece that the player wears. That one shows no "new" mark and no comparison.</summary>
    public bool IsShowEquippedIcon { get; set { field = value; RefreshUI(); } }

    /// <summary>Says how much better or worse the piece is than the one that the player wears in its place.</summary>
    public bool IsShowComparisonLabel { get; set { field = value; RefreshUI(); } }
    public bool IsShowNewEquipmentIcon { get; set { field = value; RefreshUI(); } } = true;
    public bool IsShowLockIcon { get; set { field = value; RefreshUI(); } } = true;
    public NewIconType NewIconType { get; set { field = value; RefreshUI(); } } = NewIconType.PerEquipment;

    /// <summary>Shows the experience of the piece towards its next level.</summary>
    public bool ShowsXP { get; set { field = value; RefreshUI(); } }

    /// <summary>The slot that an empty holder stands for.</summary>
    public EquipmentSlotType SlotType { get; set { field = value; RefreshUI(); } }

    public void SetPlayerEquipment(PlayerEquipment equipment)
    {
        PlayerEquipment = equipment;
        GameDataEquipment = GameData.Current.GetGameDataEquipmentById(equipment.GameDataID);
        Interactable = true;
        IsChosen = false;
        SlotType = GameDataEquipment?.SlotID ?? SlotType;
    }

    public void SetDataEquipment(GameDataEquipment equipment)
    {
        PlayerEquipment = null;
        GameDataEquipment = equipment;
        Interactable = false;
        IsChosen = false;
        SlotType = equipment.SlotID;
    }

    public void SetEmpty()
    {
        PlayerEquipment = null;
        GameDataEquipment = null;
        IsChosen = false;
        RefreshUI();
    }

    public void SetDim(bool isDim) => Object.GetOrAdd<CanvasGroup>().Alpha = isDim ? DimAlpha : 1;
    public void SetGrayOut(bool value) => Object.GetOrAdd<CanvasGroup>().Grey = value ? 1 : 0;

    PlayerEquipment? Worn => CurrentPlayer.PresetManager.ActivePreset[SlotType];

    public bool IsEquipped() => IsShowEquippedIcon && PlayerEquipment != null && PlayerEquipment == Worn;

    public bool IsNew() => CountNew() > 0;

    /// <summary>None for a piece that the player does not own. For a slot, only pieces that the active preset can wear count.</summary>
    int CountNew() => !IsShowNewEquipmentIcon || PlayerEquipment == null && GameDataEquipment != null ? 0
        : NewIconType == NewIconType.PerEquipment ? (PlayerEquipment is { IsNew: true } ? 1 : 0)
        : CurrentPlayer.Data.Equipments.Count(piece =>
            piece.IsNew && piece.GetSlotType() == SlotType && CurrentPlayer.PresetManager.ActivePreset.IsCompatible(piece));

    protected override void OnWake()
    {
        if (!CurrentPlayer.Exists)
            return;
        Follow(RefreshUI, CurrentPlayer.Data.Equipments.Changed, CurrentPlayer.PresetManager.PresetUpdated);
        RefreshUI();
    }

    void ShowComparison(PlayerEquipment owned, GameDataEquipment data)
    {
        long difference = owned.GetTotalStats() - (Worn?.GetTotalStats() ?? 0);
        statNameText.Text = (data.IsWeapon ? "common/misc/atk-short" : "common/misc/def-short").Get();
        EquipmentStatHolder.ShowChange(difference, compareIcon, comparisonText);
        comparisonText.Text = difference == 0 ? "-" : Math.Abs(difference).ToText();
    }

    /// <summary>Refreshes the cell after the piece, or what the player wears, has changed.</summary>
    public void RefreshUI()
    {
        if (equipmentImage == null || !CurrentPlayer.Exists)
            return;
        var data = GameDataEquipment;
        var owned = PlayerEquipment;
        Style = data == null ? "cellEmpty" : $"cell/{data.Rarity.Value}";
        levelIcon.SetActive(data != null);
        slotIcon.Symbol = SlotType == default ? "" : SlotType.Symbol;
        overchargeIcon.SetActive(owned is { OverchargeLevel: > 0 });
        newEquipmentIcon.SetActive(!IsEquipped() && IsNew());
        newCount.Text = NewIconType == NewIconType.PerSlotType ? $"{CountNew()}" : "!";
        equippedIcon.SetActive(IsEquipped());
        lockedIcon.SetActive(IsShowLockIcon && owned is { IsLocked: true });
        comparison.SetActive(IsShowComparisonLabel && owned != null && !IsEquipped());
        XPPanel.Visible = ShowsXP && owned != null;
        FindPicture();
        if (data == null)
            return;
        levelCaption.Text = "inventory/card/lv".Format(owned?.Level ?? GameData.Current.GetStartingLevel(data));
        overchargeCaption.Text = $"+{owned?.OverchargeLevel}";
        var isMaximumLevel = owned?.Level == GameData.Current.GameConfig.MaxEquipmentLevel;
        levelCaption.Color = isMaximumLevel ? World.Screen.Painter.FindColor("gold") : null;
        Material = equipmentImage.Material = isMaximumLevel ? RarityShine.Find(data.Rarity, isMaximumLevel) : null;
        if (IsShowComparisonLabel && owned != null)
            ShowComparison(owned, data);
        if (ShowsXP && owned != null)
            ShowXP(owned, data.Rarity);
    }

    /// <summary>At the level cap of the player's level the bar is full.</summary>
    void ShowXP(PlayerEquipment owned, Rarity rarity)
    {
        var data = GameData.Current;
        if (owned.Level >= data.GetEquipmentLevelByPlayerLevelAndRarity(CurrentPlayer.Profile.Level, rarity)?.Level)
        {
            xpProgressBar.Max = 1;
            xpProgressBar.Value = 1;
            var isMaximumLevel = owned.Level == data.GameConfig.MaxEquipmentLevel;
            xpText.Text = (isMaximumLevel ? "equipment-enhance/max-level" : "equipment-enhance/max-capped").Get();
            return;
        }
        var start = data.GetEquipmentLevelByLevelAndRarity(rarity, owned.Level, false)?.XPRequired ?? 0;
        var span = (data.GetEquipmentLevelByLevelAndRarity(rarity, owned.Level + 1, false)?.XPRequired ?? 0) - start;
        xpProgressBar.Max = span;
        xpProgressBar.Value = owned.XP - start;
        xpText.Text = $"{(owned.XP - start).ToText()}/{span.ToText()}";
    }

    protected override void OnFrame()
    {
        if (slotIcon.Visible && GameDataEquipment != null)
            FindPicture();
    }

    /// <summary>Shows the icon of the slot until the piece has a picture.</summary>
    void FindPicture()
    {
        var data = GameDataEquipment;
        var picture = data == null ? null : FighterStudio.Instance.Pictures.Equipment(data, FighterStudio.Instance.Wardrobe);
        slotIcon.Visible = picture == null;
        equipmentImage.Picture = picture == null ? null : new BitmapPicture(picture);
    }
}
