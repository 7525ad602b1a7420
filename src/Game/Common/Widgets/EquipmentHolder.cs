using Quenvar.Engine;
using Quenvar.Lirra.Data;
using Quenvar.Lirra.Fighters;
using Quenvar.Localization;

namespace Quenvar.Lirra.Common;

/// <summary>A piece of equipment wherever one is shown: worn, in the chest, offered or won.</summary>
public sealed class EquipmentHolder : Button
{
    [Element] Image equipmentImage = null!;
    [Element] SceneObject levelIcon = null!;
    [Element] Label levelCaption = null!;
    [Element] SceneObject overchargeIcon = null!;
    [Element] Label overchargeCaption = null!;
    [Element] SceneObject newEquipmentIcon = null!;
    [Element] SceneObject equippedIcon = null!;
    [Element] SceneObject lockedIcon = null!;
    [Element] SceneObject comparison = null!;
    [Element] Icon compareIcon = null!;
    [Element] Label comparisonText = null!;
    bool isPictureMissing;

    public GameDataEquipment? GameDataEquipment { get; private set; }

    /// <summary>The player's piece; null where only the kind of thing is shown.</summary>
    public PlayerEquipment? PlayerEquipment { get; private set; }

    public bool IsChosen { get; set; }
    protected override bool IsSelected => IsChosen;

    /// <summary>The player wears it: that hides that it is new, and compares it with nothing.</summary>
    public bool IsEquipped { get; set { field = value; Refresh(); } }

    /// <summary>Shows whether this piece is new; slots decide for themselves with <see cref="ShowNew"/>.</summary>
    public bool ShowsNew { get; set { field = value; Refresh(); } } = true;

    public void SetPlayerEquipment(PlayerEquipment equipment)
    {
        (PlayerEquipment, GameDataEquipment) = (equipment, GameData.Current.GetGameDataEquipmentById(equipment.GameDataID));
        Interactable = true;
        Refresh();
    }

    public void SetDataEquipment(GameDataEquipment equipment)
    {
        (PlayerEquipment, GameDataEquipment, Interactable, IsChosen) = (null, equipment, false, false);
        Refresh();
    }

    public void SetEmpty()
    {
        (PlayerEquipment, GameDataEquipment, IsChosen) = (null, null, false);
        Refresh();
    }

    public void ShowNew(bool isNew) => newEquipmentIcon.SetActive(isNew && !IsEquipped);

    /// <summary>Compares with the stats of the piece that the player wears in this slot.</summary>
    public void ShowComparison(long wornStats)
    {
        if (PlayerEquipment == null || IsEquipped)
            return;
        var difference = PlayerEquipment.GetTotalStats() - wornStats;
        comparison.SetActive(true);
        compareIcon.Visible = difference != 0;
        compareIcon.Symbol = difference > 0 ? "up" : "down";
        compareIcon.Color = comparisonText.Color = World.Screen.Painter.FindColor(difference > 0 ? "success" : difference < 0 ? "warning" : "textSecondary");
        comparisonText.Text = difference == 0 ? "-" : Math.Abs(difference).ToText();
    }

    public void Refresh()
    {
        if (equipmentImage == null)
            return;
        var (data, owned) = (GameDataEquipment, PlayerEquipment);
        Style = data == null ? "cellEmpty" : $"cell/{data.Rarity.Value}";
        levelIcon.SetActive(data != null);
        overchargeIcon.SetActive(owned is { OverchargeLevel: > 0 });
        newEquipmentIcon.SetActive(ShowsNew && !IsEquipped && owned is { IsNew: true });
        equippedIcon.SetActive(IsEquipped);
        lockedIcon.SetActive(owned is { IsLocked: true });
        comparison.SetActive(false);
        equipmentImage.Visible = data != null;
        if (data == null)
            return;
        levelCaption.Text = "inventory/card/lv".Format(owned?.Level ?? GameData.Current.GetStartingLevel(data));
        overchargeCaption.Text = $"{owned?.OverchargeLevel}";
        FindPicture(data);
    }

    protected override void OnFrame()
    {
        if (isPictureMissing && GameDataEquipment != null)
            FindPicture(GameDataEquipment);
    }

    void FindPicture(GameDataEquipment data)
    {
        var picture = FighterStudio.Instance.Pictures.Equipment(data, FighterStudio.Instance.Wardrobe);
        isPictureMissing = picture == null;
        equipmentImage.Picture = picture == null ? null : new BitmapPicture(picture);
    }
}
