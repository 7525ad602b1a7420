namespace Quenvar.Lirra.Appearance;

/// <summary>
/// The skins that show with a weapon type: one for each slot, or a set for the whole body and one for the weapon.
/// </summary>
public sealed class EquipmentSkinPreset
{
    readonly Player player;

    /// <summary>Skin ids by slot.</summary>
    readonly string?[] skins = new string?[(int)Enum.GetValues<EquipmentSlotType>().Max() + 1];

    internal EquipmentSkinPreset(Player player, WeaponType weapon)
    {
        this.player = player;
        PresetType = weapon;
        Load();
    }

    public event Action<EquipmentSkinPreset>? PresetUpdated;

    public WeaponType PresetType { get; }

    /// <summary>Incremented by every change.</summary>
    internal int Version { get; private set; }

    /// <summary>The id of the worn set.</summary>
    public string? FullBodySkinSet { get; private set; }

    /// <summary>The ids of the skins that the slots show, a set's pieces included.</summary>
    public IReadOnlyCollection<string> SkinIDs => [.. GetSkins().Select(skin => skin.ID)];

    /// <summary>The skin that a slot shows, a set's pieces included; null when the equipment itself shows.</summary>
    public GameDataEquipment? GetSkinBySlot(EquipmentSlotType slot) =>
        slot != EquipmentSlotType.Weapon && GetSet() is { } set
            ? set.GetPieces(GameData.Current).FirstOrDefault(piece => piece.SlotID == slot)
        : skins[(int)slot] is { } skin ? GameData.Current.GetSkin(skin) : null;

    public IEnumerable<GameDataEquipment> GetSkins() =>
        Enum.GetValues<EquipmentSlotType>().Select(GetSkinBySlot).OfType<GameDataEquipment>();

    public bool Contains(BasePlayerSkin skin) => skin.CosmeticID == FullBodySkinSet || skins.Contains(skin.CosmeticID);

    /// <summary>Some sets have a gender of their own.</summary>
    public string GetAvatarGender() =>
        GetSet() is { FixedGender: true } set ? set.Gender : player.Profile.Gender;

    /// <summary>Shows a skin. Armour takes off a whole-body set.</summary>
    public void ActivateSkin(PlayerEquipmentSkin skin)
    {
        var slot = skin.GetSlotType();
        if (slot != EquipmentSlotType.Weapon)
            FullBodySkinSet = null;
        skins[(int)slot] = skin.CosmeticID;
        RaiseUpdated();
    }

    public void DeactivateSkin(PlayerEquipmentSkin skin)
    {
        ref var shown = ref skins[(int)skin.GetSlotType()];
        if (shown != skin.CosmeticID)
            return;
        shown = null;
        RaiseUpdated();
    }

    /// <summary>Shows a set in the place of all armour skins.</summary>
    public void ActivateFullBodySkin(PlayerFullBodySkinSet set)
    {
        FullBodySkinSet = set.CosmeticID;
        RemoveArmor();
        RaiseUpdated();
    }

    public void DeactivateFullBodySkin()
    {
        FullBodySkinSet = null;
        RaiseUpdated();
    }

    /// <summary>Returns an action that restores the present state.</summary>
    public Action CaptureState()
    {
        var set = FullBodySkinSet;
        var worn = skins.ToArray();
        return () =>
        {
            FullBodySkinSet = set;
            worn.CopyTo(skins);
            RaiseUpdated();
        };
    }

    /// <summary>Resets the preset to the server's copy; skins that the player does not own are left out.</summary>
    public void Load()
    {
        Array.Clear(skins);
        foreach (var id in player.Data.SkinPresets.GetValueOrDefault(PresetType.Value, []))
            if (player.Data.EquipmentSkins.Find(id) is { } skin)
                skins[(int)skin.GetSlotType()] = id;
        FullBodySkinSet = player.Data.FullBodySkinSets
            .Find(player.Data.FullBodySkinPresets.GetValueOrDefault(PresetType.Value))?.CosmeticID;
        if (FullBodySkinSet != null)
            RemoveArmor();
        PresetUpdated?.Invoke(this);
    }

    void RemoveArmor() => Array.Clear(skins, 0, (int)EquipmentSlotType.Weapon);

    GameDataFullBodySkinSet? GetSet() => FullBodySkinSet == null ? null : GameData.Current.GetGameDataFullBodySkinSetByID(FullBodySkinSet);

    void RaiseUpdated()
    {
        Version++;
        PresetUpdated?.Invoke(this);
    }
}
