using Quenvar.Forge;
using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.Widgets;

/// <summary>Somebody's head and shoulders on a coloured field. The picture appears when it has been rendered.</summary>
public sealed class Portrait : Component
{
    static readonly string[] otherFields = ["madder", "gold", "cobalt", "moss", "violet"];

    [Element] Panel ground = null!;
    [Element] Image bust = null!;
    PortraitData? shown;
    Look? wanted;

    public void Show(string playerID, PortraitData look)
    {
        var color = playerID == CurrentPlayer.Profile.PlayerId ? "woad" : otherFields[playerID.Sum(letter => letter) % otherFields.Length];
        ground.Style = $"portrait/{color}";
        if (ReferenceEquals(look, shown))
            return;
        var data = GameData.Current;
        var user = new LirraUser
        {
            FacePreset = look.FacePreset, HairColor = look.HairColor, EyeColor = look.EyeColor, SkinColor = look.SkinColor,
        };
        var worn = AvatarLook.GetSkinnedEquipments(look.EquipmentIDs.Select(data.GetGameDataEquipmentById).OfType<GameDataEquipment>(),
            look.SkinIDs.Select(data.GetSkin).OfType<GameDataEquipment>());
        Show(AvatarLook.Create(data, user, look.Gender, worn, FighterStudio.Instance.Wardrobe) with { Weapon = null });
        shown = look;
    }

    public void Show(Look look)
    {
        wanted = look;
        OnFrame();
    }

    protected override void OnFrame()
    {
        if (wanted == null)
            return;
        var picture = FighterStudio.Instance.Pictures.Portrait(wanted);
        bust.Picture = picture == null ? null : new BitmapPicture(picture);
        if (picture != null)
            wanted = null;
    }
}
