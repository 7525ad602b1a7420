using Quenvar.Forge;
using Quenvar.Lirra.Fighters;

namespace Quenvar.Lirra.Appearance;

/// <summary>Builds a fighter's look from equipment, skins and the profile's face and colours.</summary>
public static class AvatarLook
{
    /// <summary>Replaces each piece by the first skin of its slot, if there is one. Skins of empty slots are ignored.</summary>
    public static IEnumerable<GameDataEquipment> GetSkinnedEquipments(IEnumerable<GameDataEquipment> equipments,
        IEnumerable<GameDataEquipment> skins) =>
        equipments.Select(equipment => skins.FirstOrDefault(skin => skin.SlotID == equipment.SlotID) ?? equipment);

    /// <summary>How a player's fighter looks in a preset, with the skins for its weapon type.</summary>
    /// <param name="tryOn">Shows in place of the piece or skin of its slot.</param>
    public static Look GetLook(this Player player, Preset preset, Wardrobe wardrobe, bool showSkins = true, GameDataEquipment? tryOn = null)
    {
        var equipments = preset.Equipments.Select(equipment => equipment.GetGameData());
        var skins = player.EquipmentSkinManager.GetPreset(preset.WeaponType);
        if (showSkins)
            equipments = GetSkinnedEquipments(equipments, skins.GetSkins());
        var gender = showSkins ? skins.GetAvatarGender() : player.Profile.Gender;
        return Create(GameData.Current, player.Profile, gender, tryOn == null ? equipments : equipments.Prepend(tryOn), wardrobe);
    }

    /// <summary>A player's fighter in the active preset, with skins.</summary>
    public static Look GetActiveLook(this Player player)
    {
        var look = player.GetLook(player.PresetManager.ActivePreset, FighterStudio.Instance.Wardrobe);
        return player.EquipmentSkinManager.HidesHelmet ? look with { Helmet = new() } : look;
    }

    /// <summary>The active preset's equipment on a body of either gender, with skins over it that the player need not own.</summary>
    public static Look GetPreviewLook(this Player player, string gender, IEnumerable<GameDataEquipment> skins)
    {
        var equipments = player.PresetManager.ActivePreset.Equipments.Select(equipment => equipment.GetGameData());
        return Create(GameData.Current, player.Profile, gender, GetSkinnedEquipments(equipments, skins), FighterStudio.Instance.Wardrobe);
    }

    /// <summary>The player in a full-body set, with empty hands.</summary>
    public static Look GetPreviewLook(this Player player, GameDataFullBodySkinSet set) =>
        Create(GameData.Current, player.Profile, set.FixedGender ? set.Gender : player.Profile.Gender,
            set.GetPieces(GameData.Current), FighterStudio.Instance.Wardrobe);

    /// <summary>Without a weapon the hands are empty; a slot without a piece shows the clothes below it.</summary>
    /// <param name="gender">The player's own, unless a skin for the whole body has another.</param>
    public static Look Create(GameData data, LirraUser user, string gender, IEnumerable<GameDataEquipment> equipments, Wardrobe wardrobe)
    {
        var worn = equipments.ToLookup(equipment => equipment.SlotID);
        var chest = Find(EquipmentSlotType.WaistArmor);
        return new()
        {
            Body = gender switch
            {
                Gender.Female => data.GameConfig.FemaleSkeletonName,
                Gender.Minion => Gender.Minion,
                _ => data.GameConfig.MaleSkeletonName,
            },
            Face = FaceOf(Choice(user.FacePreset)?.PresetAssetName ?? ""),
            Skin = Choice(user.SkinColor)?.PresetColor,
            Hair = Choice(user.HairColor)?.PresetColor,
            Eyes = Choice(user.EyeColor)?.PresetColor,
            Helmet = Find(EquipmentSlotType.Helmet),
            Arms = Find(EquipmentSlotType.ArmArmor),
            Waist = chest,
            Hips = Find(EquipmentSlotType.HipArmor),
            Feet = Find(EquipmentSlotType.FootArmor),
            Cape = chest,
            ArmorMaterial = worn[EquipmentSlotType.WaistArmor].FirstOrDefault()?.Material.ToString(),
            Weapon = worn[EquipmentSlotType.Weapon].FirstOrDefault() is { } weapon ? new(weapon.ID, weapon.Rarity.RarityLevel) : null,
        };

        Garment Find(EquipmentSlotType slot) =>
            worn[slot].FirstOrDefault() is { } piece ? wardrobe.Find(piece.Set, piece.Rarity.RarityLevel) : new();

        // Without a choice the body keeps its own colour.
        GameDataCharacterCustomization? Choice(string id) => id.Length == 0 ? null : data.GetCharacterCustomizationByID(id);
    }

    /// <summary>Faces are numbered in the names of their assets: "ch_face_f_02".</summary>
    static int FaceOf(string asset) => int.TryParse(asset.AsSpan(asset.LastIndexOf('_') + 1), out var number) ? number : 1;
}
