using Quenvar.Lirra.Figures;
using Quenvar.Media;

namespace Quenvar.Lirra.Items;

/// <summary>The pictures of items by their records. Each is null until it has been rendered.</summary>
public static class ItemPictures
{
    extension(FigurePictures pictures)
    {
        public ImageData? Card(GameDataCard card) =>
            pictures.Card(card.Move, card.WeaponType?.Value ?? "", card.CardType?.Value ?? "", card.Rarity.Value);

        public ImageData? Equipment(GameDataEquipment piece, Forge.Wardrobe wardrobe) =>
            piece.IsWeapon ? pictures.Weapon(new(piece.ID, piece.Rarity.RarityLevel))
                : pictures.Armour(SlotName(piece.SlotID), wardrobe.Find(piece.Set, piece.Rarity.RarityLevel));
    }

    extension(GameDataCard card)
    {
        /// <summary>The name of what the fighter does when the card is played.</summary>
        public string Move
        {
            get
            {
                var action = GameData.Current.GetCardActionsConfig(card.ID);
                return action?.AttackType?.Value ?? action?.DefenseType?.Value ?? action?.SupportType?.Value ?? "";
            }
        }
    }

    static string SlotName(EquipmentSlotType slot) => slot switch
    {
        EquipmentSlotType.Helmet => "helmet",
        EquipmentSlotType.WaistArmor => "waist",
        EquipmentSlotType.ArmArmor => "arms",
        EquipmentSlotType.HipArmor => "hips",
        _ => "feet",
    };
}
