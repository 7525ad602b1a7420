namespace Quenvar.Lirra.Loadout;

/// <summary>The icons, colours and names of weapon types, slots and rarities.</summary>
public static class LoadoutSymbols
{
    extension(WeaponType weapon)
    {
        public string Symbol => weapon == WeaponType.LongSword ? "sword" : weapon == WeaponType.SwordAndShield ? "shield" : "axe";

        /// <summary>The name of the weapon type's colour in the style.</summary>
        public string ColorName =>
            weapon == WeaponType.LongSword ? "warning" : weapon == WeaponType.SwordAndShield ? "staminaLight" : "madderLight";
    }

    extension(EquipmentSlotType slot)
    {
        /// <summary>A value that is no slot stands for the whole body.</summary>
        public string Symbol => Describe(slot).Symbol;

        public string NameLocalizationKey => $"inventory/equipment-dialog/title/{Describe(slot).Key}";
    }

    extension(GameDataEquipment piece)
    {
        public EquipmentStatType StatType => piece.IsWeapon ? EquipmentStatType.Atk : EquipmentStatType.Def;
    }

    extension(Rarity rarity)
    {
        /// <summary>Wraps a text in the rarity's colour.</summary>
        public string Colored(string text) => $"<color={rarity.RarityColorText}>{text}</color>";
    }

    static (string Symbol, string Key) Describe(EquipmentSlotType slot) => slot switch
    {
        EquipmentSlotType.Helmet => ("helm", "helmet"),
        EquipmentSlotType.WaistArmor => ("chest", "waist-armor"),
        EquipmentSlotType.ArmArmor => ("glove", "arm-armor"),
        EquipmentSlotType.HipArmor => ("hips", "hip-armor"),
        EquipmentSlotType.FootArmor => ("boot", "foot-armor"),
        EquipmentSlotType.Weapon => ("sword", "weapon"),
        _ => ("user", "full-body"),
    };
}
