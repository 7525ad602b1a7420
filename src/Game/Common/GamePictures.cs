using Quenvar.Engine;
using Quenvar.Forge;
using Quenvar.Lirra.Data;
using Quenvar.Lirra.Fighters;
using Quenvar.Lirra.Figures;
using Quenvar.Media;

namespace Quenvar.Lirra.Common;

/// <summary>The pictures of cards, equipment and people that widgets show. Each is nothing until it is made; then ask again.</summary>
public sealed class GamePictures : Singleton<GamePictures>
{
    static readonly string look = Path.Combine(ContentFiles.Folder, "look");

    readonly Wardrobe wardrobe = new(look);
    readonly FigurePictures pictures;

    public GamePictures() =>
        pictures = new(World.Current, Studio.Motion, look, Path.Combine(Path.GetTempPath(), "lirra-figures"));

    /// <summary>What makes figures that move.</summary>
    internal FighterStudio Studio { get; } = new();

    public ImageData? Card(GameDataCard card)
    {
        var action = PlayerView.Instance.Data.GetCardActionsConfig(card.ID);
        var move = action?.AttackType?.Value ?? action?.DefenseType?.Value ?? action?.SupportType?.Value;
        return move == null ? null : pictures.Card(move, card.WeaponType?.Value ?? "", card.CardType?.Value ?? "", card.Rarity.Value);
    }

    public ImageData? Equipment(GameDataEquipment piece) =>
        piece.IsWeapon ? pictures.Weapon(new(piece.ID, piece.Rarity.RarityLevel))
            : pictures.Armour(SlotName(piece.SlotID), Garment(piece.Set, piece.Rarity.RarityLevel));

    public ImageData? Portrait(Look person) => pictures.Portrait(person);

    public Garment Garment(string set, int rarity) => wardrobe.Find(set, rarity);

    static string SlotName(EquipmentSlotType slot) => slot switch
    {
        EquipmentSlotType.Helmet => "helmet",
        EquipmentSlotType.WaistArmor => "waist",
        EquipmentSlotType.ArmArmor => "arms",
        EquipmentSlotType.HipArmor => "hips",
        _ => "feet",
    };
}
