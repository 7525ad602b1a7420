namespace Quenvar.Lirra.Appearance;

/// <summary>
/// The skins that show with a weapon type: one for each slot, or a set for the whole body and one for the weapon.
/// </summary>
public sealed class EquipmentSkinPreset
{
    readonly Player player;
    readonly SortedDictionary<EquipmentSlotType, string> skins = [];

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

    /// <summary>The ids of the skins that belong to slots. A set's own pieces are not among them.</summary>
    public IReadOnlyCollection<string> SkinIDs => skins.Values;

    /// <summary>The skin that a slot shows, a set's pieces included; null when the equipment itself shows.</summary>
    public GameDataEquipment? GetSkinBySlot(EquipmentSlotType slot) =>
        slot != EquipmentSlotType.Weapon && FullBodySkinSet != null ? GetPieces().FirstOrDefault(piece => piece.SlotID == slot)
        : skins.TryGetValue(slot, out var skin) ? GameData.Current.GetSkin(skin) : null;

    public IEnumerable<GameDataEquipment> GetSkins() =>
        Enum.GetValues<EquipmentSlotType>().Select(GetSkinBySlot).OfType<GameDataEquipment>();

    public bool Contains(BasePlayerSkin skin) => skin.CosmeticID == FullBodySkinSet || skins.ContainsValue(skin.CosmeticID);

    /// <summary>Some sets have a gender of their own.</summary>
    public string GetAvatarGender() =>
        GetSet() is { FixedGender: true } set ? set.Gender : player.Profile.Gender;

    /// <summary>Shows a skin. Armour takes off a whole-body set.</summary>
    public void ActivateSkin(PlayerEquipmentSkin skin)
    {
        var slot = skin.GetSlotType();
        if (slot != EquipmentSlotType.Weapon)
            FullBodySkinSet = null;
        skins[slot] = skin.CosmeticID;
        RaiseUpdated();
    }

    public void DeactivateSkin(PlayerEquipmentSkin skin)
    {
        if (skins.GetValueOrDefault(skin.GetSlotType()) != skin.CosmeticID)
            return;
        skins.Remove(skin.GetSlotType());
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
            skins.Clear();
            foreach (var (slot, id) in worn)
                skins[slot] = id;
            RaiseUpdated();
        };
    }

    /// <summary>Resets the preset to the server's copy; skins that the player does not own are left out.</summary>
    public void Load()
    {
        skins.Clear();
        foreach (var id in player.Data.SkinPresets.GetValueOrDefault(PresetType.Value, []))
            if (player.Data.EquipmentSkins.Find(id) is { } skin)
                skins[skin.GetSlotType()] = id;
        FullBodySkinSet = player.Data.FullBodySkinSets
            .Find(player.Data.FullBodySkinPresets.GetValueOrDefault(PresetType.Value))?.CosmeticID;
        if (FullBodySkinSet != null)
            RemoveArmor();
        PresetUpdated?.Invoke(this);
    }

    void RemoveArmor()
    {
        foreach (var slot in skins.Keys.Where(slot => slot != EquipmentSlotType.Weapon).ToArray())
            skins.Remove(slot);
    }

    GameDataFullBodySkinSet? GetSet() => FullBodySkinSet == null ? null : GameData.Current.GetGameDataFullBodySkinSetByID(FullBodySkinSet);
    IEnumerable<GameDataEquipment> GetPieces() => GetSet()?.ArmorSkins.Select(GameData.Current.GetSkin).OfType<GameDataEquipment>() ?? [];

    void RaiseUpdated()
    {
        Version++;
        PresetUpdated?.Invoke(this);
    }
}
