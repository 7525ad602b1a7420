namespace Quenvar.Lirra.Analytics;

/// <summary>Reports which cosmetics and skins the player equips and unequips.</summary>
public sealed class LirraAnalyticsCosmetic : BaseLirraAnalyticsModule<LirraAnalyticsCosmetic>
{
    /// <param name="sessionID">Of the cosmetic dialog; null outside it.</param>
    public void LogCosmeticItem(BasePlayerCosmetic item, bool isEquipped, int? sessionID) =>
        Log(isEquipped ? "cosmeticItemEquipped" : "cosmeticItemUnequipped", () =>
        [
            ("itemType", item.GetRewardType()), ("cosmeticID", item.CosmeticID), ("rarity", RarityOf(item)),
            DialogSession(sessionID),
        ]);

    /// <summary>For a single skin as for a full-body set.</summary>
    public void LogSkinItem(BasePlayerSkin skin, bool isEquipped, WeaponType preset, int sessionID) =>
        Log(isEquipped ? "skinEquipped" : "skinUnequipped", () =>
        [
            ("skinPreset", preset), ("isFullBodySkin", skin is PlayerFullBodySkinSet),
            ("equipSlot", (skin as PlayerEquipmentSkin)?.GetSlotType()),
            ("rarity", RarityOf(skin)), ("equipID", skin.CosmeticID), DialogSession(sessionID),
        ]);

    public void LogEmoteEquipChanged(PlayerEmote emote) =>
        Log(emote.IsActive ? "emoteEquip" : "emoteUnequip", () => [("emoteID", emote.CosmeticID)]);

    /// <summary>The worn skins, as the event at the end of a battle names them.</summary>
    public static IEnumerable<Field> GetSkinIDParameters(EquipmentSkinPreset preset) =>
    [
        ("equipFullSkinID", preset.FullBodySkinSet),
        .. preset.GetSkins().Select(skin => ($"equip{GetEquipPartName(skin.SlotID)}SkinID", skin.ID)),
    ];

    public static string GetEquipPartName(EquipmentSlotType slot) => slot switch
    {
        EquipmentSlotType.Helmet => "Helmet",
        EquipmentSlotType.WaistArmor => "Body",
        EquipmentSlotType.ArmArmor => "Arm",
        EquipmentSlotType.HipArmor => "Hip",
        EquipmentSlotType.FootArmor => "Foot",
        _ => "Weapon",
    };

    static Rarity RarityOf(BasePlayerCosmetic item) => item.GetItem()!.Rarity;
}
