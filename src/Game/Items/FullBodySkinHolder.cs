/*
 * Shows one outfit as a clickable card, either as an offer or as the player's own copy. Both Init
 * overloads fill the card, the one for an owned outfit by way of the other, and leave the look to
 * be drawn in wanted. OnFrame then asks for its picture each frame until one arrives.
 * SetEquippedIcon has to follow Init, which hides that icon.
 */
using Quenvar.Forge;
using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.Items;

/// <summary>An outfit for the whole body, worn by the player's own fighter.</summary>
public sealed class FullBodySkinHolder : Button
{
    [Element] Image skinIcon = null!;
    [Element] Label nameText = null!;
    [Element] SceneObject newIcon = null!;
    [Element] SceneObject equippedIcon = null!;
    /// <summary>
    /// The look whose picture is still awaited; null ends the polling in OnFrame.
    /// </summary>
    Look? wanted;

    /// <summary>Null where the outfit is only offered.</summary>
    public PlayerFullBodySkinSet? PlayerFullBodySkin { get; private set; }
    public GameDataFullBodySkinSet GameDataFullBodySkin { get; private set; } = new();

    public bool IsChosen { get; set; }
    protected override bool IsSelected => IsChosen;

    public void Init(PlayerFullBodySkinSet owned)
    {
        // An outfit without game data leaves the card as it was.
        if (GameData.Current.GetGameDataFullBodySkinSetByID(owned.CosmeticID) is not { } data)
            return;
        // The other overload clears both the choice and the owned copy, so the choice is kept here
        // and both are set after it.
        var isChosen = IsChosen;
        Init(data);
        (PlayerFullBodySkin, IsChosen) = (owned, isChosen);
        newIcon.SetActive(owned.IsNew);
    }

    public void Init(GameDataFullBodySkinSet data)
    {
        (PlayerFullBodySkin, GameDataFullBodySkin, IsChosen) = (null, data, false);
        Style = $"card/{data.Rarity.Value}";
        nameText.Text = data.LocalizationName.Get();
        newIcon.SetActive(false);
        equippedIcon.SetActive(false);
        var user = CurrentPlayer.Profile;
        var pieces = data.ArmorSkins.Select(GameData.Current.GetSkin).OfType<GameDataEquipment>();
        wanted = AvatarLook.Create(GameData.Current, user, data.FixedGender ? data.Gender : user.Gender, pieces, FighterStudio.Instance.Wardrobe);
    }

    public void SetEquippedIcon(bool isEquipped) => equippedIcon.SetActive(isEquipped);

    /// <summary>Whether the player wears it with a class of weapon.</summary>
    public bool IsEquipped(WeaponType preset) =>
        PlayerFullBodySkin != null && CurrentPlayer.EquipmentSkinManager.GetPreset(preset).FullBodySkinSet == PlayerFullBodySkin.CosmeticID;

    protected override void OnFrame()
    {
        if (wanted == null)
            return;
        var picture = FighterStudio.Instance.Pictures.Portrait(wanted);
        // A null picture also removes that of an earlier outfit while the new one is awaited.
        skinIcon.Picture = picture == null ? null : new BitmapPicture(picture);
        if (picture != null)
            wanted = null;
    }
}
